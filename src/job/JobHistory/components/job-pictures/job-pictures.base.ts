import { computed, Directive, inject, type Signal, signal } from '@angular/core';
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
import { trashOutline } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NewPictureButtonsComponent } from '@/shared/document/components/new-picture-buttons.component';
import { PictureGalleryComponent } from '@/shared/document/components/picture-gallery/picture-gallery.component';
import { CameraService } from '@/shared/services/camera.service';
import type { PictureTarget } from '@/shared/services/picture-target';
import { OneAtATime } from '@/tools/one-at-a-time';
import { JobHistoryComponentBase } from '../job-history-component.base';
import {
  type JobPicture,
  JobhistoryPicturePopoverComponent,
} from '../jobhistory-picture-popover/jobhistory-picture-popover.component';

/** What `job-pictures.html` needs. */
export const picturesImports = [
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonListHeader,
  IonSpinner,
  IonToolbar,
  NewPictureButtonsComponent,
  PictureGalleryComponent,
  ToolbarComponent,
  TranslatePipe,
];

/** Pictures that belong to a job. Those that the server does not have yet can be deleted. */
@Directive()
export abstract class JobPicturesBase<Picture extends JobPicture> extends JobHistoryComponentBase {
  protected abstract readonly heading: Signal<string>;
  protected abstract readonly pictures: Signal<Picture[]>;
  protected abstract readonly canEdit: Signal<boolean>;
  /** What they show: what is to be done, or what was done. */
  protected abstract readonly showsPicturesOf: 'job' | 'work';

  private readonly cameraService = inject(CameraService);
  private readonly modals = inject(ModalController);

  protected readonly getNotSyncPictures = computed(() =>
    this.pictures().filter(({ uploaded }) => uploaded === false),
  );
  protected readonly getSyncPictures = computed(() =>
    this.pictures().filter(({ uploaded }) => uploaded),
  );
  /** The guids of the chosen pictures, while the user chooses some to delete. */
  protected readonly selectedPictures = signal<ReadonlySet<string> | undefined>(undefined);
  private readonly isDeleting = signal(false);
  protected readonly loadingPicturesText = computed(() => {
    if (this.isDeleting()) return 'JobHistory.DeletingPictures';
    return this.dataAvailable() ? undefined : 'JobHistory.LoadingPictures';
  });
  protected readonly icons = { trash: trashOutline };

  private readonly taking = new OneAtATime();

  /** Adds what the camera has put there. */
  protected abstract addPicture(path: string): Promise<unknown>;
  /** Puts these in place of the ones that the job has. */
  protected abstract keepPictures(pictures: Picture[]): void;

  /** The stored ones; a draft has none. */
  protected deleteStored(_pictures: Picture[]): void | Promise<void> {
    // Only some screens show stored pictures.
  }

  protected newImage() {
    return this.newPhotoHandler((target) => this.cameraService.takeNewPicture(target));
  }

  protected fromGallery() {
    return this.newPhotoHandler((target) => this.cameraService.newPictureFromLibrary(target));
  }

  protected SelectPictures() {
    this.selectedPictures.update((selected) => (selected ? undefined : new Set<string>()));
  }

  protected openPicture(picture: Picture) {
    const selected = this.selectedPictures();
    if (!selected) return this.alone(() => this.showPicture(picture));
    const others = [...selected].filter((guid) => guid !== picture.guid);
    const isNew = others.length === selected.size;
    if (!picture.uploaded)
      this.selectedPictures.set(new Set(isNew ? [...others, picture.guid] : others));
    return undefined;
  }

  protected deletePictures() {
    const chosen = this.getNotSyncPictures().filter(({ guid }) =>
      this.selectedPictures()?.has(guid),
    );
    this.selectedPictures.set(undefined);
    return this.alone(async () => {
      this.isDeleting.set(true);
      try {
        await this.deleteStored(chosen);
        for (const picture of chosen) picture.markDeleted = true;
        await this.showWithoutDeleted();
      } finally {
        this.isDeleting.set(false);
      }
    });
  }

  /** A user who never comes back from the camera can still leave this screen. */
  private newPhotoHandler(getPicture: (target: PictureTarget) => Promise<string>) {
    return this.taking.run(async () => {
      const job = this.job();
      if (!job) return;
      const target = this.createMode()
        ? { draft: job, of: this.showsPicturesOf }
        : { jobGuid: job.guid };
      const path = await getPicture(target).catch((error) => this.cameraService.handleError(error));
      if (!path) return;
      await this.finishBeforeLeaving(this.addPicture(path));
      await this.reload();
    });
  }

  /** The viewer deletes stored pictures itself. */
  private async showPicture(picture: Picture) {
    const viewer = await JobhistoryPicturePopoverComponent.showPhoto(
      this.modals,
      this.pictures(),
      picture,
      !this.canEdit(),
      false,
      this.createMode(),
    );
    const closed = viewer.onWillDismiss();
    await viewer.present();
    await closed;
    await this.showWithoutDeleted();
  }

  private async showWithoutDeleted() {
    this.keepPictures(this.pictures().filter(({ markDeleted }) => !markDeleted));
    await this.reload();
  }
}
