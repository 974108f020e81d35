import { Injectable, inject } from '@angular/core';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { ComponentEntity } from '@/job/component/model/component.entity';
import type { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { JobCreateStatus } from '@/shared/model/types';
import { UnitService } from '@/shared/unit/services/unit.service';
import { TokenService } from '@/shared/user/services/token.service';
import type { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import type { JobEntity } from '../model/job.entity';
import { JobApiService } from './job-api.service';
import { JobDatabaseService } from './job-database.service';
import { JobDocumentLinkDatabaseService } from './job-document-link-database.service';
import { JobService } from './job.service';

/** Brings jobs that were made or moved on the device, and their pictures, to the server. */
@Injectable({ providedIn: 'root' })
export class JobSubmitService {
  private readonly jobs = inject(JobService);
  private readonly table = inject(JobDatabaseService);
  private readonly pictures = inject(JobDocumentLinkDatabaseService);
  private readonly api = inject(JobApiService);
  private readonly jobHistories = inject(JobHistoryDatabaseService);
  private readonly units = inject(UnitService);
  private readonly tokens = inject(TokenService);
  private readonly changeLog = inject(ChangeLogService);

  /** One after another: the first that fails keeps the rest for the next run. */
  async submitJobs(): Promise<void> {
    for (const job of await this.table.getJobsToSubmit()) await this.submit(job);
  }

  /** The pictures taken for new jobs, each with its unit. */
  getJobDocumentsForSubmit(): Promise<JobDocumentLinkEntity[]> {
    return this.pictures.getJobDocumentsForSubmit();
  }

  createDocument(picture: JobDocumentLinkEntity): Promise<DocumentLinkBaseEntity> {
    return this.api.CreateDocument(picture);
  }

  keepDocumentNo({ guid }: JobDocumentLinkEntity, documentNo: string | null): Promise<void> {
    return this.pictures.keepDocumentNo(guid, documentNo);
  }

  uploadJobDocument(
    file: FormData,
    unitNo: string | null | undefined,
    documentNo: string,
    jobGuid: string,
  ): Promise<DocumentLinkBaseEntity> {
    return this.api.sendFile(file, unitNo, documentNo, jobGuid);
  }

  updateJobDocumentAfterSubmit(
    uploaded: Pick<DocumentLinkBaseEntity, 'guid'>,
    picture: JobDocumentLinkEntity,
  ): Promise<void> {
    return this.pictures.markAsUploaded(picture, uploaded.guid);
  }

  /** The components that were moved, one for each job on which that was done. */
  async getComponentGpsCoordinates(): Promise<ComponentEntity[]> {
    const jobs = await this.table.getJobsWithUpdatedComponentGpsCoordinates();
    return jobs.map((job) =>
      Object.assign(new ComponentEntity(), {
        guid: job.componentGuid,
        componentNo: job.componentNo,
        unitGuid: job.unitGuid,
        gpsLatitude: job.componentGPSLatitude,
        gpsLongitude: job.componentGPSLongitude,
      }),
    );
  }

  private async submit({ guid, jobNo, unitGuid, createStatus }: JobEntity): Promise<void> {
    const job = await this.jobs.getByGuid(guid);
    if (!job) return;
    const unit = unitGuid ? await this.units.getByGuid(unitGuid) : undefined;
    if (this.tokens.hasLostUnit(unit?.unitNo)) {
      return this.changeLog.markRefused(guid);
    }
    // A job without a number is new to the server, and goes with the general token.
    const answer = await this.api.postAppSubmit(job, jobNo ? unit?.unitNo : undefined);
    if (createStatus !== JobCreateStatus.New) return this.table.markPositionAsSynched(guid);
    if (job.jobHistory) await this.jobHistories.acceptLines(job.jobHistory.guid);
    await this.table.markAsSynched(guid, answer?.jobGuid || guid, JobCreateStatus.Closed);
  }
}
