import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton, IonButtons, IonToolbar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** The bar of a dialog that only closes, inside its `ion-header`. */
@Component({
  selector: 'oxa-modal-header',
  imports: [IonButton, IonButtons, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <h1 class="bar-title" [class.long]="title().length > 24">
        <span>{{ title() }}</span>
      </h1>
      <ion-buttons slot="end">
        <ion-button (click)="close.emit()">{{ 'General.Close' | translate }}</ion-button>
      </ion-buttons>
    </ion-toolbar>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalHeaderComponent {
  readonly title = input('');

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output<void>();
}
