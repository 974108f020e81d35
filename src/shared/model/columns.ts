import { Column, type ColumnOptions, type ColumnType } from 'typeorm';

type Options = Pick<ColumnOptions, 'nullable' | 'default' | 'primary' | 'select'>;

/** Columns may be NULL unless they say otherwise. */
const column =
  (type: ColumnType) =>
  (options: Options = {}) =>
    Column({ type, nullable: !options.primary, ...options });

export const TextColumn = column('varchar');
/** SQLite keeps fractions in an integer column as they are: hours, quantities, coordinates. */
export const NumberColumn = column('integer');
export const RealColumn = column('double');
export const BooleanColumn = column('boolean');
/** Records hold dates as the texts that are stored. */
export const DateColumn = column('datetime');
