import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { checkbox, squareOutline } from 'ionicons/icons';
import { HighlightPipe } from '@/shared/pipes/highlight.pipe';

/**
 * A row to tick. What the user searched for is marked in its label. Whoever holds the value decides
 * what a tap does to it.
 */
@Component({
  selector: 'oxa-checkbox',
  imports: [HighlightPipe, IonIcon],
  template: `
    <button
      class="record-row"
      type="button"
      role="checkbox"
      [attr.aria-checked]="checked()"
      (click)="checkedChange.emit(!checked())"
    >
      <span class="texts">
        <span [innerHTML]="label() | highlight: searchText()"></span>
        @if (detail(); as detail) {
          <span class="detail">{{ detail }}</span>
        }
      </span>
      <ion-icon
        aria-hidden="true"
        [class.checked]="checked()"
        [icon]="checked() ? icons.checked : icons.open"
      />
    </button>
  `,
  styleUrl: './oxa-checkbox.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaCheckboxComponent {
  readonly label = input.required<string, string | number>({ transform: String });
  readonly detail = input<string>();
  readonly searchText = input<string>();
  readonly checked = input(false);

  readonly checkedChange = output<boolean>();

  protected readonly icons = { checked: checkbox, open: squareOutline };
}
