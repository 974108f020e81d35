import type { WorkEntry } from '@/shared/changeLog/model/change-owner';
import { noName } from '@/tools/record-texts';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { getPendingManhours, getPendingQuantity } from './job-history-totals';

/** What the server lacks of a registration: the changed entries, or all of one that was made here. */
export function listWork(jobHistory: JobHistoryEntity, changed?: ReadonlySet<string>): WorkEntry[] {
  const { resources, items, responses, jobHistoryPictures } = jobHistory;
  const isMeant = (entry: { guid: string; deleted?: boolean | null }) =>
    changed ? changed.has(entry.guid) : !entry.deleted;
  const hours = (resources ?? []).filter(isMeant).map((line) => ({
    name: line.resourceName,
    day: line.resourceDoneDate,
    manhour: line.deleted ? line.manhour : getPendingManhours(line),
  }));
  const used = (items ?? []).filter(isMeant).map((line) => ({
    name: noName(line.itemNo, line.itemName),
    amount: getPendingQuantity(line),
  }));
  const remarks = (responses ?? []).filter(isMeant);
  const pictures = (jobHistoryPictures ?? []).filter(isMeant);
  return [
    ...hours.filter(({ manhour }) => manhour),
    ...used.filter(({ amount }) => amount),
    ...remarks.filter(({ text }) => text).map(({ userName, text }) => ({ name: userName, text })),
    ...pictures.map(({ fileLocation }) => ({ picture: fileLocation })),
  ];
}
