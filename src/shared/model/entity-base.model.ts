import { BooleanColumn, DateColumn, TextColumn } from './columns';

/** What every stored record carries: its key, the unit it belongs to and the server's bookkeeping. */
export abstract class EntityBaseModel {
  @TextColumn({ primary: true })
  guid!: string;

  @TextColumn()
  unitGuid?: string | null;

  @BooleanColumn()
  deleted?: boolean | null;

  @TextColumn()
  baseUnitGuid?: string | null;

  @DateColumn()
  modified?: string | null;

  @DateColumn()
  retrieved?: string | null;
}
