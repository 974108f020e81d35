import { Injectable, inject } from '@angular/core';
import { UserRightService } from '@/shared/user/services/user-right.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronization515242Service } from './job-synchronization-515242.service';

/** These servers know user rights for resources and job groups. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51527Service extends JobSynchronization515242Service {
  private readonly userRights = inject(UserRightService);

  override async addTasks(steps: SynchronizationStep[]): Promise<void> {
    if (this.userRights.haveResourceUserRights()) steps.push(this.retrieveResources());
    if (this.userRights.haveJobGroupUserRights()) steps.push(this.retrieveJobGroups());
    steps.push(
      this.retrieveExpectedFaults(),
      this.retrieveComponents(),
      this.retrieveJobLists(),
      this.retrieveJobTemplates(),
      this.cleanUpMSDocumentCache(),
      this.retrieveShowJobsOnMapTemplate(),
    );
  }
}
