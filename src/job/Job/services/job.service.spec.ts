import { TestBed } from '@angular/core/testing';
import type { Logger } from 'typeorm';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { FormStatus } from '@/shared/model/types';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { createTestApp } from '@/testing/test-app';
import { toRecordDate } from '@/tools/date-helpers';
import { query } from '@/testing/test-database';
import { JobEntity } from '../model/job.entity';
import { JobService } from './job.service';

const jobWith = (values: object) => Object.assign(new JobEntity(), { guid: '1' }, values);

describe('JobService', () => {
  let jobs: JobService;

  beforeEach(async () => {
    await createTestApp();
    jobs = TestBed.inject(JobService);
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO options (guid, unitGuid) VALUES ('o', 'u')`);
    await TestBed.inject(LocalStorageService).SetUserRights(['Resource', 'JobGroup']);
    await TestBed.inject(UserRightService).updateUserRights();
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('opens a job by its keys alone, however many there are', async () => {
    await jobs.replaceJobs([
      jobWith({ isMainJob: true, jobHistory: { guid: 'h', status: 'Open' } }),
    ]);
    const statements: [string, unknown[]][] = [];
    BaseDatabaseEntity.connection.logger = {
      logQuery: (sql: string, values: unknown[]) => statements.push([sql, values]),
    } as unknown as Logger;
    expect((await jobs.getByGuid('1'))?.status).toBe('Activated');

    expect(statements.length).toBeLessThan(16);
    for (const [sql, values] of [...statements]) {
      const plan: { detail: string }[] = await query(`EXPLAIN QUERY PLAN ${sql}`, values);
      expect(plan.filter(({ detail }) => detail.startsWith('SCAN'))).toEqual([]);
    }
  });

  it.each([
    { status: 'NotActivated', expected: true },
    { status: 'Activated', expected: false },
    { status: 'NotActivated', isPartOfJobSequence: true, expected: false },
    {
      status: 'NotActivated',
      isPartOfJobSequence: true,
      jobSequenceIsNextJob: true,
      expected: true,
    },
    { status: 'NotActivated', form: undefined, expected: false },
    { status: 'NotActivated', form: FormStatus.AwaitingApproval, expected: false },
    { status: 'NotActivated', form: FormStatus.Approved, expected: true },
  ])('tells whether a job may be activated: %o', async ({ expected, ...values }) => {
    const form = Object.assign(new JobFormTemplateEntity(), { activation: true });
    if (values.form) {
      form.kolvaneForm = Object.assign(new KolvaneFormEntity(), { status: values.form });
    }
    const job = jobWith({ ...values, jobFormTemplatesActivation: 'form' in values ? [form] : [] });
    expect(await jobs.canActivate(job)).toBe(expected);
  });

  const day = 24 * 60 * 60 * 1000;
  const hours = { resources: [{ manhour: 1 }] };
  const lateBy = (days: number) => ({ nextDate: toRecordDate(new Date(Date.now() - days * day)) });
  const needsRemark = { jobGroups: [{ requireRemark: true, gracePeriod: 3 }] };
  const needsItems = { jobGroups: [{ itemUsageMandatoryOnJobHistory: true }] };

  it.each([
    { name: 'nothing is asked for', expected: true },
    { name: 'no hours', option: 'resourceMandatoryJobHistory', expected: false },
    {
      name: 'only deleted hours',
      option: 'resourceMandatoryJobHistory',
      jobHistory: { resources: [{ manhour: 1, deleted: true }] },
      expected: false,
    },
    { name: 'hours', option: 'resourceMandatoryJobHistory', jobHistory: hours, expected: true },
    { name: 'no remark', option: 'jobHistoryRemarkMandatory', expected: false },
    {
      name: 'a remark of a colleague',
      option: 'jobHistoryRemarkMandatory',
      jobHistory: { responses: [{ text: 'Done' }] },
      expected: true,
    },
    { name: 'not late enough', job: { ...needsRemark, ...lateBy(3) }, expected: true },
    { name: 'late without a remark', job: { ...needsRemark, ...lateBy(5) }, expected: false },
    {
      name: 'late with a remark',
      job: { ...needsRemark, ...lateBy(5) },
      jobHistory: { remark: 'Late' },
      expected: true,
    },
    { name: 'no items', job: needsItems, expected: false },
    {
      name: 'items that were put back',
      job: needsItems,
      jobHistory: { items: [{ quantity: 2 }, { quantity: -2 }] },
      expected: false,
    },
    { name: 'items', job: needsItems, jobHistory: { items: [{ quantity: 0.1 }] }, expected: true },
    {
      name: 'a form to fill in',
      job: { jobFormTemplatesCompletion: [new JobFormTemplateEntity()] },
      expected: false,
    },
  ])('tells whether a job may be finalized: $name', async (given) => {
    if (given.option) await query(`UPDATE options SET ${given.option} = 1`);
    const jobHistory = Object.assign(new JobHistoryEntity(), given.jobHistory);
    const job = jobWith({ status: 'Activated', jobHistory, ...given.job });
    expect(await jobs.canFinalize(job)).toBe(given.expected);
  });

  it('lets the groups on the device decide before their copies on the job', async () => {
    await query(`INSERT INTO jobGroup (guid, itemUsageMandatoryOnJobHistory) VALUES ('g', 0)`);
    await query(
      `INSERT INTO jobJobGroup (guid, jobGroupNo, jobGuid, jobGroupGuid) VALUES ('l', '1', '1', 'g')`,
    );
    const jobHistory = new JobHistoryEntity();
    const job = jobWith({ status: 'Activated', jobHistory, ...needsItems });
    expect(await jobs.canFinalize(job)).toBe(true);
    await TestBed.inject(LocalStorageService).SetUserRights([]);
    await TestBed.inject(UserRightService).updateUserRights();
    expect(await jobs.canFinalize(job)).toBe(false);
  });
});
