/*
 * Checks how FormFieldService fills a field from its tag, with the signed-in user, the form's own
 * date or the job as source. The tests share one seeded user, job and link, and a helper that runs
 * `prepare` on a fresh field and hands it back.
 */
import { TestBed } from '@angular/core/testing';
import { FormStatus } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormFieldService } from './form-field.service';

describe('what a form knows by itself', () => {
  beforeEach(async () => {
    await createTestApp();
    await query(`INSERT INTO user (guid, userNo, name, loggedIn) VALUES ('me', 'E-1', 'Ida', 1)`);
    await query(
      `INSERT INTO job (guid, jobNo, name, text, componentNo, componentName)
        VALUES ('j', '7', 'Overhaul', 'All of it', '601', 'Main engine')`,
    );
    // The way from form to job: `jobFormTemplateGuid` 'link' finds this row, whose
    // `guidForMainObject` 'j' is the job's guid.
    await query(`INSERT INTO jobFormTemplate (guid, guidForMainObject) VALUES ('link', 'j')`);
  });
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const fill = async (Tag: string, values: Partial<KolvaneFormEntity>, Value?: string) => {
    // Mandatory, so that an empty field is broken and IsBroken shows whether a value has arrived.
    const field: KolvaneFormField = { FieldType: 'InputText', Tag, Value, Mandatory: true };
    // `values` is spread last, so a test can replace the open status.
    const form = { status: FormStatus.Open, reportDate: '2027-01-01T08:00:00Z', ...values };
    const fields = TestBed.inject(FormFieldService);
    await fields.prepare(field, Object.assign(new KolvaneFormEntity(), form));
    return field;
  };

  it.each([
    ['FormReportedBy', 'E-1 - Ida'],
    ['FormReportDate', '2027-01-01T08:00:00Z'],
    ['JobNo', '7'],
    ['JobName', 'Overhaul'],
    ['JobDescription', 'All of it'],
    ['JobComponentNo', '601'],
    ['JobComponentName', 'Main engine'],
    ['Subject', '7 Overhaul'],
  ])('%s is filled in, without counting as a change of the user', async (tag, value) => {
    const { Value, IsBroken, IsModified } = await fill(tag, { jobFormTemplateGuid: 'link' });
    // IsBroken is false only because the field is judged again after filling; the first judgement
    // saw it empty.
    expect([Value, IsBroken, IsModified]).toEqual([value, false, undefined]);
  });

  it('does not name the reader of a finished form as its reporter', async () => {
    const { Value } = await fill('FormReportedBy', { status: FormStatus.Approved });
    expect(Value).toBeUndefined();
  });

  it('leaves alone what has a value, and what it knows nothing of', async () => {
    expect(await fill('JobNo', { jobFormTemplateGuid: 'link' }, 'typed')).toMatchObject({
      Value: 'typed',
    });
    // Without a link no job is looked up, and the first judgement stands.
    expect(await fill('JobNo', {})).toMatchObject({ Value: undefined, IsBroken: true });
  });
});
