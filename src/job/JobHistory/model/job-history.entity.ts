import { Entity, OneToOne } from 'typeorm';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { BooleanColumn, DateColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo, HasMany } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { JobHistoryItemEntity } from './job-history-item.entity';
import type { JobHistoryPictureEntity } from './job-history-picture.entity';
import type { JobHistoryResourceEntity } from './job-history-resource.entity';
import type { JobHistoryResponseEntity } from './job-history-response.entity';

/** The registration of the work done on one job. */
@Entity({ name: 'jobHistory' })
export class JobHistoryEntity extends EntityBaseModel {
  @TextColumn()
  remark?: string | null;

  @TextColumn()
  jobTaskRemarks?: string | null;

  /** "Open" or, once the job is finalized, "Final". */
  @TextColumn()
  status?: string | null;

  @BooleanColumn()
  synced?: boolean | null;

  @DateColumn()
  nextDate?: string | null;

  @DateColumn()
  doneDate?: string | null;

  @NumberColumn()
  counterReading?: number | null;

  /** Such a registration is sent whole; one from the server by its pending changes. */
  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @DateColumn()
  activatedDate?: string | null;

  @DateColumn()
  finalizedDate?: string | null;

  @BooleanColumn({ default: false })
  changed?: boolean | null;

  @HasMany('jobHistoryResource', 'jobHistory')
  resources?: JobHistoryResourceEntity[];

  @HasMany('jobHistoryResponse', 'jobHistory')
  responses?: JobHistoryResponseEntity[];

  @HasMany('jobHistoryItem', 'jobHistory')
  items?: JobHistoryItemEntity[];

  @HasMany('jobHistoryPicture', 'jobHistory')
  jobHistoryPictures?: JobHistoryPictureEntity[];

  @OneToOne('job', 'jobHistory')
  job?: JobEntity | null;

  @BelongsTo('unit', 'unitGuid')
  unit?: UnitEntity | null;

  /** The job's guid, attached before the registration is sent. */
  jobGuid?: string;
}
