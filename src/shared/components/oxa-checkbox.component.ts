import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonCheckbox, IonItem } from '@ionic/angular';
import { HighlightPipe } from '@/shared/pipes/highlight.pipe';

/** A row to tick: `[(checked)]`. What the user searched for is marked in its label. */
@Component({
  selector: 'oxa-checkbox',
  imports: [HighlightPipe, IonCheckbox, IonItem],
  template: `
    <ion-item>
      <ion-checkbox
        justify="space-between"
        [checked]="checked()"
        (ionChange)="checked.set($event.detail.checked)"
      >
        <span class="ion-text-wrap" [innerHTML]="label() | highlight: searchText()"></span>
      </ion-checkbox>
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaCheckboxComponent {
  readonly label = input('');
  readonly searchText = input<string>();
  readonly checked = model(false);
}
