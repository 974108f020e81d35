import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonListHeader,
  IonSpinner,
  IonToolbar,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { camera, trashOutline } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { PictureGalleryComponent } from '@/shared/document/components/picture-gallery/picture-gallery.component';
import { CameraService } from '@/shared/services/camera.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { JobHistoryPictureEntity } from '../../model/job-history-picture.entity';
import { JobHistoryPictureService } from '../../services/job-history-picture.service';
import { JobHistoryComponentBase } from '../job-history-component.base';
import { JobhistoryPicturePopoverComponent } from '../jobhistory-picture-popover/jobhistory-picture-popover.component';

/** The pictures of the work on a job. Those that the server does not have yet can be deleted. */
@Component({
  selector: 'jobhistory-picture',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonListHeader,
    IonSpinner,
    IonToolbar,
    PictureGalleryComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './job-history-picture.component.html',
  styleUrl: './job-history-picture.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistorypictureComponent extends JobHistoryComponentBase {
  private readonly pictureService = inject(JobHistoryPictureService);
  private readonly cameraService = inject(CameraService);
  private readonly modals = inject(ModalController);

  private readonly pictures = computed(() => this.job()?.jobHistory?.jobHistoryPictures ?? []);
  protected readonly notSynced = computed(() =>
    this.pictures().filter(({ uploaded }) => uploaded === false),
  );
  protected readonly synced = computed(() => this.pictures().filter(({ uploaded }) => uploaded));
  /** The guids of the chosen pictures, while the user chooses some to delete. */
  protected readonly selected = signal<ReadonlySet<string> | undefined>(undefined);
  private readonly isDeleting = signal(false);
  protected readonly busyText = computed(() => {
    if (this.isDeleting()) return 'JobHistory.DeletingPictures';
    return this.dataAvailable() ? undefined : 'JobHistory.LoadingPictures';
  });
  protected readonly icons = { camera, trash: trashOutline };

  private readonly taking = new OneAtATime();

  protected newImage() {
    return this.newPhotoHandler(() => this.cameraService.takeNewPicture());
  }

  protected fromGallery() {
    return this.newPhotoHandler(() => this.cameraService.newPictureFromLibrary());
  }

  protected SelectPictures() {
    this.selected.update((selected) => (selected ? undefined : new Set<string>()));
  }

  protected openPicture(picture: JobHistoryPictureEntity) {
    const selected = this.selected();
    if (!selected) return this.alone(() => this.showPicture(picture));
    const others = [...selected].filter((guid) => guid !== picture.guid);
    const isNew = others.length === selected.size;
    if (!picture.uploaded) this.selected.set(new Set(isNew ? [...others, picture.guid] : others));
    return undefined;
  }

  protected deletePictures() {
    const chosen = this.notSynced().filter(({ guid }) => this.selected()?.has(guid));
    this.selected.set(undefined);
    return this.alone(async () => {
      this.isDeleting.set(true);
      try {
        for (const picture of chosen) picture.markDeleted = true;
        if (!this.createMode()) await this.pictureService.markPicturesDeleted(chosen);
        await this.showWithoutDeleted();
      } finally {
        this.isDeleting.set(false);
      }
    });
  }

  /** A user who never comes back from the camera can still leave this screen. */
  private newPhotoHandler(getPicture: () => Promise<string>) {
    return this.taking.run(async () => {
      const path = await getPicture().catch((error) => this.cameraService.handleError(error));
      const [job, jobHistory] = [this.job(), this.jobHistory()];
      if (!path || !job || !jobHistory) return;
      await this.finishBeforeLeaving(
        this.jobHistoryService.createNewPictureEntity(
          path,
          jobHistory,
          job.componentGuid,
          this.createMode(),
        ),
      );
      await this.reload();
    });
  }

  private async showPicture(picture: JobHistoryPictureEntity) {
    const isReadonly = !this.canEditJobHistory();
    const viewer = await JobhistoryPicturePopoverComponent.showPhoto(
      this.modals,
      this.pictures(),
      picture,
      isReadonly,
      false,
      this.createMode(),
    );
    const closed = viewer.onWillDismiss();
    await viewer.present();
    await closed;
    await this.showWithoutDeleted();
  }

  /** A stored job is read again without them; a draft has to lose them. */
  private async showWithoutDeleted() {
    const jobHistory = this.jobHistory();
    if (jobHistory) {
      jobHistory.jobHistoryPictures = this.pictures().filter(({ markDeleted }) => !markDeleted);
    }
    await this.reload();
  }
}
