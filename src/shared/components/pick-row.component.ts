import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { checkbox, squareOutline } from 'ionicons/icons';

/** A row of a list from which users pick: one that they tick, or one that a tap opens. */
@Component({
  selector: 'oxa-pick-row',
  imports: [IonIcon],
  template: `
    <button
      class="record-row"
      type="button"
      [attr.role]="picked() === undefined ? null : 'checkbox'"
      [attr.aria-checked]="picked()"
      [class.selected]="selected()"
      (click)="pick.emit()"
    >
      <span class="texts">
        <span>{{ text() }}</span>
        @if (detail(); as detail) {
          <span class="detail">{{ detail }}</span>
        }
      </span>
      @if (picked() !== undefined) {
        <ion-icon
          aria-hidden="true"
          [class.picked]="picked()"
          [icon]="picked() ? icons.picked : icons.open"
        />
      }
    </button>
  `,
  styleUrl: './pick-row.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PickRowComponent {
  readonly text = input.required<string | number>();
  readonly detail = input<string>();
  /** Without a value the row has no box to tick. */
  readonly picked = input<boolean>();
  /** The record is on view beside the list. */
  readonly selected = input(false);

  readonly pick = output<void>();

  protected readonly icons = { picked: checkbox, open: squareOutline };
}
