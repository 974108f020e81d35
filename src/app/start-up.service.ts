import { ErrorHandler, Injectable, inject, signal } from '@angular/core';
import { MenuController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { toErrorText } from '@/errors/error-text';
import { isUnanswered } from '@/errors/http-error';
import { OpenElsewhereError } from '@/errors/open-elsewhere-error';
import { FilterService } from '@/forms/services/filter.service';
import { JobListChecksumService } from '@/job/Job/services/job-list-checksum.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { EnvironmentService } from '@/shared/services/environment.service';
import { EventsService } from '@/shared/services/events.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { PlatformService } from '@/shared/services/platform.service';
import { SideMenuPageService } from '@/shared/services/side-menu-page.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserService } from '@/shared/user/services/user.service';
import { DatabaseInitializerService } from '@/tools/database/database-initializer.service';
import { onResume, takeOverBackKey } from '@/tools/device/app-lifecycle';
import { onKeyboardClosing, showKeyboardAccessoryBar } from '@/tools/device/keyboard';
import { lockToPortrait } from '@/tools/device/screen-orientation';
import { hideSplashScreen } from '@/tools/device/splash-screen';
import { lightenStatusBar } from '@/tools/device/status-bar';
import { takeOverTextZoom } from '@/tools/device/text-zoom';
import { EventTopic } from '@/tools/event-topics';
import { chooseLanguage, DEFAULT_LANGUAGE, LANGUAGES, registerLocales } from '@/tools/locale';
import { NavigationService } from '@/tools/navigation.service';
import { RestoredPictureService } from './restored-picture.service';

interface StartFailure {
  title: string;
  help: string;
  detail?: string;
}

/** Brings the app from the platform's ready signal to its first usable screen. */
@Injectable({ providedIn: 'root' })
export class StartUpService {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly translate = inject(TranslateService);
  private readonly events = inject(EventsService);
  private readonly platform = inject(PlatformService);
  private readonly storage = inject(LocalStorageService);
  private readonly menu = inject(MenuController);
  private readonly databaseInitializer = inject(DatabaseInitializerService);
  private readonly environment = inject(EnvironmentService);
  private readonly api = inject(PelmoraApiService);
  private readonly navigation = inject(NavigationService);
  private readonly sideMenuPage = inject(SideMenuPageService);
  private readonly filter = inject(FilterService);
  private readonly authentication = inject(AuthenticationService);
  private readonly users = inject(UserService);
  private readonly restoredPictures = inject(RestoredPictureService);

  /** The root screen draws nothing before this. */
  readonly appIsReady = signal(false);
  /** What the user reads when the database cannot be opened. */
  readonly failure = signal<StartFailure | undefined>(undefined);

  /** The system may load the page anew in the middle of the user's work: its address still names the place. */
  private readonly hasPlace = location.pathname.includes('(');

  constructor() {
    // It listens for the opened database, so it must exist by then.
    inject(JobListChecksumService);
  }

  /** The texts arrive while start-up goes on; nothing waits for them. */
  setupLanuage(): void {
    const language = chooseLanguage(navigator.language);
    // The first is the one with which the others are compared.
    this.translate.addLangs([DEFAULT_LANGUAGE, ...LANGUAGES]);
    this.translate.use(language);
    document.documentElement.lang = language;
    document.body.classList.add(language);
  }

  async initializeApp(): Promise<void> {
    try {
      await this.platform.ready();
      await this.databaseInitializer.initializeORM();
    } catch (error) {
      this.errorHandler.handleError(error);
      this.failure.set(describeFailure(error));
      await this.comfort(hideSplashScreen);
      return;
    }
    await this.storage.initialize();
    await this.comfort(() => this.readConnection());
    this.events.publish(EventTopic.DatabaseInitialized);
    await this.comfort(() => this.requestFullSynchronizationAfterUpgrade());
    await this.adaptToDevice();
    await this.environment.initialize();
    await this.setCustomHttpHeader();

    registerLocales();
    // Later it would take a quick user back from where he has gone.
    await this.restoreLastPlace();
    this.appIsReady.set(true);
    await this.comfort(() => this.setupTextZoomHandling());
    await this.comfort(hideSplashScreen);
    await this.comfort(() => this.restoredPictures.watch());
    await this.comfort(() => this.menu.swipeGesture(false, 'start'));
    await this.comfort(() => this.logInToAllUnits());
  }

  /** Describes this client to the server; a missing fact never keeps the others back. */
  async setCustomHttpHeader(): Promise<void> {
    const { appName, appVersion, platform, osVersion, model, manufacturer } = this.environment;
    const clientID = await this.storage.getDeviceId().catch(() => undefined);
    PelmoraApiService.customHeader = {
      clientName: appName,
      clientVersion: appVersion,
      clientID,
      platform,
      osVersion,
      model,
      manufacturer,
    };
  }

  private async readConnection(): Promise<void> {
    const { serverAddress } = await this.api.reloadDatabaseSettings();
    if (!serverAddress) return this.storage.startOnNewDevice();
    // The settings of an earlier release may be lost: whoever is logged in has been through the guide.
    const isLost = (await this.storage.getOpenBefore()) === undefined;
    if (isLost && (await this.users.getLoggedInUser())) await this.storage.setOpenBefore();
  }

  private async requestFullSynchronizationAfterUpgrade(): Promise<void> {
    if (!LocalStorageService.setFullSyncAfterUpgrade) return;
    await this.storage.setFullSyncNextTime(true);
    LocalStorageService.setFullSyncAfterUpgrade = false;
  }

  private async adaptToDevice(): Promise<void> {
    await this.comfort(lightenStatusBar);
    await this.comfort(takeOverBackKey);
    if (this.platform.isAndroid() && this.platform.isPhone()) {
      await this.comfort(lockToPortrait);
    }
    await this.comfort(showKeyboardAccessoryBar);
    await this.comfort(() =>
      onKeyboardClosing(() => this.events.publish(EventTopic.KeyboardClosing)),
    );
  }

  private async setupTextZoomHandling(): Promise<void> {
    const applyTextZoom = async () => {
      const size = this.platform.isDesktop() ? 100 : await takeOverTextZoom();
      document.documentElement.style.setProperty('--base-font-size', `${size}%`);
    };
    await onResume(() => void this.comfort(applyTextZoom));
    await applyTextZoom();
  }

  private async restoreLastPlace(): Promise<void> {
    await this.comfort(async () => {
      const filter = await this.storage.getLastFilter();
      if (filter !== undefined) this.filter.setCurrentFilter(filter);
    });
    await this.comfort(async () => {
      const area = await this.storage.getSideMenuPage();
      if (area !== undefined) this.sideMenuPage.setCurrentSideMenuPage(area);
    });
    await this.comfort(async () => {
      const path = await this.storage.getLastLocationPath();
      if (!this.hasPlace) return path && this.navigation.NavigateSideMenu(path);
      // The address may be that of somebody who has logged off: the guide opens at home.
      if (!(await this.storage.getOpenBefore())) await this.navigation.GoHome();
    });
  }

  /** Spares the first requests the log-in. A server out of reach is no fault: every run logs in anew. */
  private async logInToAllUnits(): Promise<void> {
    if (!this.platform.isOnline()) return;
    try {
      await this.authentication.authenticateAllUnits();
    } catch (error) {
      if (!isUnanswered(error)) throw error;
    }
  }

  /** Runs what only makes the start pleasant: its failure is reported, and the start goes on. */
  private async comfort(step: () => Promise<unknown> | void): Promise<void> {
    try {
      await step();
    } catch (error) {
      this.errorHandler.handleError(error);
    }
  }
}

function describeFailure(error: unknown): StartFailure {
  if (error instanceof OpenElsewhereError) {
    return { title: 'General.OpenElsewhere', help: 'General.OpenElsewhereHelp' };
  }
  return {
    title: 'General.DatabaseCannotOpen',
    help: 'General.DatabaseCannotOpenHelp',
    detail: toErrorText(error),
  };
}
