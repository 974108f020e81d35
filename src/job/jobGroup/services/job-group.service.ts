import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { JobGroupEntity } from '../model/job-group.entity';
import { JobGroupApiService } from './job-group-api.service';
import { JobGroupDatabaseService } from './job-group-database.service';

@Injectable({ providedIn: 'root' })
export class JobGroupService extends BusinessBaseService<JobGroupEntity> {
  protected readonly databaseService = inject(JobGroupDatabaseService);
  protected readonly apiService = inject(JobGroupApiService);
}
