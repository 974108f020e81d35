import { Injectable, inject } from '@angular/core';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { getNewDateToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { ChangeLogEntity } from '../model/change-log.entity';
import { ChangeRequestObject } from '../model/change-request-object.entity';
import { ChangeLogDatabaseService } from './change-log-database.service';
import { ChangeRequestObjectDatabaseService } from './change-request-object-database.service';
import { IosDataSyncApiService } from './ios-data-sync-api.service';

/** Every area writes, finds, marks and removes its pending changes here. */
@Injectable({ providedIn: 'root' })
export class ChangeLogService extends LocalBusinessService<ChangeLogEntity> {
  protected readonly databaseService = inject(ChangeLogDatabaseService);
  private readonly resetList = inject(ChangeRequestObjectDatabaseService);
  private readonly iosDataSync = inject(IosDataSyncApiService);

  databaseServiceExposed() {
    return this.databaseService;
  }

  /** A new row, not stored yet. The caller sets `changeValue` where the change has an amount. */
  createChangeLog(
    objectGuid: string,
    displayName: string | undefined,
    changeType: string,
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

  insertChangeLog(changeLog: ChangeLogEntity): Promise<void> {
    return this.databaseService.insertEntity(changeLog);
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

  async getByObjectGuid(guid: string, synced = false): Promise<ChangeLogEntity | undefined> {
    return (await this.databaseService.getByReference('objectGuid', guid, { synced }))[0];
  }

  getByPrimaryReferenceGuid(
    guid: string,
    synced = false,
    changeType?: string,
  ): Promise<ChangeLogEntity[]> {
    return this.databaseService.getByReference('primaryReferenceGuid', guid, {
      synced,
      changeType,
    });
  }

  /** Every row of the object, whatever its state and kind. */
  setSyncedByObjectGuid(objectGuid: string, synced: boolean): Promise<void> {
    return this.databaseService.setSynchedByObjectGuid(objectGuid, synced);
  }

  /** A picture travels with its job history, so its own row stays pending unless `includeImages`. */
  markAsSyncedByObjectGuid(objectGuid: string, includeImages = false): Promise<void> {
    return this.databaseService.markPendingAsSynced('objectGuid', objectGuid, includeImages);
  }

  markAsSyncedByPrimaryReferenceGuid(guid: string): Promise<void> {
    return this.databaseService.markPendingAsSynced('primaryReferenceGuid', guid, true);
  }

  deleteByObjectGuid(guid: string): Promise<void> {
    return this.databaseService.deletePending('objectGuid', guid);
  }

  deleteByPrimaryReferenceGuid(guid: string): Promise<void> {
    return this.databaseService.deletePending('primaryReferenceGuid', guid);
  }

  deleteByGuid(guid: string): Promise<void> {
    return this.databaseService.deleteEntity(Object.assign(new ChangeLogEntity(), { guid }));
  }

  /** Lists a record of the server whose local copy went with a discarded change: the next run asks for it again. */
  createChangeRequestObject(objectGuid: string): Promise<ChangeRequestObject> {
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
    await this.deleteAllChangeRequstObjects();
  }
}
