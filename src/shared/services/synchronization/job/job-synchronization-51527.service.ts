import { Injectable, inject } from '@angular/core';
import { UserRightService } from '@/shared/user/services/user-right.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronization515242Service } from './job-synchronization-515242.service';

/** These servers know user rights for resources and job groups. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51527Service extends JobSynchronization515242Service {
  private readonly userRights = inject(UserRightService);

  override retrieveResources(): SynchronizationStep | undefined {
    return this.userRights.haveResourceUserRights() ? super.retrieveResources() : undefined;
  }

  override retrieveJobGroups(): SynchronizationStep | undefined {
    return this.userRights.haveJobGroupUserRights() ? super.retrieveJobGroups() : undefined;
  }
}
