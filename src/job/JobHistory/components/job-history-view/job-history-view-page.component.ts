import { ChangeDetectionStrategy, Component, input, output, type Resource } from '@angular/core';
import { IonContent, IonHeader, IonSpinner } from '@ionic/angular';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NotFetchedPipe } from './not-fetched.pipe';

/** The frame of a screen that lives from the server: what stands inside it shows once the data are there. */
@Component({
  selector: 'jobhistoryview-page',
  imports: [IonContent, IonHeader, IonSpinner, NotFetchedPipe, ToolbarComponent],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="back.emit()" />
    </ion-header>
    <ion-content>
      @if (data().isLoading()) {
        <ion-spinner class="loading" aria-hidden="true" />
      } @else if (data().hasValue()) {
        <ng-content />
      } @else if (data().error(); as failure) {
        <p class="empty-hint">{{ failure | notFetched }}</p>
      }
    </ion-content>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewPageComponent {
  readonly title = input('');
  readonly data = input.required<Resource<unknown>>();

  readonly back = output<void>();
}
