import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  JobPicturesBase,
  picturesImports,
} from '@/job/JobHistory/components/job-pictures/job-pictures.base';
import type { JobDocumentLinkEntity } from '../../model/job-document-link.entity';

/** The pictures of a job that is being made: they show what is to be done. */
@Component({
  selector: 'create-job-documents',
  imports: picturesImports,
  templateUrl: '../../../JobHistory/components/job-pictures/job-pictures.html',
  styleUrl: '../../../JobHistory/components/job-pictures/job-pictures.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateJobDocumentComponent extends JobPicturesBase<JobDocumentLinkEntity> {
  protected readonly heading = signal(
    inject(TranslateService).instant('JobHistory.Pictures') as string,
  );
  protected readonly canEdit = signal(true);
  protected readonly showsPicturesOf = 'job';
  protected readonly pictures = computed(() => this.job()?.documents ?? []);

  /** They belong to the job, not to work on it: that may be still to be done. */
  protected override async afterJobLoaded() {
    if (!this.job()) this.goBack();
  }

  protected async addPicture(path: string) {
    const job = this.job();
    if (job) await this.jobService.createNewPictureEntity(path, job);
  }

  protected keepPictures(documents: JobDocumentLinkEntity[]) {
    const job = this.job();
    if (job) job.documents = documents;
  }
}
