import { Injectable, inject } from '@angular/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import {
  FileSubmitService,
  areDelayed,
  type FileDestination,
} from '@/shared/document/services/file-submit.service';
import type { PictureToSend } from '@/shared/document/services/picture-api.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryPictureApiService } from './job-history-picture-api.service';
import { JobHistoryPictureDatabaseService } from './job-history-picture-database.service';

@Injectable({ providedIn: 'root' })
export class JobHistoryPictureService extends BusinessBaseService<JobHistoryPictureEntity> {
  protected readonly databaseService = inject(JobHistoryPictureDatabaseService);
  protected readonly apiService = inject(JobHistoryPictureApiService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly files = inject(FileSubmitService);

  private readonly destination: FileDestination<JobHistoryPictureEntity> = {
    createDocument: (picture) => this.createDocument(picture),
    keepDocumentNo: ({ guid }, documentNo) => this.databaseService.keepDocumentNo(guid, documentNo),
    send: async (picture, file) => {
      const { guid } = await this.sendJobhistoryPicture(picture, file);
      await this.afterSubmitJobHistoryPicture(picture, guid);
    },
  };

  /** Work without its picture is better than no work: one that cannot be sent is reported on its change. */
  async submitPictures(): Promise<void> {
    const pictures = await this.submitJobHistoriesPictures();
    if (!areDelayed(pictures)) await this.files.submitFiles(pictures, this.destination);
  }

  async getDelayedPictures(): Promise<JobHistoryPictureEntity[]> {
    const pictures = await this.submitJobHistoriesPictures();
    return areDelayed(pictures) ? pictures : [];
  }

  submitDelayedPictures(pictures: readonly JobHistoryPictureEntity[]): Promise<void> {
    return this.files.submitDelayedFiles(pictures, this.destination);
  }

  getPictures(jobHistory: Pick<JobHistoryEntity, 'guid'>): Promise<JobHistoryPictureEntity[]> {
    return this.databaseService.getPictures(jobHistory);
  }

  getWaitingGuids(jobHistoryGuid: string): Promise<string[]> {
    return this.databaseService.getWaitingGuids(jobHistoryGuid);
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

  sendJobhistoryPicture(picture: PictureToSend, file: FormData) {
    return this.apiService.sendFile(picture, file);
  }

  /** The picture's own change stays pending: the picture still has to travel with its job history. */
  afterSubmitJobHistoryPicture(picture: JobHistoryPictureEntity, newGuid: string): Promise<void> {
    return this.databaseService.batch([
      ...this.databaseService.markAsUploaded(picture, newGuid),
      this.changeLog.settleStatement(picture.guid),
      ...this.changeLog.updateChangeLogToNewGuid(picture.guid, newGuid),
    ]);
  }
}
