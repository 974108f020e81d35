/*
 * Draws one form link as a row to tap and hands the link back to the host, which decides what to
 * open or create. A link may have no form yet: then the line with number and status is left out,
 * and the row is still named after its template.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';

/** One form of a job: what it asks about, and how far it is. */
@Component({
  selector: 'job-form-thumbnail',
  imports: [IonItem, IonLabel, NoNamePipe, TranslatePipe],
  template: `
    @let link = jobFormTemplate();
    <ion-item button [detail]="true" [disabled]="disabled()" (click)="selected.emit(link)">
      <img slot="start" [src]="link.statusImageString" alt="" />
      <ion-label class="ion-text-wrap">
        <h2>
          {{ link.formTemplate?.formTemplateNo | noname: link.formTemplate?.formTemplateName }}
        </h2>
        @if (link.kolvaneForm; as form) {
          <p>{{ form.kolvaneFormNo }} {{ link.statusTranslated }}</p>
        }
      </ion-label>
      @if (link.kolvaneForm?.forceSubmitted) {
        <span slot="end">{{ 'Enum.FormStatus.Submitted' | translate }}</span>
      }
    </ion-item>
  `,
  styles: `
    img {
      width: 2rem;
      height: 2rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobFormThumbnailComponent {
  readonly jobFormTemplate = input.required<JobFormTemplateEntity>();
  readonly disabled = input(false);

  /**
   * Carries the very object that came in. A host that adds the new form to it, as JobFormsBase
   * does, changes the link that this row was given.
   */
  readonly selected = output<JobFormTemplateEntity>();
}
