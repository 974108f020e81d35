import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { FormService } from '@/forms/services/form.service';
import { NEW_JOB_PATH } from '@/job/Job/model/new-job-path';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ErrorSeverity } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { CameraService } from '@/shared/services/camera.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import type { PictureTarget } from '@/shared/services/picture-target';
import { ToastService } from '@/shared/services/toast.service';
import { onPictureAfterRestart } from '@/tools/device/camera';
import { NavigationService } from '@/tools/navigation.service';

/** Brings a picture to its work when the device had closed the app while the camera was open. */
@Injectable({ providedIn: 'root' })
export class RestoredPictureService {
  private readonly storage = inject(LocalStorageService);
  private readonly camera = inject(CameraService);
  private readonly jobs = inject(JobService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly jobCreator = inject(JobCreatorService);
  private readonly forms = inject(FormService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);

  watch(): Promise<void> {
    return onPictureAfterRestart((location) => void this.keep(location));
  }

  private async keep(location: string): Promise<void> {
    try {
      const target = await this.storage.getPictureTarget();
      if (!target) return;
      const path = await this.camera.keepPicture(location);
      if ('formGuid' in target) await this.forms.addPhoto(target.formGuid, target.fieldName, path);
      else if ('draft' in target) await this.resumeNewJob(target, path);
      else await this.addToWork(target.jobGuid, path);
      this.toasts.translateAndShow('Photo.Restored');
    } catch (error) {
      this.alerts.showFailure(error);
    }
  }

  private async addToWork(jobGuid: string, path: string): Promise<void> {
    const job = await this.jobs.getByGuid(jobGuid);
    if (!job?.jobHistory) {
      throw new BaseError(this.translate.instant('Job.NotOnDevice'), ErrorSeverity.Warning);
    }
    const { jobHistory, componentGuid } = job;
    await this.jobHistories.createNewPictureEntity(path, jobHistory, componentGuid, false);
  }

  private async resumeNewJob(
    { draft, of }: Extract<PictureTarget, { draft: unknown }>,
    path: string,
  ): Promise<void> {
    const job = this.jobCreator.resume(draft);
    if (of === 'job') await this.jobs.createNewPictureEntity(path, job);
    else {
      const { jobHistory, componentGuid } = job;
      await this.jobHistories.createNewPictureEntity(path, jobHistory!, componentGuid, true);
    }
    await this.navigation.NavigateMain(NEW_JOB_PATH);
  }
}
