import { Injectable } from '@angular/core';
import { isAnsweredWith } from '@/errors/http-error';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { getReferenceLink, type HypermediaLink } from '@/tools/links.helper';
import type { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { JobHistoryToSend } from './job-history-changes';
import type { BookedHistory, BookedLines } from './job-history-lines';

type UnitNo = string | null | undefined;

export interface OpenJob {
  guid: string;
  jobHistory?: (BookedLines & { guid: string }) | null;
}

interface ViewedHistory {
  status?: string | null;
  links?: HypermediaLink[];
}

@Injectable({ providedIn: 'root' })
export class JobHistoryApiService extends ApiBaseService<JobHistoryEntity> {
  protected readonly apiControllerName = 'JobHistories';
  protected readonly entityNameKey = 'JobHistory.JobHistory';
  protected readonly searchColumnsForEntity = [];

  /** Answers with the guid that the registration has on the server. */
  async postAppSubmit(jobHistory: JobHistoryToSend, unitNo: UnitNo): Promise<string> {
    const { guid } = await this.submitRecord<{ guid: string }>(
      'JobHistories/appSubmit',
      jobHistory,
      unitNo,
    );
    return guid;
  }

  /** The jobs to do, each with what the server has of its registration: every user may know. */
  async getOpenJobs(unitNo: UnitNo): Promise<OpenJob[]> {
    const jobs = await unlessDenied(this.post<OpenJob[]>('Jobs/appRequest', null, unitNo));
    this.keptAnswer.keep(jobs, unitNo);
    return this.apiService.expectList(jobs ?? []).filter(Boolean);
  }

  /** What it has of a finished one. Nothing when it does not say, or not to this user. */
  async getFinishedHistory(
    guid: string,
    unitNo: UnitNo,
    wanted: { hours: boolean; items: boolean },
  ): Promise<BookedHistory | undefined> {
    const viewed = await unlessDenied(this.getByID<ViewedHistory | null>(guid, unitNo));
    if (!viewed) return undefined;
    const read = async <T>(isWanted: boolean, key: string): Promise<T[] | undefined> => {
      if (!isWanted) return [];
      const link = getReferenceLink(viewed.links, key);
      const lines = link && (await unlessDenied(this.getReferences<T[] | null>(link, unitNo)));
      return Array.isArray(lines) ? lines.filter(Boolean) : undefined;
    };
    const resources = await read<Partial<JobHistoryResourceEntity>>(wanted.hours, 'Resources');
    const items = await read<Partial<JobHistoryItemEntity>>(wanted.items, 'Items');
    return resources && items && { isFinal: viewed.status === 'Final', resources, items };
  }
}

/** A refusal to say is no answer to the question. */
async function unlessDenied<T>(answer: Promise<T>): Promise<T | undefined> {
  try {
    return await answer;
  } catch (error) {
    if (isAnsweredWith(error, 403, 404)) return undefined;
    throw error;
  }
}
