import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ComponentService } from '@/job/component/services/component.service';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryDiscardService } from '@/job/JobHistory/services/job-history-discard.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { CounterService } from '@/counters/services/counter.service';
import { MeasurementService } from '@/measurements/services/measurement.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { StockAdjustmentService } from '@/stock/services/stock-adjustment.service';
import { StockMovementService } from '@/stock/services/stock-movement.service';
import type { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { FormService } from '@/forms/services/form.service';
import { compareTexts } from '@/tools/texts';
import { isTrue } from '@/tools/values';
import { isVersionAtLeast } from '@/tools/versions';
import type { ChangeLogEntity, ChangeType } from '../model/change-log.entity';
import { ChangeLogService } from './change-log.service';

/** One row of the changes list. */
export interface Change {
  changeType: string;
  changeDescription: string;
  changeValue?: number;
  createDate?: string | null;
  changeTypeTranslated: string;
  objectDeleted?: boolean;
  /** Only a change of the change log can be discarded. */
  changeObject?: ChangeLogEntity;
  /** The guid of a form whose deletion waits for the server. */
  deletedForm?: string;
}

/** Their object has changes of other kinds as well, which still count. */
const STAND_ALONE = ['Finalized', 'JobGPSCoordinate', 'ComponentGPSCoordinate'];

/** What the device has to send, and what it has sent. */
@Injectable({ providedIn: 'root' })
export class ChangesService {
  private readonly changeLog = inject(ChangeLogService);
  private readonly jobs = inject(JobService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly entries = inject(JobHistoryDiscardService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly storage = inject(LocalStorageService);
  private readonly components = inject(ComponentService);
  private readonly counters = inject(CounterService);
  private readonly measurements = inject(MeasurementService);
  private readonly stockAdjustments = inject(StockAdjustmentService);
  private readonly stockMovements = inject(StockMovementService);
  private readonly forms = inject(FormService);
  private readonly translate = inject(TranslateService);

  /** What goes along with a discarded change. */
  private readonly companions: Record<ChangeType, (change: ChangeLogEntity) => Promise<unknown>> = {
    CreateJob: ({ objectGuid }) => this.discardJob(objectGuid),
    CreateJobFinalized: ({ objectGuid }) => this.discardJobHistory(objectGuid),
    Activated: ({ objectGuid }) => this.discardJobHistory(objectGuid),
    Finalized: ({ objectGuid }) => this.reopen(objectGuid),
    ManHour: ({ objectGuid }) => this.entries.discardEntry(objectGuid),
    SparePart: ({ objectGuid }) => this.entries.discardEntry(objectGuid),
    Remarks: ({ objectGuid }) => this.entries.discardEntry(objectGuid),
    Images: ({ objectGuid }) => this.entries.discardEntry(objectGuid),
    // The job comes whole with the next run.
    JobGPSCoordinate: () => Promise.resolve(),
    ComponentGPSCoordinate: ({ objectGuid }) => this.takeBackMove(objectGuid),
    Counter: async ({ objectGuid: guid, primaryReferenceGuid: counterGuid }) => {
      await this.askAnew(counterGuid);
      await this.counters.deleteReading({ guid, counterGuid });
    },
    Measurement: async ({ objectGuid: guid, primaryReferenceGuid }) => {
      await this.askAnew(primaryReferenceGuid);
      await this.measurements.deleteReading({ guid });
    },
    WriteStockDown: (change) => this.discardStockChange(change, this.stockAdjustments),
    StockTake: (change) => this.discardStockChange(change, this.stockAdjustments),
    WriteStockUp: (change) => this.discardStockChange(change, this.stockAdjustments),
    StockMovement: (change) => this.discardStockChange(change, this.stockMovements),
  };

  async getTotalUnsyncedChangesCount(): Promise<number> {
    const [changes, forms] = await Promise.all([
      this.changeLog.getPendingChangesCount(),
      this.forms.getPendingChangesCount(),
    ]);
    return changes + forms;
  }

  async hasPendingChanges(): Promise<boolean> {
    return (await this.getTotalUnsyncedChangesCount()) > 0;
  }

  async getUnsyncedChanges(): Promise<Change[]> {
    const changes = await this.changeLog.getPendingChanges();
    const forms = await this.forms.getPendingForms();
    return this.merge(
      changes,
      forms.map((form) => this.describeForm(form, form.reportDate)),
    );
  }

  async getSyncedChanges(): Promise<Change[]> {
    const changes = await this.changeLog.getSyncedChanges();
    const forms = await this.forms.getLastestSyncedForms();
    return this.merge(
      changes,
      forms.map((form) => this.describeForm(form, form.submitDate)),
    );
  }

  /** Gives up a change that the server refuses. Other changes to the same record still wait to be sent. */
  async discard(change: ChangeLogEntity): Promise<void> {
    // The change goes last: as long as it is listed, the user can try again.
    await this.companions[change.changeType](change);
    if (STAND_ALONE.includes(change.changeType)) await this.changeLog.deleteByGuid(change.guid);
    else await this.changeLog.deleteByObjectGuid(change.objectGuid);
  }

  /** The user takes the deletion back, because the server does not allow it, say. */
  keepForm(guid: string): Promise<void> {
    return this.forms.keepForm(guid);
  }

  /** Whether hours, items, remarks or pictures would go along with a discarded change. */
  async takesWorkAlong({ changeType, objectGuid }: ChangeLogEntity): Promise<boolean> {
    if (changeType === 'CreateJob') {
      const job = await this.jobs.getByGuidComplete(objectGuid);
      return !!job?.jobHistoryGuid && this.entries.holdsWork(job.jobHistoryGuid);
    }
    const isBeginning = changeType === 'Activated' || changeType === 'CreateJobFinalized';
    return isBeginning && this.entries.holdsWork(objectGuid);
  }

  /**
   * Sends a change once more of which nobody knows whether it has arrived. The user has asked the office:
   * what was there already would count twice.
   */
  async sendAgain({ objectGuid, primaryReferenceGuid }: ChangeLogEntity): Promise<void> {
    for (const guid of [objectGuid, primaryReferenceGuid]) {
      if (guid) await this.changeLog.takeOffTheWay(guid);
    }
  }

  /** The newest first. */
  private merge(changes: ChangeLogEntity[], forms: Change[]): Change[] {
    const all = [...changes.map((change) => this.describe(change)), ...forms];
    return all.sort((a, b) => compareTexts(b.createDate ?? '', a.createDate ?? ''));
  }

  /** A form has no row in the change log: it is pending by itself. */
  private describeForm(form: KolvaneFormEntity, createDate?: string | null): Change {
    const changeTypeTranslated = this.translate.instant('ChangeType.Form');
    const objectDeleted = isTrue(form.deletedInApp);
    return {
      changeType: 'Form',
      changeDescription: form.noName,
      createDate,
      changeTypeTranslated,
      objectDeleted,
      deletedForm: objectDeleted ? form.guid : undefined,
    };
  }

  private describe(change: ChangeLogEntity): Change {
    return {
      changeType: change.changeType,
      changeDescription: change.displayName ?? '',
      changeValue: change.changeValue,
      createDate: change.created,
      changeTypeTranslated: this.translate.instant(`ChangeType.${change.changeType}`),
      objectDeleted: change.objectDeleted === true,
      changeObject: change,
    };
  }

  /** The server never heard of this job, so nothing that hangs on it can be sent. */
  private async discardJob(jobGuid: string): Promise<void> {
    const job = await this.jobs.getByGuidComplete(jobGuid);
    if (job?.jobHistoryGuid) await this.discardJobHistory(job.jobHistoryGuid);
    if (job) await this.jobs.deleteEntity(job);
    const moves = await this.changeLog.getByPrimaryReferenceGuid(
      jobGuid,
      false,
      'ComponentGPSCoordinate',
    );
    for (const { objectGuid } of moves) await this.takeBackMove(objectGuid);
    await this.changeLog.deleteByPrimaryReferenceGuid(jobGuid);
  }

  /** The next new job would bring the component's position along, and move it after all. */
  private async takeBackMove(componentGuid: string): Promise<void> {
    await this.askAnew(componentGuid);
    await this.components.forgetPosition(componentGuid);
  }

  private async discardJobHistory(guid: string): Promise<void> {
    const history = await this.jobHistories.getByGuidComplete(guid);
    if (history) await this.jobHistories.deleteEntity(history);
    await this.discardRegistrations(guid);
  }

  /** The server never heard of this job history, so nothing that was registered on it can be sent. */
  private async discardRegistrations(jobHistoryGuid: string): Promise<void> {
    const changes = await this.changeLog.getByPrimaryReferenceGuid(jobHistoryGuid);
    // The job to which it belongs is still to be created.
    for (const change of changes.filter(({ changeType }) => changeType !== 'CreateJob')) {
      await this.changeLog.deleteByGuid(change.guid);
    }
  }

  /** The item comes again with the server's stock. */
  private async discardStockChange(
    { objectGuid, primaryReferenceGuid }: ChangeLogEntity,
    area: StockAdjustmentService | StockMovementService,
  ): Promise<void> {
    await this.askAnew(primaryReferenceGuid);
    await area.deleteByGuid(objectGuid);
  }

  /** The server tells again what a record looks like there; older servers can only tell everything again. */
  private async askAnew(guid: string | null | undefined): Promise<void> {
    const { kolvaneVersion } = (await this.settings.getLicense()) ?? {};
    if (!isVersionAtLeast(kolvaneVersion, '5.15.32')) await this.storage.setFullSyncNextTime(true);
    else if (guid) await this.changeLog.createChangeRequestObject(guid);
  }

  /** The work done so far still goes to the server, which would refuse it together with the finalization. */
  private async reopen(jobHistoryGuid: string): Promise<void> {
    const history = await this.jobHistories.getByGuidComplete(jobHistoryGuid);
    if (!history) return;
    const open = Object.assign(history, { status: 'Open', finalizedDate: null });
    await this.jobHistories.updateOrInsertEntity(open);
  }
}
