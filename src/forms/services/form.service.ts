import { Injectable, inject, signal } from '@angular/core';
import { LoadingController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import type { AppRequest } from '@/shared/api/request/app-request';
import { ErrorSeverity, type OverviewFilterType, WizardSaveType } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { EventsService } from '@/shared/services/events.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserService } from '@/shared/user/services/user.service';
import { decompressString } from '@/tools/compression-helper';
import { EventTopic } from '@/tools/event-topics';
import type { FoundRows } from '@/tools/found-rows';
import { isTrue } from '@/tools/values';
import { readRemarks } from '../model/form-transfer';
import type { CellPosition } from '../model/form-template-table';
import type { FormTemplateEntity } from '../model/form-template.entity';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import { KolvaneFormObject } from '../model/kolvane-form-object';
import { KolvaneFormEntity, type FormRow } from '../model/kolvane-form.entity';
import { PhotoEntity } from '../model/photo.entity';
import { FormDatabaseService } from './form-database.service';
import { isReadOnlyForm } from './form-field.service';
import { FormSaveService } from './form-save.service';
import { KolvaneFormApiService } from './kolvane-form-api.service';

/** What the open wizard offers to be saved. */
export interface OpenWizard {
  readonly form: KolvaneFormEntity | null;
  readonly formObject: KolvaneFormObject | null;
  hasBeenSaved: boolean;
}

/** A save that takes longer tells the user to wait. */
const PATIENCE = 400;

/**
 * Everything that happens to a filled-in form on the device. It also holds what the wizard and its
 * sub-pages hand each other.
 */
@Injectable({ providedIn: 'root' })
export class FormService extends BusinessBaseService<KolvaneFormEntity, FormDatabaseService> {
  protected readonly databaseService = inject(FormDatabaseService);
  protected readonly apiService = inject(KolvaneFormApiService);
  private readonly saver = inject(FormSaveService);
  private readonly users = inject(UserService);
  private readonly units = inject(UnitService);
  private readonly events = inject(EventsService);
  private readonly alerts = inject(AlertService);
  private readonly overlays = inject(LoadingController);
  private readonly translate = inject(TranslateService);

  private readonly form = signal<KolvaneFormEntity | null>(null);
  /** The field, and the cell of its table, whose sub-page is open. */
  private field?: KolvaneFormField;
  private tableCell?: CellPosition;
  /** The wizard that loaded a form last. */
  formWizardComponent?: OpenWizard;
  /** The user knows that storing fails at present: he is not told with every pause. */
  private isWarned = false;

  setCurrentForm(form: KolvaneFormEntity | null): void {
    this.form.set(form);
  }

  /** The form that is open in the wizard; lists mark it. */
  getCurrentForm(): KolvaneFormEntity | null {
    return this.form();
  }

  setKolvaneFormField(field: KolvaneFormField): void {
    this.field = field;
  }

  getKolvaneFormField(): KolvaneFormField | undefined {
    return this.field;
  }

  setTableCell(cell: CellPosition): void {
    this.tableCell = cell;
  }

  getTableCell(): CellPosition | undefined {
    return this.tableCell;
  }

  /** For a place that a job has for it, or for none. Nothing where the template lacks what a form needs. */
  async createNewForm(
    template: FormTemplateEntity,
    jobFormTemplateGuid?: string | null,
  ): Promise<KolvaneFormEntity | null> {
    const user = await this.users.getLoggedInUser();
    if (!user) throw new Error('Nobody is logged in: log in before you make a form.');
    const form = KolvaneFormEntity.generateNew(template, user.guid);
    if (!form) return null;
    // The server is told only of forms of which it is written that they are not deleted.
    const state = { draft: true, changedOnIpad: false, deletedInApp: false };
    Object.assign(form, { jobFormTemplateGuid, ...state });
    await this.databaseService.insertForm(form);
    return form;
  }

  /**
   * Stores the form that is open in the wizard, with its pictures and signatures. When nothing was changed
   * since the last save, a plain save has nothing to do.
   */
  async saveChanges(saveType: WizardSaveType): Promise<true> {
    this.setCurrentForm(null);
    const wizard = this.formWizardComponent;
    if (!wizard?.form || !wizard.formObject || isLocked(wizard.form)) return true;
    const { form, formObject } = wizard;
    const submits = saveType === WizardSaveType.SaveSubmit;
    if (wizard.hasBeenSaved && !submits && !this.saver.hasChanges(form, formObject)) return true;
    try {
      await this.whileWaiting(this.saver.save(form, formObject, submits));
    } catch (error) {
      this.setCurrentForm(form);
      throw error;
    }
    wizard.hasBeenSaved = true;
    this.events.publish(EventTopic.SaveFormChanges);
    return true;
  }

  /**
   * Stores what was changed so far while the user goes on: the form stays open, nothing covers it, and the
   * lists, which show nothing of it, stay as they are.
   */
  async saveMeanwhile(): Promise<void> {
    try {
      await this.saveOpenForm();
      this.isWarned = false;
    } catch (error) {
      if (!this.isWarned) this.alerts.showFailure(error);
      this.isWarned = true;
    }
  }

  /** A picture for a form that is not open. */
  async addPhoto(
    guid: string,
    fieldName: string | null | undefined,
    fileLocation: string,
  ): Promise<void> {
    const form = await this.getForm({ guid });
    const content = form && KolvaneFormObject.deserialize(form);
    if (!content || isLocked(form)) {
      throw new BaseError(this.translate.instant('FormWizard.NotOnDevice'), ErrorSeverity.Warning);
    }
    const photo = PhotoEntity.initializeNewPhoto(fileLocation, form, fieldName);
    form.photos = [...(form.photos ?? []), photo];
    await this.saver.save(form, content, false);
  }

  /** Whether the open form may be left. What cannot be stored is lost only if the user wants that. */
  async mayClose(store: () => Promise<unknown> = () => this.saveOpenForm()): Promise<boolean> {
    try {
      await store();
      return true;
    } catch (error) {
      const leaves = await this.alerts.showConfirmationDialog(
        this.translate.instant('FormWizard.Alert.Title'),
        this.alerts.describeFailure(error),
        undefined,
        undefined,
        undefined,
        this.translate.instant('FormWizard.LeaveUnsaved'),
      );
      return leaves === true;
    }
  }

  /** What was rejected, or still waits for the server, can be mended and submitted again. */
  async ReopenForm(form: KolvaneFormEntity): Promise<void> {
    await this.saver.ReopenForm(form);
    this.events.publish(EventTopic.SaveFormChanges);
  }

  /** Takes the form away with all that hangs on it; one that the server knows goes there with the next run. */
  MarkFormDelete(form: FormRow): Promise<void> {
    return this.databaseService.MarkFormDelete(form);
  }

  /** Takes back a deletion that the server has not heard of, or does not allow. */
  keepForm(guid: string): Promise<void> {
    return this.databaseService.keepForm(guid);
  }

  /** Gives up what the user did to a form. What the server has of it comes with the next download. */
  discardForm(guid: string): Promise<void> {
    return this.databaseService.batch(this.databaseService.removeStatements([guid]));
  }

  getForms(filter: OverviewFilterType | null, setCreateUser = true): Promise<FoundRows<FormRow>> {
    return this.databaseService.getForms(filter, setCreateUser);
  }

  getFormsCount(filter: OverviewFilterType | null): Promise<number> {
    return this.databaseService.getFormsCount(filter);
  }

  /** The whole form, with template, unit, response log and pictures. */
  getForm({ guid }: Pick<KolvaneFormEntity, 'guid'>): Promise<KolvaneFormEntity | undefined> {
    return this.getByGuid(guid);
  }

  /** What waits for the server, as a list shows it. */
  getPendingForms(): Promise<FormRow[]> {
    return this.databaseService.getPendingForms();
  }

  getLastestSyncedForms(): Promise<FormRow[]> {
    return this.databaseService.getLastestSyncedForms();
  }

  getPendingChangesCount(): Promise<number> {
    return this.databaseService.getPendingChangesCount();
  }

  async hasPendingChanges(): Promise<boolean> {
    return (await this.getPendingChangesCount()) > 0;
  }

  async hasFormPendingChanges(form: KolvaneFormEntity | null | undefined): Promise<boolean> {
    return !!form && this.databaseService.hasFormPendingChanges(form.guid);
  }

  /** A form of the server's, for viewing alone. */
  async getFormFromApi(guid: string): Promise<KolvaneFormEntity> {
    const { unitNo } = await this.units.getSelectedUnit();
    const form = await this.apiService.getFormByGuid(guid, unitNo);
    return Object.assign(form, {
      photos: [],
      onlineForm: true,
      formJSON: decompressString(form.formJSONbase64String),
      kolvaneFormResponseList: readRemarks(form),
    });
  }

  getFormGuid(formNo: string, unitNo?: string | null): Promise<string> {
    return this.apiService.getFormGuid(formNo, unitNo);
  }

  getFormPDFPreview(form: KolvaneFormEntity) {
    return this.apiService.getFormPDFPreview(form);
  }

  /** The server then sends only what is new or has changed. */
  protected override async addDeviceDataToRequest(request: AppRequest): Promise<AppRequest> {
    const deviceFormList = await this.databaseService.getFormsToReceive();
    return Object.assign(request, { deviceFormList });
  }

  private async saveOpenForm(): Promise<void> {
    const wizard = this.formWizardComponent;
    if (!wizard?.form || !wizard.formObject || isLocked(wizard.form)) return;
    if (!this.saver.hasChanges(wizard.form, wizard.formObject)) return;
    await this.saver.save(wizard.form, wizard.formObject, false);
    wizard.hasBeenSaved = true;
  }

  private async whileWaiting(work: Promise<void>): Promise<void> {
    let overlay: Promise<HTMLIonLoadingElement> | undefined;
    const timer = setTimeout(() => (overlay = this.showLoading()), PATIENCE);
    try {
      await work;
    } finally {
      clearTimeout(timer);
      await (await overlay)?.dismiss();
    }
  }

  private async showLoading(): Promise<HTMLIonLoadingElement> {
    const message = `${this.translate.instant('General.SavingChanges')}...`;
    const overlay = await this.overlays.create({ message });
    await overlay.present();
    return overlay;
  }
}

/** Nothing of it is the user's to change: the office has decided on it. What still waits to be sent is his. */
function isLocked(form: KolvaneFormEntity): boolean {
  return isReadOnlyForm(form) && !isTrue(form.forceSubmitted);
}
