/*
 * Offers the values of a dropdown field as a list and writes the key of the chosen one into the
 * field. The base class supplies the field and its state, and a choice leads back whether or not
 * it changed anything.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { ChoiceListComponent } from '../components/wizard/entries/choice-list.component';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';

/** The choices of a dropdown field. */
@Component({
  selector: 'form-field-dropdown-sub-page',
  imports: [ChoiceListComponent],
  template: `
    <choice-list
      [title]="title()"
      [caption]="state()?.Caption"
      [choices]="choices()"
      [chosen]="state()?.Value"
      (choose)="onChange($event)"
      (back)="goBack()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldDropdownSubPagePage extends FormSubPageBase {
  protected readonly choices = computed(() =>
    (this.state()?.ListOfValues ?? []).map(({ Key, Text }) => ({ value: Key, text: Text ?? '' })),
  );

  protected onChange(key: string) {
    const field = this.field();
    // Choosing the key that is already set just goes back, without marking the form as changed.
    if (field && field.Value !== key) {
      field.Value = key;
      this.markChanged();
    }
    this.goBack();
  }
}
