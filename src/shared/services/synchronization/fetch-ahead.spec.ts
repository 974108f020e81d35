import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { JobListChecksumService } from '@/job/Job/services/job-list-checksum.service';
import { JobService } from '@/job/Job/services/job.service';
import { ComponentService } from '@/job/component/services/component.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { addHours, findJob, JOBS } from '@/testing/test-engineer';
import { readCounter } from '@/testing/test-readings';
import { becomeQuiet, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

/** What a run waits for on a link on which each request takes its time. */
const LATENCY = 150;
const LARGE = /^(Components|Items)\/search|^Jobs\/appRequest$/;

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
    { what: 'everything', atOnce: 5, largeAtOnce: 1, seconds: 7.2 },
    { what: 'little news', newItems: 3, atOnce: 13, largeAtOnce: 2, seconds: 4.8 },
    { what: 'much news', newItems: 20_000, atOnce: 13, largeAtOnce: 1, seconds: 7.2 },
    { what: 'news of unknown length', newItems: null, atOnce: 13, largeAtOnce: 1, seconds: 7.2 },
  ])('travel together, and large answers one after another: $what', async (expected) => {
    const isFull = expected.what === 'everything';
    await TestBed.inject(LocalStorageService).setFullSyncNextTime(isFull);
    const lengths = new Map<number, number>();
    const together: string[][] = [];
    sandbox.faults.strike = (_method, path) => {
      // Nobody waits for a confirmation.
      if (path.startsWith('Device/')) return undefined;
      if (path === 'Items/searchCount') {
        return { action: 'status', status: 200, body: expected.newItems };
      }
      const sent = sandbox.requests.all().filter((each) => !each.path.startsWith('Device/'));
      const done = sent.filter(({ status }) => status !== undefined);
      const before = Math.max(0, ...done.map(({ number }) => lengths.get(number) ?? 0));
      lengths.set(sent.at(-1)!.number, before + 1);
      together.push(sent.filter(({ status }) => status === undefined).map((each) => each.path));
      return { action: 'delay', milliseconds: LATENCY };
    };
    await synchronize();

    expect(Math.max(...together.map(({ length }) => length))).toBe(expected.atOnce);
    const large = together.map((paths) => paths.filter((path) => LARGE.test(path)).length);
    expect(Math.max(...large)).toBe(expected.largeAtOnce);
    // On a ship's link, with 600 ms a request, the user waits no longer than this.
    expect(Math.max(...lengths.values()) * 0.6).toBeLessThanOrEqual(expected.seconds);
    if (!isFull) return;
    // What takes longest on such a link begins as early as it may.
    const order = together.map((paths) => paths.at(-1));
    expect(order.indexOf('Jobs/appRequest')).toBeLessThan(
      order.indexOf('FormTemplates/appRequest'),
    );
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
