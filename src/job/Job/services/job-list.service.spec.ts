import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { ToastService } from '@/shared/services/toast.service';
import { downloadJobs, logIn } from '@/testing/test-device';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { JobListChecksumService } from './job-list-checksum.service';
import { JobListService } from './job-list.service';

describe('job lists', () => {
  let sandbox: Sandbox;
  let lists: JobListService;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await logIn(sandbox);
    await downloadJobs();
    lists = TestBed.inject(JobListService);
  });

  afterEach(async () => {
    TestBed.inject(JobListChecksumService).clearTimer();
    await stopTestServer(sandbox);
  });

  it('are listed by name, each with the number of its main jobs', async () => {
    await lists.addUnsyncedDummyJobList();
    await lists.updateOrInsertEntity({ guid: 'empty', name: 'a new list' });
    const overview = await lists.getJobListOverview();
    const names = overview.map(({ name }) => name!.toLowerCase());
    expect(names).toEqual([...names].sort());
    expect(names).not.toContain('added jobs');
    for (const list of overview) {
      const { jobCount } = list;
      await lists.populateJobsOnJobList(list);
      expect([list.name, jobCount]).toEqual([list.name, list.jobs!.length]);
    }
    expect(overview.some(({ jobCount }) => jobCount! > 1)).toBe(true);
  });

  it('always hold one for the jobs made here, in the language of the last start', async () => {
    await lists.addUnsyncedDummyJobList();
    TestBed.inject(TranslateService).setTranslation('da', { SideMenu: { AddedJobs: 'Nye job' } });
    TestBed.inject(TranslateService).use('da');
    await lists.addUnsyncedDummyJobList();
    expect(await lists.getUnsyncedJobList()).toMatchObject({ name: 'Nye job', jobs: [] });
  });

  it('ask for a synchronization when the server has changed them, or work waits', async () => {
    const checksum = TestBed.inject(JobListChecksumService);
    const storage = TestBed.inject(LocalStorageService);
    const toasts = vi.spyOn(TestBed.inject(ToastService), 'translateAndShow').mockReturnValue();
    const look = async () => {
      toasts.mockClear();
      await checksum.run({ notifyChange: true, checkForOutgoingChanges: true });
      return [await storage.getCallToSyncAction(), ...toasts.mock.calls.flat()];
    };
    await checksum.run({ updateChecksum: true });
    expect(await look()).toEqual([false]);

    const changeLog = TestBed.inject(ChangeLogService);
    await changeLog.updateOrInsertEntity(changeLog.createChangeLog('h', 'Pump', 'Activated'));
    expect(await look()).toEqual([true, 'AlertMessage.UnsynchronizedData']);

    const job = sandbox.state.jobs.find(({ jobNo }) => jobNo === '1003')!;
    sandbox.state.jobs.change(job.guid, { name: 'Other' });
    expect(await look()).toEqual([true, 'JobList.Changed']);

    sandbox.faults.add({ action: 'refuse', path: 'Jobs/appRequest/checksum' });
    expect(await look()).toEqual([true]);

    // A poll that began before the download ends after it.
    sandbox.faults.add({ action: 'delay', path: 'Jobs/appRequest/checksum', milliseconds: 100 });
    sandbox.state.jobs.change(job.guid, { name: 'Another' });
    const poll = look();
    lists.followChanges();
    expect((await poll)[0]).toBe(true);
    await vi.waitFor(async () => expect(await storage.getCallToSyncAction()).toBe(false));
  });
});
