import { Injectable } from '@angular/core';
import { PickListDatabaseService } from '@/shared/services/pick-list-database.service';
import { JobGroupEntity } from '../model/job-group.entity';

@Injectable({ providedIn: 'root' })
export class JobGroupDatabaseService extends PickListDatabaseService<JobGroupEntity> {
  readonly dbTableName = 'jobGroup';
  readonly newAble = JobGroupEntity;
  protected readonly searchedColumns = ['jobGroupNo', 'name'];
}
