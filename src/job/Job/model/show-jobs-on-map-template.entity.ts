import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** The server's map page, into which the app inserts its jobs: the table holds at most one row. */
@Entity({ name: 'showJobsOnMapTemplate' })
export class ShowJobsOnMapTemplateEntity extends EntityBaseModel {
  @TextColumn()
  template?: string | null;
}
