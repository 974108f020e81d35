import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { alertCircle, syncOutline } from 'ionicons/icons';
import { EventTopic } from '@/tools/event-topics';
import { listenTo } from '../services/events.service';
import { LocalStorageService } from '../services/local-storage.service';

/** The synchronize bar below a list. It calls for action while the server or the device has news. */
@Component({
  selector: 'oxa-left-panel-footer',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" [class.call-to-action]="showSyncBadge()" (click)="onSyncClicked()">
      <ion-icon
        [icon]="showSyncBadge() ? icons.callToAction : icons.synchronize"
        aria-hidden="true"
      />
      {{ 'Settings.Synchronize' | translate }}
    </button>
  `,
  styleUrl: './left-panel-footer.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LeftPanelFooterComponent {
  readonly syncClicked = output<void>();

  protected readonly showSyncBadge = signal(false);
  protected readonly icons = { callToAction: alertCircle, synchronize: syncOutline };

  private readonly storage = inject(LocalStorageService);

  constructor() {
    listenTo(EventTopic.PendingJobListChanges, () => this.updateBadge());
    void this.updateBadge();
  }

  protected onSyncClicked() {
    this.syncClicked.emit();
    this.showSyncBadge.set(false);
  }

  private async updateBadge() {
    this.showSyncBadge.set((await this.storage.getCallToSyncAction()) === true);
  }
}
