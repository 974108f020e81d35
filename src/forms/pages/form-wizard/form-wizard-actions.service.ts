import { inject, Injectable } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { OverviewFilterType, SynchronizationType, WizardSaveType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService } from '@/shared/services/events.service';
import { PrintService } from '@/shared/services/print.service';
import { tellChanged } from '@/tools/changes';
import { EventTopic } from '@/tools/event-topics';
import { isTrue } from '@/tools/values';
import { CreatePdfPrintDialog } from '../../components/print/create-pdf-print.component';
import type { FormWizardComponent } from '../../components/wizard/form-wizard.component';
import { SubPageService } from '../../components/wizard/sub-page.service';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FilterService } from '../../services/filter.service';
import { FormCheckService, type FormFault } from '../../services/form-check.service';
import { FormFieldService } from '../../services/form-field.service';
import { FormService } from '../../services/form.service';
import { JobFormTemplateService } from '../../services/job-form-template.service';
import { FormFaultsComponent } from './form-faults.component';

/** What the user does with the open form as a whole. */
@Injectable({ providedIn: 'root' })
export class FormWizardActions {
  private readonly forms = inject(FormService);
  private readonly checks = inject(FormCheckService);
  private readonly fields = inject(FormFieldService);
  private readonly jobForms = inject(JobFormTemplateService);
  private readonly subPages = inject(SubPageService);
  private readonly filters = inject(FilterService);
  private readonly alerts = inject(AlertService);
  private readonly printing = inject(PrintService);
  private readonly modals = inject(ModalController);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);

  /** Answers whether the form is submitted now. Otherwise the user is where the first thing is to be mended. */
  async submit(wizard: FormWizardComponent): Promise<boolean> {
    const { form, formObject } = wizard;
    if (!form || !formObject) return false;
    const faults = await this.checks.findFaults(formObject, form);
    // Whoever was faster is somewhere else by now, and would answer for the form that he sees.
    if (this.forms.getCurrentForm() !== form) return false;
    if (faults.length > 0) {
      await this.ShowErrorAlert(faults, wizard, form);
      return false;
    }
    if (!(await this.ask('FormWizard.Alert.Submit'))) return false;
    return this.forms.saveChanges(WizardSaveType.SaveSubmit);
  }

  /** The form can be changed and submitted again. */
  async Reopen({ form, formObject }: FormWizardComponent): Promise<void> {
    if (!form) return;
    await this.forms.ReopenForm(form);
    tellChanged(form);
    for (const field of formObject?.Fields ?? []) {
      field.ValueChanged = false;
      await this.fields.prepare(field, form);
    }
    this.filters.setCurrentFilter(OverviewFilterType.InProgress);
  }

  /** The server draws what it knows: it first hears what the user has changed. */
  async printForm(wizard: FormWizardComponent): Promise<void> {
    if (wizard.isDirty() || isTrue(wizard.form?.draft)) {
      wizard.hasBeenSaved = false;
      await this.forms.saveChanges(WizardSaveType.SaveForm);
    }
    const { form } = wizard;
    const hasNews = await this.forms.hasFormPendingChanges(form);
    const type = hasNews ? SynchronizationType.PrintForm : SynchronizationType.TestConnection;
    if (!form || !(await SynchronizationPage.show(this.modals, type, { form }))) return;
    // The user has read why the server does not take it; it would draw an older state.
    if (await this.forms.hasFormPendingChanges(form)) return;
    // The run has read the form again: it has the server's number now.
    const answer = await CreatePdfPrintDialog.show(this.modals, wizard.form ?? form);
    if (answer?.document) void this.printing.printBase64(answer.document);
  }

  /** Answers whether the form is gone. */
  async deleteForm(form: KolvaneFormEntity): Promise<boolean> {
    if (!(await this.ask('AlertMessage.DeleteFormMessage'))) return false;
    await this.forms.MarkFormDelete(form);
    await this.jobForms.updateWithFormDeleted(form.guid);
    this.events.publish(EventTopic.RefreshSideMenu);
    return true;
  }

  /** Leads to the fault that the user chooses. */
  private async ShowErrorAlert(
    faults: FormFault[],
    wizard: FormWizardComponent,
    form: KolvaneFormEntity,
  ) {
    const chosen = await FormFaultsComponent.show(this.modals, faults);
    if (!chosen) return;
    const { field, row } = chosen;
    wizard.showField(field);
    if (row !== undefined) await this.subPages.openTable(field, form, row);
  }

  private ask(question: string): Promise<boolean | undefined> {
    return this.alerts.showConfirmationDialog(
      this.translate.instant('FormWizard.Alert.Title'),
      this.translate.instant(question),
    );
  }
}
