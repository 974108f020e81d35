import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { ExpectedFaultEntity } from '@/job/expectedFault/model/expected-fault.entity';
import { ExpectedFaultService } from '@/job/expectedFault/services/expected-fault.service';
import type { JobEntity } from '../../model/job.entity';
import {
  addExpectedFaultToCreateJob,
  removeExpectedFaultToCreateJob,
} from '../../services/job-draft';
import { JobPickerBase, pickerImports, type NumberAndName } from './job-picker.base';

/** What is expected to be wrong where a new job is to be done. */
@Component({
  selector: 'job-expected-fault-search',
  imports: pickerImports,
  templateUrl: './job-picker.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobExpectedFaultSearchComponent extends JobPickerBase<ExpectedFaultEntity> {
  protected readonly heading = 'Job.SelectExpectedFault';
  protected readonly records = 'Job.ExpectedFaults';
  protected readonly service = inject(ExpectedFaultService);

  protected describe({ expectedFaultNo, name }: ExpectedFaultEntity): NumberAndName {
    return [expectedFaultNo, name];
  }

  protected isPicked({ guid }: ExpectedFaultEntity, { expectedFaults }: JobEntity) {
    return !!expectedFaults?.some((expected) => expected.guid === guid);
  }

  protected pick(fault: ExpectedFaultEntity, job: JobEntity) {
    addExpectedFaultToCreateJob(job, fault);
  }

  protected unpick({ guid }: ExpectedFaultEntity, job: JobEntity) {
    removeExpectedFaultToCreateJob(job, guid);
  }
}
