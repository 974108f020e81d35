/*
 * Offers the dropdown values of one table cell and writes the chosen text into that cell. The cell
 * is found through the row and column that the table page leaves in the form service before it
 * opens this page.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ChoiceListComponent } from '../components/wizard/entries/choice-list.component';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';
import { FormTableService } from '../services/form-table.service';

/** The choices of a cell in a table. */
@Component({
  selector: 'form-field-dropdown-table-sub-page',
  imports: [ChoiceListComponent],
  template: `
    <choice-list
      [title]="title()"
      [caption]="col()?.column?.Name"
      [choices]="choices()"
      [chosen]="col()?.value"
      (choose)="onChange($event)"
      (back)="goBack()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldDropdownTableSubPagePage extends FormSubPageBase {
  private readonly tables = inject(FormTableService);
  /**
   * Read once, as the page is created, so the position must be set before that.
   */
  private readonly position = this.forms.getTableCell();

  protected readonly col = computed(() => {
    // Without a position the column is -1. No array has an element there, so there is no cell and
    // no choice.
    const { row, column } = this.position ?? { row: -1, column: -1 };
    return this.tables.getCells(this.state()?.FormTemplateTableJSON, row)[column];
  });
  protected readonly choices = computed(() =>
    (this.col()?.column?.Dropdown?.ValueFields ?? []).map(({ Text }) => ({
      value: String(Text),
      text: String(Text),
    })),
  );

  protected onChange(text: string) {
    const [field, col] = [this.field(), this.col()];
    if (field && col && col.value !== text) {
      // A cell is found only when there is a position, which is why it can be relied on here.
      this.tables.setCell(field, this.position!.row, col, text);
      this.markChanged();
    }
    this.goBack();
  }
}
