import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, where } from '@/tools/database/sql';
import { UnitEntity } from '../model/unit.entity';

@Injectable({ providedIn: 'root' })
export class UnitDatabaseService extends BaseDatabaseEntity<UnitEntity> {
  readonly dbTableName = 'unit';
  readonly newAble = UnitEntity;
  protected override readonly deviceColumns = ['MarkedForSynchronization'];

  getUnitsMarkedForSync(): Promise<UnitEntity[]> {
    return this.fetch(where(getBooleanWhereClause(true, 'unit.MarkedForSynchronization')));
  }

  async getSelectedUnit(): Promise<UnitEntity> {
    return (await this.getUnitsMarkedForSync())[0] ?? new UnitEntity();
  }
}
