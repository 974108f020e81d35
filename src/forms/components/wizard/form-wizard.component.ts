import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  ErrorHandler,
  inject,
  Injector,
  signal,
  viewChildren,
} from '@angular/core';
import { PagePipe } from '@/shared/pipes/page.pipe';
import { tellChanged } from '@/tools/changes';
import { isNullOrUndefined } from '@/tools/values';
import type { KolvaneFormField } from '../../model/kolvane-form-field';
import { KolvaneFormObject } from '../../model/kolvane-form-object';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import type { OpenWizard } from '../../services/form.service';
import { SignatureService } from '../../services/signature.service';
import { FormFieldComponent } from './form-field.component';

/** The content of one form, page by page. Editors and sub-pages change the fields that it holds. */
@Component({
  selector: 'form-wizard-component',
  imports: [FormFieldComponent, PagePipe],
  template: `
    @for (field of formObject?.Fields | page: currentPage(); track field) {
      <div class="form-field-row"><form-field [field]="field" [form]="form!" /></div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormWizardComponent implements OpenWizard {
  hasBeenSaved = false;

  private readonly opened = signal<{
    form: KolvaneFormEntity;
    formObject: KolvaneFormObject;
  } | null>(null);
  /** Values of the fields, not positions. */
  readonly pages = computed(() => findPages(this.opened()?.formObject.Fields ?? []));
  readonly currentPage = signal<number | undefined>(undefined);
  readonly isFirstPage = computed(() => this.isAt(0));
  readonly isLastPage = computed(() => this.isAt(-1));
  private readonly editors = viewChildren(FormFieldComponent);

  private readonly signatures = inject(SignatureService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly injector = inject(Injector);
  private readonly errors = inject(ErrorHandler);

  get form(): KolvaneFormEntity | null {
    return this.opened()?.form ?? null;
  }

  get formObject(): KolvaneFormObject | null {
    return this.opened()?.formObject ?? null;
  }

  /** Begins with the given page where the form has it, else with its first. */
  startUp(form: KolvaneFormEntity | null | undefined, page?: number): void {
    const formObject = form ? this.read(form) : null;
    this.opened.set(form && formObject ? { form, formObject } : null);
    const pages = this.pages();
    this.currentPage.set(pages.includes(page!) ? page : pages[0]);
    if (!form || !formObject) return;
    formObject.UnitGuid = form.unitGuid;
    for (const field of formObject.Fields) void this.loadSignature(field);
  }

  previousPage(): void {
    this.move(-1);
  }

  nextPage(): void {
    this.move(1);
  }

  isDirty(): boolean {
    return !!this.formObject?.Fields.some(({ IsModified }) => IsModified);
  }

  /** Turns to the field's page and puts the field under the user's eyes. */
  showField(field: KolvaneFormField): void {
    if (isNullOrUndefined(field.Page)) return;
    this.currentPage.set(field.Page);
    afterNextRender(
      () => {
        const rows = this.element.nativeElement.querySelectorAll('.form-field-row');
        const row = rows[this.editors().findIndex((editor) => editor.field() === field)];
        row?.scrollIntoView({ block: 'center' });
        row?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  /** Nothing where the content makes no sense. */
  private read(form: KolvaneFormEntity): KolvaneFormObject | null {
    try {
      return KolvaneFormObject.deserialize(form);
    } catch (error) {
      this.errors.handleError(error);
      return null;
    }
  }

  private isAt(position: number): boolean {
    const page = this.currentPage();
    return page !== undefined && page === this.pages().at(position);
  }

  private move(steps: number): void {
    const page = this.pages()[this.pages().indexOf(this.currentPage()!) + steps];
    if (page !== undefined) this.currentPage.set(page);
  }

  private async loadSignature(field: KolvaneFormField): Promise<void> {
    const { FieldType, Signature } = field;
    if (FieldType !== 'Signature' || !Signature?.Guid) return;
    field.SignatureObject = await this.signatures.getSignatureForKolvaneForm(Signature.Guid);
    tellChanged(field);
  }
}

function findPages(fields: readonly KolvaneFormField[]): number[] {
  const pages = new Set(fields.flatMap(({ Page }) => Page ?? []));
  return [...pages].sort((page, other) => page - other);
}
