import { ChangeDetectionStrategy, Component } from '@angular/core';
import {
  IonBadge,
  IonButton,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonLabel,
  IonListHeader,
  IonToolbar,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { camera } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { PhotoOverviewComponent } from '../components/photos/photo-overview.component';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';
import type { PhotoEntity } from '../model/photo.entity';

/** The photos of one field of the open form. */
@Component({
  selector: 'photos-page',
  imports: [
    IonBadge,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonLabel,
    IonListHeader,
    IonToolbar,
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
        (newPhotoTaken)="addNewPhoto($event)"
      />
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <div class="ways">
          <ion-button
            fill="outline"
            [disabled]="isReadOnly()"
            (click)="overview.fromGalleryButton()"
          >
            {{ 'JobHistory.FromGallery' | translate }}
          </ion-button>
          <ion-button
            class="main-action"
            [disabled]="isReadOnly()"
            (click)="overview.fromCameraButton()"
          >
            <ion-icon slot="start" [icon]="icons.camera" aria-hidden="true" />
            {{ 'JobHistory.FromCamara' | translate }}
          </ion-button>
        </div>
      </ion-toolbar>
    </ion-footer>
  `,
  styles: `
    ion-badge {
      margin-inline-end: var(--gap);
    }
    .ways {
      display: flex;
      flex-wrap: wrap;
      gap: 0.25rem 0.75rem;
    }
    ion-button {
      flex: 1 1 10rem;
      min-height: 3.25rem;
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotosPage extends FormSubPageBase {
  protected readonly icons = { camera };

  /** Stored at once: the device may end the app while the camera is open for the next. */
  protected async addNewPhoto(photo: PhotoEntity): Promise<void> {
    const { guid, unitGuid, formTemplateGuid } = this.form()!;
    Object.assign(photo, {
      kolvaneFormGuid: guid,
      unitGuid,
      formTemplateGuid,
      fieldName: this.field()?.FieldName,
      dirty: true,
    });
    this.markChanged();
    await this.forms.saveMeanwhile();
  }
}
