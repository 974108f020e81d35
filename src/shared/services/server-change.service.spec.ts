import { TestBed } from '@angular/core/testing';
import { AlertController, type AlertOptions } from '@ionic/angular';
import { type Sandbox, startSandbox } from '../../../sandbox/server.ts';
import { JobProgressService } from '@/job/Job/services/job-progress.service';
import { JobService } from '@/job/Job/services/job.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { ErrorSeverity, SynchronizationType } from '@/shared/model/types';
import { setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { LocalStorageService } from './local-storage.service';

describe('a device that changes to another server', () => {
  let former: Sandbox;
  let next: Sandbox;
  let questions: AlertOptions[];

  beforeEach(async () => {
    former = await startTestServer();
    next = await startSandbox();
    await setUpPhone();
    former.requests.clear();
    questions = [];
  });

  afterEach(async () => {
    PelmoraApiService.customHeader = undefined;
    await next.close();
    await stopTestServer(former);
  });

  const connectTo = async (serverAddress: string) => {
    const connection = TestBed.inject(ConnectionService);
    await connection.save({ ...(await connection.open()), serverAddress });
  };
  const answer = (role: string) =>
    vi.spyOn(TestBed.inject(AlertController), 'create').mockImplementation(async (question) => {
      questions.push(question!);
      const alert = { present: async () => undefined, onDidDismiss: async () => ({ role }) };
      return alert as unknown as HTMLIonAlertElement;
    });
  const jobs = () => TestBed.inject(JobService).getAll();
  const hasWork = () => TestBed.inject(ChangesService).hasPendingChanges();
  const begin = async () => {
    const [job] = (await jobs()).filter(({ jobNo }) => jobNo === '1003');
    await TestBed.inject(JobProgressService).activate(job);
    expect(await hasWork()).toBe(true);
  };
  const received = ({ requests }: Sandbox) =>
    requests.all().filter(({ path }) => /submit/i.test(path)).length;

  it('keeps nothing of the former one, once the new one has let the user in', async () => {
    answer('none');
    const held = (await jobs()).length;
    await connectTo('localhost:1');
    await expect(synchronize(SynchronizationType.RetrieveUnits)).rejects.toThrow();
    expect(await jobs()).toHaveLength(held);
    await connectTo(next.url);
    await synchronize(SynchronizationType.RetrieveUnits);
    expect(await jobs()).toEqual([]);
    expect(await TestBed.inject(LocalStorageService).getFullSyncNextTime()).toBe(true);
    expect(questions).toEqual([]);
  });

  it.each([
    { role: 'send', sent: 1, waits: false, remains: true },
    { role: 'delete', sent: 0, waits: false, remains: false },
    { role: 'cancel', sent: 0, waits: true, remains: true },
  ])('asks first where work waits: $role', async ({ role, sent, waits, remains }) => {
    answer(role);
    await begin();
    await connectTo(next.url);
    const run = synchronize(SynchronizationType.Submit);
    if (role === 'cancel')
      await expect(run).rejects.toHaveProperty('error.severity', ErrorSeverity.Info);
    else await run;
    expect(questions).toMatchObject([{ subHeader: expect.stringContaining(former.url) }]);
    expect([received(former), received(next)]).toEqual([0, sent]);
    expect(await hasWork()).toBe(waits);
    expect((await jobs()).length > 0).toBe(remains);

    await connectTo(`${former.url}/`);
    await synchronize(SynchronizationType.TestConnection);
    expect(questions).toHaveLength(1);
    expect(await hasWork()).toBe(waits);
  });
});
