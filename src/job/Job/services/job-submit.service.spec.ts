import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { FileService } from '@/shared/document/services/file.service';
import { JobCreateStatus } from '@/shared/model/types';
import { JobHistorySubmitService } from '@/job/JobHistory/services/job-history-submit.service';
import { JobHistoryResourceService } from '@/job/JobHistory/services/job-history-resource.service';
import { JobHistoryPictureService } from '@/job/JobHistory/services/job-history-picture.service';
import { addHours, takePicture } from '@/testing/test-engineer';
import { downloadJobs, logIn } from '@/testing/test-device';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { JobEntity } from '../model/job.entity';
import { JobCreatorService } from './job-creator.service';
import { createJobDraft, setComponent } from './job-draft';
import { JobSubmitService } from './job-submit.service';
import { JobService } from './job.service';

describe('jobs on their way to the server', () => {
  let sandbox: Sandbox;
  let jobs: JobService;
  let submitter: JobSubmitService;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await logIn(sandbox);
    await downloadJobs();
    jobs = TestBed.inject(JobService);
    submitter = TestBed.inject(JobSubmitService);
  });

  afterEach(() => stopTestServer(sandbox));

  const readPending = async () => {
    const changes = await TestBed.inject(ChangeLogService).getPendingChanges();
    return changes.map(({ changeType }) => changeType).sort();
  };
  const findOnServer = (test: (job: Record<string, unknown>) => boolean) =>
    sandbox.state.jobs.all(test);

  it.each([true, false])(
    'creates a job once, whatever guid the server gives it (a new one: %s)',
    async (ownGuids) => {
      Object.assign(sandbox.state.settings, { ownGuids });
      const component = sandbox.state.components.find(() => true)!;
      const job = Object.assign(new JobEntity(), {
        guid: 'mine',
        unitGuid: component.unitGuid,
        componentGuid: component.guid,
        componentNo: component.componentNo,
        componentGPSLatitude: 55.5,
        componentGPSLongitude: 12.5,
        movesComponent: true,
        name: 'Oil on the floor',
        createStatus: JobCreateStatus.New,
        createdOnClient: true,
      });
      await TestBed.inject(JobCreatorService).saveJob(job);
      await jobs.activate(job);

      sandbox.faults.add({ action: 'cut', path: 'Jobs/appSubmit' });
      await expect(submitter.submitJobs()).rejects.toThrow();
      await submitter.submitJobs();
      await submitter.submitJobs();

      const created = findOnServer(({ name }) => name === job.name);
      expect(created).toHaveLength(1);
      expect(created[0].jobHistoryGuid).toBe(sandbox.state.ownGuid(job.jobHistory!.guid));
      expect(sandbox.requests.to('Jobs/appSubmit')).toHaveLength(2);
      expect(await jobs.getByGuid(created[0].guid)).toMatchObject({ status: 'Activated' });
      // A server that knows the job need not have read what was done on it since.
      expect(await readPending()).toEqual(['Activated', 'ComponentGPSCoordinate']);
      expect(await submitter.getComponentGpsCoordinates()).toMatchObject([
        { guid: component.guid, gpsLatitude: 55.5, gpsLongitude: 12.5 },
      ]);
    },
  );

  it('keeps a new job until the server has said something of it, or nothing twice', async () => {
    const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
    const job = Object.assign(createJobDraft('Open', unitGuid!), { componentGuid, name: 'Leak' });
    await TestBed.inject(JobCreatorService).saveJob(job);
    const isPending = async () => (await readPending()).includes('CreateJob');
    const answers = [
      { action: 'refuse' },
      { action: 'status', status: 400 },
      { action: 'status', status: 200, body: [] },
      { action: 'empty' },
    ] as const;
    for (const answer of answers) {
      sandbox.faults.add({ ...answer, path: 'Jobs/appSubmit' });
      await submitter.submitJobs().catch(() => undefined);
      expect(await isPending()).toBe(answer !== answers.at(-1));
    }
    expect(findOnServer(({ name }) => name === 'Leak')).toHaveLength(1);
  });

  it('keeps what was done on the copy that a download has brought of a new job', async () => {
    const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
    const job = Object.assign(createJobDraft('Open', unitGuid!), { componentGuid, name: 'Leak' });
    await TestBed.inject(JobCreatorService).saveJob(job);
    const begin = async (guid: string, manhour: number) => {
      await jobs.activate((await jobs.getByGuid(guid))!);
      await addHours((await jobs.getByGuid(guid))!.jobHistory!, manhour);
    };
    await begin(job.guid, 1);
    sandbox.faults.add({ action: 'status', status: 500, taken: true, path: 'Jobs/appSubmit' });
    await submitter.submitJobs();
    await addHours((await jobs.getByGuid(job.guid))!.jobHistory!, 4);
    await downloadJobs();
    const [copy] = findOnServer(({ name }) => name === 'Leak');
    await addHours((await jobs.getByGuid(copy.guid))!.jobHistory!, 2);

    await submitter.submitJobs();
    await TestBed.inject(JobHistorySubmitService).submitJobHistories();
    expect(await jobs.getByGuid(job.guid)).toBeUndefined();
    await downloadJobs();
    const { jobHistory } = (await jobs.getByGuid(copy.guid))!;
    expect(jobHistory!.resources!.map(({ manhour }) => manhour).sort()).toEqual([1, 2, 4]);
    expect(await readPending()).toEqual([]);
  });

  it.each([
    // No download brings the number of one that is done, without which its position can't go by itself.
    ['before', 'Final', [54]],
    ['before and after', 'Open', [54, 55]],
  ] as const)(
    'keeps the position of a new job that was moved %s the answer that got lost (%s)',
    async (_, status, [before, after]) => {
      const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
      const job = Object.assign(createJobDraft(status, unitGuid!), { componentGuid, name: 'Leak' });
      await TestBed.inject(JobCreatorService).saveJob(job);
      const move = (gpsLatitude: number) =>
        jobs.updateJobGPSCoordinates(Object.assign(job, { gpsLatitude, gpsLongitude: 8 }));
      await move(before);
      sandbox.faults.add({ action: 'status', status: 500, taken: true, path: 'Jobs/appSubmit' });
      await submitter.submitJobs();
      const [{ guid }] = findOnServer(({ name }) => name === 'Leak');
      if (after) await move(after);
      await downloadJobs();

      for (const _ of [1, 2]) await submitter.submitJobs();
      const position = { gpsLatitude: after ?? before };
      expect(sandbox.state.jobs.get(guid)).toMatchObject(position);
      expect(await jobs.getByGuid(guid)).toMatchObject(position);
      expect(await readPending()).toEqual([]);
    },
  );

  it('counts hours once that were corrected before a download had named the registration of their new job', async () => {
    const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
    const job = Object.assign(createJobDraft('Open', unitGuid!), { componentGuid, name: 'Leak' });
    await TestBed.inject(JobCreatorService).saveJob(job);
    await jobs.activate(job);
    for (const manhour of [1, 2]) {
      await addHours((await jobs.getByGuid(job.guid))!.jobHistory!, manhour);
    }
    await submitter.submitJobs();
    const [{ guid, jobHistoryGuid }] = findOnServer(({ name }) => name === 'Leak');
    const readHours = async () => (await jobs.getByGuid(guid))!.jobHistory!.resources!;
    const hours = (await readHours()).find(({ manhour }) => manhour === 1)!;
    await TestBed.inject(JobHistoryResourceService).storeWithChange(
      Object.assign(hours, { manhour: 4 }),
    );

    const path = 'JobHistories/appSubmit';
    sandbox.faults.add({ action: 'status', status: 500, taken: true, path });
    for (const _ of [1, 2]) {
      await TestBed.inject(JobHistorySubmitService).submitJobHistories();
      await downloadJobs();
      expect((await readHours()).map(({ manhour }) => manhour).sort()).toEqual([2, 4]);
    }
    const { resources } = sandbox.state.jobHistories.get(String(jobHistoryGuid))!;
    expect(resources.map(({ manhour }) => manhour).sort()).toEqual([2, 4]);
    expect(await readPending()).toEqual([]);
  });

  it('brings a picture that comes after its new job to the registration as the server names it', async () => {
    const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
    const job = Object.assign(createJobDraft('Open', unitGuid!), { componentGuid, name: 'Leak' });
    await TestBed.inject(JobCreatorService).saveJob(job);
    await jobs.activate(job);
    await takePicture((await jobs.getByGuid(job.guid))!.jobHistory!, 'leak');
    await submitter.submitJobs();
    await downloadJobs();

    const pictures = TestBed.inject(JobHistoryPictureService);
    const [picture] = await pictures.submitJobHistoriesPictures();
    sandbox.state.documents.put({ guid: 'document', documentNo: 'A1' });
    picture.documentNo = 'A1';
    await pictures.afterSubmitJobHistoryPicture(picture, 'document');
    await TestBed.inject(JobHistorySubmitService).submitJobHistories();
    const [{ jobHistoryGuid }] = findOnServer(({ name }) => name === 'Leak');
    const { documents } = sandbox.state.jobHistories.get(String(jobHistoryGuid))!;
    expect(documents).toMatchObject([{ guid: 'document' }]);
    expect(await readPending()).toEqual([]);
  });

  it.each([
    ['refuses', 400, 1],
    ['is too busy for', 429, 5],
  ])(
    'lets a new job wait when the server %s its picture, but not for ever',
    async (_, status, runs) => {
      vi.spyOn(TestBed.inject(FileService), 'loadFileBlob').mockResolvedValue(new FormData());
      const { unitGuid, guid: componentGuid } = sandbox.state.components.find(() => true)!;
      const job = Object.assign(createJobDraft('Open', unitGuid!), { componentGuid, name: 'Leak' });
      await jobs.createNewPictureEntity('DATA/leak.jpg', job);
      await TestBed.inject(JobCreatorService).saveJob(job);
      sandbox.faults.add({ action: 'status', status, path: 'Documents', times: 0 });
      const left: string[][] = [];
      for (let run = 0; run <= runs; run++) {
        await submitter.submitJobDocuments();
        await submitter.submitJobs();
        left.push(await readPending());
      }
      expect(left).toEqual([...Array<string[]>(runs).fill(['CreateJob']), ['JobPicture']]);
    },
  );

  it('sends the last position of a job, and leaves the work on it pending', async () => {
    const { guid } = findOnServer(({ jobNo }) => jobNo === '1003')[0];
    await jobs.activate((await jobs.getByGuid(guid))!);
    for (const gpsLatitude of [54, 55]) {
      const job = (await jobs.getByGuid(guid))!;
      await jobs.updateJobGPSCoordinates(Object.assign(job, { gpsLatitude, gpsLongitude: 12 }));
    }
    expect(await readPending()).toEqual(['Activated', 'JobGPSCoordinate']);
    await submitter.submitJobs();
    expect(sandbox.state.jobs.get(guid)).toMatchObject({ gpsLatitude: 55, gpsLongitude: 12 });
    expect(await readPending()).toEqual(['Activated']);
  });

  it.each([
    ['JobGPSCoordinate', 'Jobs/appSubmit'],
    ['ComponentGPSCoordinate', 'Components/appSubmit'],
  ])('names of all that was done to a job the %s that was refused', async (changeType, path) => {
    const { guid } = findOnServer(({ jobNo }) => jobNo === '1003')[0];
    await jobs.activate((await jobs.getByGuid(guid))!);
    const job = Object.assign((await jobs.getByGuid(guid))!, { gpsLatitude: 54, gpsLongitude: 12 });
    await jobs.updateJobGPSCoordinates(job);
    const position = { componentGPSLatitude: 54, componentGPSLongitude: 12 };
    await jobs.updateComponentGPSCoordinates(Object.assign(job, position));
    sandbox.faults.add({ action: 'status', status: 400, path });
    await submitter.submitJobs();
    await submitter.submitComponentGpsCoordinates(await submitter.getComponentGpsCoordinates());
    expect(TestBed.inject(RefusalReport).take()).toMatchObject([{ changeType }]);
    const waiting = await TestBed.inject(ChangeLogService).getPendingChanges();
    const refused = waiting.filter(({ hasSyncErrors }) => hasSyncErrors);
    expect(refused).toMatchObject([{ changeType }]);
  });

  it('moves a component to where it was moved last, on whichever job', async () => {
    const component = sandbox.state.components.find(({ gpsLatitude }) => !!gpsLatitude)!;
    await TestBed.inject(ComponentService).updateOrInsertEntity(
      Object.assign(new ComponentEntity(), component),
    );
    const draft = () => {
      const job = createJobDraft('Open', component.unitGuid!);
      setComponent(job, component as ComponentEntity);
      return job;
    };
    const [first, second] = [draft(), draft()].sort((a, b) => (a.guid < b.guid ? 1 : -1));
    for (const job of [first, second]) await TestBed.inject(JobCreatorService).saveJob(job);
    vi.useFakeTimers({ toFake: ['Date'] });
    for (const [job, latitude] of [
      [second, 54],
      [first, 55],
      [second, 56],
      [first, 57],
    ] as const) {
      // The ship sails west.
      vi.setSystemTime(Date.now() - 3_600_000);
      const position = { componentGPSLatitude: latitude, componentGPSLongitude: 12 };
      await jobs.updateComponentGPSCoordinates(Object.assign(job, position));
      expect(await submitter.getComponentGpsCoordinates()).toMatchObject([
        { guid: component.guid, gpsLatitude: latitude, gpsLongitude: 12 },
      ]);
    }
    vi.useRealTimers();
    const stored = await TestBed.inject(ComponentService).getByGuid(component.guid);
    expect(stored).toMatchObject({ gpsLatitude: 57, gpsLongitude: 12 });
  });
});
