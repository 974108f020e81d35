import type { JobHistoryApiService, OpenJob } from './job-history-api.service';
import { AMOUNT_LISTS, type LineKind } from './job-history-kinds';
import type { BookedHistory } from './job-history-lines';

/** A registration in question, and which of its lists must be known. */
export interface Asked {
  guid: string;
  unitNo: string;
  lists: LineKind['list'][];
}

/**
 * What the server has of registrations at one moment. It tells every user of the jobs to do, in one answer
 * for each unit; of a finished job it may tell nothing, or not to this user.
 */
export class Arrivals {
  private readonly jobs = new Map<string, Promise<OpenJob[]>>();

  constructor(private readonly api: JobHistoryApiService) {}

  async find(asked: Asked): Promise<BookedHistory | undefined> {
    const jobs = await this.getOpenJobs(asked.unitNo);
    const open = jobs.find(({ jobHistory }) => jobHistory?.guid === asked.guid)?.jobHistory;
    // A list that is left out tells nothing of what is booked.
    const isTold = open && AMOUNT_LISTS.every((list) => open[list]);
    return isTold ? { ...open, isFinal: false } : this.findFinished(asked);
  }

  /** The job is still to be done there, and nobody has begun it. */
  async isUntouched(jobGuid: string, unitNo: string): Promise<boolean> {
    const jobs = await this.getOpenJobs(unitNo);
    return jobs.some(({ guid, jobHistory }) => guid === jobGuid && !jobHistory);
  }

  findFinished({ guid, unitNo, lists }: Asked): Promise<BookedHistory | undefined> {
    return this.api.getFinishedHistory(guid, unitNo, lists);
  }

  private getOpenJobs(unitNo: string): Promise<OpenJob[]> {
    const jobs = this.jobs.get(unitNo) ?? this.api.getOpenJobs(unitNo);
    this.jobs.set(unitNo, jobs);
    return jobs;
  }
}
