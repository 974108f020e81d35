import type { JobHistoryApiService } from './job-history-api.service';
import type { BookedHistory } from './job-history-lines';

/** A registration in question, and which of its lists must be known. */
export interface Asked {
  guid: string;
  unitNo: string;
  hours: boolean;
  items: boolean;
}

/**
 * What the server has of registrations at one moment. It tells every user of the jobs to do, in one answer
 * for each unit; of a finished job it may tell nothing, or not to this user.
 */
export class Arrivals {
  private readonly open = new Map<string, Promise<Map<string, BookedHistory>>>();

  constructor(private readonly api: JobHistoryApiService) {}

  async find(asked: Asked): Promise<BookedHistory | undefined> {
    const { guid, unitNo } = asked;
    const answer = this.open.get(unitNo) ?? this.api.getOpenHistories(unitNo);
    this.open.set(unitNo, answer);
    return (await answer).get(guid) ?? this.findFinished(asked);
  }

  findFinished({ guid, unitNo, ...wanted }: Asked): Promise<BookedHistory | undefined> {
    return this.api.getFinishedHistory(guid, unitNo, wanted);
  }
}
