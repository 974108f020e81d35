import { Injectable, inject } from '@angular/core';
import { ExpectedFaultService } from '@/job/expectedFault/services/expected-fault.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronizationService } from './job-synchronization.service';

/** These servers know expected faults. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51511Service extends JobSynchronizationService {
  private readonly expectedFaults = inject(ExpectedFaultService);

  /** It shares its line in the run dialog with the job groups. */
  override retrieveExpectedFaults(): SynchronizationStep {
    const faults = this.translate.instant('Job.ExpectedFaults');
    return this.retrieveForUnit('Synchronization.RetrievingJobGroups', faults, this.expectedFaults);
  }
}
