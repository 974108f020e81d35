import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { PlatformService } from '@/shared/services/platform.service';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldErrorComponent } from '../form-field-helper/form-field-error.component';
import { FormFieldMandatory } from '../form-field-helper/form-field-mandatory.component';
import { FormFieldDropdownComponent } from './form-field-dropdown.component';

/** What still fits beside each other. */
const PHONE = { letters: 26, choices: 3 };
const TABLET = { letters: 52, choices: 6 };

/** One of a few choices that stand side by side; where they don't fit, a dropdown. */
@Component({
  selector: 'form-field-listofvalues',
  imports: [FormFieldDropdownComponent, FormFieldErrorComponent, FormFieldMandatory],
  template: `
    @let field = state();
    @if (isSegmentButtonsTooWide()) {
      <form-field-dropdown [field]="this.field()" [form]="form()" />
    } @else {
      <fieldset>
        @if (field.Caption || ShowMandatory()) {
          <legend class="field-caption">
            {{ field.Caption }}
            @if (ShowMandatory()) {
              <form-field-mandatory />
            }
          </legend>
        }
        <div class="choices">
          @for (choice of field.ListOfValues; track choice.Key) {
            <label>
              <input
                type="radio"
                [name]="name"
                [disabled]="IsReadonly()"
                [checked]="choice.Key === field.Value"
                (change)="setValue(choice.Key)"
              />
              <span>{{ choice.Text }}</span>
            </label>
          }
        </div>
      </fieldset>
      @if (field.ErrorMessage) {
        <form-field-error [ErrorMessage]="field.ErrorMessage" />
      }
    }
  `,
  styleUrl: './form-field-listofvalues.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldListofvaluesComponent extends FormBaseComponent {
  private static count = 0;

  /** Fields may share their names with fields of another form that is still on screen. */
  protected readonly name = `choices-${FormFieldListofvaluesComponent.count++}`;
  private readonly room = inject(PlatformService).isPhone() ? PHONE : TABLET;

  protected readonly isSegmentButtonsTooWide = computed(() => {
    const choices = this.field().ListOfValues ?? [];
    const letters = choices.reduce((sum, { Text }) => sum + (Text?.length ?? 0), 0);
    return letters > this.room.letters || choices.length > this.room.choices;
  });
}
