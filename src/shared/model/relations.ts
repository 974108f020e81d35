import { JoinColumn, ManyToOne, OneToMany, OneToOne } from 'typeorm';

interface Options {
  /** Whole-record reads bring the related records along. */
  eager?: boolean;
}

interface BelongsToOptions extends Options {
  /** The relation that leads back here. */
  inverse?: string;
  /** No other record belongs to the same one. */
  alone?: boolean;
}

/**
 * Relations are there to read. No constraint ties the tables: the server may send a part without the record it
 * names, and a deleted record may leave its parts behind.
 */
export const UNTIED = { createForeignKeyConstraints: false };

/**
 * The record of `table` that `key` names: one column with its guid, or the columns of a longer key
 * with their counterparts. Tables stand for the records, so that these need not import each other.
 */
export function BelongsTo(
  table: string,
  key: string | Record<string, string>,
  { inverse, alone, eager }: BelongsToOptions = {},
): PropertyDecorator {
  const relation = alone ? OneToOne : ManyToOne;
  const columns = typeof key === 'string' ? { [key]: 'guid' } : key;
  return (record, property) => {
    relation(table, inverse, { ...UNTIED, eager })(record, property as string);
    JoinColumn(
      Object.entries(columns).map(([name, referencedColumnName]) => ({
        name,
        referencedColumnName,
      })),
    )(record, property as string);
  };
}

/** The records of `table` whose relation `inverse` leads back here. */
export function HasMany(table: string, inverse: string, options?: Options): PropertyDecorator {
  return OneToMany(table, inverse, options);
}
