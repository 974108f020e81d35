import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ErrorSeverity } from '@/shared/model/types';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { statement, type SqlStatement } from '@/tools/database/sql';
import { getNewDateToday, toRecordDate } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { noName } from '@/tools/record-texts';
import type { JobEntity } from '../model/job.entity';
import { JobDatabaseService } from './job-database.service';
import { getStatus, isFinalized } from './job-status';

/**
 * Activates and finalizes jobs, a main job together with its sub-jobs: all of it is stored, with what
 * the server must hear of it, or nothing. A second call finds the job as the first one has left it.
 */
@Injectable({ providedIn: 'root' })
export class JobProgressService {
  private readonly jobs = inject(JobDatabaseService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly translate = inject(TranslateService);

  activate(job: JobEntity): Promise<void> {
    return this.advance(job, async (family) => {
      if (getStatus(family[0]) !== 'NotActivated') return [];
      const statements = [];
      for (const member of family) statements.push(...(await this.start(member)));
      return statements;
    });
  }

  /** Sub-jobs are finalized whatever their state; one that nobody has started is started first. */
  finalize(job: JobEntity, doneDate: Date): Promise<void> {
    return this.advance(job, async (family) => {
      if (isFinalized(family[0])) return [];
      const statements = [];
      for (const member of family) {
        statements.push(
          ...(await this.start(member)),
          ...this.finish(member, doneDate),
          ...(await this.passOnSequence(member, family)),
        );
      }
      return statements;
    });
  }

  private advance(
    job: JobEntity,
    describeStep: (family: JobEntity[]) => Promise<SqlStatement[]>,
  ): Promise<void> {
    return this.jobs.inTurn(async () => {
      const stored = await this.jobs.getByGuid(job.guid);
      if (!stored) {
        throw new BaseError(this.translate.instant('Job.NotOnDevice'), ErrorSeverity.Warning);
      }
      stored.resources = job.resources;
      const subJobs = stored.isMainJob ? await this.jobs.getRelatedJobs(stored) : [];
      await this.jobs.batch(await describeStep([stored, ...subJobs]));
      job.jobHistory = stored.jobHistory;
    });
  }

  private async start(job: JobEntity): Promise<SqlStatement[]> {
    if (getStatus(job) !== 'NotActivated') return [];
    const jobHistory = await this.createJobHistory(job);
    job.jobHistory = jobHistory;
    return [
      this.jobs.upsertStatement([jobHistory], JobHistoryEntity),
      this.jobs.upsertStatement(jobHistory.resources ?? [], JobHistoryResourceEntity),
      this.jobs.upsertStatement(jobHistory.responses ?? [], JobHistoryResponseEntity),
      statement('UPDATE job SET jobHistoryGuid = ? WHERE guid = ?', jobHistory.guid, job.guid),
      ...this.log(job, 'Activated'),
    ];
  }

  private finish(job: JobEntity, date: Date): SqlStatement[] {
    const { guid } = Object.assign(job.jobHistory!, { status: 'Final' });
    const [doneDate, finalizedDate] = [toRecordDate(date), getNewDateToday().toISOString()];
    return [
      statement(
        `UPDATE jobHistory SET status = 'Final', doneDate = ?, finalizedDate = ?, changed = 1
          WHERE guid = ?`,
        doneDate,
        finalizedDate,
        guid,
      ),
      ...this.log(job, 'Finalized'),
    ];
  }

  /** The next job of the sequence may be activated now. */
  private async passOnSequence(job: JobEntity, family: JobEntity[]): Promise<SqlStatement[]> {
    const nextGuid = job.jobSequenceNextJobGuid;
    if (!job.isPartOfJobSequence || !job.jobSequenceIsNextJob || !nextGuid) return [];
    const next =
      family.find(({ guid }) => guid === nextGuid) ?? (await this.jobs.getByGuid(nextGuid));
    if (!next) return [];
    next.jobSequenceIsNextJob = true;
    const setNextJob = (isNextJob: number, guid: string) =>
      statement('UPDATE job SET jobSequenceIsNextJob = ? WHERE guid = ?', isNextJob, guid);
    return [...(isFinalized(next) ? [] : [setNextJob(0, job.guid)]), setNextJob(1, nextGuid)];
  }

  private async createJobHistory(job: JobEntity): Promise<JobHistoryEntity> {
    const now = getNewDateToday().toISOString();
    const jobHistory = Object.assign(new JobHistoryEntity(), {
      guid: newGuid(),
      unitGuid: job.unitGuid,
      baseUnitGuid: job.baseUnitGuid,
      deleted: false,
      modified: now,
      retrieved: now,
      status: 'Open',
      remark: '',
      jobTaskRemarks: '',
      synced: false,
      nextDate: now,
      doneDate: now,
      counterReading: 0,
      createdOnClient: true,
      activatedDate: now,
    });
    const options = await this.globalSettings.getOptions(job.unitGuid);
    if (options.transferResourceEstimateFromJobToJobHistory) {
      await this.jobHistories.transferResourcesFromJob(job, jobHistory);
    }
    if (options.jobCopyTextToRemarkOnHistory) {
      await this.jobHistories.transferRemarkFromJob(job, jobHistory);
    }
    return jobHistory;
  }

  private log(job: JobEntity, changeType: 'Activated' | 'Finalized'): SqlStatement[] {
    const name = noName(job.jobNo, job.name);
    return this.changeLog.changeStatements({
      objectGuid: job.jobHistory!.guid,
      changeType,
      displayName: name,
      primaryReferenceGuid: job.guid,
    });
  }
}
