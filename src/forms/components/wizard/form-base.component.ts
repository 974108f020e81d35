import { computed, Directive, inject, input, type OnInit } from '@angular/core';
import { follow } from '@/tools/changes';
import { lacksValue } from '../../model/field-rules';
import type { FieldValue, KolvaneFormField } from '../../model/kolvane-form-field';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormFieldService, isReadOnlyForm } from '../../services/form-field.service';

/** What the editors of all kinds of fields share. They change the field that the open form holds. */
@Directive()
export abstract class FormBaseComponent implements OnInit {
  readonly field = input.required<KolvaneFormField>();
  readonly form = input.required<KolvaneFormEntity>();

  protected readonly fields = inject(FormFieldService);

  /** The field as it is now. */
  protected readonly state = computed(() => ({ ...follow(this.field()) }));
  protected readonly IsReadonly = computed(() => isReadOnlyForm(follow(this.form())));
  protected readonly ShowMandatory = computed(() => lacksValue(this.state(), this.state().Value));

  ngOnInit() {
    void this.fields.prepare(this.field(), this.form());
  }

  protected setValue(value: FieldValue) {
    this.field().Value = value;
    this.fields.ValidateField(this.field(), this.form());
  }
}
