/*
 * Runs a synchronization in a modal dialog and hands its outcome back to the caller. `show` opens
 * the dialog, and `ngOnInit` starts `executeSync`, which follows two phases in turn: the base
 * phase, then the work of the given type. Each step result goes through `addResult` into the
 * `results` signal, from which the percentage, the description and the list are derived. The
 * outcome is kept in `end` and leaves as the dismiss data of the modal. `finish` has to run before
 * `dismiss`, which does nothing until `finished` is true.
 */
import { DecimalPipe } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  ErrorHandler,
  inject,
  input,
  type OnInit,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  AlertController,
  IonButton,
  IonButtons,
  IonFooter,
  IonHeader,
  IonIcon,
  IonSpinner,
  IonToolbar,
  type ModalController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { checkmarkCircle, chevronDown, chevronUp, warning } from 'ionicons/icons';
import { lastValueFrom, tap } from 'rxjs';
import { NoUnitError } from '@/errors/no-unit-error';
import { ServerSilence } from '@/shared/api/server-silence';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { OxaProgressBarComponent } from '@/shared/components/oxa-progress-bar.component';
import { SynchronizationType } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { DamageReport } from '@/shared/services/damage-report';
import { EventsService } from '@/shared/services/events.service';
import { OpenWorkService } from '@/shared/services/open-work.service';
import { ProgressService, type ProgressUpdate } from '@/shared/services/progress.service';
import {
  extractErrorButtons,
  extractErrorMessage,
  SynchronizationResult,
} from '@/shared/services/synchronization/synchronization-result';
import type { SynchronizationParameters } from '@/shared/services/synchronization/synchronization-base';
import {
  type RunPhase,
  SynchronizationService,
} from '@/shared/services/synchronization/synchronization.service';
import { holdBackButton } from '@/tools/back-button';
import { allowSleep, keepAwake } from '@/tools/device/keep-awake';
import { EventTopic } from '@/tools/event-topics';
import { totalPercentageDone } from './total-percentage';

/**
 * `finish` writes 'success' or 'failure'; only `showFailure` turns the latter into 'without unit',
 * which makes `show` go on to the choice of a unit.
 */
type RunEnd = 'success' | 'failure' | 'without unit';

