import { TestBed } from '@angular/core/testing';
import { PLANT_NO, SHIP_NO, userGuid } from '../../../../../sandbox/data/accounts.ts';
import type { Sandbox } from '../../../../../sandbox/server.ts';
import { JobService } from '@/job/Job/services/job.service';
import { addHours, findJob, JOBS, takePicture } from '@/testing/test-engineer';
import { selectUnit, sendRealFiles, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

describe('jobs that stay when the user goes on in another unit', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    await sendRealFiles();
    sandbox = await startTestServer({ version: '5.15.32' });
    await setUpPhone(SHIP_NO);
  });

  afterEach(async () => {
    vi.unstubAllGlobals();
    await stopTestServer(sandbox);
  });

  const readJob = async () =>
    (await TestBed.inject(JobService).getByGuid(findJob(sandbox.state, JOBS.fresh).guid))!;
  const findMissing = async () =>
    TestBed.inject(JobService).findMissingOnJobHistory(await readJob());

  it('keep to the rules and the users of their own', async () => {
    await selectUnit(PLANT_NO);
    sandbox.faults.add({ action: 'refuse', path: 'Options' });
    await expect(synchronize()).rejects.toThrow();

    await TestBed.inject(JobService).activate(await readJob());
    const { jobHistory } = await readJob();
    expect(await findMissing()).toMatchObject({ timeUsed: true, remark: false });
    await addHours(jobHistory!, 2);
    expect(await findMissing()).toMatchObject({ timeUsed: false });
    expect((await readJob()).jobHistory!.resources).toMatchObject([
      { guidForReferencedObject: userGuid('E-01', SHIP_NO) },
    ]);

    // What the server refuses keeps the job here, beside the whole of the other unit.
    await takePicture(jobHistory!, 'nozzle');
    sandbox.faults.add({ action: 'status', status: 400, path: 'Documents/*', times: 0 });
    await synchronize();
    sandbox.faults.clear();
    sandbox.requests.clear();
    await synchronize();
    const sent = sandbox.requests.all().filter(({ path }) => /^Documents\/.*\/file/.test(path));
    expect(sent).toMatchObject([
      { path: expect.stringContaining('?imageDimension=Dimension1024x768&imageQuality=70') },
    ]);
  });
});
