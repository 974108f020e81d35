import type { JobRow } from './job.entity';

/** What a list hands to the map screen. */
export class ShowJobsOnMapState {
  constructor(
    readonly jobs: readonly JobRow[],
    readonly jobListGuid?: string,
    /** In metres; the map draws it as a circle around the device. */
    readonly distanceRadius?: number,
  ) {}
}
