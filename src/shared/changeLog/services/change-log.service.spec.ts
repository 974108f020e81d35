import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { query } from '@/testing/test-database';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import type { ChangeType } from '../model/change-log.entity';
import { ChangeLogService } from './change-log.service';
import { selectPending } from './pending-statements';

describe('ChangeLogService', () => {
  let sandbox: Sandbox;
  let changeLog: ChangeLogService;

  /** Stores a change; its display name is its number in the order of storing. */
  const store = async (
    objectGuid: string,
    changeType: ChangeType,
    primaryReferenceGuid?: string,
  ) => {
    const count = await changeLog.databaseServiceExposed().getCount();
    const change = changeLog.createChangeLog(
      objectGuid,
      `${count}`,
      changeType,
      primaryReferenceGuid,
    );
    change.created = `2026-01-0${count + 1}T10:00:00.000Z`;
    await changeLog.updateOrInsertEntity(change);
  };
  const markSent = async (guid: string) =>
    changeLog
      .databaseServiceExposed()
      .batch(changeLog.sentStatements(await changeLog.getPendingOf(guid)));
  const pending = async () =>
    (await changeLog.getPendingChanges()).map(({ displayName }) => displayName).join(' ');
  const sent = async () =>
    (await changeLog.getSyncedChanges()).map(({ displayName }) => displayName).join(' ');

  beforeEach(async () => {
    sandbox = await startTestServer();
    changeLog = TestBed.inject(ChangeLogService);
    await store('history', 'Finalized', 'job');
    await store('hours', 'ManHour', 'history');
    await store('picture', 'Images', 'history');
    await store('other hours', 'ManHour', 'other history');
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
    return stopTestServer(sandbox);
  });

  it('lists pending and sent changes, newest first, in every form in which booleans are stored', async () => {
    const { connection } = BaseDatabaseEntity;
    await connection.query(`UPDATE changeLog SET synced = 'true' WHERE objectGuid = 'history'`);
    await connection.query(`UPDATE changeLog SET synced = 'false' WHERE objectGuid = 'picture'`);
    await markSent('hours');
    expect([await pending(), await sent()]).toEqual(['3 2', '1 0']);
    expect(await changeLog.getPendingChangesCount()).toBe(2);
  });

  it('finds what waits without reading all that was ever sent', async () => {
    const plan = await query(`EXPLAIN QUERY PLAN ${selectPending('primaryReferenceGuid')}`);
    expect(plan.map(({ detail }) => detail)).toEqual([expect.stringMatching(/^SEARCH .*synced/)]);
  });

  it('never deletes what was sent', async () => {
    await markSent('hours');
    const table = changeLog.databaseServiceExposed();
    await table.batch([
      ...changeLog.forgetStatements('hours'),
      ...changeLog.forgetAllOf('history'),
    ]);
    expect([await pending(), await sent()]).toEqual(['3', '1']);
  });

  it('keeps with all pending changes of a record why it was refused, until they are sent', async () => {
    const reasons = async () => {
      const changes = await query(
        'SELECT objectGuid, refusal FROM changeLog WHERE hasSyncErrors = 1',
      );
      return changes.map(({ objectGuid, refusal }) => `${objectGuid}: ${refusal}`);
    };
    await store('remark', 'Remarks', 'history');
    await markSent('remark');
    await changeLog.markRefused('picture', 'No such file');
    await changeLog.markRefused('history', 'Job is closed');
    await changeLog.markWaiting('other history');
    const refused = ['history: Job is closed', 'hours: Job is closed', 'picture: No such file'];
    const waiting = 'other hours: It waits for another change that was not accepted.';
    expect(await reasons()).toEqual([...refused, waiting]);

    // The user corrects the hours.
    const again = {
      objectGuid: 'hours',
      changeType: 'ManHour',
      primaryReferenceGuid: 'history',
    } as const;
    await changeLog.databaseServiceExposed().batch(changeLog.changeStatements(again));
    expect((await reasons()).sort()).toEqual([...refused, waiting].sort());
    await markSent('history');
    expect(await reasons()).toEqual([waiting]);
  });

  it('keeps the reset list until the server has taken it', async () => {
    const [{ login, password, unitNos }] = sandbox.state.accounts;
    const [unit] = unitNos;
    await TestBed.inject(AuthenticationService).authenticate(login, password, unit);
    PelmoraApiService.customHeader = { clientID: 'device' };
    for (const guid of ['item', 'counter']) await changeLog.createChangeRequestObject(guid);
    const list = await changeLog.getAllChangeRequstObjects();

    sandbox.faults.add({ action: 'status', status: 500, path: 'IosDataSync/*' });
    await expect(changeLog.resetIosDataSyncTable(list, unit)).rejects.toThrow('Server error');
    expect(await changeLog.getAllChangeRequstObjects()).toHaveLength(2);

    await changeLog.resetIosDataSyncTable(list, unit);
    expect(sandbox.requests.to('IosDataSync').at(-1)).toMatchObject({
      unitNo: unit,
      body: { deviceGuid: 'device', objectGuids: ['item', 'counter'] },
    });
    expect(await changeLog.getAllChangeRequstObjects()).toEqual([]);
  });
});
