import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { BaseError } from '@/errors/base-error';
import { HttpError } from '@/errors/http-error';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ErrorSeverity } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { createTestApp, provideTestApp } from '@/testing/test-app';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { ChangeLogService } from './change-log.service';
import { RefusalReport } from './refusal-report';
import { SubmitService } from './submit.service';

describe('sending what the user did', () => {
  let changeLog: ChangeLogService;

  beforeEach(async () => {
    await createTestApp();
    changeLog = TestBed.inject(ChangeLogService);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const log = (objectGuid: string, changeValue: number) =>
    changeLog.databaseServiceExposed().batch(
      changeLog.changeStatements({
        objectGuid,
        changeType: 'Counter',
        changeValue,
        displayName: `Counter ${objectGuid}`,
      }),
    );
  const describePending = async () =>
    (await changeLog.getPending(['Counter'])).map(
      ({ objectGuid, changeValue, hasSyncErrors }) =>
        `${objectGuid}: ${changeValue}${hasSyncErrors ? ' refused' : ''}`,
    );

  it('keeps one pending change of an object, with its last value', async () => {
    await log('a', 1);
    await log('b', 2);
    await log('a', 3);
    expect(await describePending()).toEqual(['b: 2', 'a: 3']);
    await changeLog.databaseServiceExposed().batch(changeLog.forgetStatements('a', 'Counter'));
    expect(await describePending()).toEqual(['b: 2']);
  });

  it('marks what was sent, and not what the user changed meanwhile', async () => {
    await log('a', 1);
    await log('b', 2);
    const read = await changeLog.getPending(['Counter']);
    await log('a', 5);
    await changeLog.databaseServiceExposed().batch(changeLog.sentStatements(read));
    expect(await describePending()).toEqual(['a: 5']);
  });

  const answer = (statusCode?: number) =>
    Object.assign(new HttpError(`Answer ${statusCode}`, ''), { statusCode });

  it.each([
    ['the server refuses it', answer(400)],
    ['the unit refuses the user', answer(401)],
    ['its record is gone', answer(404)],
    ['the server fails on it', answer(500)],
    ['its file is missing', new BaseError('File was not found', ErrorSeverity.Error)],
    ['it is damaged', new TypeError('x is null'), /^This could not be sent/],
  ])('marks and reports a record when %s, and sends the others', async (_, failure, reason?) => {
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    for (const guid of ['a', 'b', 'c']) await log(guid, 1);
    const sent: string[] = [];
    await TestBed.inject(SubmitService).submitEach(
      [{ guid: 'a' }, { guid: 'b' }, { guid: 'c' }],
      async ({ guid }) => {
        if (guid === 'b') throw failure;
        sent.push(guid);
      },
    );
    expect(sent).toEqual(['a', 'c']);
    expect(await describePending()).toEqual(['a: 1', 'b: 1 refused', 'c: 1']);
    const report = TestBed.inject(RefusalReport);
    expect(report.take()).toEqual([
      {
        name: 'Counter b',
        changeType: 'Counter',
        reason: reason ? expect.stringMatching(reason) : failure.message,
      },
    ]);
    expect(report.take()).toEqual([]);
  });

  it.each([
    ['no answer comes', answer()],
    ['the server is away', answer(503)],
    ['the database fails', new Error('disk is full')],
  ])('leaves the rest for the next run when %s', async (_, failure) => {
    await log('a', 1);
    const send = vi.fn().mockRejectedValue(failure);
    const records = [{ guid: 'a' }, { guid: 'b' }];
    await expect(TestBed.inject(SubmitService).submitEach(records, send)).rejects.toBe(failure);
    expect(send).toHaveBeenCalledTimes(1);
    expect(await describePending()).toEqual(['a: 1']);
  });

  it.each([
    ['an answer was lost', ['lost'], true],
    ['a later attempt is refused', ['lost', 'refused'], true],
    ['the only attempt is refused', ['refused'], false],
  ])('knows whether the server may have a change when %s', async (_, attempts, isInDoubt) => {
    await log('a', 1);
    for (const attempt of attempts) {
      const send = async () => {
        await changeLog.markOnTheirWay(await changeLog.getPending(['Counter']));
        throw answer(attempt === 'refused' ? 400 : undefined);
      };
      await TestBed.inject(SubmitService)
        .submitEach([{ guid: 'a' }], send)
        .catch(() => undefined);
      await new Promise((resolve) => setTimeout(resolve, 2));
    }
    const [{ syncLock }] = await changeLog.getPending(['Counter']);
    expect(!!syncLock).toBe(isInDoubt);
  });
});

describe('a record at which the connection breaks in each run', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
  });

  afterEach(() => stopTestServer(sandbox));

  /** The app is closed after each run. */
  const run = async () => {
    provideTestApp();
    await TestBed.inject(PelmoraApiService).reloadDatabaseSettings();
    const [{ login, password }] = sandbox.state.accounts;
    await TestBed.inject(AuthenticationService)
      .authenticate(login, password)
      .catch(() => undefined);
    const sent: string[] = [];
    const refused: string[] = [];
    const end = await TestBed.inject(SubmitService)
      .submitEach(
        [{ guid: 'a' }, { guid: 'b' }],
        async ({ guid }) => {
          if (guid === 'a') throw Object.assign(new HttpError('', ''), { statusCode: 504 });
          sent.push(guid);
        },
        async ({ guid }) => void refused.push(guid),
      )
      .then(
        () => 'goes on',
        () => 'ends',
      );
    return [end, ...sent, ...refused.map((guid) => `${guid} refused`)].join(', ');
  };

  it('counts as refused from the second run on, and the others go', async () => {
    expect([await run(), await run(), await run()]).toEqual([
      'ends',
      'goes on, b, a refused',
      'goes on, b, a refused',
    ]);
  });

  it('is not to blame where nothing else gets an answer either', async () => {
    sandbox.faults.add({ action: 'refuse', path: '*', times: 0 });
    expect([await run(), await run(), await run()]).toEqual(['ends', 'ends', 'ends']);
  });
});
