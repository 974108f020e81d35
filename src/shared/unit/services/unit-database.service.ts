import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, where, type SqlStatement } from '@/tools/database/sql';
import { UnitEntity } from '../model/unit.entity';

@Injectable({ providedIn: 'root' })
export class UnitDatabaseService extends BaseDatabaseEntity<UnitEntity> {
  readonly dbTableName = 'unit';
  readonly newAble = UnitEntity;

  getUnitsMarkedForSync(): Promise<UnitEntity[]> {
    return this.fetch(where(getBooleanWhereClause(true, 'unit.MarkedForSynchronization')));
  }

  async getSelectedUnit(): Promise<UnitEntity> {
    return (await this.getUnitsMarkedForSync())[0] ?? new UnitEntity();
  }

  /** The server leaves some of it out, and knows nothing of the user's choice. */
  override upsertStatements(units: readonly UnitEntity[]): SqlStatement[] {
    return this.upsertInPart(units);
  }
}
