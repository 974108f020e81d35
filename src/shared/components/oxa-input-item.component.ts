import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonInput, IonItem } from '@ionic/angular';
import { ClearButtonNameDirective } from '../directives/clear-button-name.directive';

/** A row with a text to type: `[(value)]`. */
@Component({
  selector: 'oxa-input-item',
  imports: [ClearButtonNameDirective, IonInput, IonItem],
  template: `
    <ion-item [class.readonly]="readonly()">
      <ion-input
        autocapitalize="sentences"
        labelPlacement="stacked"
        [clearInput]="!readonly()"
        [label]="label()"
        [maxlength]="maxlength()"
        [placeholder]="placeholder()"
        [readonly]="readonly()"
        [type]="type()"
        [value]="value()"
        (ionInput)="value.set($event.detail.value ?? '')"
      />
    </ion-item>
  `,
  styles: '.readonly { --color: var(--text-quiet); }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaInputItemComponent {
  readonly label = input<string>();
  readonly placeholder = input('');
  readonly maxlength = input<number>();
  readonly readonly = input(false);
  readonly type = input<'text' | 'number' | 'email' | 'tel' | 'url' | 'password'>('text');
  readonly value = model('');
}
