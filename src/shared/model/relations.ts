import { JoinColumn, ManyToOne, OneToMany, OneToOne, type RelationOptions } from 'typeorm';

interface Options {
  /** Whole-record reads bring the related records along. */
  eager?: boolean;
  /** Saving the owner saves the related records that it holds. */
  saved?: boolean;
}

interface BelongsToOptions extends Options {
  /** The relation that leads back here. */
  inverse?: string;
  /** No other record belongs to the same one. */
  alone?: boolean;
}

/**
 * No constraint ties the tables: the server may send a part without the record it names, and a
 * deleted record may leave its parts behind.
 */
export function relationOptions({ eager, saved }: Options): RelationOptions {
  return {
    eager,
    cascade: saved ? ['insert', 'update'] : false,
    createForeignKeyConstraints: false,
    // A part that is missing from a saved list stays tied to its owner: lists are often read in part.
    orphanedRowAction: 'disable',
  };
}

/**
 * The record of `table` that `key` names: one column with its guid, or the columns of a longer key
 * with their counterparts. Tables stand for the records, so that these need not import each other.
 */
export function BelongsTo(
  table: string,
  key: string | Record<string, string>,
  { inverse, alone, ...options }: BelongsToOptions = {},
): PropertyDecorator {
  const relation = alone ? OneToOne : ManyToOne;
  const columns = typeof key === 'string' ? { [key]: 'guid' } : key;
  return (record, property) => {
    relation(table, inverse, {
      ...relationOptions(options),
      // The key's column alone is stored: a related record that the device lacks must not clear it.
      persistence: false,
    })(record, property as string);
    JoinColumn(
      Object.entries(columns).map(([name, referencedColumnName]) => ({
        name,
        referencedColumnName,
      })),
    )(record, property as string);
  };
}

/** The records of `table` whose relation `inverse` leads back here. */
export function HasMany(table: string, inverse: string, options: Options = {}): PropertyDecorator {
  return (record, property) =>
    OneToMany(table, inverse, {
      ...relationOptions(options),
      persistence: options.saved === true,
    })(record, property as string);
}
