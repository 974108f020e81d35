import type { Installation } from '../../../sandbox/installation.ts';
import { decompressString } from '@/tools/compression-helper';

/** All that the office has from devices, each piece as the ledger names it. */
export function listOfficeWork(state: Installation): string[] {
  const { jobHistories, jobs } = state;
  const files = (documents: readonly Record<string, unknown>[]) =>
    documents.map(({ documentNo }) => readFile(state, documentNo));
  const amounts = (name: string, collection: string, field: string) =>
    state
      .collection(collection)
      .all()
      .map((each) => `${name} ${String(each[field])}`);
  return [
    ...jobHistories
      .all()
      .flatMap(({ resources, items, responses, documents }) => [
        ...resources.map(({ manhour }) => `h ${manhour}`),
        ...items.map(({ quantity }) => `pcs ${quantity}`),
        ...responses.map(({ text }) => String(text)),
        ...files(documents),
      ]),
    ...jobs
      .all()
      .flatMap(({ name, documents, finished, jobNo, gpsLatitude }) => [
        name,
        `position ${String(gpsLatitude)}`,
        ...files(documents),
        ...(finished ? [`end ${jobNo}`] : []),
      ]),
    ...state.components.all().map(({ gpsLatitude }) => `position ${String(gpsLatitude)}`),
    ...listFormWork(state),
    ...amounts('reading', 'counterReadings', 'value'),
    ...amounts('reading', 'measurementReadings', 'value'),
    ...amounts('stock', 'stockAdjustments', 'quantity'),
    ...amounts('stock', 'stockMovements', 'stockQuantity'),
  ];
}

/** Nobody can read it. */
export const DAMAGED_FORM = 'damaged';

function listFormWork(state: Installation): string[] {
  return state.forms.all().flatMap(({ formJSONbase64String }) => {
    if (formJSONbase64String === DAMAGED_FORM) return [];
    const { Fields } = JSON.parse(decompressString(formJSONbase64String)) as {
      Fields: { Value: unknown; Documents?: { Guid: string }[] }[];
    };
    return Fields.flatMap(({ Value, Documents }) => [
      String(Value),
      ...(Documents ?? []).map(({ Guid }) =>
        readFile(state, state.documents.get(Guid)?.['documentNo']),
      ),
    ]);
  });
}

/** The pictures of the tests contain their own path. */
function readFile({ files }: Installation, documentNo: unknown): string {
  const text = new TextDecoder().decode(files.get(String(documentNo))?.bytes);
  return text.replace(/^picture \/?/, '');
}
