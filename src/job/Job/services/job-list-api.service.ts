import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { JobListEntity } from '../model/job-list.entity';

@Injectable({ providedIn: 'root' })
export class JobListApiService extends ApiBaseService<JobListEntity> {
  protected readonly apiControllerName = 'Jobs';
  protected readonly entityNameKey = 'JobList.JobList';
  protected readonly searchColumnsForEntity = [];
}
