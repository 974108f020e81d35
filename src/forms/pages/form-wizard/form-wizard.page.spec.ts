import { Component, inject, ViewContainerRef } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { OpenWorkService } from '@/shared/services/open-work.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import { KolvaneFormField as Field, type KolvaneFormField } from '../../model/kolvane-form-field';
import { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormService } from '../../services/form.service';
import { FormWizardPage } from './form-wizard.page';

const FIELDS: KolvaneFormField[] = [
  { FieldName: 'b', FieldType: 'InputText', Caption: 'Second page', Page: 7 },
  { FieldName: 'a', FieldType: 'InputText', Caption: 'First page', Page: 2, Unknown: 'kept' },
];

@Component({ template: '' })
class Outlet {
  readonly pages = inject(ViewContainerRef);
}

describe('FormWizardPage', () => {
  let fixture: ComponentFixture<FormWizardPage>;
  let opened: string[];

  const open = async (
    path = 'FormWizardPage/f',
    content = JSON.stringify({ Fields: FIELDS }),
    text = 'First page',
  ) => {
    opened = [];
    const note = async (page: string) => void opened.push(page);
    await createTestApp(
      { provide: ActivatedRoute, useValue: { snapshot: { url: path.split('/') } } },
      { provide: NavigationService, useValue: { NavigateMain: note, NavigateSideMenu: note } },
    );
    await query(
      `INSERT INTO kolvaneForm (guid, unitGuid, status, forceSubmitted, changedOnIpad, formJSON)
        VALUES ('f', 'u', 'Open', 0, 0, ?)`,
      [content],
    );
    fixture = TestBed.createComponent(FormWizardPage);
    fixture.componentRef.setInput('id', 'f');
    await settle(text);
  };
  const settle = (text: string) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.textContent).toContain(text);
    });
  const box = () => fixture.nativeElement.querySelector('form-field input') as HTMLInputElement;
  const type = (text: string) => {
    box().value = text;
    box().dispatchEvent(new Event('input'));
  };
  const leave = () => fixture.componentInstance.canDeactivate();
  const stored = async () => {
    const [{ formJSON, changedOnIpad }] = await query('SELECT * FROM kolvaneForm');
    const { Fields } = JSON.parse(String(formJSON)) as { Fields: KolvaneFormField[] };
    return [changedOnIpad, Fields.find(({ FieldName }) => FieldName === 'a')?.Value];
  };

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('stores what was typed, each time, and nothing when nothing was', async () => {
    await open();
    await leave();
    expect(await stored()).toEqual([0, undefined]);
    for (const text of ['Pump', 'Pump room']) {
      type(text);
      await leave();
      expect(await stored()).toEqual([1, text]);
    }
  });

  it.each([
    ['when the user pauses', 3000, () => undefined],
    [
      'at once when the app is put away',
      800,
      () => document.dispatchEvent(new Event('visibilitychange')),
    ],
  ])('stores without being left: %s', async (_, timeout, happen) => {
    await open();
    type('Pump');
    happen();
    await vi.waitFor(async () => expect(await stored()).toEqual([1, 'Pump']), { timeout });
  });

  it('stores what a page on top of it changes', async () => {
    await open();
    fixture.destroy();
    const outlet = TestBed.createComponent(Outlet);
    const page = outlet.componentInstance.pages.createComponent(FormWizardPage);
    page.setInput('id', 'f');
    await vi.waitFor(() => expect(page.location.nativeElement.textContent).toContain('First page'));
    // As Ionic does with pages that are not on view.
    page.changeDetectorRef.detach();
    const { Fields } = TestBed.inject(FormService).formWizardComponent!.formObject!;
    const field = Fields.find(({ FieldName }) => FieldName === 'a')!;
    for (const text of ['Pump', 'Pump room']) {
      field.Value = text;
      Field.SetModified(true, field);
      await vi.waitFor(async () => expect(await stored()).toEqual([1, text]), { timeout: 3000 });
    }
  });

  it('is no longer the open form once it is gone, though a page on top of it was left', async () => {
    await open();
    const forms = TestBed.inject(FormService);
    expect(forms.getCurrentForm()?.guid).toBe('f');
    fixture.destroy();
    expect(forms.getCurrentForm()).toBeNull();
  });

  it('stores what was typed, though a form that was left while it still loaded comes in late', async () => {
    await open();
    let arrive!: (form: KolvaneFormEntity) => void;
    const left = new Promise<KolvaneFormEntity>((resolve) => (arrive = resolve));
    const read = vi.spyOn(TestBed.inject(FormService), 'getForm').mockReturnValueOnce(left);
    const page = TestBed.createComponent(FormWizardPage);
    page.detectChanges();
    expect(read).toHaveBeenCalledOnce();
    page.destroy();
    arrive(Object.assign(new KolvaneFormEntity(), { guid: 'left', formJSON: '{"Fields":[]}' }));
    await left;
    await fixture.whenStable();
    type('Pump');
    await leave();
    expect(await stored()).toEqual([1, 'Pump']);
  });

  it('stays on view over a run when it is only looked at, whatever the server answers', async () => {
    await open('JobList/l/Job/j/JobJobHistoryView/h/FormTemplates/FormWizardPage/f');
    await query('DELETE FROM kolvaneForm');
    vi.spyOn(TestBed.inject(AlertService), 'showFailure').mockReturnValue();
    await TestBed.inject(OpenWorkService).reload();
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('First page');
  });

  it('takes part in a run: what was typed is stored before, what the server says comes in after', async () => {
    await open();
    const work = TestBed.inject(OpenWorkService);
    type('Pump');
    await work.store();
    expect(await stored()).toEqual([1, 'Pump']);
    await query(`UPDATE kolvaneForm SET kolvaneFormNo = '12', hashCode = 3, changedOnIpad = NULL`);
    await work.reload();
    await fixture.whenStable();
    expect(box().value).toBe('Pump');
    type('Pump room');
    await leave();
    expect(await stored()).toEqual([1, 'Pump room']);
    expect(await query('SELECT kolvaneFormNo, hashCode FROM kolvaneForm')).toEqual([
      { kolvaneFormNo: '12', hashCode: 3 },
    ]);
  });

  it('keeps what was typed when it cannot be stored, until the user gives it up', async () => {
    await open();
    await query(`CREATE TRIGGER full BEFORE UPDATE ON kolvaneForm
      BEGIN SELECT RAISE(ABORT, 'The disk is full'); END`);
    const alerts = TestBed.inject(AlertService);
    vi.spyOn(alerts, 'showFailure').mockReturnValue();
    const ask = vi.spyOn(alerts, 'showConfirmationDialog');
    type('Pump');
    const work = TestBed.inject(OpenWorkService);
    await expect(work.store()).rejects.toThrow('The disk is full');
    await work.reload();
    await fixture.whenStable();
    expect(box().value).toBe('Pump');
    for (const answer of [false, true]) {
      ask.mockResolvedValueOnce(answer);
      expect(await leave()).toBe(answer);
      expect(ask.mock.lastCall?.[1]).toContain('could not be stored');
    }
  });

  it('says that its content cannot be read, and can only be deleted then', async () => {
    await open('FormWizardPage/f', '{"Fields":[', 'cannot be read');
    const buttons = [...fixture.nativeElement.querySelectorAll('ion-button')];
    expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(['Delete']);
  });

  it.each([
    ['FormWizardPage/f', 'FormCategory', false],
    [
      'JobList/l/Job/j/JobActivationForms/FormWizardPage/f',
      'JobList/l/Job/j/JobActivationForms',
      false,
    ],
    [
      'JobList/l/Job/j/JobJobHistoryView/h/FormTemplates/FormWizardPage/f',
      'JobList/l/Job/j/JobJobHistoryView/h/FormTemplates',
      true,
    ],
  ])('opened at %s leads back to %s', async (path, back, isReadOnly) => {
    await open(path);
    expect(box() === null).toBe(isReadOnly);
    await fixture.componentInstance['goBack']();
    expect(opened).toEqual([back]);
  });
});
