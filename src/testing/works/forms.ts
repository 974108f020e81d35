import type { Installation } from '../../../sandbox/installation.ts';
import { decompressString } from '@/tools/compression-helper';
import { query } from '../test-database';
import { OpenForm } from '../test-forms';
import type { Work } from '../works';

const PERMIT = 'F-10';

/** A new form with a picture and a signature, and a received one that is mended. */
export const forms: Work = {
  async doOffline() {
    const permit = await OpenForm.make(PERMIT);
    permit.takePicture('Site', 'bulkhead');
    await permit.fill({ Place: 'Engine room' }).sign('Responsible', 'the chief').submit();
    const report = await OpenForm.make('F-40');
    await report.fill({ What: 'Oil on deck' }).save();
  },
  async correct() {
    const [report] = await query<{ guid: string }>(
      `SELECT guid FROM kolvaneForm WHERE formJSON LIKE '%Oil on deck%'`,
    );
    const open = await OpenForm.open(report.guid);
    await open.fill({ What: 'Oil on deck, cleaned up' }).submit();
  },
  describeOffice: (state) =>
    state.forms.all().map(({ guid, status, formJSONbase64String }) => {
      const { Fields } = JSON.parse(decompressString(formJSONbase64String)) as {
        Fields: OpenForm['formObject']['Fields'];
      };
      const values = Fields.map(({ FieldName, Value, Documents }) => {
        const pictures = (Documents ?? []).map((document) => readFile(state, document.Guid));
        return `${FieldName}: ${[readFile(state, Value) ?? Value, ...pictures].join(' ')}`;
      });
      return [guid, status, ...values].join(', ');
    }),
  tables: {
    kolvaneForm: 'guid, status, changedOnIpad',
    photo: 'kolvaneFormGuid, fileLocation, uploaded',
  },
};

/** Pictures and signatures are named by the guid of their document. */
function readFile({ documents, files }: Installation, guid: unknown): string | undefined {
  const documentNo = documents.get(String(guid))?.['documentNo'];
  return documentNo ? new TextDecoder().decode(files.get(String(documentNo))?.bytes) : undefined;
}
