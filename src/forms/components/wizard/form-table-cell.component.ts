import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { parseNumber } from '@/tools/number-helper';
import { isMissing } from '../../model/form-table-cells';
import type { KolvaneFormTableRowColumn } from '../../model/form-template-table';
import { CheckboxEntryComponent } from './entries/checkbox-entry.component';
import { DateEntryComponent } from './entries/date-entry.component';
import { NumberEntryComponent } from './entries/number-entry.component';
import { FormFieldButtonComponent } from './form-field-helper/form-field-button.component';
import { FormFieldFrameComponent } from './form-field-helper/form-field-frame.component';

/** One cell of the row on view, with the control for the kind of its column. */
@Component({
  selector: 'form-table-cell',
  imports: [
    CheckboxEntryComponent,
    DateEntryComponent,
    FormFieldButtonComponent,
    FormFieldFrameComponent,
    NumberEntryComponent,
  ],
  templateUrl: './form-table-cell.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormTableCellComponent {
  readonly col = input.required<KolvaneFormTableRowColumn>();
  /** Of the whole table; a locked column is so by itself. */
  readonly readOnly = input(false);
  readonly changed = output<unknown>();
  /** The cell's choices are wanted. */
  readonly choose = output<void>();

  protected readonly isReadOnly = computed(() => this.readOnly() || !!this.col().column?.Locked);
  protected readonly showMandatory = computed(() => isMissing(this.col()));

  /** The server wants a number where the cell holds one. The number 0 counts as no value, a typed one does. */
  protected toNumber(typed: string | null) {
    const number = parseNumber(typed);
    return number === 0 ? '0' : (number ?? typed);
  }
}
