import { Injectable } from '@angular/core';
import { isAnsweredWith } from '@/errors/http-error';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { getReferenceLink, type HypermediaLink } from '@/tools/links.helper';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { JobHistoryToSend } from './job-history-changes';
import { AMOUNT_LISTS, type LineKind } from './job-history-kinds';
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
    lists: readonly LineKind['list'][],
  ): Promise<BookedHistory | undefined> {
    const viewed = await unlessDenied(this.getByID<ViewedHistory | null>(guid, unitNo));
    if (!viewed) return undefined;
    const booked: BookedHistory = { isFinal: viewed.status === 'Final' };
    for (const list of AMOUNT_LISTS) {
      // The link has the name of the list.
      const link = lists.includes(list) && getReferenceLink(viewed.links, list);
      const lines = link
        ? await unlessDenied(this.getReferences<object[] | null>(link, unitNo))
        : undefined;
      if (lists.includes(list) && !Array.isArray(lines)) return undefined;
      booked[list] = (lines ?? []).filter(Boolean);
    }
    return booked;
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
