import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { KINDS, type Lists } from './job-history-kinds';
import { getPendingManhours, getPendingQuantity } from './job-history-totals';

/** A registration as the server reads it. */
export type JobHistoryToSend = Omit<JobHistoryEntity, 'items'> & { items?: { guid: string }[] };

/** A change counts as sent only when it was in what was sent. */
export function tells(
  body: JobHistoryToSend,
  { objectGuid, changeType }: Pick<ChangeLogEntity, 'objectGuid' | 'changeType'>,
): boolean {
  if (objectGuid === body.guid) return changeType !== 'Finalized' || body.status === 'Final';
  return KINDS.some(({ list }) => body[list]?.some(({ guid }) => guid === objectGuid));
}

/** Of a registration that the server has, only what it does not have yet goes: the changed entries. */
export function toChanges(
  jobHistory: JobHistoryEntity,
  changed: ReadonlySet<string>,
): JobHistoryToSend {
  const pick = <T extends { guid: string }>(entries: T[] | undefined) =>
    (entries ?? []).filter(({ guid }) => changed.has(guid));

  const lists = {
    responses: pick(jobHistory.responses),
    jobHistoryPictures: pick(jobHistory.jobHistoryPictures).filter(({ uploaded }) => uploaded),
    resources: pick(jobHistory.resources).map((hours) => ({
      ...hours,
      manhour: getPendingManhours(hours),
    })),
    items: pick(jobHistory.items).map(({ item: _, warehouse: __, ...line }) => ({
      ...line,
      quantity: getPendingQuantity(line),
    })),
  } satisfies Lists;
  return { ...jobHistory, ...lists };
}

/**
 * A registration made on the device goes whole, as often as need be. Its lines go as they were made, also
 * when the server has had them: it would add lines of its own once more. A picture goes once the server has its file.
 */
export function asMadeHere(jobHistory: JobHistoryEntity): JobHistoryToSend {
  const made = { createdOnClient: true };
  const lists = {
    responses: jobHistory.responses?.map((remark) => ({ ...remark, ...made })),
    jobHistoryPictures: jobHistory.jobHistoryPictures?.filter(({ uploaded }) => uploaded),
    resources: jobHistory.resources?.map((hours) => ({ ...hours, ...made, apiManhour: null })),
    items: jobHistory.items?.map((line) => ({ ...line, ...made, apiQuantity: null })),
  } satisfies Lists;
  // Stored as nothing, they are empty texts to the server.
  const { remark, jobTaskRemarks } = jobHistory;
  return { ...jobHistory, ...lists, remark: remark ?? '', jobTaskRemarks: jobTaskRemarks ?? '' };
}
