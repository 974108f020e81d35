import { SubPageService } from '@/forms/components/wizard/sub-page.service';
import type { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { FilterService } from '@/forms/services/filter.service';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { FormService } from '@/forms/services/form.service';
import { OverviewFilterType } from '@/shared/model/types';
import { NavigationService } from '@/tools/navigation.service';
import { nextPaint } from '@/tools/next-paint';
import { shown, watchFrames } from '../frames';
import { Measurements } from '../measurements';

export class FormMeasurements extends Measurements {
  private form?: KolvaneFormEntity;

  /** Makes a form of the template, in which the user is to type. */
  async prepareForm(templateNo: string) {
    const templates = await this.get(FormTemplateService).getFormTemplates();
    const template = templates.find(({ formTemplateNo }) => formTemplateNo === templateNo)!;
    this.form = (await this.get(FormService).createNewForm(template))!;
    await this.get(NavigationService).closeDetail();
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
    await shown(() => !document.querySelector('form-category'));
    this.get(FilterService).setCurrentFilter(OverviewFilterType.Submitted);
    await navigation.NavigateSideMenu('FormCategory');
    await shown(() => !!document.querySelector('form-category form-thumbnail'));
  }

  /** Opens the rows of the form's table, until the form beneath has gone from view. */
  async openTable() {
    const { form, formObject } = this.get(FormService).formWizardComponent!;
    const field = formObject!.Fields.find(({ FieldType }) => FieldType === 'Table')!;
    await this.get(SubPageService).openTable(field, form!);
    const wizard = document.querySelector('page-form-wizard')!;
    while (wizard.checkVisibility()) await nextPaint();
  }

  /** The longest time without a new frame, in milliseconds, until what was typed is stored as well. */
  async typeInto(editor: string) {
    const box = document.querySelector<HTMLInputElement>(`${editor} input:not([readonly])`)!;
    let longest = 0;
    const stop = watchFrames((time) => (longest = Math.max(longest, time)));
    for (const digit of '1234') {
      box.value += digit;
      box.dispatchEvent(new Event('input', { bubbles: true }));
      await nextPaint();
    }
    const { formObject } = this.get(FormService).formWizardComponent!;
    while (formObject!.Fields.some(({ IsModified }) => IsModified)) await nextPaint();
    stop();
    return longest;
  }
}
