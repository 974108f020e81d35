import { ErrorHandler, Injectable, inject } from '@angular/core';
import { catchError, concat, defer, ignoreElements, lastValueFrom, type Observable } from 'rxjs';
import { HttpCustomError } from '@/errors/http-custom-error';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { KeptAnswer } from '@/shared/api/kept-answer';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { RECORDS_ANEW_SINCE } from '@/shared/changeLog/model/change-request-object.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { SynchronizationType } from '@/shared/model/types';
import { EnvironmentService } from '@/shared/services/environment.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { TokenService } from '@/shared/user/services/token.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { ConnectionSynchronizationService } from './connection-synchronization.service';
import { CounterSynchronizationFactoryService } from './counter-synchronization-factory.service';
import { FormSynchronizationFactoryService } from './forms/form-synchronization-factory.service';
import { GeneralSynchronizationFactoryService } from './general-synchronization-factory.service';
import { JobSynchronizationFactoryService } from './job/job-synchronization-factory.service';
import { MeasurementSynchronizationFactoryService } from './measurement-synchronization-factory.service';
import { RequestSlots } from './request-slots';
import { StockSynchronizationService } from './stock-synchronization.service';
import {
  type AreaSynchronizationFactory,
  type SynchronizationParameters,
  SynchronizationBase,
  type SynchronizationStep,
} from './synchronization-base';
import { extractErrorMessage, SynchronizationResult } from './synchronization-result';
import { UnitSynchronizationService } from './unit-synchronization.service';

export interface RunPhase {
  /** Runs the steps one after another and ends with the first failure. It can be followed once. */
  syncTask: Observable<SynchronizationResult>;
  numTasks: number;
}

/**
 * Builds the two phases of a run: first the connection, then the work. What the first phase finds out
 * about the server and the user decides on the steps of the second.
 */
@Injectable({ providedIn: 'root' })
export class SynchronizationService extends SynchronizationBase {
  private readonly forms: AreaSynchronizationFactory = inject(FormSynchronizationFactoryService);
  private readonly jobs = inject(JobSynchronizationFactoryService);
  private readonly measurements: AreaSynchronizationFactory = inject(
    MeasurementSynchronizationFactoryService,
  );
  private readonly counters: AreaSynchronizationFactory = inject(
    CounterSynchronizationFactoryService,
  );
  private readonly stock = inject(StockSynchronizationService);
  private readonly general = inject(GeneralSynchronizationFactoryService);

