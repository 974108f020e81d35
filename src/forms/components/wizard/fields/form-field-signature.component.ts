import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldButtonComponent } from '../form-field-helper/form-field-button.component';
import { SubPageService } from '../sub-page.service';

/** A signature; it is drawn on a page of its own. */
@Component({
  selector: 'form-field-signature',
  imports: [FormFieldButtonComponent],
  template: `
    @let field = state();
    <form-field-button
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
      [disabled]="IsReadonly()"
      (tap)="openSubPage()"
    >
      @if (field.Value && field.SignatureObject?.signatureBase64; as imageLink) {
        <img alt="" [src]="imageLink" />
      }
    </form-field-button>
  `,
  styles: `
    img {
      display: block;
      max-width: 100%;
      max-height: 8.75rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldSignatureComponent extends FormBaseComponent {
  private readonly subPages = inject(SubPageService);

  protected openSubPage() {
    return this.subPages.open(
      this.field(),
      this.form(),
      `FormFieldSignatureSubPageComponent/${String(this.IsReadonly())}`,
    );
  }
}
