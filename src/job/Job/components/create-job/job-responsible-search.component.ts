import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { UserEntity } from '@/shared/user/model/user.entity';
import { UserService } from '@/shared/user/services/user.service';
import type { JobEntity } from '../../model/job.entity';
import { setResponsible } from '../../services/job-draft';
import { JobPickerBase, pickerImports, type NumberAndName } from './job-picker.base';

/** Who answers for a new job. */
@Component({
  selector: 'job-responsible-search',
  imports: pickerImports,
  templateUrl: './job-picker.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobResponsibleSearchComponent extends JobPickerBase<UserEntity> {
  protected readonly heading = 'Job.SelectResponsible';
  protected readonly records = 'User.Users';
  protected readonly service = inject(UserService);
  protected override readonly picksOne = true;

  protected describe({ userNo, name }: UserEntity): NumberAndName {
    return [userNo, name];
  }

  protected isPicked({ guid }: UserEntity, { responsibleUserGuid }: JobEntity) {
    return guid === responsibleUserGuid;
  }

  protected pick(user: UserEntity, job: JobEntity) {
    setResponsible(job, user);
  }

  protected unpick(_user: UserEntity, job: JobEntity) {
    setResponsible(job, null);
  }
}
