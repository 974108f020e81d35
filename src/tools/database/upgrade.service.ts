import { Injectable, inject } from '@angular/core';
import { FileService } from '@/shared/document/services/file.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { runBatch } from './batch';
import type { SqlStatement } from './sql';

interface StoredFile {
  guid: string;
  fileLocation: string;
}

const TABLES_WITH_FILES = ['jobDocumentLink', 'jobHistoryPicture', 'photo', 'jobMSDocumentCache'];

/** iOS can give the app's data folder a new UUID at an update, while stored locations name the old one. */
@Injectable({ providedIn: 'root' })
export class UpgradeService {
  private readonly files = inject(FileService);

  async updateImagePaths(): Promise<void> {
    await this.files.whenReady();
    const uuid = this.files.imageDirectoryUUID();
    if (!uuid) return;
    const updates = await Promise.all(
      TABLES_WITH_FILES.map((table) => this.moveFiles(table, uuid)),
    );
    await runBatch(BaseDatabaseEntity.connection, updates);
  }

  private async moveFiles(table: string, uuid: string): Promise<SqlStatement> {
    const stored: StoredFile[] = await BaseDatabaseEntity.connection.query(
      `SELECT guid, fileLocation FROM "${table}" WHERE fileLocation IS NOT NULL`,
    );
    const rows = stored
      .map(({ guid, fileLocation }) => ({ guid, fileLocation, moved: moveTo(uuid, fileLocation) }))
      .filter(({ fileLocation, moved }) => moved !== fileLocation)
      .map(({ guid, fileLocation, moved }) => [moved, guid, fileLocation]);
    // The app is in use by now: a location written since the read is newer than this one.
    return {
      sql: `UPDATE "${table}" SET fileLocation = ? WHERE guid = ? AND fileLocation = ?`,
      rows,
    };
  }
}

/** A web address may hold a UUID of its own. */
function moveTo(uuid: string, location: string): string {
  return /^https?:/i.test(location)
    ? location
    : location.replace(FileService.UUIDRegEx, () => uuid);
}
