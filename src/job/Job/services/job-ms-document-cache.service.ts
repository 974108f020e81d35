import { ErrorHandler, Injectable, inject } from '@angular/core';
import { FileError, FileService } from '@/shared/document/services/file.service';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { getDate, getNewDateToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { JobMSDocumentCacheEntity } from '../model/job-ms-document-cache.entity';
import type { JobMSDocumentEntity } from '../model/job-ms-document.entity';
import { JobMSDocumentCacheDatabaseService } from './job-ms-document-cache-database.service';

const KEPT_DAYS = 3;

/** The downloaded copies of the management systems' documents. */
@Injectable({ providedIn: 'root' })
export class JobMSDocumentCacheService extends LocalBusinessService<JobMSDocumentCacheEntity> {
  protected readonly databaseService = inject(JobMSDocumentCacheDatabaseService);
  private readonly files = inject(FileService);
  private readonly errorHandler = inject(ErrorHandler);

  /** A new row for a downloaded document, not stored yet. */
  createCacheObjectFromMSDocument(
    msDoc: JobMSDocumentEntity,
    fileLocation: string,
  ): JobMSDocumentCacheEntity {
    return Object.assign(new JobMSDocumentCacheEntity(), {
      guid: newGuid(),
      timeStamp: getNewDateToday().toISOString(),
      updateDate: msDoc.updateDate,
      jobMSDocumentGuid: msDoc.guid,
      fileLocation,
    });
  }

  getJobMSDocumentCacheObject(msdocGuid: string): Promise<JobMSDocumentCacheEntity | undefined> {
    return this.databaseService.getJobMSDocumentCache(msdocGuid);
  }

  /** Where the document's copy lies. One whose file is gone is forgotten. */
  async findCopy({ guid }: JobMSDocumentEntity): Promise<string | undefined> {
    const copy = await this.getJobMSDocumentCacheObject(guid);
    if (!copy) return undefined;
    if (copy.fileLocation && (await this.files.exists(copy.fileLocation))) return copy.fileLocation;
    await this.deleteEntity(copy);
    return undefined;
  }

  async keepCopy(
    document: JobMSDocumentEntity,
    fileLocation: string,
  ): Promise<JobMSDocumentCacheEntity> {
    const copy = this.createCacheObjectFromMSDocument(document, fileLocation);
    await this.updateOrInsertEntity(copy);
    return copy;
  }

  /** Removes the copies that are old, or whose document is gone or has changed. */
  async deleteMSDocumentCacheTimeStampHaveBeenExceededOrUpdateDateHaveChanged(): Promise<void> {
    for (const copy of await this.getAll()) {
      if (!isOutdated(copy)) continue;
      // One copy that cannot be removed must not stop the others, nor the run.
      await this.deleteMSDocumentCache(copy).catch((error: unknown) =>
        this.errorHandler.handleError(error),
      );
    }
  }

  async deleteMSDocumentCache(copy: JobMSDocumentCacheEntity): Promise<void> {
    await this.deleteEntity(copy);
    // Jobs with the same document share its file.
    if (!copy.fileLocation || (await this.databaseService.isFileUsed(copy.fileLocation))) return;
    try {
      await this.files.deleteFile(copy.fileLocation);
    } catch (error) {
      const isGone = error instanceof FileError && error.reason === 'NOT_FOUND_ERR';
      if (!isGone) throw error;
    }
  }
}

/** The copy comes with its document, as the device has it now. */
function isOutdated({ timeStamp, updateDate, jobMSDocument }: JobMSDocumentCacheEntity): boolean {
  const expires = getDate(timeStamp ?? 0).add(KEPT_DAYS, 'day');
  return (
    expires.isBefore(getNewDateToday()) ||
    !jobMSDocument ||
    toSecond(jobMSDocument.updateDate) !== toSecond(updateDate)
  );
}

function toSecond(date: string | null | undefined): number | undefined {
  return date ? getDate(date).unix() : undefined;
}
