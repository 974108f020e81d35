import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { ResourceEntity } from '../model/resource.entity';
import { ResourceApiService } from './resource-api.service';
import { ResourceDatabaseService } from './resource-database.service';

@Injectable({ providedIn: 'root' })
export class ResourceService extends BusinessBaseService<ResourceEntity> {
  protected readonly databaseService = inject(ResourceDatabaseService);
  protected readonly apiService = inject(ResourceApiService);
}
