import { TestBed } from '@angular/core/testing';
import { PLANT_NO, unitGuid } from '../../../../sandbox/data/accounts.ts';
import type { Link } from '../../../../sandbox/link.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { JobListChecksumService } from '@/job/Job/services/job-list-checksum.service';
import { JobService } from '@/job/Job/services/job.service';
import { ComponentService } from '@/job/component/services/component.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { TokenService } from '@/shared/user/services/token.service';
import { query } from '@/testing/test-database';
import { addHours, findJob, JOBS } from '@/testing/test-engineer';
import { readCounter } from '@/testing/test-readings';
import { becomeQuiet, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const LARGE = /^((Components|Items)\/search|Jobs\/appRequest)$/;

/** Answers come only when the app asks for nothing more without them. What is answered together is one round trip. */
function followTrips(sandbox: Sandbox): string[][] {
  const trips: string[][] = [];
  let waiting: { path: string; send: () => void }[] = [];
  const answerAll = async () => {
    for (let calm = 0, known = 0; calm < 10; calm++) {
      await new Promise((resolve) => setTimeout(resolve, 10));
      if (waiting.length > known) calm = 0;
      known = waiting.length;
    }
    const answered = waiting;
    waiting = [];
    trips.push(answered.map(({ path }) => path));
    for (const { send } of answered) send();
  };
  const link: Pick<Link, 'bring' | 'answer'> = {
    bring: async () => undefined,
    answer: async (response, bytes) => {
      const send = () => void response.end(bytes);
      const path = response.req.url!.replace(/^\/(api\/)?|\?.*/g, '');
      // Nobody waits for a confirmation.
      if (path.startsWith('Device/')) return send();
      waiting.push({ path, send });
      if (waiting.length === 1) void answerAll();
    },
  };
  sandbox.faults.link = link as Link;
  return trips;
}

describe('the requests of a run', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
    await becomeQuiet(sandbox);
    sandbox.requests.clear();
    // It asks on its own once the jobs are stored.
    vi.spyOn(TestBed.inject(JobListChecksumService), 'run').mockResolvedValue();
  });
  afterEach(() => stopTestServer(sandbox));

  it.each([
    // The options of the unit and of its office come in one step.
    { what: 'everything', atOnce: 5, largeAtOnce: 1, trips: 9 },
    { what: 'little news', newItems: 3, atOnce: 14, largeAtOnce: 2, trips: 6 },
    { what: 'much news', newItems: 20_000, atOnce: 14, largeAtOnce: 1, trips: 7 },
    { what: 'news of unknown length', newItems: [], atOnce: 14, largeAtOnce: 1, trips: 7 },
  ])('travel together, and large answers one after another: $what', async (expected) => {
    const isFull = expected.what === 'everything';
    await TestBed.inject(LocalStorageService).setFullSyncNextTime(isFull);
    const body = expected.newItems;
    sandbox.faults.add({ action: 'status', status: 200, body, path: 'Items/searchCount' });
    const trips = followTrips(sandbox);
    await synchronize();

    expect(Math.max(...trips.map((paths) => paths.length))).toBe(expected.atOnce);
    const large = trips.map((paths) => paths.filter((path) => LARGE.test(path)).length);
    expect(Math.max(...large)).toBe(expected.largeAtOnce);
    // On a ship's link each takes 600 ms.
    expect(trips).toHaveLength(expected.trips);
    if (!isFull) return;
    // What takes longest on such a link begins as early as it may.
    const tripOf = (path: string) => trips.findIndex((paths) => paths.includes(path));
    expect(tripOf('Jobs/appRequest')).toBeLessThanOrEqual(tripOf('FormTemplates/appRequest'));
  });

  it.each([
    ['once when hours were corrected', 1, async () => undefined],
    ['anew when something was sent after them', 2, () => readCounter('601-RH', 48230.5)],
  ])('fetch the jobs %s', async (_, times, alsoDo) => {
    const jobs = TestBed.inject(JobService);
    const { guid } = findJob(sandbox.state, JOBS.begun);
    const { jobHistory } = (await jobs.getByGuid(guid))!;
    await addHours(jobHistory!, 2);
    await alsoDo();
    const fetched = () =>
      sandbox.requests.all().filter(({ path }) => path === 'Jobs/appRequest').length;
    await synchronize();
    expect(fetched()).toBe(times);
    const hours = (await jobs.getByGuid(guid))!.jobHistory!.resources!;
    expect(hours.map(({ manhour }) => manhour)).toContain(2);
    // The next run asks for itself.
    await synchronize();
    expect(fetched()).toBe(times + 1);
  });

  it('reach a unit that this device has not known', async () => {
    await query('DELETE FROM unit WHERE guid = ?', [unitGuid(PLANT_NO)]);
    await synchronize();
    expect(TestBed.inject(TokenService).getCachedToken(PLANT_NO)).toBeDefined();
  });

  it('leave nothing behind of what comes after a step that fails', async () => {
    const components = TestBed.inject(ComponentService);
    const [{ guid }] = await components.getAll();
    const name = async () => (await components.getByGuid(guid))!.name;
    sandbox.state.components.change(guid, { name: 'Renamed in the office' });
    sandbox.faults.add({ action: 'status', status: 500, path: 'Resources/search' });
    await expect(synchronize()).rejects.toMatchObject({ title: 'Retrieving Resources' });
    await becomeQuiet(sandbox);
    expect(sandbox.requests.to('Components/search')).toHaveLength(1);
    expect(await name()).not.toBe('Renamed in the office');
    // The server tells it again, as nobody has confirmed it.
    await synchronize();
    expect(await name()).toBe('Renamed in the office');
  });
});
