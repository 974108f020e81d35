import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { isMissing } from '../../../model/form-table-cells';
import { FormTableService } from '../../../services/form-table.service';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldMandatory } from '../form-field-helper/form-field-mandatory.component';
import { SubPageService } from '../sub-page.service';

/** What a table is about; its rows are filled in on a page of their own. */
@Component({
  selector: 'form-field-table',
  imports: [FormFieldMandatory, IonButton, TranslatePipe],
  template: `
    <div class="field-caption">
      {{ 'KolvaneForm.TableHeader' | translate }}
      @if (mandatoryError()) {
        <form-field-mandatory />
      }
    </div>
    <div class="summary field-entry" [class.read-only]="IsReadonly()">
      <dl>
        @if (state().Caption; as caption) {
          <dt>{{ 'KolvaneForm.Table' | translate }}</dt>
          <dd>{{ caption }}</dd>
        }
        <dt>{{ 'KolvaneForm.TableColumns' | translate }}</dt>
        <dd>{{ getColumns() }}</dd>
        <dt>{{ 'KolvaneForm.TableRows' | translate }}</dt>
        <dd>{{ getRowsCount() }}</dd>
      </dl>
      <ion-button fill="outline" (click)="editTable()">
        {{ 'KolvaneForm.EditTable' | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    .summary {
      display: block;
      container-type: inline-size;
      padding-block: 0.75rem;
    }
    dl {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: 0.25rem 0.75rem;
      margin: 0 0 0.5rem;
    }
    dt {
      font-weight: 600;
    }
    dd {
      margin: 0;
      overflow-wrap: anywhere;
    }
    /* In large type whole words need the width for themselves. */
    @container (width < 14rem) {
      dl {
        display: block;
      }
    }
    ion-button {
      width: 100%;
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldTableComponent extends FormBaseComponent {
  private readonly tables = inject(FormTableService);
  private readonly subPages = inject(SubPageService);

  protected readonly mandatoryError = computed(
    () => !!this.state().FormTemplateTableJSON?.Errors?.some(isMissing),
  );
  protected readonly getColumns = computed(() =>
    (this.state().FormTemplateTableJSON?.ColumnSetupList ?? []).map(({ Name }) => Name).join(', '),
  );
  protected readonly getRowsCount = computed(
    () => this.state().FormTemplateTableJSON?.Rows?.length ?? 0,
  );

  override ngOnInit() {
    super.ngOnInit();
    this.tables.createDisplayObjects(this.field());
  }

  protected editTable() {
    return this.subPages.openTable(this.field(), this.form());
  }
}
