import { ErrorHandler, Injectable, inject } from '@angular/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { EventsService } from '@/shared/services/events.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { PlatformService } from '@/shared/services/platform.service';
import { ToastService } from '@/shared/services/toast.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { onPause, onResume } from '@/tools/device/app-lifecycle';
import { EventTopic } from '@/tools/event-topics';
import { isNullOrEmpty, isNullOrUndefined } from '@/tools/values';
import { JobApiService } from './job-api.service';

const POLL_INTERVAL_MS = 5 * 60 * 1000;

interface ChecksumRun {
  /** Tells the user that the job lists have changed. */
  notifyChange?: boolean;
  /** The device has just fetched the job lists: their checksum is the one to compare with. */
  updateChecksum?: boolean;
  /** Also asks for a synchronization when the device has something to send. */
  checkForOutgoingChanges?: boolean;
}

/** Watches for the moment when a synchronization is worth its while, and says so. */
@Injectable({ providedIn: 'root' })
export class JobListChecksumService {
  private readonly api = inject(JobApiService);
  private readonly authentication = inject(AuthenticationService);
  private readonly storage = inject(LocalStorageService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly platform = inject(PlatformService);
  private readonly toasts = inject(ToastService);
  private readonly events = inject(EventsService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly errorHandler = inject(ErrorHandler);

  private running?: Promise<void>;
  private timer?: ReturnType<typeof setInterval>;

  constructor() {
    this.events.subscribe(EventTopic.DatabaseInitialized, () => void this.lookAround());
    this.followAppLifecycle().catch((error: unknown) => this.errorHandler.handleError(error));
  }

  /** Never fails: a poll that gets no answer leaves everything as it was. */
  async run(options: ChecksumRun = {}): Promise<void> {
    // What a poll that began before the download says of the lists is out of date.
    if (options.updateChecksum) await this.running;
    else if (this.running) return;
    const run = this.poll(options);
    this.running = run;
    await run;
    if (this.running === run) this.running = undefined;
  }

  startTimer(): void {
    this.clearTimer();
    this.timer = setInterval(() => void this.run({ notifyChange: true }), POLL_INTERVAL_MS);
  }

  /** A run that the pause of the app froze must not keep later ones from starting. */
  clearTimer(): void {
    clearInterval(this.timer);
    this.running = undefined;
  }

  private async poll(options: ChecksumRun): Promise<void> {
    try {
      if (await this.canTimerRun()) await this.compare(options);
    } catch {
      // The next poll tries again.
    }
  }

  private async canTimerRun(): Promise<boolean> {
    const settings = await this.globalSettings.getDatabaseSettings();
    return !isNullOrEmpty(settings?.serverAddress) && this.platform.isOnline();
  }

  private async compare({ notifyChange, updateChecksum, checkForOutgoingChanges }: ChecksumRun) {
    const checksum = await this.getChecksumFromApi();
    const last = await this.storage.getLastJobListChecksum();
    let callToSync = false;
    if (!isNullOrUndefined(last) && last !== checksum) {
      callToSync = true;
      if (notifyChange) this.toasts.translateAndShow('JobList.Changed');
    } else if (checkForOutgoingChanges && (await this.changeLog.hasPendingChanges())) {
      callToSync = true;
      this.toasts.translateAndShow('AlertMessage.UnsynchronizedData');
    }
    if (updateChecksum) {
      void this.storage.setLastJobListChecksum(checksum);
      callToSync = false;
    }
    await this.storage.setCallToSyncAction(callToSync);
    this.events.publish(EventTopic.PendingJobListChanges);
  }

  private async getChecksumFromApi(): Promise<string> {
    const { unitNo } = await this.globalSettings.getSelectedUnit();
    if (isNullOrEmpty(unitNo)) throw new Error('Select a unit: job lists belong to one.');
    const settings = await this.globalSettings.getDatabaseSettings();
    await this.authentication.authenticate(settings!.login, settings!.password, unitNo);
    return this.api.postAppRequestChecksum(unitNo);
  }

  private async followAppLifecycle(): Promise<void> {
    await this.platform.ready();
    await onPause(() => this.clearTimer());
    await onResume(() => {
      this.clearTimer();
      void this.lookAround();
      this.startTimer();
    });
  }

  private lookAround(): Promise<void> {
    return this.run({ notifyChange: true, checkForOutgoingChanges: true });
  }
}
