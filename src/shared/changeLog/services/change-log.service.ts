import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import type { SqlStatement } from '@/tools/database/sql';
import { getNewDateToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import {
  ChangeLogEntity,
  type ChangeGuid,
  type ChangeType,
  type RecordGuid,
} from '../model/change-log.entity';
import { ChangeRequestObject, RECORDS_ANEW_SINCE } from '../model/change-request-object.entity';
import { ChangeLogDatabaseService } from './change-log-database.service';
import { ChangeRequestObjectDatabaseService } from './change-request-object-database.service';
import { IosDataSyncApiService } from './ios-data-sync-api.service';
import { RefusalReport } from './refusal-report';

/** What the user did to one record. */
export interface LoggedChange {
  objectGuid: RecordGuid;
  changeType: ChangeType;
  /** What the user reads in the list of changes. */
  displayName?: string | null;
  /** The record that the changed one belongs to. */
  primaryReferenceGuid?: string | null;
  /** Where the record does not tell its unit. */
  unitGuid?: string | null;
  /** Hours, quantity or reading, where the change has an amount. */
  changeValue?: number;
  objectDeleted?: boolean | null;
}

/** Every area writes, finds, marks and removes its pending changes here. */
@Injectable({ providedIn: 'root' })
export class ChangeLogService extends LocalBusinessService<
  ChangeLogEntity,
  ChangeLogDatabaseService
> {
  protected readonly databaseService = inject(ChangeLogDatabaseService);
  private readonly resetList = inject(ChangeRequestObjectDatabaseService);
  private readonly iosDataSync = inject(IosDataSyncApiService);
  private readonly refusals = inject(RefusalReport);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly storage = inject(LocalStorageService);
  private readonly translate = inject(TranslateService);
  /** When the last attempt to send something began. */
  private attempt = '';

  /**
   * Logs a change, in one `batch` with the statements that store the record itself. An object has one
   * pending change of each kind: a later one takes its place.
   */
  changeStatements(change: LoggedChange): SqlStatement[] {
    const { objectGuid, displayName, changeType, primaryReferenceGuid, ...more } = change;
    const row = this.createChangeLog(
      objectGuid,
      displayName ?? undefined,
      changeType,
      primaryReferenceGuid,
    );
    return this.databaseService.replacePendingStatements(Object.assign(row, more));
  }

  /** Takes pending changes of an object back, of one kind or of all. */
  forgetStatements(objectGuid: RecordGuid, changeType?: ChangeType): SqlStatement[] {
    return this.databaseService.deletePendingStatements(objectGuid, changeType);
  }

  /** Takes back what waits of a record and of all that belongs to it. */
  forgetAllOf(guid: RecordGuid): SqlStatement[] {
    return [this.databaseService.deletePendingOf(guid)];
  }

  /** Takes back one change, while others of the same object still count. */
  deleteStatement(guid: ChangeGuid): SqlStatement {
    return this.databaseService.deleteStatement(guid);
  }

  /** What waits to be sent, the oldest first. */
  getPending(changeTypes: readonly ChangeType[]): Promise<ChangeLogEntity[]> {
    return this.databaseService.getPendingOfTypes(changeTypes);
  }

  /** What waits to be sent of a record and of all that belongs to it, the oldest first. */
  getPendingOf(guid: RecordGuid): Promise<ChangeLogEntity[]> {
    return this.databaseService.getPendingOf(guid);
  }

  /** What goes from now on belongs to another attempt than what went before. */
  beginAttempt(): void {
    this.attempt = new Date().toISOString();
  }

  /** Of changes on their way nobody knows whether the server has them, until it tells what it has. */
  markOnTheirWay(rows: readonly ChangeLogEntity[]): Promise<void> {
    return this.databaseService.markOnTheirWay(rows, this.attempt);
  }

  /** The server did not take this attempt. Of an earlier one without an answer that says nothing. */
  takeAttemptBack(objectGuid: RecordGuid): Promise<void> {
    return this.databaseService.takeOffTheWay(objectGuid, this.attempt);
  }

  /** It is known that the server has none of a record's changes, whatever attempt carried them. */
  takeOffTheWay(objectGuid: RecordGuid): Promise<void> {
    return this.databaseService.takeOffTheWay(objectGuid);
  }

  /**
   * Marks changes as sent, as they were read before sending: what the user has changed since then stays
   * pending. Belongs into one `batch` with what follows from the server's answer.
   */
  sentStatements(rows: readonly ChangeLogEntity[]): SqlStatement[] {
    return this.databaseService.markSentStatements(rows);
  }

  /** The same of amounts that an earlier attempt without an answer may still bring once more: the next run asks. */
  takenStatements(rows: readonly ChangeLogEntity[]): SqlStatement[] {
    return this.databaseService.markTakenStatements(rows);
  }

  /** The server gave a record another guid: its changes follow. */
  updateChangeLogToNewGuid(oldGuid: RecordGuid, newGuid: RecordGuid): SqlStatement[] {
    return oldGuid === newGuid ? [] : this.databaseService.renameStatements(oldGuid, newGuid);
  }

  /**
   * The changes stay in the list, marked, until they are sent or given up; the run tells the user at its end.
   * Where only some types of change were sent, the others of the record are not concerned.
   */
  async markRefused(
    objectGuid: RecordGuid,
    reason?: string,
    changeTypes?: readonly ChangeType[],
  ): Promise<void> {
    const refusal = this.databaseService.refusalStatement(objectGuid, reason ?? null, changeTypes);
    await this.databaseService.batch([refusal]);
    const [change] = await this.databaseService.getRefused(objectGuid, changeTypes);
    this.refusals.add({ name: change?.displayName, changeType: change?.changeType, reason });
  }

  /** Marks the changes alone, in one `batch` with what belongs together with that. */
  refusalStatement(objectGuid: RecordGuid, reason?: string): SqlStatement {
    return this.databaseService.refusalStatement(objectGuid, reason ?? null);
  }

  /** They wait for another change that was refused; the user reads of that one alone. */
  markWaiting(objectGuid: RecordGuid): Promise<void> {
    const reason = this.translate.instant('Changes.WaitsForAnother') as string;
    return this.databaseService.markWaiting(objectGuid, reason);
  }

  /**
   * A run without a failure has left these. They may go with the next one; what that leaves, too, counts as refused,
   * or it would keep the user from logging off for ever.
   */
  async passOver(rows: readonly ChangeLogEntity[]): Promise<void> {
    const reason = this.translate.instant('Changes.PassedOver') as string;
    for (const { displayName, changeType } of await this.databaseService.passOver(rows, reason)) {
      this.refusals.add({ name: displayName, changeType, reason });
    }
  }

  /** What the server had against a change holds no longer, though it still has to hear more of it. */
  settleStatement(objectGuid: RecordGuid): SqlStatement {
    return this.databaseService.settleStatement(objectGuid);
  }

  /** What the change had done is taken back: the server hears of the deletion instead. */
  becomeDeletionStatement(guid: ChangeGuid): SqlStatement {
    return this.databaseService.becomeDeletionStatement(guid);
  }

  /** A new row, not stored yet. The caller sets `changeValue` where the change has an amount. */
  createChangeLog(
    objectGuid: RecordGuid,
    displayName: string | undefined,
    changeType: ChangeType,
    primaryReferenceGuid?: string | null,
  ): ChangeLogEntity {
    return Object.assign(new ChangeLogEntity(), {
      guid: newGuid(),
      objectGuid,
      displayName,
      changeType,
      primaryReferenceGuid: primaryReferenceGuid ?? null,
      created: getNewDateToday().toISOString(),
      synced: false,
      syncGuid: '',
      syncLock: null,
    });
  }

  getPendingChangesCount(): Promise<number> {
    return this.databaseService.countUnSynced();
  }

  async hasPendingChanges(): Promise<boolean> {
    return (await this.getPendingChangesCount()) > 0;
  }

  getPendingChanges(): Promise<ChangeLogEntity[]> {
    return this.databaseService.getAllUnSynced();
  }

  getSyncedChanges(): Promise<ChangeLogEntity[]> {
    return this.databaseService.getAllSynced();
  }

  /**
   * Gives up a change to a record of the server, which tells anew how that looks. What the change has left on
   * the device goes along.
   */
  async discard(
    { objectGuid, primaryReferenceGuid }: ChangeLogEntity,
    ...remains: SqlStatement[]
  ): Promise<void> {
    await this.askAnew(primaryReferenceGuid);
    await this.databaseService.batch([...remains, ...this.forgetStatements(objectGuid)]);
  }

  /** The next run asks the server for a record; older servers can only tell everything again. */
  async askAnew(objectGuid: RecordGuid | null | undefined): Promise<void> {
    const tellsRecords = await this.settings.serverReaches(RECORDS_ANEW_SINCE);
    if (!tellsRecords) await this.storage.setFullSyncNextTime(true);
    else if (objectGuid) await this.createChangeRequestObject(objectGuid);
  }

  createChangeRequestObject(objectGuid: RecordGuid): Promise<ChangeRequestObject> {
    const record = Object.assign(new ChangeRequestObject(), { guid: newGuid(), objectGuid });
    return this.resetList.updateOrInsertEntity(record);
  }

  getAllChangeRequstObjects(): Promise<ChangeRequestObject[]> {
    return this.resetList.getAll();
  }

  deleteAllChangeRequstObjects(): Promise<void> {
    return this.resetList.deleteAllData();
  }

  async resetIosDataSyncTable(objects: ChangeRequestObject[], unitNo?: string | null) {
    const deviceGuid = PelmoraApiService.customHeader?.clientID;
    await this.iosDataSync.resetIosDataSyncTable(objects, unitNo, deviceGuid);
    // What was added during the run is for the next one.
    await this.resetList.batch(objects.map(({ guid }) => this.resetList.deleteStatement(guid)));
  }
}
