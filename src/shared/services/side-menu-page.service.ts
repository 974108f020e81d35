import { inject, Injectable, signal } from '@angular/core';
import { EventTopic } from '@/tools/event-topics';
import { SideMenuPage } from '../model/types';
import { EventsService } from './events.service';

/** Knows which area of the side menu the user works in: it decides where "home" is. */
@Injectable({ providedIn: 'root' })
export class SideMenuPageService {
  private readonly events = inject(EventsService);
  private readonly currentSideMenu = signal<SideMenuPage | undefined>(undefined);

  getCurrentSideMenuPage(): SideMenuPage {
    return this.currentSideMenu() ?? SideMenuPage.Jobs;
  }

  setCurrentSideMenuPage(pSideMenu: SideMenuPage): void {
    if (pSideMenu !== this.currentSideMenu()) {
      this.currentSideMenu.set(pSideMenu);
      this.events.publish(EventTopic.SideMenuChanged);
    }
  }
}
