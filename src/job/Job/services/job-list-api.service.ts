import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { JobEntity } from '../model/job.entity';
import type { JobListEntity } from '../model/job-list.entity';

@Injectable({ providedIn: 'root' })
export class JobListApiService extends ApiBaseService<JobListEntity> {
  protected readonly apiControllerName = 'Jobs';
  protected readonly entityNameKey = 'JobList.JobList';
  protected readonly searchColumnsForEntity = [];

  /** The run has them already when it has just compared corrected hours with what the server has. */
  async getJobs(unitNo: string | null | undefined): Promise<JobEntity[]> {
    const known = this.keptAnswer.take(unitNo) as JobEntity[] | undefined;
    return known ?? this.postAppRequest(null, unitNo);
  }
}
