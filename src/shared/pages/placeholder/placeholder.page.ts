import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent, IonHeader, ModalController } from '@ionic/angular';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { QuickGuideComponent } from '../quick-guide/quick-guide.component';

/** What a pane shows while nothing is open in it. On a device that was never set up it opens the guide. */
@Component({
  selector: 'placeholder',
  imports: [IonContent, IonHeader, ToolbarComponent],
  template: `
    <ion-header><oxa-toolbar /></ion-header>
    <ion-content>
      <div class="logo">
        <img src="./assets/images/application_logo.svg" alt="" />
      </div>
    </ion-content>
  `,
  styles: `
    .logo {
      display: flex;
      align-items: center;
      justify-content: center;
      height: 100%;
    }

    img {
      width: 60%;
      max-height: 70vh;
      opacity: 0.25;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlaceholderPage {
  private readonly storage = inject(LocalStorageService);
  private readonly modals = inject(ModalController);

  constructor() {
    void this.openGuideBeforeFirstUse();
  }

  private async openGuideBeforeFirstUse() {
    if ((await this.storage.getOpenBefore()) !== true) {
      await QuickGuideComponent.show(this.modals);
    }
  }
}
