import { getBooleanWhereClause, where } from '@/tools/database/sql';
import { BaseDatabaseEntity } from './base-database-entity.service';

/** Readings that the server does not have yet. */
export abstract class ReadingDatabaseService<
  T extends object & { guid?: string },
> extends BaseDatabaseEntity<T> {
  /** Names what was read. */
  protected abstract readonly ownerColumn: string;

  /** The readings of one counter or measuring point, the one entered last first. */
  getSavedReadings(ownerGuid: string): Promise<T[]> {
    const isOwn = getBooleanWhereClause(true, `${this.dbTableName}.createdOnClient`);
    return super
      .selectFullyPopulatedData(
        where(`${this.dbTableName}.${this.ownerColumn} = :ownerGuid AND ${isOwn}`, { ownerGuid }),
      )
      .orderBy(this.asEntered, 'DESC')
      .getMany();
  }

  /** Of all units, day by day: a counter's must each lie above the one before it. */
  protected getReadingsToSubmit(): Promise<T[]> {
    return this.selectFullyPopulatedData(this.hasPendingChange())
      .orderBy(`${this.dbTableName}.valueDate`)
      .addOrderBy(this.asEntered)
      .getMany();
  }

  /** The time of entry does not tell it: clocks are set back. */
  private get asEntered(): string {
    return `${this.dbTableName}.rowid`;
  }
}
