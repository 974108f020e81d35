import { Injectable, inject } from '@angular/core';
import { BaseError } from '@/errors/base-error';
import { isAnsweredWith } from '@/errors/http-error';
import { JobListService } from '@/job/Job/services/job-list.service';
import { isJobTree } from '@/job/Job/services/job-tree';
import { JobSubmitService } from '@/job/Job/services/job-submit.service';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryPictureService } from '@/job/JobHistory/services/job-history-picture.service';
import { JobHistorySubmitService } from '@/job/JobHistory/services/job-history-submit.service';
import { ComponentService } from '@/job/component/services/component.service';
import { JobGroupService } from '@/job/jobGroup/services/job-group.service';
import { ResourceService } from '@/job/resource/services/resource.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { FileError, FileService } from '@/shared/document/services/file.service';
import { ErrorSeverity } from '@/shared/model/types';
import { TokenService } from '@/shared/user/services/token.service';
import { nextPaint } from '@/tools/next-paint';
import {
  type AreaSynchronizer,
  SynchronizationBase,
  type SynchronizationStep,
} from '../synchronization-base';

interface Picture {
  guid: string;
  fileLocation?: string | null;
  documentNo?: string | null;
  unit?: { unitNo?: string | null } | null;
}

/** Where a picture's document is made, and its number kept until the file is there. */
interface PictureDocuments<P> {
  createDocument(picture: P): Promise<Pick<Picture, 'documentNo'>>;
  keepDocumentNo(picture: P, documentNo: string | null): Promise<void>;
}

/** The job area's share of a run, for the oldest servers. */
@Injectable({ providedIn: 'root' })
export class JobSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly jobs = inject(JobService);
  private readonly jobSubmit = inject(JobSubmitService);
  private readonly jobLists = inject(JobListService);
  private readonly jobHistories = inject(JobHistorySubmitService);
  private readonly jobHistoryPictures = inject(JobHistoryPictureService);
  private readonly components = inject(ComponentService);
  private readonly resources = inject(ResourceService);
  private readonly jobGroups = inject(JobGroupService);
  private readonly files = inject(FileService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly tokens = inject(TokenService);

  async addSubmitTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(
      this.submitJobDocuments(),
      this.submitJobs(),
      await this.submitComponentsGpsCoordinates(),
      this.submitJobHistoriesPictures(),
      this.submitJobHistories(),
    );
  }

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(
      this.retrieveResources(),
      this.retrieveJobGroups(),
      this.retrieveComponents(),
      this.retrieveJobLists(),
    );
  }

  submitJobDocuments(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobPictures', async () => {
      const pictures = await this.jobSubmit.getJobDocumentsForSubmit();
      await this.upload(pictures, this.jobSubmit, async (picture, file) => {
        const { documentNo, jobGuid, unit } = picture;
        const document = await this.jobSubmit.uploadJobDocument(
          file,
          unit?.unitNo,
          documentNo ?? '',
          jobGuid ?? '',
        );
        await this.jobSubmit.updateJobDocumentAfterSubmit(document, picture);
      });
    });
  }

  submitJobs(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobs', () => this.jobSubmit.submitJobs());
  }

  /** The components are selected now: a job that is sent before them may come back with another guid. */
  async submitComponentsGpsCoordinates(): Promise<SynchronizationStep> {
    const moved = await this.jobSubmit.getComponentGpsCoordinates();
    return this.createStep('Synchronization.SubmitComponents', async () => {
      for (const component of moved) await this.components.updateGpsComponent(component);
    });
  }

  submitJobHistoriesPictures(): SynchronizationStep {
    const service = this.jobHistoryPictures;
    return this.createStep('Synchronization.SubmittingJobHistoriesPictures', async () => {
      const pictures = await service.submitJobHistoriesPictures();
      await this.upload(pictures, service, async (picture, file) => {
        const { documentNo, jobHistoryGuid, unit } = picture;
        const { guid } = await service.sendJobhistoryPicture(
          file,
          unit?.unitNo,
          documentNo ?? '',
          jobHistoryGuid ?? '',
        );
        await service.afterSubmitJobHistoryPicture(picture, guid);
      });
    });
  }

  submitJobHistories(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobHistories', () =>
      this.jobHistories.submitJobHistories(),
    );
  }

  retrieveResources(): SynchronizationStep {
    const resources = this.translate.instant('Resource.Resources');
    return this.retrieveForUnit('Synchronization.RetrievingResources', resources, this.resources, {
      keepDeleted: true,
    });
  }

  retrieveJobGroups(): SynchronizationStep {
    const jobGroups = this.translate.instant('JobGroup.JobGroups');
    return this.retrieveForUnit('Synchronization.RetrievingJobGroups', jobGroups, this.jobGroups);
  }

  retrieveComponents(): SynchronizationStep {
    const component = this.translate.instant('Component.Component');
    return this.retrieveForUnit('Synchronization.RetrievingComponents', component, this.components);
  }

  retrieveJobLists(): SynchronizationStep {
    return this.createStep('Synchronization.RetrievingJobLists', async () => {
      await this.persistJobLists(await this.jobLists.retreiveAllJobs());
    });
  }

  private async persistJobLists(answer: unknown): Promise<void> {
    // Stored jobs give way to the answer: anything but whole jobs must not count as "no jobs".
    if (!isJobTree(answer)) {
      throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Error);
    }
    await nextPaint();
    await this.jobs.replaceJobs(answer);
  }

  /**
   * Work without its picture is better than no work: a picture whose file is gone, or whose unit the
   * user has lost, is reported on its change.
   */
  private async upload<P extends Picture>(
    pictures: P[],
    documents: PictureDocuments<NoInfer<P>>,
    send: (picture: P, file: FormData) => Promise<void>,
  ): Promise<void> {
    for (const picture of pictures) {
      const file = await this.loadFile(picture);
      if (!file || this.tokens.hasLostUnit(picture.unit?.unitNo)) {
        await this.changeLog.markRefused(picture.guid);
        continue;
      }
      // Without a unit number the file would go to none.
      if (!picture.unit?.unitNo) {
        throw new BaseError(this.translate.instant('JobHistory.UnitMissing'), ErrorSeverity.Error);
      }
      await this.prepareDocument(picture, documents);
      try {
        await send(picture, file);
      } catch (error) {
        // The server no longer has the document: the next run makes another.
        if (isAnsweredWith(error, 400, 404)) await documents.keepDocumentNo(picture, null);
        throw error;
      }
    }
  }

  /** An upload that broke off goes on with the document that it had; the server keeps each one made. */
  private async prepareDocument<P extends Picture>(picture: P, documents: PictureDocuments<P>) {
    if (picture.documentNo) return;
    const { documentNo } = await documents.createDocument(picture);
    await documents.keepDocumentNo(picture, documentNo ?? null);
    picture.documentNo = documentNo;
  }

  private async loadFile({ fileLocation }: Picture): Promise<FormData | undefined> {
    try {
      return await this.files.loadFileBlob(this.files.getFullPathForImage(fileLocation ?? ''));
    } catch (error) {
      if (error instanceof FileError && error.reason === 'NOT_FOUND_ERR') return undefined;
      throw error;
    }
  }
}
