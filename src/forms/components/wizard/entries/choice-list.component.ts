import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';

interface Choice {
  value: string;
  text: string;
}

/** A page of choices; a tap on one chooses it. */
@Component({
  selector: 'choice-list',
  imports: [IonContent, IonHeader, ToolbarComponent],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="back.emit()" />
    </ion-header>
    <ion-content>
      <fieldset>
        <legend class="field-caption">{{ caption() }}</legend>
        @for (choice of choices(); track choice.value) {
          <label>
            <!-- Under a common name an arrow key would choose the next one at once, and close the page. -->
            <input
              type="radio"
              [name]="choice.value"
              [checked]="choice.value === chosen()"
              (click)="choose.emit(choice.value)"
            />
            {{ choice.text }}
          </label>
        }
      </fieldset>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    fieldset {
      margin: 0;
      padding: 0;
      border: 0;
    }
    legend {
      padding: 1rem var(--gap) 0.5rem;
    }
    label {
      display: flex;
      gap: 1rem;
      align-items: center;
      min-height: 3.75rem;
      padding: 0.5rem var(--gap);
      border-top: 1px solid var(--divider);
      font-size: 1.125rem;
    }
    label:last-child {
      border-bottom: 1px solid var(--divider);
    }
    label:has(:checked) {
      background: var(--highlight-soft);
      font-weight: 600;
    }
    input {
      flex: none;
      width: 1.5rem;
      height: 1.5rem;
      margin: 0;
      accent-color: var(--link);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceListComponent {
  readonly title = input('');
  readonly caption = input<string | null>();
  readonly choices = input<readonly Choice[]>([]);
  readonly chosen = input<unknown>();
  readonly choose = output<string>();
  readonly back = output<void>();
}
