import { ChangeDetectionStrategy, Component } from '@angular/core';
import {
  IonBadge,
  IonContent,
  IonFooter,
  IonHeader,
  IonLabel,
  IonListHeader,
  IonToolbar,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NewPictureButtonsComponent } from '@/shared/document/components/new-picture-buttons.component';
import { PhotoOverviewComponent } from '../components/photos/photo-overview.component';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';

/** The photos of one field of the open form. */
@Component({
  selector: 'photos-page',
  imports: [
    IonBadge,
    IonContent,
    IonFooter,
    IonHeader,
    IonLabel,
    IonListHeader,
    IonToolbar,
    NewPictureButtonsComponent,
    PhotoOverviewComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>
    <ion-content>
      <ion-list-header>
        <ion-label>{{ 'Form.Photos' | translate }}</ion-label>
        <ion-badge>{{ overview.countPhotos() }}</ion-badge>
      </ion-list-header>
      <photo-overview
        #overview
        [form]="form()"
        [field]="field()"
        [IsReadonly]="isReadOnly()"
        (newPhotoTaken)="addNewPhoto()"
      />
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <new-picture-buttons
          [disabled]="isReadOnly()"
          (fromGallery)="overview.fromGalleryButton()"
          (fromCamera)="overview.fromCameraButton()"
        />
      </ion-toolbar>
    </ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotosPage extends FormSubPageBase {
  /** Stored at once: the device may end the app while the camera is open for the next. */
  protected addNewPhoto(): Promise<void> {
    return this.forms.saveMeanwhile();
  }
}
