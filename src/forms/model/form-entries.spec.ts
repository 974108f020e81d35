import { haveSameEntries } from './form-entries';
import type { FormTemplateTableRow } from './form-template-table';

const content = (...Rows: (FormTemplateTableRow | null)[]) =>
  JSON.stringify({ Fields: [{ FieldName: 'Tanks', FormTemplateTableJSON: { Rows } }] });
const row = { Column0: 'Tank 3', ColumnDouble1: 20.9, ColumnCheckBox2: true };

describe('the entries of two forms', () => {
  it.each<[string, FormTemplateTableRow[], boolean]>([
    [
      'cells in another order, without empty ones',
      [{ ColumnCheckBox2: true, ColumnDouble1: 20.9, Column0: 'Tank 3' }],
      true,
    ],
    ['another value', [{ ...row, ColumnDouble1: 0 }], false],
    ['a tick less', [{ ...row, ColumnCheckBox2: false }], false],
    ['a value in another column', [{ ...row, Column0: null, Column3: 'Tank 3' }], false],
    ['a row more', [row, row], false],
  ])('with %s', (_, rows, areSame) => {
    const own = content({ value: null, isBroken: false, ...row, Column3: '' });
    expect(haveSameEntries(own, content(...rows))).toBe(areSame);
  });
});
