import { TestBed } from '@angular/core/testing';
import { Refusal, type Call } from '../../../../sandbox/router.ts';
import { routes } from '../../../../sandbox/routes/index.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { addResource, createJobDraft, setComponent } from '@/job/Job/services/job-draft';
import { JobService } from '@/job/Job/services/job.service';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ItemService } from '@/job/item/services/item.service';
import { ResourceService } from '@/job/resource/services/resource.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { addHours, findJob, JOBS, takePicture } from '@/testing/test-engineer';
import { OpenForm } from '@/testing/test-forms';
import { becomeQuiet, sendRealFiles, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async () => ({ data: btoa('picture') }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

/** In each run the same thing goes wrong, and nothing ever mends it. */
describe('work behind something that never gets through', () => {
  let sandbox: Sandbox;
  let jobs: JobService;

  beforeEach(async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await sendRealFiles();
    sandbox = await startTestServer();
    await setUpPhone();
    jobs = TestBed.inject(JobService);
  });
  afterEach(async () => {
    vi.restoreAllMocks();
    sandbox.faults.clear();
    await becomeQuiet(sandbox);
    await stopTestServer(sandbox);
  });

  const read = async () => (await jobs.getByGuid(findJob(sandbox.state, JOBS.fresh).guid))!;
  const createJob = async (status: 'Open' | 'Final', ...pictures: string[]) => {
    const component = sandbox.state.components.find(({ componentNo }) => componentNo === '303')!;
    const draft = createJobDraft(status, component.unitGuid!);
    setComponent(Object.assign(draft, { name: 'Crane drips' }), component as ComponentEntity);
    addResource(draft, (await TestBed.inject(ResourceService).getAll())[0]);
    for (const picture of pictures) await jobs.createNewPictureEntity(picture, draft);
    await TestBed.inject(JobCreatorService).saveJob(draft);
    return draft;
  };
  /** The link dies with each upload: no other request gets through after it. */
  const dieWithUploads = () => {
    let isDead = false;
    sandbox.faults.strike = (_method, path) => {
      isDead ||= /\/file$/i.test(path);
      return isDead ? { action: 'refuse' } : undefined;
    };
    return () => (isDead = false);
  };

  const obstacles: Record<string, () => Promise<(() => void) | void>> = {
    'a form whose request breaks off': async () => {
      const permit = await OpenForm.make('F-10');
      await permit.fill({ Place: 'Engine room' }).sign('Responsible', 'the chief').submit();
      sandbox.faults.add({ action: 'refuse', path: 'Forms/appSubmit', times: 0 });
    },
    'a new job that a gateway gives up': async () => {
      await createJob('Open');
      sandbox.faults.add({ action: 'status', status: 504, path: 'Jobs/appSubmit', times: 0 });
    },
    'a picture of the same job with which the link dies': async () => {
      await takePicture((await read()).jobHistory!, 'nozzle');
      return dieWithUploads();
    },
    'another unit that fails at its log-in': async () => {
      const route = routes.find(({ method, path }) => method === 'POST' && path === 'Auth')!;
      const { handle } = route;
      const { unitNo } = sandbox.state.units.find((unit) => unit.guid !== ourUnit())!;
      vi.spyOn(route, 'handle').mockImplementation((call: Call) => {
        if ((call.body as { unitNo?: string }).unitNo === unitNo) throw new Refusal(500);
        return handle(call);
      });
    },
  };
  const ourUnit = () => findJob(sandbox.state, JOBS.fresh).unitGuid;

  it.each(Object.keys(obstacles))('goes past %s', async (obstacle) => {
    await jobs.activate(await read());
    await addHours((await read()).jobHistory!, 3);
    const recover = await obstacles[obstacle]();
    for (const _ of [1, 2, 3]) {
      recover?.();
      await synchronize().catch(() => undefined);
    }
    const { jobHistoryGuid } = findJob(sandbox.state, JOBS.fresh);
    const { resources } = sandbox.state.jobHistories.get(jobHistoryGuid)!;
    expect(resources.map(({ manhour }) => manhour)).toEqual([3]);
  });

  it('lets a new job go without the picture with which the link dies', async () => {
    await createJob('Open', 'DATA/crane.jpg');
    const recover = dieWithUploads();
    for (const _ of [1, 2, 3]) {
      recover();
      await synchronize().catch(() => undefined);
    }
    expect(sandbox.state.jobs.all(({ name }) => name === 'Crane drips')).toHaveLength(1);
  });

  const takeFormPictures = async () => {
    const inspection = await OpenForm.make('F-30');
    for (const name of ['flange', 'gasket']) inspection.takePicture('Pictures', name);
    await inspection.save();
  };

  it('finishes a job without the picture with which the link dies', async () => {
    // Those of a form have their turn first, and the link dies with them, too.
    await takeFormPictures();
    await jobs.activate(await read());
    await addHours((await read()).jobHistory!, 3);
    await takePicture((await read()).jobHistory!, 'nozzle');
    await jobs.finalizeJob(await read(), new Date());
    const recover = dieWithUploads();
    for (const _ of [1, 2, 3, 4, 5]) {
      recover();
      await synchronize().catch(() => undefined);
    }
    const { jobHistoryGuid } = findJob(sandbox.state, JOBS.fresh);
    expect(sandbox.state.jobHistories.get(jobHistoryGuid)).toMatchObject({ status: 'Final' });
  });

  it('lets a job go with the picture for which alone it has stayed', async () => {
    await jobs.activate(await read());
    await takePicture((await read()).jobHistory!, 'nozzle');
    await jobs.finalizeJob(await read(), new Date());
    const recover = dieWithUploads();
    for (const _ of [1, 2, 3]) {
      recover();
      await synchronize().catch(() => undefined);
    }
    expect(await read()).toBeDefined();
    sandbox.faults.strike = () => undefined;
    await synchronize();
    expect(await read()).toBeUndefined();
  });

  it.each<[string, () => Promise<unknown>]>([
    ['a new job', () => createJob('Open', 'DATA/crane.jpg')],
    [
      'a registration',
      async () => {
        await jobs.activate(await read());
        await takePicture((await read()).jobHistory!, 'nozzle');
      },
    ],
    ['a form', takeFormPictures],
  ])('keeps no news away when the link dies with each picture of %s', async (_, prepare) => {
    await prepare();
    const recover = dieWithUploads();
    await expect(synchronize()).rejects.toBeDefined();
    recover();
    const storage = TestBed.inject(LocalStorageService);
    await storage.setFullSyncNextTime(true);
    const [item] = sandbox.state.items.all();
    sandbox.state.items.change(item.guid, { name: 'Renamed in the office' });
    await synchronize().catch(() => undefined);
    expect(await TestBed.inject(ItemService).getByGuid(item.guid)).toMatchObject({
      name: 'Renamed in the office',
    });
    expect(await storage.getFullSyncNextTime()).toBe(false);
  });

  it('fetches everything once, also when a picture gets through that has broken a run', async () => {
    await jobs.activate(await read());
    await takePicture((await read()).jobHistory!, 'nozzle');
    sandbox.faults.add({ action: 'refuse', path: '*/file' });
    await expect(synchronize()).rejects.toBeDefined();
    sandbox.requests.clear();
    await synchronize();
    expect(sandbox.requests.to('Documents/')).toHaveLength(1);
    expect(sandbox.requests.to('Items/search?')).toHaveLength(1);
  });

  it('lets the user delete what two good runs have not sent', async () => {
    // The office has the job and need not read it again, and no download brings the number of one that is done.
    const job = await createJob('Final');
    sandbox.faults.add({ action: 'cut', path: 'Jobs/appSubmit' });
    await expect(synchronize()).rejects.toThrow();
    await jobs.updateJobGPSCoordinates(Object.assign(job, { gpsLatitude: 55, gpsLongitude: 8 }));

    const changes = TestBed.inject(ChangesService);
    const report = TestBed.inject(RefusalReport);
    for (const isRefused of [false, true, true]) {
      await synchronize();
      const waiting = await changes.getUnsyncedChanges();
      expect(waiting).toMatchObject([{ changeType: 'JobGPSCoordinate', isRefused }]);
      expect(report.take()).toHaveLength(isRefused ? 1 : 0);
    }
    const [{ changeObject }] = await changes.getUnsyncedChanges();
    await changes.discard(changeObject!);
    expect(await changes.hasPendingChanges()).toBe(false);
  });
});
