import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { UnitEntity } from '../model/unit.entity';

@Injectable({ providedIn: 'root' })
export class UnitApiService extends ApiBaseService<UnitEntity> {
  protected readonly apiControllerName = 'Units';
  protected readonly entityNameKey = 'Unit.Unit';
  protected readonly searchColumnsForEntity = [];
}
