import { computed, Directive, inject, input, type OnInit, signal } from '@angular/core';
import { BaseError } from '@/errors/base-error';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { PlatformService } from '@/shared/services/platform.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { isVersionAtLeast } from '@/tools/versions';
import type { JobEntity } from '../model/job.entity';
import { NEW_JOB_PATH } from '../model/new-job-path';
import { JobCreatorService } from '../services/job-creator.service';
import { JobService } from '../services/job.service';

/** Older servers know no rights for single parts of a job. */
const PART_RIGHTS_SINCE = '5.15.26.1';

/**
 * A screen that shows one job or a part of one. Its route names a stored job, one that is related
 * to it, or none: then it works on the draft of the job that is being made, in memory alone.
 */
@Directive()
export abstract class JobComponentBase implements OnInit {
  /** From the route. */
  readonly jobListGuid = input<string>();
  readonly jobGuid = input<string>();
  /** The related job is the one on view then; `jobGuid` names the job it was opened from. */
  readonly relatedJobGuid = input<string>();
  /** Set for all routes below that of the new job. */
  readonly createMode = input(false);

  protected readonly jobService = inject(JobService);
  protected readonly jobCreator = inject(JobCreatorService);
  protected readonly settings = inject(GlobalSettingsBase);
  protected readonly navigation = inject(NavigationService);
  protected readonly isPhone = inject(PlatformService).isPhone();

  /** A draft stays one object while it changes: setting it again tells all that read it. */
  protected readonly job = signal<JobEntity | undefined>(undefined, { equal: () => false });
  protected readonly title = computed(() =>
    String(this.noName.transform(this.job()?.jobNo, this.job()?.name)),
  );
  /** The unit's jobs carry a list of job groups, not just one. */
  protected readonly multipleJobGroups = signal(false);
  protected readonly license = signal<LicenseEntity | undefined>(undefined);
  /** Until then a screen shows nothing but its toolbar. */
  protected readonly dataAvailable = signal(false);
  protected readonly isMissing = computed(() => this.dataAvailable() && !this.job());

  protected readonly alerts = inject(AlertService);
  protected readonly units = inject(UnitService);
  private readonly noName = inject(NoNamePipe);
  private reloading?: Promise<void>;
  private isOutdated = false;
  private storing: Promise<unknown> = Promise.resolve();
  private readonly actions = new OneAtATime();

  constructor() {
    // On a tablet a run can replace the records while the screen is open beside the list.
    listenTo(EventTopic.RefreshLeftPanel, () => this.reload());
  }

  async ngOnInit(): Promise<void> {
    this.license.set(await this.settings.getLicense());
    await this.reload();
  }

  /** Whoever comes next, the job screen or a log-out, finds all that was changed here stored. */
  async canDeactivate(): Promise<boolean> {
    const staysWithJob = !this.createMode() || this.navigation.isMainAt(NEW_JOB_PATH);
    await this.storing;
    return staysWithJob || this.jobCreator.canDeactivate();
  }

  /** To the screen of the job that this one shows a part of. */
  protected goBack(): void {
    this.goTo(this.jobPath());
  }

  /** Opens a screen that shows a part of this job. */
  protected open(screen: string): void {
    this.goTo(`${this.jobPath()}/${screen}`);
  }

  /** Works out what the screen shows of the job, which is missing when its route names none that is stored. */
  protected afterJobLoaded(): void | Promise<void> {
    // Many screens show what came with the job.
  }

  /** Whether the user may see a kind of parts, such as the items. */
  protected showsPart(isAllowed: boolean): boolean {
    const version = this.license()?.kolvaneVersion;
    return isAllowed || (!!version && !isVersionAtLeast(version, PART_RIGHTS_SINCE));
  }

  /**
   * Reads the job again. Who asks while that is under way waits for one more reading: what he
   * changed may have come too late for the first.
   */
  protected reload(): Promise<void> {
    this.isOutdated = true;
    return (this.reloading ??= this.loadUntilCurrent().finally(() => (this.reloading = undefined)));
  }

  /** A second tap, while the first one is still at work, must not do the same again. */
  protected async alone(action: () => Promise<void>): Promise<void> {
    try {
      // What a dialog has just confirmed is still to be stored when the dialog closes.
      await this.actions.run(() => this.finishBeforeLeaving(action()));
    } catch (error) {
      if (!(error instanceof BaseError)) throw error;
      this.alerts.showError(error.message);
    }
  }

  /**
   * The screen is left only when this change is stored. What the caller gets fails by itself: waiting for the
   * change here must hide its failure from nobody.
   */
  protected async finishBeforeLeaving<T>(change: Promise<T>): Promise<T> {
    this.storing = Promise.allSettled([this.storing, change]);
    return change;
  }

  private async loadUntilCurrent(): Promise<void> {
    while (this.isOutdated) {
      this.isOutdated = false;
      await this.loadJob();
    }
  }

  private async loadJob(): Promise<void> {
    const job = await this.findJob();
    const unit = await this.units.getUnitOrSelected(job?.unitGuid);
    this.multipleJobGroups.set(unit.convertedToMultipleJobGroups === true);
    this.job.set(job);
    await this.afterJobLoaded();
    this.dataAvailable.set(true);
  }

  private findJob(): Promise<JobEntity | undefined> | JobEntity | undefined {
    // A draft that was just saved stays on view until the screen has gone.
    if (this.createMode()) return this.jobCreator.getJobDraft() ?? this.job();
    const guid = this.relatedJobGuid() ?? this.jobGuid();
    return guid ? this.jobService.getByGuid(guid) : undefined;
  }

  private jobPath(): string {
    if (this.createMode()) return NEW_JOB_PATH;
    const path = `JobList/${this.jobListGuid()}/Job/${this.jobGuid()}`;
    const relatedJob = this.relatedJobGuid();
    return relatedJob ? `${path}/RelatedJobs/${relatedJob}` : path;
  }

  /** Nobody can wait for it: leaving waits for what is still being stored here. */
  private goTo(path: string): void {
    void this.navigation.NavigateMain(path);
  }
}
