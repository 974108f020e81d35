import { Injectable } from '@angular/core';
import type { EntityMetadata } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { compareTexts } from '@/tools/texts';

/** The installation record, and the connection that the log-in belongs to. */
const KEPT_BACK = ['license', 'databaseSettings'];

/** A row of any table; those of pictures say where the file lies. */
export type DumpedRow = object & { fileLocation?: string | null };

/** One table of the local database, for developers to look into. */
export interface DatabaseDumpObject {
  key: string;
  count: number;
  read: () => Promise<DumpedRow[]>;
}

@Injectable({ providedIn: 'root' })
export class DatabaseDumpService {
  async CreateDatabaseDump(): Promise<DatabaseDumpObject[]> {
    const tables = BaseDatabaseEntity.connection.entityMetadatas.filter(
      ({ tableName, tableType }) => tableType === 'regular' && !KEPT_BACK.includes(tableName),
    );
    const dump = await Promise.all(tables.map((table) => this.describe(table)));
    return dump.sort((a, b) => compareTexts(a.key, b.key));
  }

  private async describe({ tableName, target }: EntityMetadata): Promise<DatabaseDumpObject> {
    const repository = BaseDatabaseEntity.connection.getRepository<DumpedRow>(target);
    return {
      key: tableName[0].toUpperCase() + tableName.slice(1),
      count: await repository.count(),
      read: () => repository.find({ loadEagerRelations: false }),
    };
  }
}
