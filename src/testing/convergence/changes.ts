import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobService } from '@/job/Job/services/job.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangesService, type Change } from '@/shared/changeLog/services/changes.service';
import { ChangesPage } from '@/shared/pages/changes/changes.page';
import { AlertService } from '@/shared/services/alert.service';
import { without } from '../played-day';
import { query } from '../test-database';
import { listWork, nameOf, placeOf } from './jobs';
import { pick, type Deed, type World } from './world';

/** More than ever wait in a round. */
const MOST_CHANGES = 60;

export const readWaiting = () => TestBed.inject(ChangesService).getUnsyncedChanges();

export const describeChange = ({ changeType, changeDescription, refusal, objectDeleted }: Change) =>
  `${changeType}${objectDeleted ? ' (deleted)' : ''} of ${changeDescription}${refusal ? ` (${refusal})` : ''}`;

/** The page itself says what can be done. The user answers yes to all that it asks. */
function openPage(): ChangesPage {
  vi.spyOn(TestBed.inject(AlertService), 'showConfirmationDialog').mockResolvedValue(true);
  const overlay = { present: async () => undefined, dismiss: async () => true };
  vi.spyOn(TestBed.inject(LoadingController), 'create').mockResolvedValue(overlay as never);
  return TestBed.runInInjectionContext(() => new ChangesPage());
}

export const canGiveUp = (change: Change) => openPage()['hasDetails'](change);

/** One refused change, or all of them. */
export const handleRefusedChange: Deed = async (world) => {
  if (world.draw(2)) return deleteAll(world);
  const change = pick(world, (await readWaiting()).filter(canGiveUp));
  return change && giveUp(world, change);
};

/** One after the other: some go along with others, and what the office has to take back waits on. */
export async function deleteAll(world: World): Promise<string | undefined> {
  const done: string[] = [];
  const seen = new Set<string>();
  while (done.length < MOST_CHANGES) {
    const change = (await readWaiting()).find(
      (each) => canGiveUp(each) && !seen.has(each.changeObject?.guid ?? ''),
    );
    if (!change) break;
    if (change.changeObject) seen.add(change.changeObject.guid);
    done.push(await giveUp(world, change));
  }
  return done.join('; ') || undefined;
}

async function giveUp(world: World, change: Change): Promise<string> {
  if (change.changeObject) return deleteChange(world, change, change.changeObject);
  if (change.deletedForm && (!change.isRefused || world.draw(2))) {
    await openPage()['keepForm'](change);
    return `kept: ${describeChange(change)}`;
  }
  const before = await readPlaces();
  await openPage()['deleteChange'](change);
  world.ledger.giveUp(without(before, await readPlaces()));
  return `deleted: ${describeChange(change)}`;
}

/** What the user has written in forms. */
async function readPlaces(): Promise<string[]> {
  const forms = await query<{ formJSON: string }>('SELECT formJSON FROM kolvaneForm');
  return forms.flatMap(({ formJSON }) => /"Value":"(text \d+\.)"/.exec(formJSON)?.[1] ?? []);
}

async function deleteChange(
  { ledger }: World,
  change: Change,
  row: ChangeLogEntity,
): Promise<string> {
  const changes = TestBed.inject(ChangesService);
  const isInDoubt = await changes.mayBeInOffice(row);
  const work = await changes.describeWork(row);
  const job = await findJobOf(row);
  const before = describeJob(job);
  await openPage()['deleteChange'](change);

  const { changeType, changeValue, objectDeleted } = change;
  if (job) {
    const name = nameOf(job);
    const after = describeJob(await TestBed.inject(JobService).getByGuid(job.guid));
    ledger.delete(without(before, after), isInDoubt, name);
    ledger.restore(without(after, before), isInDoubt, name);
    // A corrected remark changes back when the office tells it again.
    ledger.giveUp(work.flatMap(({ text }) => (text && after.includes(text) ? text : [])));
    // What else the office has of the job, or has still to delete, the user asks there.
    const isWhole = /^(Activated|CreateJob)/.test(changeType);
    if (objectDeleted || (isInDoubt && isWhole)) ledger.giveUpJob(name);
    if (/GPS|CreateJob$/.test(changeType)) {
      for (const thing of [name, job.componentNo!]) ledger.giveUpJob(placeOf(thing));
    }
  }
  const pictures = /^(JobPicture|CreateJob)$/.test(changeType)
    ? work.flatMap(({ picture }) => picture ?? [])
    : [];
  ledger.delete([...pictures, `reading ${changeValue}`, `stock ${changeValue}`], isInDoubt);
  return `deleted${isInDoubt ? ', though the office may have it' : ''}: ${describeChange(change)}`;
}

async function findJobOf(row: ChangeLogEntity): Promise<JobEntity | undefined> {
  const names = [row.objectGuid, row.primaryReferenceGuid];
  const [job] = await query<{ guid: string }>(
    `SELECT guid FROM job WHERE guid IN (?, ?) OR jobHistoryGuid IN (?, ?)`,
    [...names, ...names],
  );
  return job && TestBed.inject(JobService).getByGuid(job.guid);
}

function describeJob(job: JobEntity | undefined): string[] {
  if (!job) return [];
  const end = job.status === 'Finalized' ? [`end ${job.jobNo}`] : [];
  return [...listWork(job), nameOf(job), ...end];
}
