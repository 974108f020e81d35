import { parseNumber } from '@/tools/number-helper';
import { isNullOrEmpty } from '@/tools/values';
import { lacksValue } from './field-rules';
import type {
  FormTemplateTableColumn,
  FormTemplateTableJSON,
  FormTemplateTableRow,
  KolvaneFormTableRowColumn,
} from './form-template-table';

const EMPTY_CELL = { value: null, isBroken: false, isSumCol: false, newRow: false };
/** Fractions such as 0.1 + 0.2 end here. */
const DECIMALS_OF_A_SUM = 12;

/** The cells of a row, as they are shown and judged. */
export function createCells(
  { ColumnSetupList }: FormTemplateTableJSON,
  row: FormTemplateTableRow | null | undefined,
): KolvaneFormTableRowColumn[] {
  if (!row) return [];
  return (ColumnSetupList ?? []).map((column, index) => createCell(column, index, row));
}

export function createCell(
  column: FormTemplateTableColumn,
  index: number,
  row: FormTemplateTableRow,
): KolvaneFormTableRowColumn {
  const propertyName = nameInRow(column, index);
  const stored = row[propertyName] ?? null;
  const value = column.DataType === 'Dropdown' ? String(stored ?? '') : stored;
  return { ...EMPTY_CELL, value, propertyName, column, index };
}

/** A ticked box, a number other than 0 and a text are values here; anything else is none. */
export function isMissing({ value, column }: KolvaneFormTableRowColumn): boolean {
  return !!column && lacksValue(column, value);
}

/** Makes the rows that the template asks for, with its defaults. Afterwards it asks for none. */
export function addFirstRows(table: FormTemplateTableJSON): void {
  const missing = (table.TableRows ?? 0) - (table.Rows?.length ?? 0);
  if (table.TableRows) table.TableRows = 0;
  if (missing <= 0) return;
  const defaults = (table.ColumnSetupList ?? []).flatMap((column, index) =>
    isNullOrEmpty(column.Default) ? [] : [[nameInRow(column, index), getDefault(column)]],
  );
  const rows = Array.from({ length: missing }, () => ({
    ...EMPTY_CELL,
    ...Object.fromEntries(defaults),
  }));
  table.Rows = [...(table.Rows ?? []), ...rows];
}

/** As the user counts them: with the one that shows the sums. */
export function countRows(table: FormTemplateTableJSON | null | undefined): number {
  const hasSums = table?.ColumnSetupList?.some(({ SumColumn }) => SumColumn);
  return (table?.Rows?.length ?? 0) + (hasSums ? 1 : 0);
}

/** The row below all others. Only what is above 0 counts. */
export function createSums(
  { ColumnSetupList, Rows }: FormTemplateTableJSON,
  caption: string,
): KolvaneFormTableRowColumn[] {
  return (ColumnSetupList ?? []).flatMap(({ SumColumn, Name }, index) => {
    if (!SumColumn) return [];
    const propertyName = `ColumnDouble${index}`;
    const sum = (Rows ?? [])
      .map((row) => parseNumber(row?.[propertyName] as string | number | null) ?? 0)
      .reduce((total, value) => total + Math.max(value, 0), 0);
    const column = { DataType: 'Sum', Name: caption + (Name ?? '') } as const;
    const value = Number(sum.toFixed(DECIMALS_OF_A_SUM));
    return [{ ...EMPTY_CELL, isSumCol: true, value, propertyName, column, index }];
  });
}

/** How the server names the cells of a column. */
function nameInRow({ DataType }: FormTemplateTableColumn, index: number): string {
  if (DataType === 'Checkbox') return `ColumnCheckBox${index}`;
  return DataType === 'Numeric' ? `ColumnDouble${index}` : `Column${index}`;
}

/** The office writes its numbers with a point, whatever the user's language. */
function getDefault({ DataType, Default }: FormTemplateTableColumn): unknown {
  if (DataType === 'Checkbox') return Default === 'True';
  return DataType === 'Numeric' ? Number(Default) || Default : Default;
}
