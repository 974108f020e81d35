import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonCard, IonCardContent, IonContent, IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { FormSubPageBase } from '../components/wizard/form-sub-page.base';

/** What others wrote when they approved or rejected the form. */
@Component({
  selector: 'kolvane-form-response',
  imports: [
    DateTextPipe,
    IonCard,
    IonCardContent,
    IonContent,
    IonHeader,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>
    <ion-content>
      @for (response of form()?.kolvaneFormResponseList; track response.guid) {
        <ion-card>
          <ion-card-content>
            <p class="quiet">
              {{ response.createUserNo }} ·
              {{ response.createDate | dateText: 'short' }}
            </p>
            <p class="text">{{ response.text }}</p>
          </ion-card-content>
        </ion-card>
      } @empty {
        <p class="empty-hint">{{ 'FormWizard.NoRemarks' | translate }}</p>
      }
    </ion-content>
  `,
  styles: `
    .text {
      font-size: 1rem;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KolvaneFormResponsePage extends FormSubPageBase {}
