import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../../sandbox/server.ts';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { JobFormTemplateService } from '@/forms/services/job-form-template.service';
import { JobService } from '@/job/Job/services/job.service';
import { FormStatus } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { addHours, findJob } from '@/testing/test-engineer';
import { setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

describe('the forms of a run', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
  });
  afterEach(() => stopTestServer(sandbox));

  const readJob = async (jobNo: string) =>
    (await TestBed.inject(JobService).getByGuid(findJob(sandbox.state, jobNo).guid))!;

  /** The office has approved what was filled in for the job. */
  const approveForm = async (jobNo: string) => {
    const { jobFormTemplates } = await readJob(jobNo);
    const form = Object.assign(new KolvaneFormEntity(), {
      guid: `form of ${jobNo}`,
      status: FormStatus.Approved,
    });
    await BaseDatabaseEntity.connection.getRepository(KolvaneFormEntity).insert(form as object);
    await TestBed.inject(JobFormTemplateService).updateOrInsertEntity(
      Object.assign(jobFormTemplates![0], { formGuid: form.guid, kolvaneForm: form }),
    );
  };

  it.each([
    { jobNo: '1005', step: 'activated', ask: 'canActivate' },
    { jobNo: '1031', step: 'finalized', ask: 'canFinalize' },
  ] as const)(
    'keep job $jobNo from being $step until they are approved',
    async ({ jobNo, ask }) => {
      const jobs = TestBed.inject(JobService);
      const judge = async () => {
        const job = await readJob(jobNo);
        return { forms: jobs.formsToHandleBeforeProceeding(job), allowed: await jobs[ask](job) };
      };
      if (ask === 'canFinalize') {
        expect(await jobs.canActivate(await readJob(jobNo))).toBe(true);
        await jobs.activate(await readJob(jobNo));
        await addHours((await readJob(jobNo)).jobHistory!, 6);
      }
      expect(await judge()).toEqual({ forms: 1, allowed: false });
      await approveForm(jobNo);
      expect(await judge()).toEqual({ forms: 0, allowed: true });
    },
  );

  it('bring the templates that the device lacks, ready for use', async () => {
    const templates = TestBed.inject(FormTemplateService);
    const show = async () =>
      (await templates.getFormTemplates())
        .filter(({ formTemplateNo }) => formTemplateNo! >= 'F-20')
        .map(({ formTemplateNo, formTemplateName, activityGroupEntity }) =>
          [formTemplateNo, formTemplateName, activityGroupEntity?.name].join(' / '),
        )
        .sort();
    expect(await show()).toEqual([
      'F-20 / Entry into an enclosed space / Permits',
      'F-30 / Inspection record / Inspections',
      'F-40 / Incident report / Reports',
    ]);
    const [{ formLayoutJSON }] = await templates.getFormTemplates();
    expect(JSON.parse(formLayoutJSON!)).toMatchObject({ Fields: expect.any(Array) });

    const find = (no: string) =>
      sandbox.state.formTemplates.find(({ formTemplateNo }) => formTemplateNo === no)!;
    const [permit, inspection] = [find('F-20'), find('F-30')];
    Object.assign(permit, { hashCode: 2, formTemplateName: 'Entry permit' });
    Object.assign(inspection, { hashCode: 2, doNotShowInApp: true });
    await synchronize();
    expect(await show()).toEqual([
      'F-20 / Entry permit / Permits',
      'F-40 / Incident report / Reports',
    ]);
    const held = sandbox.requests.to('FormTemplates/appRequest').at(-1)!.body;
    expect(held).toMatchObject({
      deviceFormTemplateList: expect.arrayContaining([
        { guid: permit.guid, unitGuid: permit.unitGuid, hashCode: 1 },
      ]),
    });
    expect((await readJob('1031')).jobFormTemplates).toHaveLength(1);
  });
});
