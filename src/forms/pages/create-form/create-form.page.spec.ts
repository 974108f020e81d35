/*
 * Runs the dialog for a new form against a test database, with only navigation and the modal
 * controller replaced. `open` fills the tables and waits for the first question; the tests then
 * tap through the page by its visible texts. They check which steps are asked and that hasty taps
 * neither make a second form nor leave the first step.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { NavigationService } from '@/tools/navigation.service';
import { CreateFormPage } from './create-form.page';
import { CreateFormService } from './create-form.service';

describe('CreateFormPage', () => {
  let fixture: ComponentFixture<CreateFormPage>;
  // Navigation and closing write to the same list, so that their order can be checked.
  let opened: string[];

  const open = async (units: string[], pelmoraForms: boolean) => {
    opened = [];
    await createTestApp(
      {
        provide: NavigationService,
        useValue: { NavigateMain: (page: string) => opened.push(page) },
      },
      { provide: ModalController, useValue: { dismiss: () => opened.push('closed') } },
    );
    for (const unit of units) {
      await query('INSERT INTO unit (guid, name, MarkedForSynchronization) VALUES (?, ?, 1)', [
        unit,
        unit,
      ]);
      // Each unit gets a template with the same guid, so only `unitGuid` tells them apart.
      await query(
        `INSERT INTO formTemplate
          (guid, unitGuid, formTemplateName, activityGroupGuid, formLayoutJSON, doNotShowInApp)
          VALUES ('permit', ?, 'Permit', 'safety', '{}', 0)`,
        [unit],
      );
    }
    await query(`INSERT INTO activityGroup (guid, name) VALUES ('safety', 'Safety')`);
    await query(
      `INSERT INTO user (guid, unitGuid, unitGuidList, loggedIn) VALUES ('me', 'ship', ?, 1)`,
      [units.join()],
    );
    await query(
      `INSERT INTO license (licenseId, kolvaneVersion, fleetManagementRole, pelmoraForms)
        VALUES (1, '5.15.32', '', ?)`,
      [Number(pelmoraForms)],
    );
    fixture = TestBed.createComponent(CreateFormPage);
    // The page reads its data after it is created; until then it has no step to show.
    await settle('Select');
  };
  // Tries again until the text is there, since a tap may lead to database work before the page
  // changes.
  const settle = (text: string) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.textContent).toContain(text);
    });
  const find = (text: string) =>
    [...fixture.nativeElement.querySelectorAll('ion-item, ion-button')].find((each) =>
      each.textContent.includes(text),
    ) as HTMLElement | undefined;

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // The licence spares the group step only where there is a single unit: with `ship` and `plant`,
  // `Safety` is asked even though `withoutGroups` is true.
  it.each([
    { units: ['ship'], withoutGroups: false, steps: ['Safety', 'Permit'] },
    { units: ['ship'], withoutGroups: true, steps: ['Permit'] },
    { units: ['ship', 'plant'], withoutGroups: true, steps: ['plant', 'Safety', 'Permit'] },
  ])('asks $units about $steps, and makes one form', async ({ units, withoutGroups, steps }) => {
    await open(units, withoutGroups);
    expect(find('Back')).toBeUndefined();
    // The last step is left out here, because tapping the template makes the form.
    for (const step of steps.slice(0, -1)) {
      await settle(step);
      find(step)!.click();
      await settle('Back');
    }
    await settle('Permit');
    const permit = find('Permit')!;
    permit.click();
    // The second tap comes while the first is still at work, and must not add a row.
    permit.click();
    await vi.waitFor(() => expect(opened).toContain('closed'));
    const forms = await query<{ guid: string; unitGuid: string }>('SELECT * FROM kolvaneForm');
    // `units.at(-1)` is the unit that was tapped, or the only one there is.
    expect(forms).toMatchObject([{ unitGuid: units.at(-1), draft: 1 }]);
    expect(opened).toEqual([`FormWizardPage/${forms[0].guid}`, 'closed']);
  });

  it('stays on its first question, however often the user taps Back', async () => {
    await open(['ship', 'plant'], false);
    find('plant')!.click();
    await settle('Safety');
    const back = find('Back')!;
    // All three taps land before the button can vanish. The first goes from step 1 to 0; the
    // others must leave it at 0 and not count down to -1.
    for (let tap = 0; tap < 3; tap++) back.click();
    await settle('Select Unit');
    expect(find('ship')).toBeDefined();
  });

  it('opens once, however often the user taps', async () => {
    await open(['ship'], true);
    vi.spyOn(TestBed.inject(UserRightService), 'haveUpdateKolvaneFormUserRights').mockReturnValue(
      true,
    );
    const show = vi.spyOn(CreateFormPage, 'show').mockResolvedValue();
    const creator = TestBed.inject(CreateFormService);
    // Both calls start before either has finished, so the second meets the first under way.
    await Promise.all([creator.beginCreateForm(), creator.beginCreateForm()]);
    expect(show).toHaveBeenCalledTimes(1);
  });
});
