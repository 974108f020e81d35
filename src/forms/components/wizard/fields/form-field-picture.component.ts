import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonBadge } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { lacksValue } from '../../../model/field-rules';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldButtonComponent } from '../form-field-helper/form-field-button.component';
import { SubPageService } from '../sub-page.service';

/** How many pictures a field has; they are taken and looked at on a page of their own. */
@Component({
  selector: 'form-field-picture',
  imports: [FormFieldButtonComponent, IonBadge, TranslatePipe],
  template: `
    <form-field-button
      [caption]="state().Caption"
      [mandatory]="ShowMandatory()"
      [disabled]="IsReadonly() && !countPhotos()"
      (tap)="goToPhotos()"
    >
      <span class="count">
        {{ (IsReadonly() ? 'Form.PhotosAdded' : 'Form.AddPhotos') | translate }}
        <ion-badge>{{ countPhotos() }}</ion-badge>
      </span>
    </form-field-button>
  `,
  styles: `
    .count {
      display: flex;
      gap: 0.5rem;
      align-items: center;
      white-space: normal;
    }
    ion-badge {
      flex: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldPictureComponent extends FormBaseComponent {
  private readonly subPages = inject(SubPageService);

  protected readonly countPhotos = computed(() => {
    const { FieldName } = this.state();
    return this.form().photos?.filter((photo) => photo.showPhoto(FieldName)).length;
  });
  protected override readonly ShowMandatory = computed(() =>
    lacksValue(this.state(), this.countPhotos()),
  );

  protected goToPhotos() {
    return this.subPages.open(this.field(), this.form(), `PhotosPage/${String(this.IsReadonly())}`);
  }
}
