import { TestBed } from '@angular/core/testing';
import { FormStatus } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { createSums } from '../model/form-table-cells';
import type { FormTemplateTableJSON } from '../model/form-template-table';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import { KolvaneFormObject } from '../model/kolvane-form-object';
import { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { PhotoEntity } from '../model/photo.entity';
import { FormCheckService } from './form-check.service';
import { FormTableService } from './form-table.service';

beforeEach(() => createTestApp());
afterEach(() => BaseDatabaseEntity.connection.destroy());

function open(fields: KolvaneFormField[], changes: Partial<KolvaneFormEntity> = {}, more = {}) {
  const form = Object.assign(new KolvaneFormEntity(), {
    guid: 'form',
    status: FormStatus.Open,
    photos: [],
    formJSON: JSON.stringify({ Fields: fields, ...more }),
    ...changes,
  });
  return { form, content: KolvaneFormObject.deserialize(form)! };
}

async function findFaults(...given: Parameters<typeof open>) {
  const { form, content } = open(...given);
  const faults = await TestBed.inject(FormCheckService).findFaults(content, form);
  return faults.map(({ name, isMissing, message }) =>
    isMissing ? `${name}?` : `${name}: ${message}`,
  );
}

const table = (changes: Partial<FormTemplateTableJSON>): KolvaneFormField => ({
  FieldType: 'Table',
  Caption: 'Tanks',
  FormTemplateTableJSON: {
    ColumnSetupList: [
      { Name: 'Tank', DataType: 'String', Mandatory: true },
      { Name: 'Volume', DataType: 'Numeric', NumericMaxValue: 900, SumColumn: true },
      { Name: 'Heated', DataType: 'Checkbox', Default: 'True' },
    ],
    ...changes,
  },
});

describe('what keeps a form from being submitted', () => {
  const mandatory = { Caption: 'It', FieldName: 'it', Mandatory: true, Page: 9 };
  const number = { ...mandatory, FieldType: 'Number' } as const;
  const photo = (changes: Partial<PhotoEntity>) =>
    Object.assign(new PhotoEntity(), { guid: 'p', fieldName: 'it', ...changes });

  it.each<[string, string[], KolvaneFormField, Partial<KolvaneFormEntity>?]>([
    ['nothing entered', ['It?'], { ...mandatory, FieldType: 'InputText' }],
    ['an empty text, which counts', [], { ...mandatory, FieldType: 'InputText', Value: '' }],
    ['0', [], { ...number, Value: 0 }],
    [
      'too much on a page that nobody opened',
      ['It: Value must maximum be 5'],
      { ...number, Value: 6, MaxNumberValue: 5 },
    ],
    [
      'what would be sent as no number',
      ['It: Invalid number '],
      { ...number, Value: 1e9, NumberFormat: '##########' },
    ],
    ['no picture', ['It?'], { ...mandatory, FieldType: 'PictureArea' }],
    [
      'a picture that was deleted',
      ['It?'],
      { ...mandatory, FieldType: 'PictureArea' },
      { photos: [photo({ markDeleted: true })] },
    ],
    [
      'a picture',
      [],
      { ...mandatory, FieldType: 'PictureArea' },
      { photos: [photo({ markDeleted: false })] },
    ],
    [
      'a value that the form itself knows',
      [],
      { ...mandatory, FieldType: 'InputText', Tag: 'FormReportDate' },
      { reportDate: '2026-03-01T08:00:00Z' },
    ],
    ['a mandatory table whose cells are sound', [], { ...table({ Rows: [] }), Mandatory: true }],
  ])('%s', async (_case, expected, field, changes) => {
    expect(await findFaults([field], changes)).toEqual(expected);
  });

  it('names each broken cell of a table, also beside a sound one, and none of a row that is gone', async () => {
    const gone = {
      index: 0,
      isBroken: true,
      value: null,
      column: { Mandatory: true, Name: 'Tank' },
    };
    const Rows = [
      { ColumnDouble1: '950,5' },
      { Column0: 'Day tank', ColumnDouble1: 3 },
      { Column0: 'Settling tank', ColumnDouble1: '1-2' },
    ];
    expect(await findFaults([table({ Rows })])).toEqual([
      'Tanks - Tank, Row 1 of 4?',
      'Tanks - Volume, Row 1 of 4: Value must maximum be 900',
      'Tanks - Volume, Row 3 of 4: Value must be a valid number (123.45)',
    ]);
    expect(await findFaults([table({ Rows: [], Errors: [gone] })])).toEqual([]);
  });

  it.each([
    ['lower than the last one', '900,5', null, 'Reading: The value can not be lower'],
    [
      'on the day of the last one',
      1100,
      '2026-01-05T22:00:00Z',
      'Date: The date can not be earlier',
    ],
    ['without a value', null, '2026-01-06T00:00:00Z', 'Reading: Value must be entered'],
    ['that is right', '1000,5', '2026-01-06T00:00:00Z', undefined],
  ])('judges a counter reading %s', async (_case, value, date, fault) => {
    const fields: KolvaneFormField[] = [
      { Caption: 'Reading', CounterNo: '601-rh', Tag: 'CounterReadingValue', Value: value },
      { Caption: 'Date', CounterNo: '601-rh', Tag: 'CounterReadingDate', Value: date },
    ];
    const CounterFormInfos = [
      { CounterNo: '601-RH', LastReadingValue: 1000, LastReadingDate: '/Date(1767571200000)/' },
    ];
    const faults = await findFaults(fields, {}, { CounterFormInfos });
    expect(faults).toEqual(fault ? [expect.stringContaining(fault)] : []);
  });
});

describe('a table', () => {
  const tables = () => TestBed.inject(FormTableService);

  it('gets the rows that its template asks for, once, with the defaults', () => {
    const field = table({ TableRows: 3, Rows: [{ Column0: 'Day tank' }] });
    tables().createDisplayObjects(field);
    tables().createDisplayObjects(field);
    const { Rows, TableRows } = field.FormTemplateTableJSON!;
    expect([TableRows, Rows!.map((row) => row!['ColumnCheckBox2'])]).toEqual([
      0,
      [undefined, true, true],
    ]);
  });

  it('lists a column as broken until its last broken cell is mended', () => {
    const field = table({ Rows: [{}, {}] });
    const mend = (row: number) => {
      const [tank] = tables().getCells(field.FormTemplateTableJSON, row);
      tables().setCell(field, row, tank, 'Day tank');
      return field.FormTemplateTableJSON!.Errors!.map(({ propertyName }) => propertyName);
    };
    expect([mend(1), mend(0)]).toEqual([['Column0'], []]);
  });

  it('adds up what is above 0, however it was typed', () => {
    const Rows = ['0,1', 0.2, -1, null, '2.5', 'none'].map((volume) => ({ ColumnDouble1: volume }));
    const sums = createSums(table({ Rows }).FormTemplateTableJSON!, 'Sum of ');
    expect(sums).toMatchObject([{ value: 2.8, column: { Name: 'Sum of Volume' } }]);
  });
});
