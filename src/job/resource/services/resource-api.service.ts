import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ResourceEntity } from '../model/resource.entity';

@Injectable({ providedIn: 'root' })
export class ResourceApiService extends ApiBaseService<ResourceEntity> {
  protected readonly apiControllerName = 'Resources';
  protected readonly entityNameKey = 'Resource.Resource';
  protected readonly searchColumnsForEntity = [
    'ResourceNo',
    'Description',
    'Remarks',
    'IsUser',
    'IsUserGroup',
  ];
}
