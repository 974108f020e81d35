import { type ErrorHandler, Injectable, Injector, inject, isDevMode } from '@angular/core';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { ErrorSeverity } from '@/shared/model/types';
import { EnvironmentService } from '@/shared/services/environment.service';
import { EventsService } from '@/shared/services/events.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { EventTopic } from '@/tools/event-topics';
import { releaseSettings } from '@/tools/release-settings';
import { BaseError } from './base-error';
import { isUnanswered } from './http-error';
import { sendCrashReport, type CrashReportContext } from './crash-report-client';

/** Every error that nobody handles ends here. */
@Injectable({ providedIn: 'root' })
export class CrashReportErrorHandler implements ErrorHandler {
  /** Errors can come before the services exist, and from their making: each is asked for when needed. */
  private readonly injector = inject(Injector);

  handleError(error: unknown): void {
    if (isDevMode() || !releaseSettings.crashReportEndpoint) console.error(error);
    else if (!shouldSkipError(error)) void this.report(error);
  }

  private async report(error: unknown): Promise<void> {
    try {
      const eventId = await sendCrashReport(error, await this.describe());
      if (!(error instanceof Object)) return;
      Object.assign(error, { eventId });
      this.injector.get(EventsService).publish(EventTopic.ErrorEventIdAvailable, error);
    } catch (failure) {
      console.error('An error could not be reported.', error, failure);
    }
  }

  private async describe(): Promise<CrashReportContext> {
    const { appVersion, platformVersion, kolvaneVersion } = this.injector.get(EnvironmentService);
    const [deviceId, connection] = await Promise.all([
      unlessItFails(() => this.injector.get(LocalStorageService).getDeviceId()),
      unlessItFails(() => this.injector.get(DatabaseSettingsService).getFirstDbSetting()),
    ]);
    return {
      environment: 'production',
      release: appVersion,
      tags: {
        platformVersion,
        deviceId: deviceId ?? 'null',
        kolvaneUrl: connection?.serverAddress,
        kolvaneVersion,
      },
    };
  }
}

/** A report that lacks a detail is better than none. */
async function unlessItFails<T>(read: () => Promise<T>): Promise<T | undefined> {
  try {
    return await read();
  } catch {
    return undefined;
  }
}

/** The app's own warnings and notes are meant for the user, not for its makers, and a lost connection is no fault. */
function shouldSkipError(error: unknown): boolean {
  return (
    isUnanswered(error) || (error instanceof BaseError && error.severity !== ErrorSeverity.Error)
  );
}
