import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton, IonButtons, IonToolbar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** The bar of a dialog that is either confirmed or cancelled, inside its `ion-header`. */
@Component({
  selector: 'oxa-confirm-header',
  imports: [IonButton, IonButtons, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start">
        <ion-button (click)="cancel.emit()">{{ 'General.Cancel' | translate }}</ion-button>
      </ion-buttons>
      <h1 class="bar-title" [class.long]="title().length > 24">
        <span>{{ title() }}</span>
      </h1>
      @if (!hideConfirm()) {
        <ion-buttons slot="end">
          <ion-button class="strong" [disabled]="disableConfirm()" (click)="confirm.emit()">
            {{ confirmText() || ('General.Ok' | translate) }}
          </ion-button>
        </ion-buttons>
      }
    </ion-toolbar>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmHeaderComponent {
  readonly title = input('');
  readonly confirmText = input<string>();
  readonly hideConfirm = input(false);
  readonly disableConfirm = input(false);

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly cancel = output<void>();
  readonly confirm = output<void>();
}
