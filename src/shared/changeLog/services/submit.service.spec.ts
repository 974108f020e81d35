import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BaseError } from '@/errors/base-error';
import { HttpError } from '@/errors/http-error';
import { ErrorSeverity } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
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
});
