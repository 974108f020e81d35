import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton, IonIcon, LoadingController, ModalController } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import { fromEvent } from 'rxjs';
import type { JobDocumentLinkEntity } from '@/job/Job/model/job-document-link.entity';
import { PictureSlidesComponent } from '@/shared/document/components/picture-slides/picture-slides.component';
import { AlertService } from '@/shared/services/alert.service';
import { holdBackButton } from '@/tools/back-button';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { JobHistoryPictureEntity } from '../../model/job-history-picture.entity';
import { JobHistoryPictureService } from '../../services/job-history-picture.service';

/** Pictures of a job history, or of a job that is being created. */
export type JobPicture = JobHistoryPictureEntity | JobDocumentLinkEntity;

/** Shows the pictures of a job one at a time, and deletes the one on screen. */
@Component({
  selector: 'jobhistory-picture-popover',
  imports: [IonButton, IonIcon, PictureSlidesComponent, TranslatePipe],
  template: `
    <picture-slides
      [pictures]="slides()"
      [(position)]="position"
      (closeClick)="close()"
      (linkClick)="explainLink()"
    >
      <ion-button
        [attr.aria-label]="'General.Delete' | translate"
        [disabled]="!canDelete()"
        (click)="deleteShownPicture()"
      >
        <ion-icon slot="icon-only" [icon]="icons.trashOutline" aria-hidden="true" />
      </ion-button>
    </picture-slides>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobhistoryPicturePopoverComponent {
  /**
   * The caller presents the dialog. It answers the same list, in which `markDeleted` tells what was
   * deleted. In create mode the database is left alone: the caller removes the pictures from his draft.
   */
  static showPhoto(
    modals: ModalController,
    pictures: JobPicture[],
    currentPicture: JobPicture,
    IsReadonly: boolean,
    jobDocument = false,
    createMode = false,
  ): Promise<HTMLIonModalElement> {
    return modals.create({
      component: JobhistoryPicturePopoverComponent,
      componentProps: { pictures, currentPicture, IsReadonly, jobDocument, createMode },
      backdropDismiss: false,
    });
  }

  readonly pictures = input.required<JobPicture[]>();
  readonly currentPicture = input<JobPicture>();
  readonly IsReadonly = input(false);
  /** The pictures are documents of a job. */
  readonly jobDocument = input(false);
  readonly createMode = input(false);

  /** The records are the caller's own: only this tells that one has been marked. */
  private readonly deletions = signal(0);
  private readonly displayPictures = computed(() => {
    this.deletions();
    return this.pictures().filter(({ markDeleted }) => !markDeleted);
  });
  protected readonly slides = computed(() =>
    this.displayPictures().map(({ guid, fileLocation, type }) => ({
      guid,
      fileLocation,
      isLink: type === 'Link',
    })),
  );
  protected readonly position = linkedSignal(() => this.initialPhotoIndex());
  protected readonly canDelete = computed(
    () => !this.IsReadonly() && !this.displayPictures()[this.position()]?.uploaded,
  );

  protected readonly icons = { trashOutline };

  private readonly modals = inject(ModalController);
  private readonly overlays = inject(LoadingController);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly pictureService = inject(JobHistoryPictureService);
  private readonly deletion = new OneAtATime();

  constructor() {
    holdBackButton(() => this.close());
    // In a browser there is no such button: its own takes the page beneath away.
    fromEvent(window, 'popstate')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.close());
  }

  protected close() {
    return this.modals.dismiss(this.pictures());
  }

  protected explainLink() {
    this.alerts.show(
      this.translate.instant('AlertMessage.Title'),
      this.translate.instant('AlertMessage.DocumentWebServicePhoto'),
    );
  }

  /** The picture that comes in its place must not go with a second tap. */
  protected deleteShownPicture() {
    return this.deletion.run(async () => {
      const position = this.position();
      const picture = this.displayPictures()[position];
      if (!this.createMode()) {
        await this.pictureService.deletePicture(picture as JobHistoryPictureEntity);
      }
      picture.markDeleted = true;
      this.deletions.update((count) => count + 1);
      this.position.set(Math.max(0, position - 1));
      if (this.displayPictures().length === 0) return this.close();
      const message = this.translate.instant('General.PleaseWait');
      const overlay = await this.overlays.create({ message, duration: 200 });
      return overlay.present();
    });
  }

  private initialPhotoIndex(): number {
    const pictures = untracked(this.displayPictures);
    return Math.max(
      0,
      pictures.findIndex(({ guid }) => guid === this.currentPicture()?.guid),
    );
  }
}
