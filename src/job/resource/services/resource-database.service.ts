import { Injectable } from '@angular/core';
import { PickListDatabaseService } from '@/shared/services/pick-list-database.service';
import { allOf, getBooleanWhereClause, where, type SqlCondition } from '@/tools/database/sql';
import { ResourceEntity } from '../model/resource.entity';

/** What the office has deleted stays for the hours that name it. */
const isOffered = where(getBooleanWhereClause(false, 'resource.deleted'));

@Injectable({ providedIn: 'root' })
export class ResourceDatabaseService extends PickListDatabaseService<ResourceEntity> {
  readonly dbTableName = 'resource';
  readonly newAble = ResourceEntity;
  protected readonly searchedColumns = ['resourceNo', 'description', 'remarks'];

  override getCountForUnit(unitGuid: string): Promise<number> {
    const ofUnit = where('resource.unitGuid = :unitGuid', { unitGuid });
    return this.selectFullyPopulatedData(allOf(isOffered, ofUnit)).getCount();
  }

  protected override selectHits(text: string, condition?: SqlCondition) {
    return super.selectHits(text, allOf(isOffered, condition));
  }
}
