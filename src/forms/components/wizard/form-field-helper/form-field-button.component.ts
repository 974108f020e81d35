import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { chevronForward } from 'ionicons/icons';
import { FormFieldErrorComponent } from './form-field-error.component';
import { FormFieldMandatory } from './form-field-mandatory.component';

/** A field that is filled in elsewhere: its caption, what it holds, and the way there. */
@Component({
  selector: 'form-field-button',
  imports: [FormFieldErrorComponent, FormFieldMandatory, IonIcon],
  template: `
    <button type="button" [disabled]="disabled()" (click)="tap.emit()">
      @if (caption() || mandatory()) {
        <span class="field-caption">
          {{ caption() }}
          @if (mandatory()) {
            <form-field-mandatory />
          }
        </span>
      }
      <span class="field-entry">
        <span class="held"><ng-content /></span>
        @if (!disabled()) {
          <ion-icon aria-hidden="true" [icon]="icon()" />
        }
      </span>
    </button>
    @if (error()) {
      <form-field-error [ErrorMessage]="error()" />
    }
  `,
  styles: `
    button {
      width: 100%;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    .held {
      flex: 1;
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    ion-icon {
      flex: none;
      color: var(--link);
      font-size: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldButtonComponent {
  readonly caption = input<string | null>();
  /** A value is required and missing. */
  readonly mandatory = input(false);
  readonly error = input<string | null>();
  readonly disabled = input(false);
  readonly icon = input(chevronForward);
  readonly tap = output<void>();
}
