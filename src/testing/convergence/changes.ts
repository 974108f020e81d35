import { TestBed } from '@angular/core/testing';
import { JobService } from '@/job/Job/services/job.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangesService, type Change } from '@/shared/changeLog/services/changes.service';
import { query } from '../test-database';
import { listWork, nameOf } from './jobs';
import { pick, type Deed, type World } from './world';

export const readWaiting = () => TestBed.inject(ChangesService).getUnsyncedChanges();

export const describeChange = ({ changeType, changeDescription, refusal }: Change) =>
  `${changeType} of ${changeDescription}${refusal ? ` (${refusal})` : ''}`;

/** What can be done with a change that waits, as the page of the changes offers it. */
export const handleRefusedChange: Deed = async (world) => {
  const changes = TestBed.inject(ChangesService);
  const waiting = await readWaiting();
  const change = pick(
    world,
    waiting.filter(({ isRefused, deletedForm }) => isRefused || deletedForm),
  );
  if (change?.deletedForm) {
    await changes.keepForm(change.deletedForm);
    return `kept: ${describeChange(change)}`;
  }
  return change?.changeObject && giveUp(world, change, change.changeObject);
};

/** The office may have it or not, and all that hung on it. */
export async function giveUp(
  { ledger }: World,
  change: Change,
  row: ChangeLogEntity,
): Promise<string> {
  const changes = TestBed.inject(ChangesService);
  const jobs = TestBed.inject(JobService);
  const names = [row.objectGuid, row.primaryReferenceGuid];
  const [owner] = await query<{ guid: string }>(
    `SELECT guid FROM job WHERE guid IN (?, ?) OR jobHistoryGuid IN (?, ?)`,
    [...names, ...names],
  );
  const job = owner && (await jobs.getByGuid(owner.guid));
  const before = listWork(job);
  const work = await changes.describeWork(row);
  await changes.discard(row);
  const after = listWork(job && (await jobs.getByGuid(job.guid)));
  const differing = [
    ...before.filter((each) => !after.includes(each)),
    ...after.filter((each) => !before.includes(each)),
  ];
  const amounts = ['reading', 'stock', 'h', 'pcs'].map((kind) => `${kind} ${change.changeValue}`);
  ledger.giveUp([
    ...differing,
    ...amounts,
    ...work.flatMap(({ text, picture }) => [text ?? '', picture ?? '']),
  ]);
  if (job) {
    ledger.giveUp([`end ${job.jobNo}`]);
    if (/^(CreateJob|Activated)/.test(change.changeType)) ledger.giveUpJob(nameOf(job));
  }
  return `given up: ${describeChange(change)}`;
}
