import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { IonInput, IonItem } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** A row for a remark: `[(value)]`. */
@Component({
  selector: 'oxa-remark-input',
  imports: [IonInput, IonItem, TranslatePipe],
  template: `
    <ion-item>
      <ion-input
        autocapitalize="sentences"
        labelPlacement="stacked"
        [clearInput]="true"
        [label]="'General.Remark' | translate"
        [placeholder]="'General.EnterRemark' | translate"
        [value]="value()"
        (ionInput)="value.set($event.detail.value ?? '')"
      />
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RemarkInputComponent {
  readonly value = model('');
}
