import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonLabel } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { FormStatus } from '@/shared/model/types';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { isTrue } from '@/tools/values';
import type { FormRow } from '../../model/kolvane-form.entity';

/** One form in a list: what it is about, and how far it is. */
@Component({
  selector: 'form-thumbnail',
  imports: [DateTextPipe, IonLabel],
  template: `
    <img alt="" [src]="'./assets/images/FormsApp_menu_' + image() + '.svg'" />
    <ion-label class="ion-text-wrap">
      <h2>{{ form().noName }}</h2>
      <p class="state">
        <span>{{ form().kolvaneFormNo }}</span>
        <strong>{{ status() }}</strong>
      </p>
      <p class="state">
        <span>{{ form().unitNoName }}</span>
        <span>{{ form().reportDate | dateText: 'short' }}</span>
      </p>
    </ion-label>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      align-items: center;
      gap: 1rem;
      min-width: 0;
    }

    img {
      flex: none;
      width: 2rem;
      height: 2rem;
    }

    ion-label {
      flex: 1;
    }

    .state {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: 1rem;
    }

    strong {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormThumbnailComponent {
  readonly form = input.required<FormRow>();

  private readonly translate = inject(TranslateService);
  protected readonly image = computed(() => getFormImage(this.form()));
  protected readonly status = computed(() =>
    this.form().getStatusAsStringTranslated(this.translate),
  );
}

function getFormImage({ status, forceSubmitted, hasBeenRejected }: FormRow): string {
  const isSubmitted = isTrue(forceSubmitted);
  if (status === FormStatus.Rejected) return 'Rejected';
  if (isTrue(hasBeenRejected) && status === FormStatus.Open && !isSubmitted) return 'Reopened';
  const isLocked = status === FormStatus.Approved || status === FormStatus.AwaitingApproval;
  return isLocked || isSubmitted ? 'Submitted' : 'Draft';
}
