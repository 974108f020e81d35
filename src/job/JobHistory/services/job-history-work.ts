import type { WorkEntry } from '@/shared/changeLog/model/change-owner';
import { noName } from '@/tools/record-texts';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { Lists } from './job-history-kinds';
import { getPendingManhours, getPendingQuantity } from './job-history-totals';

/** What the server lacks of a registration: the changed entries, or all of one that was made here. */
export function listWork(jobHistory: JobHistoryEntity, changed?: ReadonlySet<string>): WorkEntry[] {
  const { resources, items, responses, jobHistoryPictures } = jobHistory;
  const isMeant = (entry: { guid: string; deleted?: boolean | null }) =>
    changed ? changed.has(entry.guid) : !entry.deleted;
  const work = {
    resources: (resources ?? [])
      .filter(isMeant)
      .map((line) => ({
        name: line.resourceName,
        day: line.resourceDoneDate,
        manhour: line.deleted ? line.manhour : getPendingManhours(line),
      }))
      .filter(({ manhour }) => manhour),
    items: (items ?? [])
      .filter(isMeant)
      .map((line) => ({
        name: noName(line.itemNo, line.itemName),
        amount: getPendingQuantity(line),
      }))
      .filter(({ amount }) => amount),
    responses: (responses ?? [])
      .filter((remark) => isMeant(remark) && remark.text)
      .map(({ userName, text }) => ({ name: userName, text })),
    jobHistoryPictures: (jobHistoryPictures ?? [])
      .filter(isMeant)
      .map(({ fileLocation }) => ({ picture: fileLocation })),
  } satisfies Lists<WorkEntry[]>;
  return Object.values(work).flat();
}
