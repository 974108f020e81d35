import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { tellChanged } from '@/tools/changes';
import { getDate } from '@/tools/date-helpers';
import { judgeDate, judgeNumber } from '../model/field-rules';
import { addFirstRows, createCell, createCells, isMissing } from '../model/form-table-cells';
import type {
  FormTemplateTableJSON,
  KolvaneFormTableRowColumn,
} from '../model/form-template-table';
import type { KolvaneFormField } from '../model/kolvane-form-field';

/** A cell with a fault, and the position of its row. */
interface BrokenCell {
  cell: KolvaneFormTableRowColumn;
  row: number;
}

/** The small tables in forms: their first rows, their cells, and what is wrong in them. */
@Injectable({ providedIn: 'root' })
export class FormTableService {
  private readonly translate = inject(TranslateService);

  /** Makes the rows that the template asks for, and judges every cell. */
  createDisplayObjects(field: KolvaneFormField): void {
    const table = field.FormTemplateTableJSON;
    if (!table) return;
    addFirstRows(table);
    this.judgeTable(field);
  }

  /** For a change of whole rows. The server knows the list with one entry for a column at most. */
  judgeTable(field: KolvaneFormField): void {
    const table = field.FormTemplateTableJSON;
    if (!table) return;
    const columns = table.ColumnSetupList ?? [];
    table.Errors = columns.flatMap((_, index) => this.findFirstBrokenCell(table, index));
    tellChanged(field);
  }

  setCell(
    field: KolvaneFormField,
    row: number,
    { index, propertyName }: KolvaneFormTableRowColumn,
    value: unknown,
  ): void {
    const table = field.FormTemplateTableJSON;
    const values = table?.Rows?.[row];
    if (!table || !values) return;
    values[propertyName!] = value;
    const others = (table.Errors ?? []).filter((cell) => cell.index !== index);
    table.Errors = [...others, ...this.findFirstBrokenCell(table, index!)];
    tellChanged(field);
  }

  /** The cells of a row, each with what is wrong with it. */
  getCells(
    table: FormTemplateTableJSON | null | undefined,
    row: number,
  ): KolvaneFormTableRowColumn[] {
    const cells = table ? createCells(table, table.Rows?.[row]) : [];
    for (const cell of cells) this.SetErrorMessage(cell);
    return cells;
  }

  /** In the order in which the user meets them. */
  findBrokenCells(table: FormTemplateTableJSON): BrokenCell[] {
    return (table.Rows ?? []).flatMap((_, row) =>
      this.getCells(table, row)
        .filter(({ isBroken }) => isBroken)
        .map((cell) => ({ cell, row })),
    );
  }

  private findFirstBrokenCell(table: FormTemplateTableJSON, index: number) {
    const column = table.ColumnSetupList?.[index];
    for (const row of table.Rows ?? []) {
      if (!row || !column) continue;
      const cell = createCell(column, index, row);
      this.SetErrorMessage(cell);
      if (cell.isBroken) return [cell];
    }
    return [];
  }

  private SetErrorMessage(cell: KolvaneFormTableRowColumn): void {
    cell.ErrorMessage = this.findFaults(cell).join('\n');
    cell.isBroken = !!cell.ErrorMessage || isMissing(cell);
  }

  private findFaults({ value, column }: KolvaneFormTableRowColumn): string[] {
    if (!value || !column) return [];
    if (column.DataType === 'Numeric') {
      const bounds = { min: column.NumericMinValue, max: column.NumericMaxValue };
      return judgeNumber(value, bounds, column.NumericFormat, this.translate);
    }
    if (column.DataType === 'Date') {
      const bounds = { min: column.DateMinValue, max: column.DateMaxValue };
      return judgeDate(getDate(value as string), bounds, this.translate);
    }
    return [];
  }
}
