import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormService } from '../services/form.service';
import { KolvaneFormResponsePage } from './kolvane-form-response.page';

it('tells when a remark was written as the office does, wherever the phone is', async () => {
  vi.stubEnv('TZ', 'Asia/Tokyo');
  expect(new Date('2026-03-01T10:15:00.000Z').getHours()).toBe(19);
  await createTestApp();
  const remark = { guid: 'r', createUserNo: '22', createDate: '2026-03-01T10:15:00.000Z' };
  const form = Object.assign(new KolvaneFormEntity(), { kolvaneFormResponseList: [remark] });
  TestBed.inject(FormService).formWizardComponent = {
    form,
    formObject: null,
    hasBeenSaved: false,
  };
  const fixture = TestBed.createComponent(KolvaneFormResponsePage);
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).toContain('22 · 3/1/26, 10:15');
  vi.unstubAllEnvs();
  await BaseDatabaseEntity.connection.destroy();
});
