import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { add } from 'ionicons/icons';

/** What there is so far, and the one button that adds to it. The host says what adding means. */
@Component({
  selector: 'oxa-add-button',
  imports: [IonIcon],
  template: `
    @if (headerText(); as header) {
      <h2>{{ header }}</h2>
    }
    @if (valueText(); as value) {
      <p class="value">{{ value }}</p>
    }
    @if (showAddButton()) {
      <button type="button" (click)="onAddClick()">
        <ion-icon [icon]="icon" aria-hidden="true" />
        <span>{{ buttonText() }}</span>
      </button>
    }
  `,
  styleUrl: './add-button.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddButtonComponent {
  readonly headerText = input('');
  readonly valueText = input('');
  readonly buttonText = input('');
  readonly showAddButton = input(false);

  readonly addClick = output<void>();

  protected readonly icon = add;

  protected onAddClick() {
    this.addClick.emit();
  }
}
