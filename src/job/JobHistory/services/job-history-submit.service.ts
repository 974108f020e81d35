import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { HttpError } from '@/errors/http-error';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ErrorSeverity } from '@/shared/model/types';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryApiService } from './job-history-api.service';
import { keepChanges } from './job-history-changes';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { JobHistoryPictureService } from './job-history-picture.service';
import { JobHistoryService } from './job-history.service';

/** Tells the server what was registered on jobs since the last run. */
@Injectable({ providedIn: 'root' })
export class JobHistorySubmitService {
  private readonly jobHistories = inject(JobHistoryService);
  private readonly table = inject(JobHistoryDatabaseService);
  private readonly api = inject(JobHistoryApiService);
  private readonly pictures = inject(JobHistoryPictureService);
  private readonly units = inject(UnitService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly translate = inject(TranslateService);

  /** One after another: the first that fails keeps the rest for the next run. */
  async submitJobHistories(): Promise<void> {
    for (const guid of await this.table.getPendingGuids()) await this.submit(guid);
  }

  private async submit(guid: string): Promise<void> {
    const job = await this.table.getJobGuid({ guid });
    if (!job) {
      // Nothing can take it any more. Its changes stay, marked, until the user gives them up.
      await this.changeLog.databaseServiceExposed().setHasErrorOnObjectGuid(guid);
      return;
    }
    const jobHistory = await this.getByGuidForSubmit(guid);
    jobHistory.jobGuid = job.guid;
    await this.table.markAsOnItsWay(guid);
    const answer = await this.api.postAppSubmit(jobHistory, jobHistory.unit?.unitNo);
    await this.table.jobHistoryAfterSubmit(guid);
    await this.pictures.updateJobhistoryGuidOnPictures({ guid }, answer);
  }

  /** A registration made on the device goes whole, one of the server's by its changes. */
  private async getByGuidForSubmit(guid: string): Promise<JobHistoryEntity> {
    const changes = await this.changeLog.getByPrimaryReferenceGuid(guid);
    let jobHistory = (await this.jobHistories.getByGuid(guid))!;
    const unit = await this.getUnit(jobHistory);
    if (!jobHistory.createdOnClient) {
      if (changes.some(({ syncLock }) => syncLock)) {
        await this.learnWhatArrived(guid, unit);
        jobHistory = (await this.jobHistories.getByGuid(guid))!;
      }
      keepChanges(jobHistory, new Set(changes.map(({ objectGuid }) => objectGuid)));
    }
    const uploaded = jobHistory.jobHistoryPictures?.filter((picture) => picture.uploaded);
    return Object.assign(jobHistory, { unit, jobHistoryPictures: uploaded });
  }

  /**
   * The last attempt ended without an answer, and may have arrived all the same. Differences that
   * were sent again would then count twice, so they are taken from what the server has now.
   */
  private async learnWhatArrived(guid: string, { unitNo }: UnitEntity): Promise<void> {
    try {
      await this.table.acceptAmounts(await this.api.getAmounts(guid, unitNo));
    } catch (error) {
      const isAnswered = error instanceof HttpError && [403, 404].includes(error.statusCode ?? 0);
      if (!isAnswered) throw error;
    }
  }

  private async getUnit(jobHistory: JobHistoryEntity): Promise<UnitEntity> {
    const unit = await this.units.getUnitForEntity(jobHistory);
    if (unit) return unit;
    throw new BaseError(this.translate.instant('JobHistory.UnitMissing'), ErrorSeverity.Warning);
  }
}
