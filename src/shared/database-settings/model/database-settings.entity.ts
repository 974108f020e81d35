import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** The way to the server and the user's log-in: the table holds one row. */
@Entity({ name: 'databaseSettings' })
export class DatabaseSettingsEntity extends EntityBaseModel {
  /** Always 1. */
  @NumberColumn({ primary: true, default: 0 })
  databaseId!: number;

  @TextColumn({ nullable: false, default: '' })
  serverAddress!: string;

  @TextColumn({ nullable: false, default: '' })
  login!: string;

  /** Empty in the table: the password lives in the device's protected store. */
  @TextColumn({ nullable: false, default: '' })
  password!: string;

  @BooleanColumn({ nullable: false, default: false })
  useHttps!: boolean;

  /** Never read: the key-value store holds the location and the filter. */
  @TextColumn({ nullable: false, default: '' })
  lastLocationPath: string = '';

  @NumberColumn()
  lastFilter: number | null = null;
}
