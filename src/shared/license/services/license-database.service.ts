import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LicenseEntity } from '../model/license.entity';

@Injectable({ providedIn: 'root' })
export class LicenseDatabaseService extends BaseDatabaseEntity<LicenseEntity> {
  readonly dbTableName = 'license';
  readonly newAble = LicenseEntity;

  /** The table holds one row: the newest record takes the place of the one before. */
  override updateOrInsertEntity(record: LicenseEntity): Promise<LicenseEntity> {
    return super.updateOrInsertEntity(Object.assign(record, { licenseId: 1 }));
  }
}
