import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonApp, IonMenu, IonRouterOutlet, IonSplitPane } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { SideMenuComponent } from '@/shared/components/side-menu/side-menu.component';
import { EventsService } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { StorageFailureService } from '@/shared/services/storage-failure.service';
import { answerLastBackButton } from '@/tools/back-button';
import { leaveApp } from '@/tools/device/app-lifecycle';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { StartUpService } from './start-up.service';

/** The root screen: the side menu, and the list pane with the detail pane beside it. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonMenu, IonRouterOutlet, IonSplitPane, SideMenuComponent, TranslatePipe],
  templateUrl: './app.component.html',
  styles: `
    .start-failure {
      position: absolute;
      inset: var(--ion-safe-area-top, 0) 0 var(--ion-safe-area-bottom, 0);
      overflow: auto;
      padding: 2rem var(--gap);
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyApp {
  private readonly events = inject(EventsService);
  private readonly navigation = inject(NavigationService);
  protected readonly startUp = inject(StartUpService);
  protected readonly isPhone = inject(PlatformService).isPhone();

  constructor() {
    this.startUp.setupLanuage();
    void this.startUp.initializeApp();
    inject(StorageFailureService).watch();
    answerLastBackButton(() =>
      this.navigation.hasDetail() ? this.navigation.closeDetail() : leaveApp(),
    );
  }

  protected menuOpened() {
    this.events.publish(EventTopic.MenuOpened);
  }

  protected menuWillClose() {
    this.events.publish(EventTopic.MenuWillClose);
  }
}
