import { Injectable, inject } from '@angular/core';
import { ExpectedFaultService } from '@/job/expectedFault/services/expected-fault.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronizationService } from './job-synchronization.service';

/** These servers know expected faults. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51511Service extends JobSynchronizationService {
  private readonly expectedFaults = inject(ExpectedFaultService);

  override async addTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(
      this.retrieveResources(),
      this.retrieveJobGroups(),
      this.retrieveExpectedFaults(),
      this.retrieveComponents(),
      this.retrieveJobLists(),
    );
  }

  /** It shares its line in the run dialog with the job groups. */
  retrieveExpectedFaults(): SynchronizationStep {
    const faults = this.translate.instant('Job.ExpectedFaults');
    return this.retrieveForUnit('Synchronization.RetrievingJobGroups', faults, this.expectedFaults);
  }
}
