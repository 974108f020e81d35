import { allOf, anyOf, where, type SqlCondition } from '@/tools/database/sql';
import { isSameText } from '@/tools/database/text-search';
import { BaseDatabaseEntity } from './base-database-entity.service';

/** A table from which users pick: found by a part of the searched columns, listed by number. */
export abstract class PickListDatabaseService<
  T extends object & { guid?: string },
> extends BaseDatabaseEntity<T> {
  /** The first one holds the number. */
  protected abstract readonly searchedColumns: readonly string[];

  protected override selectHits(text: string, condition?: SqlCondition) {
    const found = anyOf(
      where(isSameText(`${this.dbTableName}.guid`, 'text'), { text }),
      this.hasText(this.searchedColumns, text),
    );
    return this.selectFullyPopulatedData(allOf(found, condition)).orderBy(
      `${this.dbTableName}.${this.searchedColumns[0]}`,
    );
  }
}
