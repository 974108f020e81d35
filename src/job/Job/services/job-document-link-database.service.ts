import { Injectable } from '@angular/core';
import { JobCreateStatus } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, where } from '@/tools/database/sql';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';

@Injectable({ providedIn: 'root' })
export class JobDocumentLinkDatabaseService extends BaseDatabaseEntity<JobDocumentLinkEntity> {
  readonly dbTableName = 'jobDocumentLink';
  readonly newAble = JobDocumentLinkEntity;

  /** The pictures taken for new jobs whose file the server does not have yet, each with its unit. */
  getJobDocumentsForSubmit(): Promise<JobDocumentLinkEntity[]> {
    const isWaiting = [
      getBooleanWhereClause(false, 'jobDocumentLink.uploaded'),
      getBooleanWhereClause(false, 'jobDocumentLink.markDeleted'),
      'jobDocumentLink.fileLocation IS NOT NULL',
      `jobDocumentLink.jobGuid IN (SELECT guid FROM job WHERE createStatus = ${JobCreateStatus.New})`,
    ];
    return this.selectFullyPopulatedData(where(isWaiting.join(' AND ')))
      .leftJoinAndSelect('jobDocumentLink.unit', 'unit')
      .getMany();
  }

  keepDocumentNo(guid: string, documentNo: string | null): Promise<void> {
    return this.batch([
      statement('UPDATE jobDocumentLink SET documentNo = ? WHERE guid = ?', documentNo, guid),
    ]);
  }

  /** The picture goes by the server's guid from now on. */
  markAsUploaded({ guid, documentNo }: JobDocumentLinkEntity, newGuid: string): Promise<void> {
    return this.batch([
      statement(
        'UPDATE jobDocumentLink SET guid = ?, documentNo = ?, uploaded = 1 WHERE guid = ?',
        newGuid,
        documentNo ?? null,
        guid,
      ),
    ]);
  }
}
