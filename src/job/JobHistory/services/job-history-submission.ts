import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { Asked } from './job-history-arrival';
import type { JobHistoryToSend } from './job-history-changes';
import { AMOUNT_LISTS, KINDS, LINE_KINDS } from './job-history-kinds';

/** A registration as it was read, and as it goes to the server. */
export interface Submission {
  jobHistory: JobHistoryEntity;
  unitNo: string;
  changes: ChangeLogEntity[];
  body: JobHistoryToSend;
  /** More of it goes afterwards. */
  isPart: boolean;
  /** Its guid on the server, which has answered this attempt. */
  serverGuid?: string;
}

type Change = Pick<ChangeLogEntity, 'objectGuid' | 'changeType' | 'syncLock'>;

export const isEnd = ({ changeType }: Change) => changeType === 'Finalized';

/** The server adds the amounts of its own registrations each time they come. */
export const isAmount = ({ changeType }: Change) =>
  KINDS.some((kind) => kind.amounts && kind.changeType === changeType);

export const guidsOf = (changes: readonly Change[]) =>
  new Set(changes.map(({ objectGuid }) => objectGuid));

/**
 * Remarks and pictures that an earlier attempt did not carry: it cannot have brought them, and the server does not
 * tell whether it has them.
 */
export function listLate(changes: readonly ChangeLogEntity[]): ChangeLogEntity[] {
  if (!changes.some(({ syncLock }) => syncLock)) return [];
  return changes.filter(
    ({ syncLock, changeType }) =>
      !syncLock && KINDS.some((kind) => !kind.amounts && kind.changeType === changeType),
  );
}

/** Amounts that the server adds once more when an earlier attempt, which got no answer, arrives after all. */
export function listRepeated({ jobHistory, changes }: Submission): ChangeLogEntity[] {
  if (jobHistory.createdOnClient) return [];
  const added = LINE_KINDS.flatMap(({ list, getPending }) =>
    (jobHistory[list] ?? []).filter((line) => !line.createdOnClient && getPending?.(line)),
  );
  return changes.filter(
    ({ syncLock, objectGuid }) => syncLock && added.some(({ guid }) => guid === objectGuid),
  );
}

export function mayCountTwice({ serverGuid, jobHistory, changes }: Submission): boolean {
  return !!serverGuid && !jobHistory.createdOnClient && changes.some(isAmount);
}

/**
 * The registration as if these lines had not been entered yet. Its pictures go along: once the job is finished, a
 * server may take none.
 */
export function without(
  guids: ReadonlySet<string>,
  jobHistory: JobHistoryEntity,
): JobHistoryEntity {
  const lists = LINE_KINDS.map(({ list }) => [
    list,
    jobHistory[list]?.filter(({ guid }) => !guids.has(guid)),
  ]);
  return Object.assign(jobHistory, Object.fromEntries(lists));
}

/** What must be known of a registration to tell whether it has arrived. */
export function ask(
  jobHistory: JobHistoryEntity,
  unitNo: string,
  sent: ReadonlySet<string>,
): Asked {
  const isSent = ({ guid }: { guid: string }) => sent.has(guid);
  const lists = AMOUNT_LISTS.filter((list) => jobHistory[list]?.some(isSent));
  return { guid: jobHistory.guid, unitNo, lists };
}

/** Of a registration that was made here all lines went, and of another the changed ones. */
export function listSent({ jobHistory, changes }: Submission): ReadonlySet<string> {
  const whole = jobHistory.createdOnClient ? AMOUNT_LISTS : [];
  const lines = whole.flatMap((list): { guid: string }[] => jobHistory[list] ?? []);
  return new Set([...guidsOf(changes), ...lines.map(({ guid }) => guid)]);
}
