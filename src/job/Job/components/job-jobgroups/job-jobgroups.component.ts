/*
 * Fits the groups of a job into the list screen that other parts of a job share, by supplying
 * texts, rows and removal to the base class.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { JobEntity } from '../../model/job.entity';
import { JobPartListBase, partListImports } from '../job-part-list/job-part-list.base';

/** The groups to which the job belongs. */
@Component({
  selector: 'job-jobgroups',
  imports: partListImports,
  templateUrl: '../job-part-list/job-part-list.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobJobGroupsComponent extends JobPartListBase {
  protected readonly heading = 'JobGroup.JobGroups';
  protected readonly addText = 'Job.AddJobGroup';
  protected readonly picker = 'JobGroups/search';

  protected list({ jobGroups }: JobEntity) {
    return (jobGroups ?? []).map(({ guid, jobGroupNo: no, jobGroupName: name }) => ({
      guid,
      no,
      name,
    }));
  }

  /**
   * Puts a new array on the job and leaves the old one as it was. A guid that is not found removes
   * nothing, and a job without groups stays without.
   */
  protected remove(guid: string, job: JobEntity) {
    job.jobGroups = job.jobGroups?.filter((jobGroup) => jobGroup.guid !== guid);
  }
}
