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
      [caption]="cell()?.column?.Name"
      [choices]="choices()"
      [chosen]="cell()?.value"
      (choose)="onChange($event)"
      (back)="goBack()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldDropdownTableSubPagePage extends FormSubPageBase {
  private readonly tables = inject(FormTableService);
  private readonly position = this.forms.getTableCell();

  protected readonly cell = computed(() => {
    const { row, column } = this.position ?? { row: -1, column: -1 };
    return this.tables.getCells(this.state()?.FormTemplateTableJSON, row)[column];
  });
  protected readonly choices = computed(() =>
    (this.cell()?.column?.Dropdown?.ValueFields ?? []).map(({ Text }) => ({
      value: String(Text),
      text: String(Text),
    })),
  );

  protected onChange(text: string) {
    const [field, cell] = [this.field(), this.cell()];
    if (field && cell && cell.value !== text) {
      this.tables.setCell(field, this.position!.row, cell, text);
      this.markChanged();
    }
    this.goBack();
  }
}
