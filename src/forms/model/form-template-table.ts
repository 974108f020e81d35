import type { DateFormatTypes } from '@/shared/model/types';

/** A column of a table field, as the template lays it down. */
export interface FormTemplateTableColumn {
  ColumnNo?: string | number | null;
  Name?: string | null;
  DataType?: 'String' | 'Date' | 'Numeric' | 'Checkbox' | 'Dropdown' | 'Sum' | null;
  Mandatory?: boolean | null;
  Locked?: boolean | null;
  /** For the rows that the table starts with. */
  Default?: string | null;
  SumColumn?: boolean | null;
  NumericMinValue?: number | null;
  NumericMaxValue?: number | null;
  NumericFormat?: string | null;
  DateMinValue?: string | null;
  DateMaxValue?: string | null;
  DateFormat?: `${DateFormatTypes}` | null;
  MeasureUnit?: string | null;
  Dropdown?: { ValueFields?: { Text: string; Value?: unknown }[] | null } | null;
  [key: string]: unknown;
}

/** The cells by the names of their columns: `Column0`, `ColumnDouble1`, `ColumnCheckBox2`. */
export type FormTemplateTableRow = Record<string, unknown>;

/** The small table that a table field carries. */
export interface FormTemplateTableJSON {
  FormTemplateTableNo?: string | number | null;
  FormTemplateTableName?: string | null;
  /** Rows that are still to be made; 0 once they are. */
  TableRows?: number | null;
  Rows?: (FormTemplateTableRow | null)[] | null;
  ColumnSetupList?: FormTemplateTableColumn[] | null;
  /** The broken cells. */
  Errors?: KolvaneFormTableRowColumn[] | null;
  AllowNewRows?: boolean | null;
  AllowDeleteRows?: boolean | null;
  [key: string]: unknown;
}

/** One cell while it is shown or judged. */
export interface KolvaneFormTableRowColumn {
  value?: unknown;
  isBroken?: boolean;
  isSumCol?: boolean;
  newRow?: boolean;
  /** The cell's name in its row. */
  propertyName?: string;
  column?: FormTemplateTableColumn;
  /** Position of the column. */
  index?: number;
  /** One message a line; never stored. */
  ErrorMessage?: string;
}

/** Positions in the table, not names. */
export interface CellPosition {
  row: number;
  column: number;
}