  private readonly connection = inject(ConnectionSynchronizationService);
  private readonly unit = inject(UnitSynchronizationService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly changes = inject(ChangesService);
  private readonly units = inject(UnitService);
  private readonly authentication = inject(AuthenticationService);
  private readonly environment = inject(EnvironmentService);
  private readonly storage = inject(LocalStorageService);
  private readonly tokens = inject(TokenService);
  private readonly logIns = inject(ConnectionService);
  private readonly userRights = inject(UserRightService);
  private readonly keptAnswer = inject(KeptAnswer);
  private readonly errorHandler = inject(ErrorHandler);

  /** The connection phase, the same for every type of run. */
  async baseSync(): Promise<RunPhase> {
    // The server may send a part before the record to which it belongs.
    await this.environment.setForeignKeyCheckEnabled(false);
    const steps = await this.build(() => this.getBaseSyncTasks());
    const syncTask = runSteps(steps).pipe(
      afterFailure(async (failure) => {
        await this.environment.setForeignKeyCheckEnabled(true);
        // What somebody else was told changes nothing for whoever is at work here.
        if ((await this.logIns.takeBack()) || !isDenial(failure)) return;
        await this.userRights.setUserRights(null);
        this.tokens.session.refusal = extractErrorMessage(failure);
      }),
    );
    return { syncTask, numTasks: steps.length };
  }

  async synchronize(
    type: SynchronizationType,
    parameters?: SynchronizationParameters,
  ): Promise<RunPhase> {
    const isWhole = type === SynchronizationType.Synchronize;
    const due = isWhole ? await this.changeLog.getPendingChanges() : [];
    const { guid } = await this.units.getSelectedUnit();
    const fetchesEverything =
      isWhole && (await this.storage.beginFullSync(...this.listParts(guid)));
    this.requestBuilder.fullSynchronization = fetchesEverything;
    const steps = await this.build(async () => {
      if (fetchesEverything) await this.reserveRoom();
      return this.getTasksFromType(type, parameters);
    });
    const finish = (completed: boolean) => this.finishRun(completed ? due : []);
    const syncTask = concat(
      runSteps(steps, fetchesEverything).pipe(afterFailure(() => finish(false))),
      defer(() => finish(true)).pipe(ignoreElements()),
    );
    return { syncTask, numTasks: steps.length };
  }

  async getBaseSyncTasks(): Promise<SynchronizationStep[]> {
    await this.authentication.SetPelmoraApiAfterUrl();
    const license = await this.settings.getLicense();
    const steps = [
      this.connection.authenticate(),
      this.connection.validateInstallation(),
      this.connection.getUserInformation(),
    ];
    await this.general.getInstance(license).addBaseTasks(steps);
    return steps;
  }

  async getTasksFromType(
    type: SynchronizationType,
    parameters?: SynchronizationParameters,
  ): Promise<SynchronizationStep[]> {
    const license = await this.settings.getLicense();
    const steps: SynchronizationStep[] = [];
    switch (type) {
      case SynchronizationType.RetrieveUnits:
        steps.push(this.connection.retrieveUnits());
        break;
      case SynchronizationType.Synchronize:
        steps.push(this.connection.retrieveUnits(), this.connection.validateUnitsSelected());
        steps.push(this.connection.authenticateAllUnits());
        await this.addSubmitFlow(steps, license, parameters);
        await this.addRetrieveFlow(steps, license);
        steps.push(await this.postSynchronizationOperation());
        await this.addDelayedSubmits(steps, license, parameters, true);
        break;
      case SynchronizationType.Submit:
        steps.push(this.connection.authenticateAllUnits());
        await this.addSubmitFlow(steps, license, parameters);
        await this.addDelayedSubmits(steps, license, parameters);
        break;
      case SynchronizationType.PrintForm:
        if (await this.authentication.lacksUnitToken()) {
          steps.push(this.connection.authenticateAllUnits());
        }
        await this.addSubmitFlow(steps, license, parameters);
        await this.addDelayedSubmits(steps, license, parameters);
        break;
    }
    return steps;
  }

  private async addSubmitFlow(
    steps: SynchronizationStep[],
    license: LicenseEntity | undefined,
    parameters?: SynchronizationParameters,
  ) {
    await this.forms.getInstance(license).addSubmitTasks(steps, parameters);
    await this.jobs.getInstance(license).addSubmitTasks(steps);
    await this.measurements.getInstance(license).addSubmitTasks(steps);
    await this.counters.getInstance(license).addSubmitTasks(steps);
    await this.stock.addSubmitTasks(steps);
  }

  /**
   * They come last: where the link dies with each upload, nothing would be fetched behind them. What follows from
   * what has gone is fetched as well, and by the next run where the link does not carry it any more.
   */
  private async addDelayedSubmits(
    steps: SynchronizationStep[],
    license: LicenseEntity | undefined,
    parameters?: SynchronizationParameters,
    fetchesNews = false,
  ) {
    const submits = [
      await this.forms.getInstance(license).getDelayedSubmit?.(parameters),
      await this.jobs.getInstance(license).getDelayedSubmit(),
    ];
    if (!submits.some(Boolean)) return;
    const news: SynchronizationStep[] = [];
    if (fetchesNews) await this.addRetrieveFlow(news, license);
    steps.push(
      this.createStep('Synchronization.SubmittingDelayedPictures', async () => {
        const before = await this.listWaiting();
        const failures: Error[] = [];
        // The link may die with the first one in every run: each area must have its turn.
        for (const submit of submits) {
          await submit?.().catch((failure: Error) => failures.push(failure));
        }
        if (failures.length > 0) throw failures[0];
        if ((await this.listWaiting()) === before) {
          // Only pictures have gone, for which alone a job may have stayed.
          if (fetchesNews) await this.jobs.getInstance(license).removeUnlistedJobs();
          return;
        }
        this.requestBuilder.fullSynchronization = false;
        await lastValueFrom(runSteps(news), { defaultValue: undefined }).catch(() => undefined);
      }),
    );
  }

  private async listWaiting(): Promise<string> {
    const changes = await this.changes.getUnsyncedChanges();
    // From a picture alone nothing follows that would have to be fetched.
    return changes
      .filter(({ changeObject }) => changeObject?.changeType !== 'Images')
      .map(({ changeObject, formGuid }) => changeObject?.guid ?? formGuid)
      .join();
  }

  private async addRetrieveFlow(steps: SynchronizationStep[], license: LicenseEntity | undefined) {
    steps.push(this.unit.retrieveOptions(), this.unit.retrieveUnitUsers());
    if (await this.settings.serverReaches(RECORDS_ANEW_SINCE)) {
      steps.push(await this.unit.cleanDirtyObjectFromIosDataSync());
    }
    if (this.userRights.haveStockUserRights()) await this.stock.addTasks(steps);
    await this.forms.getInstance(license).addTasks(steps);
    await this.jobs.getInstance(license).addTasks(steps);
    if (this.userRights.haveMeasurementUserRights()) {
      await this.measurements.getInstance(license).addTasks(steps);
    }
    if (this.userRights.haveCounterUserRights()) {
      await this.counters.getInstance(license).addTasks(steps);
    }
    await this.general.getInstance(license).addTasks(steps);
  }

  /** The unit has come whole, whatever happens to the run from now on. */
  private async postSynchronizationOperation(): Promise<SynchronizationStep> {
    const former = await this.units.getSelectedUnit();
    return this.createStep('Synchronization.PostSynchronizationOperation', async () => {
      await this.jobHistories.deleteObsolete();
      const { guid } = await this.units.getSelectedUnit();
      // Of a unit that the run itself has chosen, only news may have come.
      const isWhole = guid === former.guid || this.requestBuilder.fullSynchronization;
      if (isWhole) await this.storage.resetFullSync(...this.listParts(guid));
    });
  }

  /** What of a unit a run fetches for this user. */
  private listParts(unitGuid: string): string[] {
    return [unitGuid, ...this.userRights.listReadableAreas().map((area) => `${unitGuid} ${area}`)];
  }

  /** It only saves time, so a device without so much memory goes on without it. */
  private async reserveRoom(): Promise<void> {
    await this.environment
      .reserveRoom()
      .catch((error: unknown) => this.errorHandler.handleError(error));
  }

  private async build(getSteps: () => Promise<SynchronizationStep[]>) {
    try {
      return await getSteps();
    } catch (error) {
      await this.environment.setForeignKeyCheckEnabled(true);
      throw error;
    }
  }

  /** It is over before the screens hear that the run has ended: they then read what the run has stored. */
  private async finishRun(due: readonly ChangeLogEntity[]): Promise<void> {
    this.keptAnswer.forget();
    try {
      this.settings.reset();
      await this.environment.setForeignKeyCheckEnabled(true);
      await this.environment.initialize();
      await this.changeLog.passOver(due);
    } catch (error) {
      // What the run has sent and stored stays true.
      this.errorHandler.handleError(error);
    }
  }
}

/** The steps one after another. Requests of the next ones travel meanwhile, up to a step that must come first. */
function runSteps(
  steps: readonly SynchronizationStep[],
  fetchesEverything = false,
): Observable<SynchronizationResult> {
  const slots = new RequestSlots(fetchesEverything);
  return concat(
    ...steps.map((step, index) =>
      defer(() => {
        for (const next of steps.slice(index)) {
          if (!next.fetchAhead) break;
          next.fetchAhead(slots);
        }
        return step;
      }),
    ),
  );
}

/** Waits for `action` before it passes a failure on. */
function afterFailure<T>(action: (failure: unknown) => Promise<void>) {
  return catchError<T, Observable<never>>((failure: unknown) =>
    defer(async () => {
      await action(failure);
      throw failure;
    }),
  );
}

/**
 * The installation has let the user log in, and knows no such user of the app. Any other failure says nothing
 * about him, who keeps his rights: a hotspot, too, may forbid a log-in.
 */
function isDenial(failure: unknown): boolean {
  const error = failure instanceof SynchronizationResult ? failure.error : failure;
  return error instanceof HttpCustomError;
}
