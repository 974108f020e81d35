import type { DataSource } from 'typeorm';
import type { ColumnMetadata } from 'typeorm/metadata/ColumnMetadata.js';
import { toDateText } from '@/tools/date-helpers';

/**
 * Dates are read as the ISO texts by which the tables sort, and a boolean column that holds the text
 * 'false' reads as false. TypeORM's own rules know neither.
 */
export function keepColumnValues({ driver }: DataSource): void {
  const hydrate = driver.prepareHydratedValue.bind(driver);
  driver.prepareHydratedValue = (value, column: ColumnMetadata) => {
    if (column.type === 'datetime') return toDateText(value);
    if (column.type === 'boolean' && value === 'false') return false;
    return hydrate(value, column);
  };
}
