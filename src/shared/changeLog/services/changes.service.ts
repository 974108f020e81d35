import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { JobDiscardService } from '@/job/Job/services/job-discard.service';
import { JobHistoryDiscardService } from '@/job/JobHistory/services/job-history-discard.service';
import { CounterService } from '@/counters/services/counter.service';
import { MeasurementService } from '@/measurements/services/measurement.service';
import { StockAdjustmentService } from '@/stock/services/stock-adjustment.service';
import { StockMovementService } from '@/stock/services/stock-movement.service';
import type { FormRow } from '@/forms/model/kolvane-form.entity';
import { FormService } from '@/forms/services/form.service';
import { TokenService } from '@/shared/user/services/token.service';
import { toDateText } from '@/tools/date-helpers';
import { compareTexts } from '@/tools/texts';
import { isTrue } from '@/tools/values';
import type { ChangeLogEntity, ChangeType } from '../model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '../model/change-owner';
import { ChangeLogService } from './change-log.service';

/** One row of the changes list. */
export interface Change {
  changeType: string;
  changeDescription: string;
  changeValue?: number;
  createDate?: string | null;
  changeTypeTranslated: string;
  objectDeleted?: boolean;
  /** It was not taken, or waits for another one that was not; and why. */
  isRefused?: boolean;
  refusal?: string | null;
  /** The server refuses the user himself, which may be due to a mistyped password. */
  isShutOut?: boolean;
  /** The next run does not send it. */
  isLeftBehind?: boolean;
  /** Nobody but the user can say that it has not arrived. */
  maySendAgain?: boolean;
  /** A form has none: it is pending by itself. */
  changeObject?: ChangeLogEntity;
  formGuid?: string;
  /** The guid of a form whose deletion waits for the server. */
  deletedForm?: string;
}

/** They may arrive any number of times, so each run sends them again. */
const TAKEN_ONCE: ChangeType[] = [
  'Counter',
  'Measurement',
  'StockMovement',
  'StockTake',
  'WriteStockDown',
  'WriteStockUp',
];

/** What the device has to send, and what it has sent. */
@Injectable({ providedIn: 'root' })
export class ChangesService {
  private readonly changeLog = inject(ChangeLogService);
  private readonly jobs = inject(JobDiscardService);
  private readonly entries = inject(JobHistoryDiscardService);
  private readonly counters = inject(CounterService);
  private readonly measurements = inject(MeasurementService);
  private readonly stockAdjustments = inject(StockAdjustmentService);
  private readonly stockMovements = inject(StockMovementService);
  private readonly forms = inject(FormService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  private readonly owners: Record<ChangeType, ChangeOwner> = {
    Activated: this.jobs.beginning,
    ComponentGPSCoordinate: this.jobs.componentPosition,
    Counter: this.counters,
    CreateJob: this.jobs.newJob,
    CreateJobFinalized: this.jobs.beginning,
    Finalized: this.jobs.end,
    Images: this.entries,
    JobGPSCoordinate: this.jobs.ownPosition,
    JobPicture: this.jobs.picture,
    ManHour: this.entries,
    Measurement: this.measurements,
    Remarks: this.entries,
    SparePart: this.entries,
    StockMovement: this.stockMovements,
    StockTake: this.stockAdjustments,
    WriteStockDown: this.stockAdjustments,
    WriteStockUp: this.stockAdjustments,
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
    const waiting = this.merge(
      changes,
      forms.map((form) => this.describeForm(form, form.reportDate)),
    );
    // Whoever is not let in any more can only give it up, for the next user to begin.
    const { refusal } = this.tokens.session;
    if (!refusal) return waiting;
    return waiting.map((change) => ({
      ...change,
      isRefused: true,
      refusal: change.refusal ?? refusal,
      isShutOut: true,
    }));
  }

  async getSyncedChanges(): Promise<Change[]> {
    const changes = await this.changeLog.getSyncedChanges();
    const forms = await this.forms.getLastestSyncedForms();
    return this.merge(
      changes,
      forms.map((form) => this.describeForm(form, form.submitDate)),
    );
  }

  /** What the change brings to the office, for the user to read, and to enter elsewhere if need be. */
  describeWork(change: ChangeLogEntity): Promise<WorkEntry[]> {
    return this.owners[change.changeType].describe(change);
  }

  /** Gives up a change that the server refuses. Other changes to the same record still wait to be sent. */
  discard(change: ChangeLogEntity): Promise<void> {
    return this.owners[change.changeType].discard(change);
  }

  /** Gives up what the user did to a form, its deletion too. */
  discardForm(guid: string): Promise<void> {
    return this.forms.discardForm(guid);
  }

  /** The user takes the deletion back, because the server does not allow it, say. */
  keepForm(guid: string): Promise<void> {
    return this.forms.keepForm(guid);
  }

  /** Whether the office may have a change that the user gives up: entered anew, it would count twice. */
  async mayBeInOffice(change: ChangeLogEntity): Promise<boolean> {
    const owner = this.owners[change.changeType];
    const mayBeThere = !!change.syncLock || (await owner.hasGone?.(change));
    return !!mayBeThere && !(await owner.canTakeBack?.(change));
  }

  /** Whether hours, items, remarks or pictures would go along with a discarded change. */
  takesWorkAlong(change: ChangeLogEntity): Promise<boolean> {
    return this.jobs.takesWorkAlong(change);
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

  private describeForm(form: FormRow, createDate?: string | null): Change {
    const changeTypeTranslated = this.translate.instant('ChangeType.Form');
    const objectDeleted = isTrue(form.deletedInApp);
    return {
      changeType: 'Form',
      changeDescription: form.noName,
      createDate: toDateText(createDate),
      changeTypeTranslated,
      objectDeleted,
      formGuid: form.guid,
      deletedForm: objectDeleted ? form.guid : undefined,
      isRefused: !!form.refusal,
      refusal: form.refusal,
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
      isRefused: change.hasSyncErrors === true,
      refusal: change.refusal,
      isLeftBehind: change.changeType === 'JobPicture',
      maySendAgain: !!change.syncLock && !TAKEN_ONCE.includes(change.changeType),
      changeObject: change,
    };
  }
}
