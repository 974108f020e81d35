import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';

/** The frame of a screen that shows one part of a job; the part stands inside it. */
@Component({
  selector: 'job-part',
  imports: [IonContent, IonHeader, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="back.emit()" />
    </ion-header>
    <ion-content>
      @if (isMissing()) {
        <p class="empty-hint">{{ 'Job.NotOnDevice' | translate }}</p>
      } @else {
        <ng-content />
      }
    </ion-content>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobPartComponent {
  readonly title = input('');
  /** A run can take the job away while the screen is open. */
  readonly isMissing = input(false);

  readonly back = output<void>();
}
