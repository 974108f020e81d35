import type { Database } from 'sql.js';
import type { DataSource } from 'typeorm';

/** What the app needs of the driver of a database in memory; TypeORM keeps its type to itself. */
interface MemoryDriver {
  databaseConnection: Database;
  /** TypeORM calls it after every change. */
  autoSave: () => Promise<void>;
}

export function memoryDriver({ driver }: DataSource): MemoryDriver {
  return driver as unknown as MemoryDriver;
}
