/*
 * Shows the photos that belong to one field of a form as a gallery and adds new ones from the
 * camera or the library. Both ways go through add, which gets a path, makes a photo of it, puts it
 * into the form's own list, validates the field and then tells the parent. A tap on a tile opens
 * the editor with the same photo objects, so its delete marks reach the form.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
} from '@angular/core';
import { IonSpinner, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PictureGalleryComponent } from '@/shared/document/components/picture-gallery/picture-gallery.component';
import { CameraService } from '@/shared/services/camera.service';
import type { PictureTarget } from '@/shared/services/picture-target';
import { follow } from '@/tools/changes';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { KolvaneFormField } from '../../model/kolvane-form-field';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { PhotoEntity } from '../../model/photo.entity';
import { FormFieldService } from '../../services/form-field.service';
import { PhotoEditorComponent } from './photo-editor.component';

/** The photos of one picture field. They change in memory alone: the wizard saves them with the form. */
@Component({
  selector: 'photo-overview',
  imports: [IonSpinner, PictureGalleryComponent, TranslatePipe],
  template: `
    @if (!photos()) {
      <ion-spinner aria-hidden="true" />
    } @else if (countPhotos() === 0) {
      <p class="empty-hint">{{ 'Photo.NoPhotos' | translate }}</p>
    } @else {
      <picture-gallery [pictures]="tiles()" (pictureClick)="openPhoto($event.photo)" />
    }
  `,
  styles: `
    ion-spinner {
      display: block;
      margin: 2rem auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoOverviewComponent {
  readonly form = input<KolvaneFormEntity>();
  readonly field = input<KolvaneFormField>();
  readonly IsReadonly = input(false);

  /** It is one of the field's by now. */
  readonly newPhotoTaken = output<PhotoEntity>();

  /**
   * Undefined without a form, which the template shows as a spinner and not as an empty field. New
   * photos are pushed into the same array, so the form input does not change; the followed field
   * is what ties this list to changes.
   */
  protected readonly photos = computed(() => {
    const field = this.field();
    const name = field && follow(field).FieldName;
    return this.form()?.photos?.filter((photo) => photo.showPhoto(name));
  });
  /**
   * Each tile carries its photo, so that a click gives openPhoto the entity itself.
   */
  protected readonly tiles = computed(() =>
    (this.photos() ?? []).map((photo) => {
      const { guid, fileLocation, isLink } = photo;
      return { photo, guid, fileLocation, type: isLink ? 'Link' : null };
    }),
  );
  /** Nothing until the form is there. */
  readonly countPhotos = computed(() => this.photos()?.length);

  private readonly camera = inject(CameraService);
  private readonly fields = inject(FormFieldService);
  private readonly screen = inject(DestroyRef);
  private readonly modals = inject(ModalController);
  private readonly taps = new OneAtATime();

  fromCameraButton(): Promise<void> {
    return this.add((target) => this.camera.takeNewPicture(target));
  }

  fromGalleryButton(): Promise<void> {
    return this.add((target) => this.camera.newPictureFromLibrary(target));
  }

  protected openPhoto(photo: PhotoEntity): Promise<void> {
    return this.taps.run(async () => {
      const field = this.field();
      if (!field) return;
      await PhotoEditorComponent.showPhoto(
        this.modals,
        this.photos() ?? [],
        photo,
        this.IsReadonly(),
        field,
      );
    });
  }

  private add(getPicture: (target: PictureTarget) => Promise<string>): Promise<void> {
    return this.taps.run(async () => {
      const target = { formGuid: this.form()?.guid ?? '', fieldName: this.field()?.FieldName };
      // A failure goes to the camera service, whose result then stands as the path; an empty one
      // adds nothing.
      const path = await getPicture(target).catch((error) => this.camera.handleError(error));
      // Read anew after the wait, since the inputs may have changed or gone while the user chose a
      // picture.
      const [form, field] = [this.form(), this.field()];
      if (!path || !form || !field) return;
      const photo = PhotoEntity.initializeNewPhoto(path, form, field.FieldName);
      // Must precede the validation, so that the form it is given already holds the new photo.
      form.photos?.push(photo);
      this.fields.ValidateField(field, form);
      // The user may have gone back to the form, which stores the photo then.
      if (!this.screen.destroyed) this.newPhotoTaken.emit(photo);
    });
  }
}
