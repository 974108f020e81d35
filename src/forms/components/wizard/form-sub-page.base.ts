import { computed, Directive, inject, input, type OnInit } from '@angular/core';
import { follow } from '@/tools/changes';
import type { GuardedScreen } from '@/tools/deactivate.guard';
import { NavigationService } from '@/tools/navigation.service';
import { FormFieldService, isReadOnlyForm } from '../../services/form-field.service';
import { FormService } from '../../services/form.service';

/**
 * A page on top of the open form that works on one of its fields. Every change goes straight into the
 * field: whichever way the page is left, nothing is lost.
 */
@Directive()
export abstract class FormSubPageBase implements GuardedScreen, OnInit {
  /** From the route. */
  readonly id = input<string>();
  readonly IsReadOnly = input<string>();

  protected readonly forms = inject(FormService);
  protected readonly fields = inject(FormFieldService);
  protected readonly navigation = inject(NavigationService);
  private readonly wizard = this.forms.formWizardComponent;
  private readonly handedOver = this.forms.getKolvaneFormField();

  protected readonly form = computed(() => this.wizard?.form ?? undefined);
  /** A run replaces what the form holds: the field is then the one of the same name. */
  protected readonly field = computed(() => {
    const { handedOver } = this;
    const fields = this.wizard?.formObject?.Fields ?? [];
    if (!handedOver || fields.includes(handedOver)) return handedOver;
    return fields.find(({ FieldName }) => FieldName === handedOver.FieldName);
  });
  protected readonly state = computed(() => {
    const field = this.field();
    return field && { ...follow(field) };
  });
  protected readonly isReadOnly = computed(() => {
    const form = this.form();
    return this.IsReadOnly() === 'true' || !form || isReadOnlyForm(follow(form));
  });
  protected readonly title = computed(() => this.form()?.deviceFormTemplate?.getName ?? '');

  /** Until the page is left by its own controls. */
  private shouldGoBack = true;

  /** After a reload of the page no form is open: it is opened first. */
  ngOnInit() {
    if (this.form()?.guid !== this.id())
      void this.navigation.NavigateMain(`FormWizardPage/${this.id()}`);
  }

  /** Back to the form, which is stored when it is left itself. */
  protected goBack() {
    this.shouldGoBack = false;
    this.navigation.GoBack(this);
  }

  /** One page more on top. */
  protected async cover(page: string) {
    this.shouldGoBack = false;
    await this.navigation.NavigateForwardMain(`FormWizardPage/${this.id()}/${page}`);
  }

  /** Whoever goes elsewhere leaves the form as well. */
  async canDeactivate(): Promise<boolean> {
    const mayLeave = !this.shouldGoBack || (await this.forms.mayClose());
    this.shouldGoBack = true;
    return mayLeave;
  }

  protected markChanged() {
    const [field, form] = [this.field(), this.form()];
    if (field && form) this.fields.ValidateField(field, form);
  }
}
