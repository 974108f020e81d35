import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, type Subscription } from 'rxjs';
import type { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import type { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import { RequestBuilderService } from '@/shared/api/request/request-builder.service';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import type { BusinessBaseService } from '@/shared/services/business-base.service';
import { DamageReport } from '@/shared/services/damage-report';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { ProgressService } from '@/shared/services/progress.service';
import { batchProgress } from '@/tools/database/batch';
import { nextPaint } from '@/tools/next-paint';
import { RequestSlots } from './request-slots';
import { SynchronizationResult } from './synchronization-result';

/** A step does nothing until the run follows it; it fails with its own result. */
export interface SynchronizationStep extends Observable<SynchronizationResult> {
  /** Sends the request of the step before its turn. Nothing is stored or confirmed until the run follows it. */
  fetchAhead?(slots: RequestSlots): void;
}

/** Waits until the steps before this one are done. A large request whose answer is small holds up no other meanwhile. */
type TakeTurn = (isSmall?: boolean) => Promise<void>;

/** What a run is asked for beyond its type. */
export interface SynchronizationParameters {
  /** Of the forms, only this one is submitted. */
  form?: KolvaneFormEntity;
}

/** Sends files whose upload has broken in an earlier run, and what waits for them. */
export type DelayedSubmit = () => Promise<void>;

/**
 * What an area offers the run. Each operation only appends steps to the list; none of them runs one.
 * An area adds nothing when the server is too old for it.
 */
export interface AreaSynchronizer {
  addSubmitTasks(
    steps: SynchronizationStep[],
    parameters?: SynchronizationParameters,
  ): Promise<void>;
  addTasks(steps: SynchronizationStep[]): Promise<void>;
  /** What goes when all else has gone. It is selected now: what breaks in this run is for the next one. */
  getDelayedSubmit?(parameters?: SynchronizationParameters): Promise<DelayedSubmit | undefined>;
}

/** Chooses an area's synchronizer by the version of the server. */
export interface AreaSynchronizationFactory {
  getInstance(license: LicenseEntity | undefined): AreaSynchronizer;
}

type OnFetched = (rows: readonly unknown[]) => Promise<void>;

interface RequestSize {
  /** A full answer takes much of a phone's memory. */
  isLarge?: boolean;
  /** Asks the server whether it has little news, where the answer depends on it. */
  isNewsShort?: () => Promise<boolean>;
}

interface RetrievalOptions<Row> {
  includeSubObjects?: boolean;
  /** Asks for all of the unit's rows, also when of others only changes are asked for. */
  forceDelete?: boolean;
  /** Keeps the rows that the server flags deleted. */
  keepDeleted?: boolean;
  /** A full answer takes much of a phone's memory. */
  isLarge?: boolean;
  beforeStored?: (rows: Row[]) => Promise<void>;
}

/** Storing fewer rows takes less time than drawing the screen. */
const MANY_ROWS = 2000;

/** The base of every synchronizer. */
export abstract class SynchronizationBase {
  protected readonly progress = inject(ProgressService);
  protected readonly translate = inject(TranslateService);
  protected readonly settings = inject(GlobalSettingsBase);
  protected readonly server = inject(PelmoraApiService);
  protected readonly damage = inject(DamageReport);
  protected readonly requestBuilder = inject(RequestBuilderService);

  /** Makes one step of a run. `title` is already translated; the run dialog knows a step's line by it. */
  protected createSynchronization(
    title: string,
    action: () => Promise<unknown>,
    onStart?: () => void,
  ): SynchronizationStep {
    return new Observable((subscriber) => {
      const result = SynchronizationResult.createResult(title);
      result.start();
      subscriber.next(result);
      this.progress.setupPushProgressMethod();
      onStart?.();
      action().then(
        (response) => {
          result.response = response;
          result.endWithSuccess();
          subscriber.next(result);
          subscriber.complete();
        },
        (error: unknown) => {
          result.endWithError(error);
          subscriber.error(result);
        },
      );
    });
  }

  protected createStep(titleKey: string, action: () => Promise<unknown>): SynchronizationStep {
    return this.createSynchronization(this.translate.instant(titleKey), action);
  }

  /**
   * A step that fetches and then stores. Its request may go out before its turn; `action` takes the turn
   * before it stores anything.
   */
  protected createFetchingStep(
    titleKey: string,
    action: (takeTurn: TakeTurn) => Promise<unknown>,
    { isLarge = false, isNewsShort, onStart }: RequestSize & { onStart?: () => void } = {},
  ): SynchronizationStep {
    let work: Promise<unknown> | undefined;
    let start!: () => void;
    const turn = new Promise<void>((resolve) => (start = resolve));
    const run = async (slots: RequestSlots) => {
      const slot = await slots.take(isLarge, isNewsShort);
      let storing: Subscription | undefined;
      try {
        return await action(async (isSmall) => {
          slot.leaveLine(isSmall);
          await turn;
          storing = batchProgress.subscribe((stored) =>
            this.progress.pushProgress({ percentDone: 50 + 50 * stored }),
          );
        });
      } finally {
        storing?.unsubscribe();
        slot.close();
      }
    };
    const fetchAhead = (slots: RequestSlots) => {
      work ??= run(slots);
      // A failure counts when the step's turn has come, and not at all when the run ends before.
      work.catch(() => undefined);
    };
    const step = this.createSynchronization(
      this.translate.instant(titleKey),
      () => {
        fetchAhead(new RequestSlots());
        start();
        return work!;
      },
      onStart,
    );
    return Object.assign(step, { fetchAhead });
  }

  /** The step that brings an area's rows of the selected unit up to date. */
  protected retrieveForUnit<Row extends object & { guid?: string }>(
    titleKey: string,
    records: string,
    service: BusinessBaseService<Row>,
    options: RetrievalOptions<Row> = {},
  ): SynchronizationStep {
    const { includeSubObjects = false, forceDelete = false } = options;
    const { keepDeleted, isLarge, beforeStored } = options;
    const isNewsShort = async () => {
      const request = await this.requestBuilder.generateForDeviceRequest();
      return (await service.countNewsForUnit(request)) < MANY_ROWS;
    };
    return this.retrieve(
      titleKey,
      records,
      async (request, onFetched) => {
        const prepare = async (rows: Row[]) => {
          await onFetched(rows);
          await beforeStored?.(rows);
        };
        await service.searchAndConfirmForUnit(request, includeSubObjects, forceDelete, prepare);
        if (!keepDeleted) await service.cleanupDataMarkedForDeletion();
      },
      isLarge ? { isLarge, isNewsShort } : {},
    );
  }

  /** A step that fetches and stores rows, telling the user which of the two it is doing. */
  protected retrieve(
    titleKey: string,
    records: string,
    action: (request: ForDeviceRequest, onFetched: OnFetched) => Promise<unknown>,
    size: RequestSize = {},
  ): SynchronizationStep {
    return this.createFetchingStep(
      titleKey,
      async (takeTurn) => {
        const request = await this.requestBuilder.generateForDeviceRequest();
        return action(request, async (rows) => {
          await takeTurn(rows.length < MANY_ROWS);
          this.describeWork('Synchronization.Processing', records);
          this.progress.pushProgress({ percentDone: 50 });
          if (rows.length >= MANY_ROWS) await nextPaint();
        });
      },
      {
        ...size,
        onStart: () => this.describeWork('Synchronization.FetchingFromKolvane', records),
      },
    );
  }

  private describeWork(key: string, type: string) {
    this.progress.setupPushProgressMethod(this.translate.instant(key, { type }));
  }
}
