import { allOf, where, type SqlCondition } from '@/tools/database/sql';
import { isSameText, toPattern } from '@/tools/database/text-search';
import { BaseDatabaseEntity } from './base-database-entity.service';

/** A table from which users pick: found by a part of the searched columns, listed by number. */
export abstract class PickListDatabaseService<
  T extends object & { guid?: string },
> extends BaseDatabaseEntity<T> {
  /** The first one holds the number. */
  protected abstract readonly searchedColumns: readonly string[];

  protected override selectHits(text: string, condition?: SqlCondition) {
    const matches = [
      isSameText(`${this.dbTableName}.guid`, 'text'),
      ...this.searchedColumns.map((column) => this.getLikeClause(column, 'pattern')),
    ].join(' OR ');
    const found = where(matches, { text, pattern: toPattern(text) });
    return this.selectFullyPopulatedData(allOf(found, condition)).orderBy(
      `${this.dbTableName}.${this.searchedColumns[0]}`,
    );
  }
}
