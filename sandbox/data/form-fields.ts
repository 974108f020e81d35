import { day } from '../dates.ts';

/** A field of a form's layout, with the keys of the content that clients get. */
export interface Field {
  FieldName: string;
  FieldType: string;
  Caption: string;
  [key: string]: unknown;
}
interface Column {
  Name: string;
  DataType: string;
  [key: string]: unknown;
}

/** Dates inside a form's content are always written this way. */
export const contentDate = (text: string) => `/Date(${Date.parse(text)})/`;
export const contentDay = (fromToday: number) => contentDate(day(fromToday));

type Keys = Record<string, unknown>;

const field =
  (FieldType: string) =>
  (FieldName: string, Caption: string, keys: Keys = {}): Field => ({
    FieldName,
    FieldType,
    Caption,
    Mandatory: false,
    ...keys,
  });

export const heading = field('SectionHeader');
export const shown = field('StaticText');
export const note = field('StaticTextTextBox');
export const line = field('InputText');
export const lines = field('InputTextM');
export const number = field('Number');
export const date = field('DateTimePicker');
export const tick = field('Checkbox');
export const pictures = field('PictureArea');
export const signature = field('Signature');

const choices = (texts: Record<string, string>) =>
  Object.entries(texts).map(([Key, Text]) => ({ Key, Text }));

/** All choices stand on the page. */
export const choice = (name: string, caption: string, texts: Record<string, string>, keys?: Keys) =>
  field('ListOfValues')(name, caption, { ListOfValues: choices(texts), ...keys });

/** The choices open on a page of their own. */
export const pick = (name: string, caption: string, texts: Record<string, string>, keys?: Keys) =>
  field('Dropdown')(name, caption, { ListOfValues: choices(texts), ...keys });

export const yesNo = (name: string, caption: string, keys: Keys = { Mandatory: true }) =>
  pick(name, caption, { Y: 'Yes', N: 'No', X: 'Not relevant' }, keys);

export const column = (DataType: string, Name: string, keys: Keys = {}): Column => ({
  Name,
  DataType,
  Mandatory: false,
  Locked: false,
  SumColumn: false,
  ...keys,
});

export const pickColumn = (name: string, texts: string[], keys?: Keys): Column =>
  column('Dropdown', name, {
    Dropdown: { ValueFields: texts.map((Text, index) => ({ Text, Value: index + 1 })) },
    ...keys,
  });

interface Table {
  no: string;
  name: string;
  columns: Column[];
  /** Rows that are filled in beforehand, cell by cell. */
  rows?: unknown[][];
  /** Empty rows at the start. */
  emptyRows?: number;
  /** The user may add and delete rows. */
  open?: boolean;
}

const CELLS: Record<string, string> = { Checkbox: 'ColumnCheckBox', Numeric: 'ColumnDouble' };

export function table(name: string, caption: string, setup: Table): Field {
  const { no, columns, rows = [], emptyRows = 0, open = false } = setup;
  const cell = (index: number) => `${CELLS[columns[index].DataType] ?? 'Column'}${index}`;
  return field('Table')(name, caption, {
    FormTemplateTableJSON: {
      FormTemplateTableNo: no,
      FormTemplateTableName: setup.name,
      TableRows: rows.length + emptyRows,
      Rows: rows.map((cells) =>
        Object.fromEntries(
          cells.flatMap((value, index) => (value === undefined ? [] : [[cell(index), value]])),
        ),
      ),
      ColumnSetupList: columns.map((each, index) => ({ ColumnNo: index + 1, ...each })),
      Errors: [],
      AllowNewRows: open,
      AllowDeleteRows: open,
    },
  });
}

/** The reading of a counter, which the form asks for. */
export const reading = (counterNo: string, name: string, format: string): Field[] => [
  number(`Reading ${counterNo}`, `${name}, hours`, {
    Tag: 'CounterReadingValue',
    CounterNo: counterNo,
    NumberFormat: format,
    MeasureUnit: 'h',
  }),
  date(`Read on ${counterNo}`, `${name}, read on`, {
    Tag: 'CounterReadingDate',
    CounterNo: counterNo,
    DateFormat: 'LocalizationDate',
  }),
];
