import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { format } from '@/tools/texts';
import { isUnanswered, lacksValue } from '../model/field-rules';
import { countRows, isMissing } from '../model/form-table-cells';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import type { KolvaneFormObject } from '../model/kolvane-form-object';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { CounterFormService } from './counter-form.service';
import { FormFieldService } from './form-field.service';
import { FormTableService } from './form-table.service';

/** Why a form cannot be submitted: something is missing, or what is there cannot be right. */
export interface FormFault {
  field: KolvaneFormField;
  isMissing: boolean;
  /** Names the field, and the cell where the field is a table. */
  name: string;
  /** What is wrong with a value. */
  message: string;
  /** The position of the cell's row. */
  row?: number;
}

/** Decides whether a form may be submitted. */
@Injectable({ providedIn: 'root' })
export class FormCheckService {
  private readonly fields = inject(FormFieldService);
  private readonly tables = inject(FormTableService);
  private readonly counters = inject(CounterFormService);
  private readonly translate = inject(TranslateService);

  /** Looks at every page, also at those that were never opened. */
  async findFaults(content: KolvaneFormObject, form: KolvaneFormEntity): Promise<FormFault[]> {
    this.counters.clearCounterErrors(content);
    for (const field of content.Fields) {
      await this.fields.prepare(field, form);
      this.tables.createDisplayObjects(field);
    }
    const lost = new Set(content.getLostNumbers());
    const find = () =>
      content.Fields.flatMap((field) => this.findFaultsOf(field, form, lost.has(field)));
    const faults = find();
    // A reading is compared with the counter's last one only once it is a reading at all.
    if (faults.length > 0 || !(await this.counters.isCounterFieldsBroken(content))) return faults;
    return find();
  }

  private findFaultsOf(
    field: KolvaneFormField,
    { photos }: KolvaneFormEntity,
    isLost: boolean,
  ): FormFault[] {
    const name = field.Caption || field.FieldName || '';
    const fault = { field, name, message: '', isMissing: true };
    switch (field.FieldType) {
      case 'Table':
        return this.findFaultsInTable(field, name);
      case 'PictureArea': {
        const hasPicture = photos?.some((photo) => photo.showPhoto(field.FieldName));
        return lacksValue(field, hasPicture) ? [fault] : [];
      }
      default: {
        if (isUnanswered(field)) return [fault];
        const message =
          field.ErrorMessage ||
          (isLost ? this.translate.instant('ErrorMessage.InvalidNumberErrorMessage') : '');
        return field.IsBroken || isLost ? [{ ...fault, isMissing: false, message }] : [];
      }
    }
  }

  private findFaultsInTable(field: KolvaneFormField, name: string): FormFault[] {
    const table = field.FormTemplateTableJSON;
    if (!table) return [];
    const rowOf = this.translate.instant('KolvaneForm.RowOf');
    return this.tables.findBrokenCells(table).map(({ cell, row }) => ({
      field,
      row,
      name: `${name} - ${cell.column?.Name ?? ''}, ${format(rowOf, [row + 1, countRows(table)])}`,
      message: cell.ErrorMessage ?? '',
      isMissing: isMissing(cell),
    }));
  }
}
