import { computed, Injectable, inject, signal } from '@angular/core';
import { replaceRow } from '@/shared/components/search-hits';
import { type Coordinates, GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { LatestLoad } from '@/tools/latest-load';
import type { JobHit } from '../../model/job-hit';
import type { JobEntity, JobRow } from '../../model/job.entity';
import { JobService } from '../../services/job.service';

const defaultDistanceInKM = 100;
const SLIDER_PAUSE = 500;
const POSITION_MAY_BE_OLD = 30_000;
const POSITION_TIMEOUT = 10_000;

/** The jobs around the user, as far away as the slider allows. Each overview screen has its own. */
@Injectable()
export class NearbyJobs {
  private readonly jobService = inject(JobService);
  private readonly geoLocation = inject(GeoLocationHelper);
  private readonly storage = inject(LocalStorageService);

  readonly jobsNearbyLoadingMessage = signal('Job.RetrievingCoordinates');
  readonly jobsNearbyError = signal<string | undefined>(undefined);
  /** Where the slider stands; the rows follow once it rests. */
  readonly jobsNearbyDistanceInKM = signal(defaultDistanceInKM);
  readonly jobsNearby = computed(() => {
    const limit = this.appliedDistanceInKm() * 1000;
    const distanceOf = (job: JobRow) =>
      this.geoLocation.getPointDistanceInMeters(job.pointDistance);
    return this.allJobsNearby()?.filter((job) => distanceOf(job) <= limit);
  });

  private readonly allJobsNearby = signal<JobRow[] | undefined>(undefined);
  private readonly appliedDistanceInKm = signal(defaultDistanceInKM);
  private readonly loads = new LatestLoad();
  private position?: Coordinates;
  private positionIsFrom = 0;
  private sliderPause?: ReturnType<typeof setTimeout>;

  get hasPosition(): boolean {
    return Math.abs(Date.now() - this.positionIsFrom) < POSITION_MAY_BE_OLD;
  }

  async loadJobsNearby(): Promise<void> {
    this.jobsNearbyError.set(undefined);
    try {
      await this.loads.run(
        () => this.getJobsNearby(),
        (jobs) => this.allJobsNearby.set(jobs),
      );
    } catch (error) {
      this.jobsNearbyError.set(String(error));
    }
  }

  async searchJobsNearby(text: string, isQr: boolean): Promise<JobHit[]> {
    const { latitude, longitude } = await this.getCurrentLocation();
    const { jobService } = this;
    const jobs = await jobService.searchLikeAllJobsWithCoordinates(latitude, longitude, text, isQr);
    return jobs.map((job) => ({ guid: job.guid, job }));
  }

  chooseDistance(kilometres: number): void {
    if (kilometres === this.jobsNearbyDistanceInKM()) return;
    this.jobsNearbyDistanceInKM.set(kilometres);
    clearTimeout(this.sliderPause);
    this.sliderPause = setTimeout(() => {
      this.appliedDistanceInKm.set(kilometres);
      void this.storage.setDistanceSliderValue(kilometres);
    }, SLIDER_PAUSE);
  }

  /** Shows the new state of a job that has changed. */
  replace(job: JobEntity): void {
    if (!this.position) return;
    this.jobService.updatePointDistance(this.position.latitude, this.position.longitude, job);
    this.allJobsNearby.update((jobs) => jobs && replaceRow(jobs, job));
  }

  private async getJobsNearby(): Promise<JobRow[]> {
    if (!this.position) await this.restoreDistance();
    const { latitude, longitude } = await this.getCurrentLocation();
    this.jobsNearbyLoadingMessage.set('Job.LoadingNearbyJobs');
    return this.jobService.getAllJobsWithCoordinates(latitude, longitude);
  }

  private async restoreDistance(): Promise<void> {
    const stored = (await this.storage.getDistanceSliderValue()) ?? defaultDistanceInKM;
    this.jobsNearbyDistanceInKM.set(stored);
    this.appliedDistanceInKm.set(stored);
  }

  /** The screen may stay for days, while its user travels. */
  private async getCurrentLocation(): Promise<Coordinates> {
    if (!this.position || !this.hasPosition) {
      const { geoLocation } = this;
      this.position = await geoLocation.getCoordinates(
        undefined,
        POSITION_MAY_BE_OLD,
        POSITION_TIMEOUT,
      );
      this.positionIsFrom = Date.now();
    }
    return this.position;
  }
}
