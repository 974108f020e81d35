import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { where } from '@/tools/database/sql';
import { JobMSDocumentCacheEntity } from '../model/job-ms-document-cache.entity';

@Injectable({ providedIn: 'root' })
export class JobMSDocumentCacheDatabaseService extends BaseDatabaseEntity<JobMSDocumentCacheEntity> {
  readonly dbTableName = 'jobMSDocumentCache';
  readonly newAble = JobMSDocumentCacheEntity;

  getJobMSDocumentCache(jobMSDocumentGuid: string): Promise<JobMSDocumentCacheEntity | undefined> {
    return this.fetchOne(where('jobMSDocumentGuid = :jobMSDocumentGuid', { jobMSDocumentGuid }));
  }

  async isFileUsed(fileLocation: string): Promise<boolean> {
    return (await this.getCount({ where: { fileLocation } })) > 0;
  }
}
