/*
 * Tests the table page through its rendered cells and buttons, with a text column for tanks and a
 * numeric one for volumes that has a maximum and a sum. Each test starts with three rows of 2.5,
 * so the sum row is the fourth and shows 7.5. The helpers tap, type and read back the row heading
 * with the inputs, and they wait for the page to settle, since the cells are rendered anew after a
 * change.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { openFormFor } from '@/testing/test-forms';
import type { FormTemplateTableJSON } from '../model/form-template-table';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import { FormFieldTableSubpageComponent } from './form-field-table-subpage.page';

const PREVIOUS = '.rows ion-button:first-child';
const NEXT = '.rows ion-button:last-child';
const TANKS = ['Day tank', 'Settling tank', 'Storage tank'];

describe('the rows of a table in a form', () => {
  let fixture: ComponentFixture<FormFieldTableSubpageComponent>;
  let field: KolvaneFormField;

  // The rows come either as ready Rows or just as a number in TableRows, from which the page has
  // to create them.
  const open = async (rows: Pick<FormTemplateTableJSON, 'Rows' | 'TableRows'>) => {
    const table = {
      ColumnSetupList: [
        { Name: 'Tank', DataType: 'String', Mandatory: true },
        {
          Name: 'Volume',
          DataType: 'Numeric',
          Mandatory: true,
          NumericMaxValue: 900,
          SumColumn: true,
        },
      ],
      ...rows,
      AllowNewRows: true,
      AllowDeleteRows: true,
    } satisfies FormTemplateTableJSON;
    field = await openFormFor({ FieldType: 'Table', FormTemplateTableJSON: table });
    fixture = TestBed.createComponent(FormFieldTableSubpageComponent);
    fixture.componentRef.setInput('id', 'f');
    await fixture.whenStable();
  };

  beforeEach(async () => {
    await createTestApp();
    // The keys tie a value to its column by type and position: Column0 is the tank in the first
    // column, ColumnDouble1 the volume in the second.
    await open({ Rows: TANKS.map((name) => ({ Column0: name, ColumnDouble1: 2.5 })) });
  });
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const find = <T extends HTMLElement>(selector: string) =>
    (fixture.nativeElement as HTMLElement).querySelectorAll<T>(selector);
  const tap = async (selector: string) => {
    find(selector)[0].click();
    await fixture.whenStable();
  };
  // The position counts the inputs of the row on show: 0 is the tank, 1 the volume.
  const type = async (position: number, text: string) => {
    const box = find<HTMLInputElement>('form-table-cell input')[position];
    box.value = text;
    // Setting the value from code raises no event, so the input event is sent by hand.
    box.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  };
  // The heading comes first, then the inputs from left to right. Without a heading the first entry
  // is undefined, which is how an empty table is recognised.
  const shown = () => [
    find('.rows strong')[0]?.textContent,
    ...[...find<HTMLInputElement>('form-table-cell input')].map(({ value }) => value),
  ];

  it('tells at once what is wrong in a cell, and keeps it whichever way the page is left', async () => {
    // A decimal comma is accepted: this is 950.5 and exceeds the maximum of 900, while 90,5 below
    // is stored as the number 90.5.
    await type(1, '950,5');
    expect(fixture.nativeElement.textContent).toContain('Value must maximum be 900');
    await type(1, '90,5');
    expect(fixture.nativeElement.textContent).not.toContain('Value must maximum be 900');
    expect(field.FormTemplateTableJSON!.Rows![0]).toMatchObject({ ColumnDouble1: 90.5 });
    // Until here the value was checked in the field only. Leaving the page must also bring it into
    // the stored form.
    await fixture.componentInstance.canDeactivate();
    const [{ formJSON }] = await query('SELECT formJSON FROM kolvaneForm');
    expect(formJSON).toContain('90.5');
  });

  it('takes a typed 0 for a value: a tank may be empty', async () => {
    // An empty mandatory cell shows the hint once; a 0 has to remove it, although 0 is falsy.
    await type(1, '');
    expect(find('form-field-mandatory')).toHaveLength(1);
    await type(1, '0');
    expect(find('form-field-mandatory')).toHaveLength(0);
    expect(field.FormTemplateTableJSON!.Errors).toEqual([]);
  });

  it('has the first rows of a table that a run has just read anew', async () => {
    // The form opened by beforeEach is removed before another is opened in its place.
    await query('DELETE FROM kolvaneForm');
    await open({ TableRows: 2 });
    // Two rows are created from TableRows, and the sum row makes three.
    expect(shown()).toEqual(['Row 1 of 3', '', '']);
  });

  it('shows one row at a time, and the sums below the last', async () => {
    // Three steps lead from row 1 to row 4, the sums: 3 times 2.5 is 7.5. The tank column has no
    // sum, so just one input is left.
    for (const _ of TANKS) await tap(NEXT);
    expect(shown()).toEqual(['Row 4 of 4', '7.5']);
    expect(find('ion-footer')).toHaveLength(0);
    await tap(PREVIOUS);
    expect(shown()).toEqual(['Row 3 of 4', 'Storage tank', '2.5']);
  });

  it('adds an empty row, and shows the one before a deleted row', async () => {
    vi.spyOn(TestBed.inject(AlertService), 'showConfirmationDialog').mockResolvedValue(true);
    // Two taps in a row without waiting in between must delete one row only. Two of the three
    // tanks remain, which with the sums gives three rows.
    find('.delete')[0].click();
    await tap('.delete');
    expect(shown()).toEqual(['Row 1 of 3', 'Settling tank', '2.5']);
    await tap('.main-action');
    // Two rows and the new one make three, plus the sums. The page moves to the new row, the
    // third.
    expect(shown()).toEqual(['Row 3 of 4', '', '']);
    // Three deletions empty the table, going from the third row to the second and the first.
    for (const _ of TANKS) await tap('.delete');
    expect(shown()).toEqual([undefined]);
    expect(find('.empty-hint')).toHaveLength(1);
  });
});
