import { TestBed } from '@angular/core/testing';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobService } from '@/job/Job/services/job.service';
import { query } from '../test-database';
import { pick, type World } from './world';

/** Some that a colleague has begun, some in a sequence, and some of the other unit. */
const JOB_NOS = [
  ...['1030', '1003', '1032', '1040', '1041', '50010', '1020', '1002', '1002-1'],
  ...['50014', '50040'],
];

/** Mostly one of the first, so that everybody works on the same ones. */
export const findOfficeJob = ({ sandbox, draw }: World) => {
  const wanted = JOB_NOS[draw(1 + draw(JOB_NOS.length))];
  return sandbox.state.jobs.find(({ jobNo }) => jobNo === wanted);
};

/** One of the office's jobs, or one that the user has made. */
export async function findJob(world: World): Promise<JobEntity | undefined> {
  const own = await query<{ guid: string }>(
    `SELECT guid FROM job WHERE name LIKE 'text %' ORDER BY name`,
  );
  const job = world.draw(4) === 0 && own.length > 0 ? pick(world, own) : findOfficeJob(world);
  return job && TestBed.inject(JobService).getByGuid(job.guid);
}

/** The office gives a new job its number later. */
export const nameOf = ({ jobNo, name }: JobEntity) => (name?.startsWith('text ') ? name : jobNo!);

/** Under this name the ledger has the position of a job or of a component. */
export const placeOf = (name: string) => `place of ${name}`;

/** What the device shows of the work on a job, each piece as the ledger names it. */
export function listWork(job: JobEntity | undefined): string[] {
  const { resources, items, responses, jobHistoryPictures } = job?.jobHistory ?? {};
  return [
    ...(resources ?? []).flatMap(({ deleted, manhour }) => (deleted ? [] : `h ${manhour}`)),
    ...(items ?? []).flatMap(({ deleted, quantity }) => (deleted ? [] : `pcs ${quantity}`)),
    ...(responses ?? []).flatMap(({ deleted, text }) => (deleted ? [] : `${text}`)),
    ...(jobHistoryPictures ?? []).flatMap(({ fileLocation }) => fileLocation ?? []),
  ];
}

/** Work that is neither in the office nor on the device. */
export async function findLostWork({ sandbox, ledger }: World): Promise<string[]> {
  const jobs = TestBed.inject(JobService);
  const stored = await query<{ guid: string }>('SELECT guid FROM job');
  const all = await Promise.all(stored.map(({ guid }) => jobs.getByGuid(guid)));
  // A job may have gone to the office without them.
  const pictures = await query<{ fileLocation: string }>(
    'SELECT fileLocation FROM jobDocumentLink WHERE fileLocation IS NOT NULL',
  );
  return ledger.findLost(sandbox.state, [
    ...pictures.map(({ fileLocation }) => fileLocation),
    ...all.flatMap((job) => [
      ...listWork(job),
      job?.name ?? '',
      `position ${job?.gpsLatitude}`,
      `position ${job?.componentGPSLatitude}`,
      job?.status === 'Finalized' ? `end ${job.jobNo}` : '',
    ]),
  ]);
}
