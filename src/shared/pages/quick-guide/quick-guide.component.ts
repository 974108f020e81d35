import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonToolbar,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { SynchronizationType } from '@/shared/model/types';
import { PlatformService } from '@/shared/services/platform.service';
import { holdBackButton } from '@/tools/back-button';
import { leaveApp } from '@/tools/device/app-lifecycle';
import { NavigationService } from '@/tools/navigation.service';
import { tellOfTurnedPage } from '@/tools/stray-taps';
import { DatabaseSettingsPage } from '../database-settings/database-settings.page';
import { SynchronizationPage } from '../synchronization/synchronization.page';
import { UnitSelectionPage } from '../unit-selection/unit-selection.page';

enum Slide {
  Welcome,
  Server,
  Units,
}

/** Takes the user from an empty device to the first complete synchronization. */
@Component({
  selector: 'quick-guide-component',
  imports: [
    DatabaseSettingsPage,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonToolbar,
    TranslatePipe,
    UnitSelectionPage,
  ],
  templateUrl: './quick-guide.component.html',
  styleUrl: './quick-guide.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuickGuideComponent {
  /** Ends when the guide is on screen. */
  static async show(modals: ModalController, enableSkip = false): Promise<void> {
    await this.present(modals, {
      enableSkipButton: enableSkip,
      start: enableSkip ? Slide.Server : Slide.Welcome,
    });
  }

  /** Ends when the guide has closed: true when the user has chosen a unit and all of it has arrived. */
  static async chooseUnit(modals: ModalController): Promise<boolean> {
    const guide = await this.present(modals, { enableSkipButton: true, start: Slide.Units });
    return (await guide.onDidDismiss<boolean>()).data === true;
  }

  private static async present(modals: ModalController, componentProps: Record<string, unknown>) {
    const modal = await modals.create({
      component: QuickGuideComponent,
      componentProps,
      backdropDismiss: false,
    });
    await modal.present();
    return modal;
  }

  /** A user who has been through the guide may leave it. */
  readonly enableSkipButton = input(false);
  readonly start = input(Slide.Welcome);

  protected readonly Slide = Slide;
  protected readonly slide = linkedSignal(() => this.start());
  protected readonly busy = signal(false);

  private readonly settingsPage = viewChild.required(DatabaseSettingsPage);
  private readonly unitPage = viewChild.required(UnitSelectionPage);
  private readonly content = viewChild(IonContent);

  private readonly modals = inject(ModalController);
  private readonly connection = inject(ConnectionService);
  private readonly navigation = inject(NavigationService);
  private readonly platform = inject(PlatformService);

  protected readonly startPicture = this.chooseStartPicture();

  constructor() {
    holdBackButton(() => this.goBack());
    // On a small screen the slide before may have been read to its end.
    effect(() => {
      this.slide();
      tellOfTurnedPage();
      void this.content()?.scrollToTop?.();
    });
    afterNextRender(() => {
      if (this.start() === Slide.Units) void this.unitPage().loadUnits();
    });
  }

  /** A hasty second tap comes before the first slide is drawn, which has no way back. */
  protected prevSlide() {
    this.slide.update((slide) => Math.max(slide - 1, Slide.Welcome));
  }

  private goBack() {
    if (this.slide() > Slide.Server) this.prevSlide();
    else if (this.enableSkipButton()) void this.dismiss();
    else if (this.slide() === Slide.Server) this.prevSlide();
    else void leaveApp();
  }

  protected nextSlide() {
    if (this.slide() === Slide.Welcome) {
      this.slide.set(Slide.Server);
    } else {
      void this.oneAtATime(() => this.connect());
    }
  }

  protected syncAllData() {
    void this.oneAtATime(() => this.synchronize());
  }

  protected async dismiss() {
    await this.modals.dismiss();
  }

  private async connect() {
    if (!(await this.settingsPage().authenticate())) {
      return;
    }
    const onlyUnitChosen = await this.unitPage().loadUnits();
    if (onlyUnitChosen) {
      await this.synchronize();
    } else {
      this.slide.set(Slide.Units);
    }
  }

  private async synchronize() {
    await this.unitPage().saveSelectedUnits(true);
    if (!(await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize))) {
      return;
    }
    // Before going home: a placeholder page that opens there would else start the guide again.
    await this.connection.finishSetup();
    await this.modals.dismiss(true);
    await this.navigation.GoHome();
  }

  private async oneAtATime(step: () => Promise<void>) {
    if (this.busy()) {
      return;
    }
    this.busy.set(true);
    try {
      await step();
    } finally {
      this.busy.set(false);
    }
  }

  private chooseStartPicture() {
    if (this.platform.isIOS()) return './assets/images/Wizard_start_IOS.png';
    if (this.platform.isAndroid()) return './assets/images/Wizard_start_Android.png';
    return undefined;
  }
}
