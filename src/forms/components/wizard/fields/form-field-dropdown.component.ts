import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldButtonComponent } from '../form-field-helper/form-field-button.component';
import { SubPageService } from '../sub-page.service';

/** One of many choices, which have a page of their own. */
@Component({
  selector: 'form-field-dropdown',
  imports: [FormFieldButtonComponent],
  template: `
    @let field = state();
    <form-field-button
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
      [disabled]="IsReadonly()"
      (tap)="goToListOfValues()"
    >
      {{ getValueText() }}
    </form-field-button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldDropdownComponent extends FormBaseComponent {
  private readonly subPages = inject(SubPageService);

  protected readonly getValueText = computed(() => {
    const { ListOfValues, Value } = this.state();
    return ListOfValues?.findLast(({ Key }) => Key === Value)?.Text ?? '';
  });

  protected goToListOfValues() {
    return this.subPages.open(this.field(), this.form(), 'FormFieldDropdownSubPagePage');
  }
}