/** The one door through which every synchronization run starts: it runs, shows its steps and tells the outcome. */
@Component({
  selector: 'synchronization-page',
  imports: [
    IonButton,
    IonButtons,
    IonFooter,
    IonHeader,
    IonIcon,
    IonSpinner,
    IonToolbar,
    DecimalPipe,
    OxaProgressBarComponent,
    TranslatePipe,
  ],
  templateUrl: './synchronization.page.html',
  styleUrl: './synchronization.page.scss',
  // The dialog's own window and its alert stand outside the component.
  encapsulation: ViewEncapsulation.None,
  host: {
    class: 'ion-page',
    '[class.expanded-details]': 'showDetails()',
    '[class.covered]': 'isCovered()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SynchronizationPage implements OnInit {
  /**
   * The run whose dialog is open, or undefined. It is static, so callers from different screens
   * share it: a second caller's type and parameters are ignored, and it gets the end of the first
   * run.
   */
  private static open?: Promise<RunEnd>;

  /**
   * Answers, once the dialog has closed, whether the run ended without failure. One that knows no unit to work on
   * leads to the choice, and to the run that follows it.
   */
  static async show(
    modals: ModalController,
    type: SynchronizationType,
    syncParameters: SynchronizationParameters | null = null,
    autoClose = true,
  ): Promise<boolean> {
    // A second tap on the button must not start a second run beside the first.
    const end = await (this.open ??= this.present(modals, {
      type,
      syncParameters,
      autoClose,
    }).finally(() => (this.open = undefined)));
    // The first dialog has closed by now, so the choice does not open on top of it.
    if (end !== 'without unit') return end === 'success';
    const { QuickGuideComponent } = await import('../quick-guide/quick-guide.component');
    return QuickGuideComponent.chooseUnit(modals);
  }

  private static async present(
    modals: ModalController,
    componentProps: Record<string, unknown>,
  ): Promise<RunEnd> {
    // With `backdropDismiss` off, a tap beside the dialog cannot end it in the middle of a run.
    const modal = await modals.create({
      component: SynchronizationPage,
      componentProps,
      cssClass: 'synchronization',
      backdropDismiss: false,
    });
    await modal.present();
    // A modal closed without data counts as a failure, so the caller never takes an unknown end
    // for a success.
    return (await modal.onDidDismiss<RunEnd>()).data ?? 'failure';
  }

  /**
   * The names of these three inputs must match the keys that `show` passes as `componentProps`.
   */
  readonly type = input(SynchronizationType.None);
  readonly syncParameters = input<SynchronizationParameters | null>(null);
  readonly autoClose = input(true);

  /** What the user reads of the run as a whole. */
  protected readonly texts = computed(() =>
    this.type() === SynchronizationType.TestConnection
      ? {
          title: 'Settings.TestConnection',
          finished: 'Synchronization.ConnectionWorks',
          failed: 'Settings.TestConnection',
        }
      : {
          title: 'Synchronization.Synchronizing',
          finished: 'Synchronization.Finished',
          failed: 'Synchronization.Failed',
        },
  );
  /**
   * Opens the way for `dismiss` and is set only in `finish`, on success and failure alike.
   */
  protected readonly finished = signal(false);
  protected readonly hasError = signal(false);
  /** An alert says it all. */
  protected readonly isCovered = signal(false);
  protected readonly showDetails = signal(false);
  /**
   * One entry per step title, in order of first appearance. The array is replaced, never changed
   * in place, so that the signal notifies its readers.
   */
  protected readonly results = signal<readonly SynchronizationResult[]>([]);
  protected readonly progress = signal<ProgressUpdate | undefined>(undefined);
  /**
   * Stays 0 during the base phase, which keeps the percentage at 0 until the second phase is
   * built.
   */
  private readonly totalSyncSteps = signal(0);
  /**
   * Starts as a failure, so only a run that reaches `finish` without an error can report success.
   */
  private end: RunEnd = 'failure';

  /**
   * Success is set to 100 outright because steps that share a title leave fewer lines than steps.
   * With 20 steps on 19 finished lines and no progress, the calculation would stop at 18 × 5 = 90.
   */
  protected readonly currentTotalPercentage = computed(() =>
    this.finished() && !this.hasError()
      ? 100
      : totalPercentageDone({
          lines: this.results().length,
          finishedLines: this.results().filter((result) => result.isFinished).length,
          totalSteps: this.totalSyncSteps(),
          step: this.progress(),
        }),
  );
  /**
   * `||` rather than `??`: an empty message also gives way to the title of the running step.
   */
  protected readonly currentWorkDescription = computed(
    () => this.progress()?.message || this.results().find((result) => result.isRunning)?.title,
  );
  protected readonly offersToStop = computed(() => !this.finished() && this.silence.isLong());
  protected readonly icons = { success: checkmarkCircle, failure: warning, chevronDown, chevronUp };

  private readonly synchronization = inject(SynchronizationService);
  private readonly silence = inject(ServerSilence);
  private readonly openWork = inject(OpenWorkService);
  private readonly refusals = inject(RefusalReport);
  private readonly damage = inject(DamageReport);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly alerts = inject(AlertController);
  private readonly messages = inject(AlertService);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);
  /**
   * A promise runs its executor at once, so `appear` is already set when `ionViewDidEnter` calls
   * it.
   */
  private appear!: () => void;
  private readonly appeared = new Promise<void>((resolve) => (this.appear = resolve));
  private readonly stepList = viewChild<ElementRef<HTMLElement>>('stepList');

  constructor() {
    // The handler goes through `dismiss`, so it has no effect while the run is still going.
    holdBackButton(() => this.dismiss());
    // `takeUntilDestroyed` without an argument needs an injection context, so the subscription has
    // to be made in the constructor.
    inject(ProgressService)
      .progress.pipe(takeUntilDestroyed())
      .subscribe((progress) => this.progress.set(progress));
    afterRenderEffect(() => {
      // Read only to register the dependency: without it, a new line would not run the effect
      // again and the list would not scroll to its end.
      this.results();
      const list = this.stepList()?.nativeElement;
      list?.scrollTo({ top: list.scrollHeight });
    });
  }

  /**
   * The inputs have their values here, which they do not yet have in the constructor.
   */
  ngOnInit() {
    void this.executeSync();
  }

  /**
   * Releases a `dismiss` that a short run has already called and that waits for `appeared`.
   */
  ionViewDidEnter() {
    this.appear();
  }

  protected toggleDetails() {
    this.showDetails.update((shown) => !shown);
  }

  /** The run ends with the request that it waits for, as if the connection had broken. */
  protected stop() {
    this.silence.giveUp();
  }

  protected async dismiss() {
    if (!this.finished()) return;
    // A short run can end before its dialog is there; what lies on top then is another one.
    await this.appeared;
    // `end` is read after the wait, so it is the latest outcome that goes out.
    await this.element.closest('ion-modal')?.dismiss(this.end);
  }

  /**
   * Open work is stored before the first request and reloaded in `finish`. The `try` also covers
   * the steps after the run: if one of them throws, `finish` runs again with that failure and
   * turns `end` from success to failure.
   */
  private async executeSync() {
    void keepAwake();
    try {
      await this.openWork.store();
      const parameters = this.syncParameters() ?? undefined;
      const connection = await this.synchronization.baseSync();
      await this.follow(connection);
      const work = await this.synchronization.synchronize(this.type(), parameters);
      // Known only now, as the second phase is built after the first has ended. With 5 base tasks
      // and 15 others the total is 20, and each step is worth 5 percent.
      this.totalSyncSteps.set(connection.numTasks + work.numTasks);
      await this.follow(work);
      await this.finish();
      await this.showLeftOut();
      // Without `autoClose` a successful run stays open until the user closes it. A failed one
      // closes after its alert in either case.
      if (this.autoClose()) await this.dismiss();
    } catch (failure) {
      await this.finish(failure);
      await this.showLeftOut();
      await this.showFailure(failure);
    }
  }

  /**
   * Subscribing starts the phase. The default value lets a phase without steps resolve, where
   * `lastValueFrom` would otherwise reject with an `EmptyError`. An error in the stream rejects
   * and ends up in the `catch` of `executeSync`.
   */
  private follow({ syncTask }: RunPhase) {
    const followed = syncTask.pipe(tap((result) => this.addResult(result)));
    return lastValueFrom(followed, { defaultValue: undefined });
  }

  /** Steps that share a title share a line. */
  private addResult(result: SynchronizationResult) {
    const line = this.results().findIndex(({ title }) => title === result.title);
    if (line < 0) {
      // The old progress belongs to the line before. If it stayed at 50, the fourth of 20 steps
      // would begin at 17.5 percent instead of 15.
      this.progress.set(undefined);
      this.results.update((results) => [...results, result]);
    } else {
      // `with` copies the array and keeps the line in its place, so a later state of a step
      // replaces the earlier one.
      this.results.update((results) => results.with(line, result));
    }
  }

  private async finish(failure?: unknown) {
    void allowSleep();
    this.silence.startAnew();
    // Whatever happens to a screen beneath, the user must be able to close this one.
    await this.openWork.reload().catch((error: unknown) => this.errorHandler.handleError(error));
    this.hasError.set(failure !== undefined);
    this.end = failure === undefined ? 'success' : 'failure';
    // Comes after the reload, so the user cannot get back to the screens beneath while they are
    // still being reloaded.
    this.finished.set(true);
    this.events.publish(EventTopic.RefreshSideMenu);
    this.events.publish(EventTopic.RefreshLeftPanel);
  }

  /** What was refused or damaged holds up nothing else, so only this tells of it. */
  private async showLeftOut() {
    // Each call waits until its alert is closed, so up to three alerts come one after the other.
    await this.tell(
      'Synchronization.NotAllSent',
      this.refusals.takeText(),
      'Synchronization.WaitsUnderChanges',
    );
    await this.tell('Synchronization.NotAllSent', this.refusals.takeLeftBehindText());
    await this.tell(
      'Synchronization.NotAllRead',
      this.damage.takeText(),
      'Synchronization.DamagedInKolvane',
    );
  }

  private async tell(headerKey: string, records: string, messageKey?: string) {
    // An empty text means that nothing was left out, and no alert appears.
    if (!records) return;
    this.isCovered.set(true);
    const alert = await this.alerts.create({
      header: this.translate.instant(headerKey),
      subHeader: records,
      message: messageKey && this.translate.instant(messageKey),
      cssClass: 'error-alert',
      buttons: [this.translate.instant('General.Ok')],
    });
    await alert.present();
    await alert.onDidDismiss();
    this.isCovered.set(false);
  }

  /**
   * Shows the alert, reports the error and closes the dialog. `isCovered` stays true, since the
   * dialog closes right after the alert.
   */
  private async showFailure(failure: unknown) {
    this.isCovered.set(true);
    // A failed step can arrive as a result that wraps its error. The type check and the comparison
    // in `showEventId` need the inner error itself.
    const error = failure instanceof SynchronizationResult ? failure.error : failure;
    // Has to come after `finish`, which would overwrite it with 'failure', and before `dismiss`,
    // which hands it out.
    if (error instanceof NoUnitError) this.end = 'without unit';
    const alert = await this.alerts.create({
      header: this.translate.instant(this.texts().failed),
      subHeader:
        error instanceof Error
          ? this.messages.describeFailure(error)
          : extractErrorMessage(failure),
      cssClass: 'error-alert',
      buttons: [this.translate.instant('General.Ok'), ...extractErrorButtons(error)],
    });
    // Compared by identity, so the id of another error reported meanwhile does not end up in this
    // alert.
    const showEventId = (reported: unknown) => {
      if (reported === error) alert.message = (reported as { eventId?: string }).eventId;
    };
    // Subscribed before `handleError`, so an id published during that call is not missed.
    this.events.subscribe(EventTopic.ErrorEventIdAvailable, showEventId);
    await alert.present();
    this.errorHandler.handleError(error);
    await alert.onDidDismiss();
    this.events.unsubscribe(EventTopic.ErrorEventIdAvailable, showEventId);
    await this.dismiss();
  }
}
