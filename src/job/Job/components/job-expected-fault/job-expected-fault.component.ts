/*
 * Fits the expected faults of a job into the list screen that other parts of a job share. The base
 * class and the shared template do the work, while this class supplies the texts, the rows and the
 * removal.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { JobEntity } from '../../model/job.entity';
import { removeExpectedFaultToCreateJob } from '../../services/job-draft';
import { JobPartListBase, partListImports } from '../job-part-list/job-part-list.base';

/** The faults that may be found on a job. */
@Component({
  selector: 'job-expected-fault',
  imports: partListImports,
  templateUrl: '../job-part-list/job-part-list.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobExpectedFaultComponent extends JobPartListBase {
  protected readonly heading = 'Job.ExpectedFaults';
  protected readonly addText = 'Job.AddExpectedFault';
  protected readonly picker = 'ExpectedFault/Search';

  /**
   * The number gets the common name "no", so that the shared template need not know the kind of
   * part.
   */
  protected list({ expectedFaults }: JobEntity) {
    return (expectedFaults ?? []).map(({ guid, expectedFaultNo: no, name }) => ({
      guid,
      no,
      name,
    }));
  }

  /**
   * Changes the job itself; the rows from list() are mere copies.
   */
  protected remove(guid: string, job: JobEntity) {
    removeExpectedFaultToCreateJob(job, guid);
  }
}
