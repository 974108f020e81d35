import { Injectable, inject } from '@angular/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import type { PictureToSend } from '@/shared/document/services/picture-api.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { SqlStatement } from '@/tools/database/sql';
import type { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryPictureApiService } from './job-history-picture-api.service';
import { JobHistoryPictureDatabaseService } from './job-history-picture-database.service';

@Injectable({ providedIn: 'root' })
export class JobHistoryPictureService extends BusinessBaseService<JobHistoryPictureEntity> {
  protected readonly databaseService = inject(JobHistoryPictureDatabaseService);
  protected readonly apiService = inject(JobHistoryPictureApiService);
  private readonly changeLog = inject(ChangeLogService);

  getPictures(jobHistory: JobHistoryEntity): Promise<JobHistoryPictureEntity[]> {
    return this.databaseService.getPictures(jobHistory);
  }

  /** The pictures that wait for their upload, each with its unit. */
  submitJobHistoriesPictures(): Promise<JobHistoryPictureEntity[]> {
    return this.databaseService.getJobHistoryPicturesForSubmit();
  }

  /** The picture goes with its pending change, or its file would still be sent. */
  deletePicture({ guid }: JobHistoryPictureEntity): Promise<void> {
    return this.databaseService.batch([
      this.databaseService.deleteStatement(guid),
      ...this.changeLog.forgetStatements(guid),
    ]);
  }

  /** Their rows stay, marked; without a pending change no file is sent any more. */
  markPicturesDeleted(pictures: readonly JobHistoryPictureEntity[]): Promise<void> {
    return this.databaseService.batch([
      ...pictures.map(({ guid }) => this.databaseService.markDeletedStatement(guid)),
      ...pictures.flatMap(({ guid }) => this.changeLog.forgetStatements(guid)),
    ]);
  }

  createDocument(picture: PictureToSend) {
    return this.apiService.CreateDocument(picture);
  }

  keepDocumentNo({ guid }: JobHistoryPictureEntity, documentNo: string | null): Promise<void> {
    return this.databaseService.keepDocumentNo(guid, documentNo);
  }

  sendJobhistoryPicture(
    file: FormData,
    unitNo: string | null | undefined,
    documentNo: string,
    jobHistoryGuid: string,
  ) {
    return this.apiService.sendFile(file, unitNo, documentNo, jobHistoryGuid);
  }

  /** The picture's own change stays pending: the picture still has to travel with its job history. */
  afterSubmitJobHistoryPicture(picture: JobHistoryPictureEntity, newGuid: string): Promise<void> {
    return this.databaseService.markAsUploaded(picture, newGuid);
  }

  /** What makes the pictures follow their job history to the guid that the server gave it. */
  updateJobhistoryGuidOnPictures(
    { guid }: Pick<JobHistoryEntity, 'guid'>,
    newJobHistory: Partial<Pick<JobHistoryEntity, 'guid'>> | null | undefined,
  ): SqlStatement[] {
    const newGuid = newJobHistory?.guid;
    return newGuid ? this.databaseService.moveToJobHistory(guid, newGuid) : [];
  }
}
