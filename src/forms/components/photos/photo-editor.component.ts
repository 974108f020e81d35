/*
 * Shows a form field's photos in a modal and lets the user delete the one on screen or open the
 * document that a link stands for. Deleting takes nothing out of the list it was given: it sets
 * marks on the photo, and the slides are made from the photos without such a mark.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  untracked,
} from '@angular/core';
import { IonButton, IonIcon, ModalController, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ellipsisVertical } from 'ionicons/icons';
import { PictureSlidesComponent } from '@/shared/document/components/picture-slides/picture-slides.component';
import { follow } from '@/tools/changes';
import { OneAtATime } from '@/tools/one-at-a-time';
import { isTrue } from '@/tools/values';
import { KolvaneFormField } from '../../model/kolvane-form-field';
import type { PhotoEntity } from '../../model/photo.entity';
import { PhotoService } from '../../services/photo.service';
import { PhotoEditorPopoverComponent } from './photo-editor-popover.component';

/** Shows the photos of a picture field one at a time. */
@Component({
  selector: 'photo-editor',
  imports: [IonButton, IonIcon, PictureSlidesComponent, TranslatePipe],
  template: `
    <picture-slides
      [pictures]="slides()"
      [(position)]="position"
      (closeClick)="close()"
      (linkClick)="openDocument($event.guid)"
    >
      <ion-button
        [attr.aria-label]="'FormWizard.Actions' | translate"
        (click)="showPopover($event)"
      >
        <ion-icon slot="icon-only" [icon]="icons.menu" aria-hidden="true" />
      </ion-button>
    </picture-slides>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoEditorComponent {
  /** Begins with `currentPhoto`. Deleted photos are marked: they are the form's own. */
  static async showPhoto(
    modals: ModalController,
    photos: readonly PhotoEntity[],
    currentPhoto: PhotoEntity,
    IsReadonly: boolean,
    field: KolvaneFormField,
  ): Promise<void> {
    const modal = await modals.create({
      component: PhotoEditorComponent,
      componentProps: { photos, currentPhoto, IsReadonly, field },
    });
    // Resolves once the modal is open, not when it closes.
    await modal.present();
  }

  readonly photos = input.required<readonly PhotoEntity[]>();
  readonly currentPhoto = input.required<PhotoEntity>();
  readonly IsReadonly = input(false);
  readonly field = input.required<KolvaneFormField>();

  /**
   * Photos are marked in place, which leaves the input the same; following the field, which
   * deleteShownPhoto reports as modified, ties the list to such changes.
   */
  private readonly displayPhotos = computed(() => {
    follow(this.field());
    return this.photos().filter(({ markDeleted }) => !markDeleted);
  });
  protected readonly slides = computed(() =>
    this.displayPhotos().map(({ guid, fileLocation, isLink }) => ({
      guid,
      fileLocation,
      isLink: !!isLink,
    })),
  );
  /**
   * Starts again when another current photo is given. The list is read untracked, or a deletion
   * would throw the user back to where the editor began; a photo that is not in the list gives -1
   * and so 0.
   */
  protected readonly position = linkedSignal(() =>
    Math.max(0, untracked(this.displayPhotos).indexOf(this.currentPhoto())),
  );
  protected readonly icons = { menu: ellipsisVertical };

  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly photoService = inject(PhotoService);
  private readonly taps = new OneAtATime();

  protected close() {
    return this.modals.dismiss();
  }

  protected showPopover(event: Event) {
    return this.taps.run(async () => {
      const isDeleted = await PhotoEditorPopoverComponent.show(
        this.popovers,
        event,
        this.IsReadonly(),
      );
      if (isDeleted) await this.deleteShownPhoto();
    });
  }

  /** The field names what the server has in place of the photo. */
  protected openDocument(photoGuid: string): Promise<void> {
    // Without a match the service is handed undefined.
    const document = this.field().Documents?.find(({ Guid }) => Guid === photoGuid);
    return this.photoService.openDocument(document);
  }

  private async deleteShownPhoto() {
    // Read before the mark is set, while position and list still belong together.
    const position = this.position();
    const photo = this.displayPhotos()[position];
    if (!photo) return;
    // A photo not yet uploaded is also set to deleted; an uploaded one gets the marks below alone.
    if (!isTrue(photo.uploaded)) photo.deleted = true;
    Object.assign(photo, { dirty: true, markDeleted: true });
    // Comes after the marks, so that what reacts to the field finds them set.
    KolvaneFormField.SetModified(true, this.field());
    // Steps to the photo before, as from 2 to 1, while 0 stays and shows the one that followed.
    this.position.set(Math.max(0, position - 1));
    if (this.displayPhotos().length === 0) await this.close();
  }
}
