/*
 * Measures how long a large form takes to open beside a small one, how typing in it holds up the
 * screen, and how a long list of forms opens beside a short one. The steps build on each other:
 * `prepareForm` makes the form, `openForm` shows it, and `typeInto` and `openTable` work on what
 * is then on screen.
 */
import type { Devices } from '../page/devices';
import { median, type Report } from '../page/figures';
import { SubPageService } from '@/forms/components/wizard/sub-page.service';
import type { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { FilterService } from '@/forms/services/filter.service';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { FormService } from '@/forms/services/form.service';
import { OverviewFilterType } from '@/shared/model/types';
import { NavigationService } from '@/tools/navigation.service';
import { nextPaint } from '@/tools/next-paint';
import { shown, watchFrames } from '../page/frames';
import { Measurements } from '../page/measurements';

export class FormMeasurements extends Measurements {
  static async measure(report: Report, { large, small }: Devices) {
    // With little else on the device: what the browser needs to save its database is not the form's.
    const pauses: number[] = [];
    await report.compare({
      what: 'Opening a form: 300 fields, a table of 200 rows',
      against: 'one of 2 fields',
      async ours() {
        await small.call('forms.prepareForm', 'F-13');
        // Only the opening is timed; making the form, typing and the table stay outside.
        const seconds = await small.seconds('forms.openForm');
        const inField = await small.call<number>('forms.typeInto', 'form-field');
        await small.call('forms.openTable');
        const inTable = await small.call<number>('forms.typeInto', 'form-table-cell');
        // One figure a round, the worse of the two places: 20 in a field and 35 in the table give
        // 35.
        pauses.push(Math.max(inField, inTable));
        return seconds;
      },
      async floor() {
        await small.call('forms.prepareForm', 'F-40');
        return small.seconds('forms.openForm');
      },
    });
    // The median keeps one stray pause from deciding: of 20, 25 and 90 it is 25.
    report.count('  typing there, longest time without a frame, ms', median(pauses));
    await report.compare({
      what: 'Opening the list of 2,000 forms',
      against: 'that of 20',
      ours: () => large.seconds('forms.openList'),
      floor: () => small.seconds('forms.openList'),
    });
  }

  /**
   * Carries the form from `prepareForm` to `openForm`, which are separate calls from the device.
   */
  private form?: KolvaneFormEntity;

  /** Makes a form of the template, in which the user is to type. */
  async prepareForm(templateNo: string) {
    const templates = await this.get(FormTemplateService).getFormTemplates();
    // The number has to be among the templates: the `!` checks nothing at run time.
    const template = templates.find(({ formTemplateNo }) => formTemplateNo === templateNo)!;
    this.form = (await this.get(FormService).createNewForm(template))!;
    await this.get(NavigationService).closeDetail();
    // The wizard of the round before must be gone, or its fields would end the wait in `openForm`
    // at once.
    await shown(() => !document.querySelector('page-form-wizard'));
  }

  async openForm() {
    await this.get(NavigationService).NavigateMain(`FormWizardPage/${this.form!.guid}`);
    await shown(() => !!document.querySelector('page-form-wizard form-field'));
  }

  /** From the groups to the forms of the longest. */
  async openList() {
    const navigation = this.get(NavigationService);
    await navigation.NavigateSideMenu('FormCategoryList');
    // Thumbnails left from an earlier round would otherwise satisfy the last wait before the new
    // list is there.
    await shown(() => !document.querySelector('form-category'));
    this.get(FilterService).setCurrentFilter(OverviewFilterType.Submitted);
    await navigation.NavigateSideMenu('FormCategory');
    await shown(() => !!document.querySelector('form-category form-thumbnail'));
  }

  /** Opens the rows of the form's table, until the form beneath has gone from view. */
  async openTable() {
    // Taken from the wizard on screen, so a form has to be open.
    const { form, formObject } = this.get(FormService).formWizardComponent!;
    const field = formObject!.Fields.find(({ FieldType }) => FieldType === 'Table')!;
    await this.get(SubPageService).openTable(field, form!);
    const wizard = document.querySelector('page-form-wizard')!;
    // Looks once a frame. A wizard that is hidden and one that has left the document both count as
    // gone.
    while (wizard.checkVisibility()) await nextPaint();
  }

  /** The longest time without a new frame, in milliseconds, until what was typed is stored as well. */
  async typeInto(editor: string) {
    // The first input that can be written to; read-only ones before it are passed over.
    const box = document.querySelector<HTMLInputElement>(`${editor} input:not([readonly])`)!;
    let longest = 0;
    const stop = watchFrames((time) => (longest = Math.max(longest, time)));
    for (const digit of '1234') {
      // Adds to what is there, one digit a frame: an empty box goes through 1, 12 and 123 to 1234.
      box.value += digit;
      // Setting `value` from a script fires no event, so the app would not notice the digit
      // without this one.
      box.dispatchEvent(new Event('input', { bubbles: true }));
      await nextPaint();
    }
    const { formObject } = this.get(FormService).formWizardComponent!;
    // One field still marked as modified keeps the watch going, so pauses caused by storing count
    // too.
    while (formObject!.Fields.some(({ IsModified }) => IsModified)) await nextPaint();
    stop();
    return longest;
  }
}
