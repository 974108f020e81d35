import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import { JobGroupService } from '@/job/jobGroup/services/job-group.service';
import type { JobEntity } from '../../model/job.entity';
import { addJobGroup, removeJobGroup } from '../../services/job-draft';
import { JobPickerBase, pickerImports, type NumberAndName } from './job-picker.base';

/** The groups of a new job, or its one group where the unit's jobs have no more. */
@Component({
  selector: 'job-jobgroup-search',
  imports: pickerImports,
  templateUrl: './job-picker.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobJobGroupSearchComponent extends JobPickerBase<JobGroupEntity> {
  protected readonly records = 'JobGroup.JobGroups';
  protected readonly service = inject(JobGroupService);

  protected get heading() {
    return this.multipleJobGroups() ? 'JobGroup.SelectJobGroups' : 'JobGroup.SelectJobGroup';
  }

  protected describe({ jobGroupNo, name }: JobGroupEntity): NumberAndName {
    return [jobGroupNo, name];
  }

  protected isPicked({ guid }: JobGroupEntity, { jobGroups }: JobEntity) {
    return !!jobGroups?.some(({ jobGroupGuid }) => jobGroupGuid === guid);
  }

  protected pick(jobGroup: JobGroupEntity, job: JobEntity) {
    // A template can have brought several.
    if (!this.multipleJobGroups()) job.jobGroups = [];
    addJobGroup(job, jobGroup);
  }

  protected unpick({ guid }: JobGroupEntity, job: JobEntity) {
    removeJobGroup(job, guid);
  }
}
