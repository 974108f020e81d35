import { Entity } from 'typeorm';
import { BooleanColumn, RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A piece of equipment in the installation's component register. */
@Entity({ name: 'component' })
export class ComponentEntity extends EntityBaseModel {
  @TextColumn()
  componentNo?: string | null;

  @TextColumn()
  name?: string | null;

  @BooleanColumn()
  synced?: boolean | null;

  @BooleanColumn()
  changed?: boolean | null;

  /** The place in the hierarchy, as the numbers of the components above. */
  @TextColumn()
  componentNoStructure?: string | null;

  /** The same place as names, separated by "/". */
  @TextColumn()
  componentNameStructure?: string | null;

  @TextColumn()
  documentGroupNo?: string | null;

  @RealColumn()
  gpsLatitude?: number | null;

  @RealColumn()
  gpsLongitude?: number | null;

  @TextColumn()
  qrCode?: string | null;

  @TextColumn()
  componentTypeNo?: string | null;

  @TextColumn()
  latestHistoryGuid?: string | null;

  /** The new main component, sent with a move. */
  parentComponentNo?: string;
  /** The entry of a search list that is the job's current component. */
  selectedInSearch?: boolean;
}
