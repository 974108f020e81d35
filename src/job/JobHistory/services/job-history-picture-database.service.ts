import { Injectable } from '@angular/core';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, where, type SqlStatement } from '@/tools/database/sql';
import { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';

@Injectable({ providedIn: 'root' })
export class JobHistoryPictureDatabaseService extends BaseDatabaseEntity<JobHistoryPictureEntity> {
  readonly dbTableName = 'jobHistoryPicture';
  readonly newAble = JobHistoryPictureEntity;

  getPictures({ guid }: Pick<JobHistoryEntity, 'guid'>): Promise<JobHistoryPictureEntity[]> {
    const isShown = getBooleanWhereClause(false, 'markDeleted');
    return this.fetch(where(`parentGuid = :guid AND ${isShown}`, { guid }));
  }

  /** The pictures of a registration whose file the server does not have yet. */
  async getWaitingGuids(jobHistoryGuid: string): Promise<string[]> {
    const pictures = await this.executeRawQuery<{ guid: string }>(
      `SELECT guid FROM jobHistoryPicture
        WHERE jobHistoryGuid = ? AND ${getBooleanWhereClause(false, 'uploaded')}`,
      [jobHistoryGuid],
    );
    return pictures.map(({ guid }) => guid);
  }

  /** The pictures whose file the server does not have yet, each with its unit. */
  getJobHistoryPicturesForSubmit(): Promise<JobHistoryPictureEntity[]> {
    const isWaiting = ['uploaded', 'markDeleted']
      .map((column) => getBooleanWhereClause(false, `jobHistoryPicture.${column}`))
      .join(' AND ');
    return this.selectFullyPopulatedData(
      where(`${isWaiting} AND jobHistoryPicture.guid IN (${selectPending('objectGuid')})`),
    )
      .leftJoinAndSelect('jobHistoryPicture.unit', 'unit')
      .getMany();
  }

  markDeletedStatement(guid: string): SqlStatement {
    return statement('UPDATE jobHistoryPicture SET markDeleted = 1 WHERE guid = ?', guid);
  }

  keepDocumentNo(guid: string, documentNo: string | null): Promise<void> {
    return this.batch([
      statement('UPDATE jobHistoryPicture SET documentNo = ? WHERE guid = ?', documentNo, guid),
    ]);
  }

  /** The picture goes by the server's guid from now on. */
  markAsUploaded(picture: JobHistoryPictureEntity, newGuid: string): SqlStatement[] {
    return [
      statement(
        'UPDATE jobHistoryPicture SET guid = ?, documentNo = ?, uploaded = 1 WHERE guid = ?',
        newGuid,
        picture.documentNo ?? null,
        picture.guid,
      ),
    ];
  }
}
