/*
 * Fits the shared picture page to the pictures of a job's work. The base class supplies the page,
 * and the members here tell it which list to show, when it may be edited, and how a picture is
 * added, kept or deleted. In create mode the job history object alone holds the pictures.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import type { JobHistoryPictureEntity } from '../../model/job-history-picture.entity';
import { JobHistoryPictureService } from '../../services/job-history-picture.service';
import { JobPicturesBase, picturesImports } from '../job-pictures/job-pictures.base';

/** The pictures of the work on a job. */
@Component({
  selector: 'jobhistory-picture',
  imports: picturesImports,
  templateUrl: '../job-pictures/job-pictures.html',
  styleUrl: '../job-pictures/job-pictures.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistorypictureComponent extends JobPicturesBase<JobHistoryPictureEntity> {
  private readonly pictureService = inject(JobHistoryPictureService);

  protected readonly heading = this.title;
  protected readonly showsPicturesOf = 'work';
  protected readonly canEdit = this.canEditJobHistory;
  /**
   * The list is empty as long as the job or its history is not there.
   */
  protected readonly pictures = computed(() => this.job()?.jobHistory?.jobHistoryPictures ?? []);

  protected async addPicture(path: string) {
    const [componentGuid, jobHistory] = [this.job()?.componentGuid, this.jobHistory()];
    // A picture belongs to a job history, so without one the path is dropped and nothing is
    // created.
    if (!jobHistory) return;
    await this.jobHistoryService.createNewPictureEntity(
      path,
      jobHistory,
      componentGuid,
      this.createMode(),
    );
  }

  protected keepPictures(pictures: JobHistoryPictureEntity[]) {
    // The remaining pictures replace the whole list on the history object.
    const jobHistory = this.jobHistory();
    if (jobHistory) jobHistory.jobHistoryPictures = pictures;
  }

  protected override deleteStored(pictures: JobHistoryPictureEntity[]) {
    // Pictures of a job in creation have no rows to mark, so replacing the list is all that their
    // deletion takes.
    return this.createMode() ? undefined : this.pictureService.markPicturesDeleted(pictures);
  }
}
