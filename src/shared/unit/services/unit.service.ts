import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { compareTexts } from '@/tools/texts';
import { isNullOrEmpty } from '@/tools/values';
import type { UnitEntity } from '../model/unit.entity';
import { UnitApiService } from './unit-api.service';
import { UnitDatabaseService } from './unit-database.service';

@Injectable({ providedIn: 'root' })
export class UnitService extends BusinessBaseService<UnitEntity> {
  protected readonly databaseService = inject(UnitDatabaseService);
  protected readonly apiService = inject(UnitApiService);

  /** Sorted by what the user reads, in plain character order. */
  async getUnits(): Promise<UnitEntity[]> {
    const units = await this.getAll();
    return units.sort((a, b) => compareTexts(a.noName.toLowerCase(), b.noName.toLowerCase()));
  }

  getUnitsMarkedForSync() {
    return this.databaseService.getUnitsMarkedForSync();
  }

  /** The unit on which the device works; an empty record when none is marked. */
  getSelectedUnit() {
    return this.databaseService.getSelectedUnit();
  }

  newUpdateUnitsForSynchronization(units: UnitEntity[]) {
    return this.updateOrInsertEntities(units);
  }

  /** The selected unit where a record names none, or one that the device does not know any more. */
  async getUnitOrSelected(unitGuid: string | null | undefined): Promise<UnitEntity> {
    return (await this.getUnitForEntity({ unitGuid })) ?? this.getSelectedUnit();
  }

  async getUnitForEntity(entity: { unitGuid?: string | null }): Promise<UnitEntity | undefined> {
    return isNullOrEmpty(entity.unitGuid) ? undefined : this.getByGuid(entity.unitGuid);
  }
}
