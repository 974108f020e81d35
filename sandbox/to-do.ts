import { createHash } from 'node:crypto';
import type { Installation } from './installation.ts';
import type { HistoryRecord, JobRecord, ServerRecord } from './records.ts';
import { pick } from './values.ts';

const HISTORY_FIELDS = [
  'unitGuid',
  'baseUnitGuid',
  'deleted',
  'status',
  'remark',
  'doneDate',
  'jobTaskRemarks',
  'nextDate',
  'activatedDate',
  'counterReading',
];

/** Hours and quantities go out as last known here, so that a device can tell what it has changed. */
function historyForDevice(history: HistoryRecord, tellsLittle: boolean): ServerRecord {
  const lastKnown = (name: string, amount: number) => (tellsLittle ? {} : { [name]: amount });
  const link = { jobHistoryGuid: history.guid, createdOnClient: false };
  return {
    guid: history.guid,
    ...pick(history, HISTORY_FIELDS),
    createdOnClient: false,
    resources: history.resources.map((line) => ({
      ...line,
      ...link,
      ...lastKnown('apiManhour', line.manhour),
    })),
    responses: history.responses.map((response) => ({ ...response, ...link })),
    items: history.items.map((line) => ({
      ...line,
      ...link,
      ...lastKnown('apiQuantity', line.quantity),
    })),
    // Pictures stay where they were taken; others reach them as documents of the history.
    jobHistoryPictures: [],
  };
}

function jobForDevice(installation: Installation, job: JobRecord): ServerRecord {
  const { finished: _, ...own } = job;
  const component = installation.components.get(job.componentGuid);
  const history = installation.jobHistories.get(job.jobHistoryGuid);
  return {
    ...own,
    componentNo: component?.componentNo ?? null,
    componentName: component?.name ?? null,
    componentNoStructure: component?.componentNoStructure ?? null,
    componentNameStructure: component?.componentNameStructure ?? null,
    componentTypeNo: component?.['componentTypeNo'] ?? null,
    componentGPSLatitude: component?.gpsLatitude ?? null,
    componentGPSLongitude: component?.gpsLongitude ?? null,
    componentBarricaded: component?.['componentBarricaded'] ?? null,
    items: job.items.map((line) => ({
      ...line,
      sparePartStock: stockOf(installation, String(line['itemGuid'])),
    })),
    ...(history && { jobHistory: historyForDevice(history, installation.settings.tellsLittle) }),
  };
}

function stockOf(installation: Installation, itemGuid: string): number {
  const lines = installation.items.get(itemGuid)?.warehouses ?? [];
  return lines.reduce((sum, { stock }) => sum + stock, 0);
}

const toDo = (installation: Installation, unitGuid: string) =>
  installation.jobs.all((job) => job.unitGuid === unitGuid && !job.finished);

export function toDoList(installation: Installation, unitGuid: string): ServerRecord[] {
  return toDo(installation, unitGuid).map((job) => jobForDevice(installation, job));
}

/** Another text as soon as any job of the lists, or what was registered on it, has changed. */
export function toDoChecksum(installation: Installation, unitGuid: string): string {
  const hash = createHash('md5');
  for (const job of toDo(installation, unitGuid)) {
    const moments = [
      installation.jobs.changedAt(job.guid),
      installation.jobHistories.changedAt(job.jobHistoryGuid),
    ];
    hash.update([job.guid, ...moments].join('|'));
  }
  return hash.digest('hex');
}
