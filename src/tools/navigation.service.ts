import { inject, Injectable } from '@angular/core';
import {
  ActivationEnd,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationStart,
  Router,
  type UrlTree,
} from '@angular/router';
import { NavController } from '@ionic/angular';
import { SideMenuPage } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { PlatformService } from '@/shared/services/platform.service';
import { SideMenuPageService } from '@/shared/services/side-menu-page.service';
import { paneAddress, pathOfPane, PLACEHOLDER_PATH } from './pane-address';
import { Queue } from './queue';

const START_PAGES: Readonly<Record<SideMenuPage, string>> = {
  [SideMenuPage.Jobs]: 'JobLists',
  [SideMenuPage.Forms]: 'FormCategoryList',
  [SideMenuPage.Counters]: 'Counters',
  [SideMenuPage.Measurements]: 'Measurements',
  [SideMenuPage.Stock]: 'Stock',
  [SideMenuPage.MoveComponent]: 'MoveComponentSearch',
};

/** The list that an area of the side menu starts with. */
export function startPageOf(area: SideMenuPage): string {
  return START_PAGES[area] ?? PLACEHOLDER_PATH;
}

/**
 * The way from one screen to the next. Screens name a route path; this service puts it into the
 * right pane: tablets and desktop browsers show a list and a detail side by side, phones one pane.
 */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  /** A screen pushes an object here and then navigates; the opened screen pops it. */
  readonly state = new Queue();

  /** The pages that have led back. */
  private readonly left = new WeakSet<object>();
  private readonly router = inject(Router);
  private readonly navController = inject(NavController);
  private readonly platform = inject(PlatformService);
  private readonly sideMenuPage = inject(SideMenuPageService);
  private readonly storage = inject(LocalStorageService);
  /** What was opened before it is none of the user's business. */
  private firstNavigation = 0;

  constructor() {
    this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationStart) || !event.restoredState) return;
      const isForeign = event.restoredState.navigationId < this.firstNavigation;
      // In its place: whoever goes on with Back leaves the app.
      if (isForeign) void this.navController.navigateRoot(this.home(), { replaceUrl: true });
    });
  }

  /** For another user: he begins with the jobs, and a browser's Back does not lead him to where others have been. */
  beginAnew(): void {
    this.settleIn(SideMenuPage.Jobs);
    const { id = 0 } = this.router.lastSuccessfulNavigation() ?? {};
    // Whoever is at home already goes on there.
    this.firstNavigation = this.router.url === this.home() ? id : id + 1;
  }

  /** The user works in this area now, and finds himself there at the next start of the app. */
  settleIn(area: SideMenuPage): void {
    this.sideMenuPage.setCurrentSideMenuPage(area);
    void this.storage.setLastLocationPath(startPageOf(area));
    void this.storage.setSideMenuPage(area);
  }

  /** Opens a list. The detail beside it closes, after its leave guard has agreed. */
  async NavigateSideMenu(page: string): Promise<void> {
    await this.NavigateRoot(paneAddress(PLACEHOLDER_PATH, page));
  }

  /** Opens a detail in place of the one on view; the list beside it stays as it is. */
  async NavigateMain(page: string): Promise<void> {
    if (this.platform.isPhone()) {
      return this.NavigateSideMenu(page);
    }
    await this.NavigateRoot(paneAddress(page, this.currentList()));
  }

  /** Opens a detail on top of the one on view, which shows again as it was after `GoBack`. */
  async NavigateForwardMain(page: string): Promise<void> {
    const address = this.platform.isPhone()
      ? paneAddress(PLACEHOLDER_PATH, page)
      : paneAddress(page, this.currentList());
    await this.navController.navigateForward(address);
  }

  /** Something is open beside the list. */
  hasDetail(): boolean {
    const detail = pathOfPane(this.router.parseUrl(this.router.url), 'main');
    return !this.platform.isPhone() && detail !== undefined && detail !== PLACEHOLDER_PATH;
  }

  /**
   * Puts the placeholder beside the list. A detail with unsaved input saves it as it closes, or asks:
   * false when the user stays with it.
   */
  async closeDetail(): Promise<boolean> {
    return (
      this.platform.isPhone() ||
      this.NavigateRoot(paneAddress(PLACEHOLDER_PATH, this.currentList()))
    );
  }

  /** Whether the detail on view, or the one that is just opening, stands at the path or below it. */
  isMainAt(path: string): boolean {
    const page = pathOfPane(this.currentAddress(), this.platform.isPhone() ? 'sidemenu' : 'main');
    return page === path || !!page?.startsWith(`${path}/`);
  }

  /** One step. A page stays on view for a moment after it has led back: a second tap there leads no further. */
  GoBack(page?: object): void {
    if (page && this.left.has(page)) return;
    if (page) this.left.add(page);
    this.navController.back();
  }

  /**
   * Shows the start page of the current area; the detail pane returns to its placeholder. False when the
   * user stays where he is.
   */
  GoHome(): Promise<boolean> {
    return this.NavigateRoot(this.home());
  }

  private home(): string {
    const list = startPageOf(this.sideMenuPage.getCurrentSideMenuPage());
    return paneAddress(PLACEHOLDER_PATH, list);
  }

  /**
   * Workaround (@ionic/angular 9.0): only the first pane that changes drops its former pages. Without this, the other
   * piles them up, alive and listening. False when a screen refuses to be left.
   */
  private async NavigateRoot(address: string): Promise<boolean> {
    let isRefused = false;
    const panes = this.router.events.subscribe((event) => {
      if (event instanceof ActivationEnd) {
        this.navController.setDirection('root');
      } else if (event instanceof NavigationCancel) {
        isRefused = event.code === NavigationCancellationCode.GuardRejected;
      }
    });
    try {
      await this.navController.navigateRoot(address);
    } finally {
      panes.unsubscribe();
    }
    return !isRefused;
  }

  private currentList(): string {
    return pathOfPane(this.currentAddress(), 'sidemenu') ?? startPageOf(SideMenuPage.Jobs);
  }

  /** A screen that is still opening counts: what is opened right behind it belongs beside it. */
  private currentAddress(): UrlTree {
    const opening = this.router.currentNavigation();
    return opening?.finalUrl ?? opening?.extractedUrl ?? this.router.parseUrl(this.router.url);
  }
}
