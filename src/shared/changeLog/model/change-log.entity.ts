import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** The kinds of change: each has its name in the list, and its own way to be given up. */
export type ChangeType =
  | 'Activated'
  | 'ComponentGPSCoordinate'
  | 'Counter'
  | 'CreateJob'
  | 'CreateJobFinalized'
  | 'Finalized'
  | 'Images'
  | 'JobGPSCoordinate'
  | 'JobPicture'
  | 'ManHour'
  | 'Measurement'
  | 'Remarks'
  | 'SparePart'
  | 'StockMovement'
  | 'StockTake'
  | 'WriteStockDown'
  | 'WriteStockUp';

/** The guid of a change, and that of a record which it names: neither can stand in the place of the other. */
export type ChangeGuid = string & { readonly ofChange: true };
export type RecordGuid = string & { readonly ofChange?: never };

/** One change that the server must hear of, or has heard of: docs/rooms.md has the states that it passes through. */
@Entity({ name: 'changeLog' })
export class ChangeLogEntity extends EntityBaseModel {
  declare guid: ChangeGuid;

  @TextColumn({ nullable: false, default: 0 })
  changeType!: ChangeType;

  /** The amount of the change: hours, quantity, reading; 0 where there is none. */
  @NumberColumn({ nullable: false, default: 0 })
  changeValue?: number;

  @DateColumn()
  created?: string | null;

  @TextColumn()
  displayName?: string | null;

  @TextColumn({ nullable: false, default: '' })
  objectGuid!: string;

  /** The record that the changed one belongs to. */
  @TextColumn()
  primaryReferenceGuid?: string | null;

  @TextColumn()
  secondaryReferenceGuid?: string | null;

  /** False while the change waits to be sent. */
  @BooleanColumn({ nullable: false, default: false })
  synced?: boolean;

  @TextColumn({ nullable: false, default: '' })
  syncGuid?: string;

  /**
   * The attempt that carried the change first, while no answer has come: the server may have it. Nothing is booked
   * twice because a run asks about such a change before it goes again, and never forgets one that was taken back.
   */
  @DateColumn()
  syncLock?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  moved?: boolean;

  @BooleanColumn({ default: false })
  objectDeleted?: boolean | null;

  @BooleanColumn({ default: false })
  hasSyncErrors?: boolean | null;

  /** Why it was not taken, in words for the user. */
  @TextColumn()
  refusal?: string | null;

  /**
   * The server has taken it, and may take it once more: an earlier attempt without an answer can still arrive. For
   * the user it has been sent.
   */
  @BooleanColumn()
  taken?: boolean | null;

  /** A run without a failure has not sent it, and nobody knows why. */
  @BooleanColumn()
  passedOver?: boolean | null;
}
