import { TestBed } from '@angular/core/testing';
import { JobHistoryItemService } from '@/job/JobHistory/services/job-history-item.service';
import type { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobService } from '@/job/Job/services/job.service';
import { bookHistory } from '../../../../sandbox/booking.ts';
import {
  addHours,
  changeHours,
  listUsedItem,
  takePicture,
  useItem,
  writeRemark,
} from '../../test-engineer';
import { findJob, findOfficeJob, listWork, nameOf } from '../jobs';
import { pick, type Area, type Deed, type World } from '../world';

const DAY = '2026-01-06T00:00:00.000Z';

/** Something done to the registration of a job, which is begun where need be. */
function onJob(act: (job: JobEntity, world: World) => Promise<string | undefined>): Deed {
  return async (world) => {
    const jobs = TestBed.inject(JobService);
    let job = await findJob(world);
    if (!job) return undefined;
    if (await jobs.canActivate(job)) {
      await jobs.activate(job);
      job = (await jobs.getByGuid(job.guid))!;
    }
    if (job.status !== 'Activated' || !job.jobHistory) return undefined;
    const before = listWork(job);
    const done = await act(job, world);
    const after = listWork(await jobs.getByGuid(job.guid));
    world.ledger.book(nameOf(job), before, after);
    return done && `${done} on ${nameOf(job)}, which shows ${after.join(', ') || 'nothing'}`;
  };
}

const onHours = (
  act: (line: JobHistoryResourceEntity, world: World) => { manhour?: number; deleted?: boolean },
) =>
  onJob(async ({ jobHistory }, world) => {
    const line = pick(
      world,
      jobHistory!.resources!.filter(({ deleted }) => !deleted),
    );
    if (!line) return undefined;
    const { guid, manhour } = line;
    const change = act(line, world);
    await changeHours(jobHistory!, guid, change);
    return `${manhour} h ${change.deleted ? 'deleted' : `become ${change.manhour} h`}`;
  });

/** Work on the office's jobs, and on those that the user has made. */
export const registrations: Area = {
  user: [
    onJob(async ({ jobHistory }, { ledger }) => {
      const hours = ledger.nextUsualAmount();
      await addHours(jobHistory!, hours);
      return `${hours} h`;
    }),
    onHours((_, { ledger }) => ({ manhour: ledger.nextUsualAmount() })),
    onHours(() => ({ deleted: true })),
    onJob(async ({ jobHistory }, { ledger }) => {
      const quantity = ledger.nextUsualAmount();
      await useItem(jobHistory!, quantity);
      return `${quantity} pcs`;
    }),
    onJob(async ({ jobHistory }) => {
      const items = TestBed.inject(JobHistoryItemService);
      if (items.getItemUsage(jobHistory!).length === 0) return undefined;
      const line = listUsedItem(jobHistory!).at(-1)!;
      await items.deleteJobHistoryItem(jobHistory!, line, false);
      return `${line.quantity} pcs deleted`;
    }),
    onJob(async ({ jobHistory }, { ledger }) => {
      const text = ledger.nextText();
      await writeRemark(jobHistory!, text);
      return `remark "${text}"`;
    }),
    onJob(async ({ jobHistory }, { ledger }) => {
      const name = ledger.nextPicture();
      await takePicture(jobHistory!, name);
      return name;
    }),
    onJob(async (job, { ledger }) => {
      const jobs = TestBed.inject(JobService);
      if (!(await jobs.canFinalize(job))) {
        await writeRemark(job.jobHistory!, ledger.nextText());
        job = (await jobs.getByGuid(job.guid))!;
        if (!(await jobs.canFinalize(job))) return 'remark';
      }
      await jobs.finalizeJob(job, new Date());
      if (job.jobNo) ledger.add(`end ${job.jobNo}`, nameOf(job));
      return 'finalized';
    }),
  ],
  office: [
    async (world) => {
      const job = findOfficeJob(world);
      if (!job || job.finished) return undefined;
      const manhour = world.ledger.nextAmount();
      bookOn(world, job, [{ manhour, resourceNo: 'E-04' }]);
      world.ledger.addOfColleague(`h ${manhour}`, job.jobNo);
      return `colleague books ${manhour} h on ${job.jobNo}`;
    },
    async (world) => {
      const { jobHistories } = world.sandbox.state;
      const job = findOfficeJob(world);
      const history = job && jobHistories.get(job.jobHistoryGuid);
      const line = history && pick(world, history.resources);
      if (!line) return undefined;
      const manhour = Number((line.manhour + 100).toFixed(2));
      world.ledger.contest(`h ${line.manhour}`, job.jobNo);
      jobHistories.change(history.guid, {
        resources: history.resources.map((each) => (each === line ? { ...line, manhour } : each)),
      });
      return `colleague corrects ${line.manhour} h on ${job.jobNo} to ${manhour} h`;
    },
    async (world) => {
      const job = findOfficeJob(world);
      if (!job || job.finished) return undefined;
      bookOn(world, job, [], 'Final');
      world.ledger.contest(`end ${job.jobNo}`, job.jobNo);
      return `colleague finishes ${job.jobNo}`;
    },
  ],
};

function bookOn(
  { sandbox, ledger }: World,
  { guid: jobGuid, unitGuid, jobHistoryGuid }: NonNullable<ReturnType<typeof findOfficeJob>>,
  resources: object[],
  status?: 'Final',
): void {
  const guid = `by a colleague ${ledger.nextText()}`;
  bookHistory(sandbox.state, {
    guid: jobHistoryGuid ?? guid,
    unitGuid,
    jobGuid,
    status,
    createdOnClient: !jobHistoryGuid,
    doneDate: DAY,
    resources: resources.map((line) => ({ guid, unitGuid, createdOnClient: true, ...line })),
  });
}
