/*
 * Shows one row of a form's table at a time, with a further position after the last row for the
 * sums. The row index and a copy of the table drive the computed cells, heading and row count.
 * Changes go into the field's own table through the table service and are then marked, which lets
 * the computed values follow. The choices of a dropdown cell are made on a page of their own,
 * which learns the cell's position from the form service.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { IonButton, IonContent, IonFooter, IonHeader, IonIcon, IonToolbar } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { arrowBack, arrowForward, trashOutline } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { AlertService } from '@/shared/services/alert.service';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { OneAtATime } from '@/tools/one-at-a-time';
import { format } from '@/tools/texts';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';
import { FormTableCellComponent } from '../components/wizard/form-table-cell.component';
import { countRows, createSums } from '../model/form-table-cells';
import type { KolvaneFormTableRowColumn } from '../model/form-template-table';
import { FormTableService } from '../services/form-table.service';

/** A table of a form is filled in row by row. The last row shows the sums. */
@Component({
  selector: 'form-field-table-subpage',
  imports: [
    FormTableCellComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonToolbar,
    NoNamePipe,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './form-field-table-subpage.page.html',
  styleUrl: './form-field-table-subpage.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldTableSubpageComponent extends FormSubPageBase {
  private readonly tables = inject(FormTableService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly taps = new OneAtATime();

  /**
   * Starts at the row of the last cell whose choices were opened, if the form service still has
   * one, and otherwise at the first.
   */
  protected readonly currentRowIndex = signal(this.forms.getTableCell()?.row ?? 0);
  /** A copy: the cells change within the table, and what follows from them is to be worked out again. */
  protected readonly table = computed(() => {
    const table = this.state()?.FormTemplateTableJSON;
    return table && { ...table };
  });
  private readonly rows = computed(() => this.table()?.Rows ?? []);
  /**
   * Includes the row of sums: three rows count as four.
   */
  protected readonly getRowCount = computed(() => countRows(this.table()));
  /** Below the last row stand the sums. */
  protected readonly isSumCol = computed(
    () => this.rows().length > 0 && this.currentRowIndex() === this.rows().length,
  );
  /**
   * On the position after the last row there is no row to read, so the cells are calculated from
   * the whole table.
   */
  protected readonly cells = computed(() => {
    const table = this.table();
    return this.isSumCol() && table
      ? createSums(table, this.translate.instant('KolvaneForm.TableSumOf'))
      : this.tables.getCells(table, this.currentRowIndex());
  });
  /**
   * The index starts at 0 and the heading at 1: index 0 of three rows plus sums reads as row 1 of
   * 4.
   */
  protected readonly getRowText = computed(() =>
    format(this.translate.instant('KolvaneForm.RowOf'), [
      this.currentRowIndex() + 1,
      this.getRowCount(),
    ]),
  );
  protected readonly icons = { back: arrowBack, forward: arrowForward, delete: trashOutline };

  constructor() {
    super();
    // A run that ends beneath this page has read the table anew.
    effect(() => {
      const field = this.field();
      // Only a new field should run this again. Signals read while the display objects are created
      // must not count as reasons.
      if (field) untracked(() => this.tables.createDisplayObjects(field));
    });
  }

  protected prevRow() {
    this.currentRowIndex.update((row) => Math.max(row - 1, 0));
  }

  protected nextRow() {
    // With three rows the count is 4, so the index stops at 3, the sums. The inner maximum keeps
    // it from falling to -1 if the count is 0.
    this.currentRowIndex.update((row) => Math.min(row + 1, Math.max(this.getRowCount() - 1, 0)));
  }

  protected store(cell: KolvaneFormTableRowColumn, value: unknown) {
    this.tables.setCell(this.field()!, this.currentRowIndex(), cell, value);
    this.markChanged();
  }

  protected choose({ index }: KolvaneFormTableRowColumn) {
    // Must come before the page opens, because that page reads the position as it is created.
    this.forms.setTableCell({ row: this.currentRowIndex(), column: index! });
    return this.cover('KolvaneFormTable/false/FormFieldDropdownTableSubPagePage');
  }

  protected addNewRow() {
    this.changeRows([...this.rows(), {}]);
    // The rows are read anew after the change: two rows have become three, and the index moves to
    // 2, the new one.
    this.currentRowIndex.set(this.rows().length - 1);
  }

  protected deleteRow() {
    return this.taps.run(async () => {
      const isMeant = await this.alerts.showConfirmationDialog(
        this.translate.instant('FormWizard.Alert.Title'),
        this.translate.instant('KolvaneForm.TableDeleteRow'),
      );
      if (!isMeant) return;
      // The index is read after the user has confirmed. The rows are copied without that one, so
      // the old array stays as it was.
      this.changeRows(this.rows().toSpliced(this.currentRowIndex(), 1));
      // Deleting index 2 shows index 1. At index 0 it stays at 0, where the next row has moved up.
      this.prevRow();
    });
  }

  private changeRows(rows: ReturnType<typeof this.rows>) {
    const field = this.field()!;
    field.FormTemplateTableJSON!.Rows = rows;
    // The table is judged with its new rows in place and before the change is marked, so what is
    // worked out afterwards finds matching errors.
    this.tables.judgeTable(field);
    this.markChanged();
  }
}
