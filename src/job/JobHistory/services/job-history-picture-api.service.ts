import { Injectable } from '@angular/core';
import { PictureApiService } from '@/shared/document/services/picture-api.service';
import type { JobHistoryPictureEntity } from '../model/job-history-picture.entity';

@Injectable({ providedIn: 'root' })
export class JobHistoryPictureApiService extends PictureApiService<JobHistoryPictureEntity> {
  protected readonly apiControllerName = 'Documents';
  protected readonly entityNameKey = 'JobHistory.JobHistoryPicture';
  protected readonly searchColumnsForEntity = [];
  protected readonly documentPrefix = 'JobHistoryPicture_';
  protected readonly imageArea = 'JobHistory';
}
