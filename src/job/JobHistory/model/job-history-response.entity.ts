/*
 * Maps remarks to a table of their own, so that one registration can hold several, each with its
 * writer and date in the row.
 */
import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobHistoryEntity } from './job-history.entity';

/** A remark of one user on a registration; `deleted` as long as its text is empty. */
@Entity({ name: 'jobHistoryResponse' })
export class JobHistoryResponseEntity extends EntityBaseModel {
  @TextColumn()
  userNo?: string | null;

  @TextColumn()
  userName?: string | null;

  @DateColumn()
  createDate?: string | null;

  @TextColumn()
  jobHistoryGuid?: string | null;

  /**
   * The remarks screen's tests use this guid to set the user's own remarks apart from those of
   * others.
   */
  @TextColumn()
  createUserGuid?: string | null;

  @TextColumn()
  text?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @BelongsTo('jobHistory', 'jobHistoryGuid', { inverse: 'responses' })
  jobHistory?: JobHistoryEntity | null;
}
