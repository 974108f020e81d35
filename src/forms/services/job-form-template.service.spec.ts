import { TestBed } from '@angular/core/testing';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { FormTemplateEntity } from '../model/form-template.entity';
import { JobFormTemplateEntity } from '../model/job-form-template.entity';
import { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormTemplateDatabaseService } from './form-template-database.service';
import { JobFormTemplateService } from './job-form-template.service';

beforeEach(() => createTestApp());
afterEach(() => BaseDatabaseEntity.connection.destroy());

const template = (guid: string, unitGuid: string, values: Partial<FormTemplateEntity> = {}) =>
  Object.assign(new FormTemplateEntity(), { guid, unitGuid, doNotShowInApp: false }, values);

describe('JobFormTemplateService', () => {
  const job = { guid: 'job', unitGuid: 'unit' } as JobEntity;
  let forms: JobFormTemplateService;

  beforeEach(async () => {
    forms = TestBed.inject(JobFormTemplateService);
    await TestBed.inject(FormTemplateDatabaseService).updateOrInsertEntities([
      template('permit', 'unit', { formTemplateNo: '9' }),
      template('check', 'unit', { formTemplateNo: '10' }),
      template('check', 'other'),
      template('elsewhere', 'other'),
    ]);
  });

  const ask = (guid: string, templateGuid: string, formGuid?: string) =>
    forms.updateOrInsertEntity(
      Object.assign(new JobFormTemplateEntity(), {
        guid,
        unitGuid: 'unit',
        guidForMainObject: 'job',
        guidForReferencedObject: templateGuid,
        formGuid,
      }),
    );

  it("lists the forms of the job's unit by number, free again once their form is gone", async () => {
    await ask('1', 'permit');
    await ask('2', 'check', 'form');
    await ask('3', 'elsewhere');
    await forms.updateWithFormDeleted('form');
    expect(await forms.getJobFormTemplates(job)).toMatchObject([
      { guid: '2', formGuid: null, formTemplate: { formTemplateNo: '10' } },
      { guid: '1', statusTranslated: 'Open', statusImageString: './assets/images/Forms_empty.svg' },
    ]);
  });

  it.each([
    [{ status: 'Open' }, 'Open', 'FormsApp_menu_Draft', false],
    [{ status: 'Open', forceSubmitted: true }, 'Open', 'Forms_filled', false],
    [{ status: 'Rejected' }, 'Rejected', 'FormsApp_menu_Rejected', false],
    [{ status: 'AwaitingApproval' }, 'Awaiting Approval', 'Forms_filled', true],
    [{ status: 'Approved' }, 'Approved', 'FormsApp_menu_Submitted', true],
  ])('shows a form with %o', async (values, text, image, locked) => {
    const form = Object.assign(new KolvaneFormEntity(), { guid: 'form' }, values);
    await BaseDatabaseEntity.connection.getRepository(KolvaneFormEntity).insert(form as object);
    await ask('1', 'permit', 'form');
    const [link] = await forms.getJobFormTemplates(job);
    expect(link).toMatchObject({
      statusTranslated: text,
      statusImageString: `./assets/images/${image}.svg`,
      getLocked: locked,
    });
  });
});

it('hides a template in every unit, and shows it again when the server does', async () => {
  const templates = TestBed.inject(FormTemplateDatabaseService);
  const shown = async () =>
    (await templates.getDeviceFormTemplateList()).map(
      ({ guid, unitGuid }) => `${guid} ${unitGuid}`,
    );
  const hidden = { doNotShowInApp: true };
  await templates.updateOrInsertEntities([template('permit', 'a'), template('permit', 'b')]);
  await templates.updateOrInsertEntities([
    template('permit', 'a', hidden),
    template('never seen', 'a', hidden),
  ]);
  expect(await shown()).toEqual([]);
  expect(await templates.getCount()).toBe(2);
  await templates.updateOrInsertEntities([template('permit', 'b')]);
  expect(await shown()).toEqual(['permit b']);
});
