import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import {
  IonContent,
  IonHeader,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { SynchronizationType } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { NavigationService } from '@/tools/navigation.service';
import { QuickGuideComponent } from '../quick-guide/quick-guide.component';
import { SynchronizationPage } from '../synchronization/synchronization.page';

@Component({
  selector: 'page-settings',
  imports: [
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'Settings.Settings' | translate"
        [showBackButton]="true"
        (back)="goBack()"
      />
    </ion-header>
    <ion-content>
      <ion-list>
        @for (entry of entries; track entry.text) {
          <ion-item class="action" button detail (click)="entry.open()">
            <ion-icon slot="start" [src]="entry.icon" aria-hidden="true" />
            <ion-label>{{ entry.text | translate }}</ion-label>
          </ion-item>
        }
      </ion-list>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsPage {
  private readonly modals = inject(ModalController);
  private readonly storage = inject(LocalStorageService);
  private readonly navigation = inject(NavigationService);

  protected readonly entries = [
    {
      text: 'QuickGuide.QuickGuide',
      icon: './assets/images/Settings.svg',
      open: () => this.showGuide(),
    },
    {
      text: 'Settings.SynchronizeAll',
      icon: './assets/images/synchronize.svg',
      open: () => this.synchronizeEverything(),
    },
    {
      text: 'Settings.TestConnection',
      icon: './assets/images/wifi.svg',
      open: () => this.setupConnection(),
    },
    { text: 'Settings.About', icon: './assets/images/help.svg', open: () => this.showAbout() },
  ];

  protected goBack() {
    void this.navigation.GoHome();
  }

  private showGuide() {
    return QuickGuideComponent.show(this.modals, true);
  }

  private async synchronizeEverything() {
    await this.storage.setFullSyncNextTime(true);
    if (await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize)) {
      await this.navigation.GoHome();
    }
  }

  private setupConnection() {
    return this.navigation.NavigateMain('DatabaseSettingsPage');
  }

  private showAbout() {
    return this.navigation.NavigateMain('AboutPage');
  }
}
