import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { getReferenceLink, type HypermediaLink } from '@/tools/links.helper';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { BookedAmounts } from './job-history-database.service';

/** The job history as the server has stored it. */
type JobHistorySubmitAnswer = Partial<Pick<JobHistoryEntity, 'guid'>>;

@Injectable({ providedIn: 'root' })
export class JobHistoryApiService extends ApiBaseService<JobHistoryEntity> {
  protected readonly apiControllerName = 'JobHistories';
  protected readonly entityNameKey = 'JobHistory.JobHistory';
  protected readonly searchColumnsForEntity = [];

  async postAppSubmit(
    jobHistory: JobHistoryEntity,
    unitNoScope: string | null | undefined,
  ): Promise<JobHistorySubmitAnswer | undefined> {
    const answer = await this.post<JobHistorySubmitAnswer | JobHistorySubmitAnswer[] | null>(
      'JobHistories/appSubmit',
      jobHistory,
      unitNoScope,
      jobHistory.guid,
    );
    return (Array.isArray(answer) ? answer[0] : answer) ?? undefined;
  }

  /** What the server has booked so far; users need a right of their own to ask for it. */
  async getAmounts(guid: string, unitNo: string | null | undefined): Promise<BookedAmounts> {
    const { links } = await this.getByID<{ links?: HypermediaLink[] }>(guid, unitNo);
    const read = <T>(key: string): Promise<T[]> => {
      const link = getReferenceLink(links, key);
      return link ? this.getReferences(link, unitNo) : Promise.resolve([]);
    };
    return { resources: await read('Resources'), items: await read('Items') };
  }

  /** The same from the list of all jobs to do, where every user finds it until the job is finished. */
  async getAmountsOfOpenJob(
    guid: string,
    unitNo: string | null | undefined,
  ): Promise<BookedAmounts | undefined> {
    const jobs = await this.post<{ jobHistory?: BookedAmounts & { guid: string } }[]>(
      'Jobs/appRequest',
      null,
      unitNo,
    );
    return jobs.find(({ jobHistory }) => jobHistory?.guid === guid)?.jobHistory;
  }
}
