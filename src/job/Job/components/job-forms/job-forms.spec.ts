/*
 * Runs the form screens against a real test database and looks at two results: the paths that were
 * navigated to and the rows that were written. Each test first adds templates with their links to
 * job 'j', then shows a screen, which may already open a form by itself. Navigation is only
 * recorded, so coming back from the wizard is played by showing the screen again.
 */
import { type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import { FormsVisit } from './forms-visit';
import { JobActivationFormsComponent } from './job-activation-forms.component';
import { JobFormTemplatesComponent } from './job-formtemplates.component';

describe('forms of a job', () => {
  let opened: string[];

  beforeEach(async () => {
    opened = [];
    await createTestApp();
    // Nothing is really opened; the paths are kept in their order.
    vi.spyOn(TestBed.inject(NavigationService), 'NavigateMain').mockImplementation(async (path) => {
      opened.push(path);
    });
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO user (guid, userNo, unitGuid, loggedIn) VALUES ('me', '1', 'u', 1)`);
    await query(`INSERT INTO job (guid, unitGuid, jobNo) VALUES ('j', 'u', '7')`);
  });

  // The connection is shared by the entities, so it has to go before the next test sets up its
  // own.
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // Writes a template and its link to the job. The guid also serves as template number, and the
  // link is called 'link a' for 'a'. The step is the name of the column that is set to 1, and so
  // decides on which screen the link turns up.
  const addForm = async (guid: string, step: 'activation' | 'completion') => {
    await query(
      `INSERT INTO formTemplate (guid, unitGuid, formTemplateNo, formLayoutJSON)
        VALUES ('${guid}', 'u', '${guid}', '{}')`,
    );
    await query(
      `INSERT INTO jobFormTemplate (guid, guidForMainObject, guidForReferencedObject, unitGuid, ${step})
        VALUES ('link ${guid}', 'j', '${guid}', 'u', 1)`,
    );
  };
  // The inputs stand for the route parameters. Waiting for stability alone may end before the
  // database has answered, so this tries again until a row is drawn; a screen that rightly shows
  // no forms would time out here.
  const show = async (screen: Type<unknown>) => {
    const fixture = TestBed.createComponent(screen);
    fixture.componentRef.setInput('jobListGuid', 'l');
    fixture.componentRef.setInput('jobGuid', 'j');
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(rows(fixture).length).toBeGreaterThan(0);
    });
    return fixture;
  };
  const rows = (fixture: ComponentFixture<unknown>): HTMLIonItemElement[] => [
    ...fixture.nativeElement.querySelectorAll('job-form-thumbnail ion-item'),
  ];
  const links = () => query('SELECT formGuid FROM jobFormTemplate ORDER BY guid');
  const forms = () => query('SELECT guid, jobFormTemplateGuid AS link FROM kolvaneForm');

  it('opens the only form that the next step waits for, and leads back to the job from there', async () => {
    await addForm('a', 'activation');
    await addForm('b', 'completion');
    await show(JobActivationFormsComponent);
    // The empty rest proves that no form was made for 'b', which belongs to the later step.
    const [{ guid, link }, ...others] = await forms();
    expect([link, others]).toEqual(['link a', []]);
    expect(await links()).toEqual([{ formGuid: guid }, { formGuid: null }]);
    const job = 'JobList/l/Job/j';
    expect(opened).toEqual([`${job}/JobActivationForms/FormWizardPage/${guid}`]);

    // The first visit has left fromForms set, so this one counts as the return from the wizard and
    // goes back to the job.
    await show(JobActivationFormsComponent);
    expect(opened[1]).toBe(job);
    // Plays a new choice of the forms on the job screen. The link has its form by now, so the same
    // path is opened and no second form is made.
    TestBed.inject(FormsVisit).fromForms = false;
    await show(JobActivationFormsComponent);
    expect(opened[2]).toBe(opened[0]);
    expect(await forms()).toHaveLength(1);
  });

  it('makes one form, however often it is tapped, and none before its time', async () => {
    await addForm('a', 'activation');
    await addForm('b', 'completion');
    const fixture = await show(JobFormTemplatesComponent);
    // The job was inserted without a status, so the completion form is disabled.
    expect(rows(fixture).map(({ disabled }) => disabled)).toEqual([false, true]);
    // The second tap comes while the first is still at work. Without the guard around the
    // selection, both would find no form and make one.
    rows(fixture)[0].click();
    rows(fixture)[0].click();
    await vi.waitFor(() => expect(opened).toHaveLength(1));
    expect(await forms()).toHaveLength(1);
  });

  it('makes no second form unasked, where the first has not come to this device', async () => {
    await addForm('a', 'activation');
    // A form guid without a form beside it is the state that makes the screen ask.
    await query(`UPDATE jobFormTemplate SET formGuid = 'elsewhere'`);
    const ask = vi.spyOn(TestBed.inject(AlertService), 'showConfirmationDialog');
    // The user declines at first, then agrees.
    ask.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    const fixture = await show(JobFormTemplatesComponent);
    rows(fixture)[0].click();
    await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
    // Gives a form that was wrongly made after the refusal the time to show up.
    await fixture.whenStable();
    expect(await forms()).toEqual([]);
    rows(fixture)[0].click();
    await vi.waitFor(() => expect(opened).toHaveLength(1));
    expect(await forms()).toHaveLength(1);
  });
});
