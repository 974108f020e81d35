/*
 * Shows two buttons and tells the parent which one was tapped, through outputs that carry no data;
 * it opens neither gallery nor camera itself. One input disables both together. They share a row
 * while each can have about 10rem, and wrap below each other when there is less room.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { camera } from 'ionicons/icons';

/** The two ways to a new picture, side by side where there is room; for the bar below pictures. */
@Component({
  selector: 'new-picture-buttons',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <ion-button fill="outline" [disabled]="disabled()" (click)="fromGallery.emit()">
      {{ 'JobHistory.FromGallery' | translate }}
    </ion-button>
    <ion-button class="main-action" [disabled]="disabled()" (click)="fromCamera.emit()">
      <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
      {{ 'JobHistory.FromCamara' | translate }}
    </ion-button>
  `,
  styles: `
    :host {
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
export class NewPictureButtonsComponent {
  /**
   * Both can be tapped unless the parent says otherwise.
   */
  readonly disabled = input(false);

  readonly fromGallery = output<void>();
  readonly fromCamera = output<void>();

  protected readonly icon = camera;
}
