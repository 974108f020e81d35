import { computed, Directive, inject, input, type OnInit, signal } from '@angular/core';
import { BaseError } from '@/errors/base-error';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { PlatformService } from '@/shared/services/platform.service';
import { EventTopic } from '@/tools/event-topics';
import type { JobEntity } from '../model/job.entity';
import { JobService } from '../services/job.service';

/** A screen that shows one job or a part of one: its route names the job, this reads it. */
@Directive()
export abstract class JobComponentBase implements OnInit {
  /** From the route. */
  readonly jobListGuid = input<string>();
  readonly jobGuid = input<string>();

  protected readonly jobService = inject(JobService);
  protected readonly settings = inject(GlobalSettingsBase);
  protected readonly isPhone = inject(PlatformService).isPhone();

  protected readonly job = signal<JobEntity | undefined>(undefined);
  protected readonly title = computed(() =>
    String(this.noName.transform(this.job()?.jobNo, this.job()?.name)),
  );
  /** The unit's jobs carry a list of job groups, not just one. */
  protected readonly multipleJobGroups = signal(false);
  protected readonly license = signal<LicenseEntity | undefined>(undefined);
  /** Until then a screen shows nothing but its toolbar. */
  protected readonly dataAvailable = signal(false);

  private readonly alerts = inject(AlertService);
  private readonly noName = inject(NoNamePipe);
  private reloading?: Promise<void>;
  private actionIsRunning = false;

  constructor() {
    // On a tablet a run can replace the records while the screen is open beside the list.
    listenTo(EventTopic.RefreshLeftPanel, () => this.reload());
  }

  async ngOnInit(): Promise<void> {
    const unit = await this.settings.getSelectedUnit();
    this.multipleJobGroups.set(unit.convertedToMultipleJobGroups === true);
    this.license.set(await this.settings.getLicense());
    await this.loadJob();
  }

  protected async loadJob(): Promise<void> {
    const guid = this.jobGuid();
    this.job.set(guid ? await this.jobService.getByGuid(guid) : undefined);
    await this.afterJobLoaded();
    this.dataAvailable.set(true);
  }

  /** Works out what the screen shows of the job, which is missing when its route names none that is stored. */
  protected abstract afterJobLoaded(): void | Promise<void>;

  /** A second tap, while the first one is still at work, must not do the same again. */
  protected async alone(action: () => Promise<void>): Promise<void> {
    if (this.actionIsRunning) return;
    this.actionIsRunning = true;
    try {
      await action();
    } catch (error) {
      if (!(error instanceof BaseError)) throw error;
      this.alerts.showError(error.message);
    } finally {
      this.actionIsRunning = false;
    }
  }

  /** Who asks while it is under way gets the same. */
  protected reload(): Promise<void> {
    return (this.reloading ??= this.loadJob().finally(() => (this.reloading = undefined)));
  }
}
