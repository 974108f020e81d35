import { Injectable } from '@angular/core';
import { PickListDatabaseService } from '@/shared/services/pick-list-database.service';
import { ResourceEntity } from '../model/resource.entity';

@Injectable({ providedIn: 'root' })
export class ResourceDatabaseService extends PickListDatabaseService<ResourceEntity> {
  readonly dbTableName = 'resource';
  readonly newAble = ResourceEntity;
  protected readonly searchedColumns = ['resourceNo', 'description', 'remarks'];
}
