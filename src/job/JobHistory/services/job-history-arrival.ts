import type { JobHistoryEntity } from '../model/job-history.entity';
import type { JobHistoryApiService } from './job-history-api.service';
import {
  hasChangedHours,
  hasChangedItems,
  readAmounts,
  type Amounts,
  type BookedHistory,
  type Changed,
} from './job-history-changes';

/** What the server has of a registration, by line. */
export interface Arrival {
  isFinal: boolean;
  amounts: Amounts;
}

/** A registration in question, with the entries whose changes may have arrived. */
export interface Asked {
  jobHistory: JobHistoryEntity;
  unitNo: string;
  changed: Changed;
  /** The server takes nothing more of it: lines of which it has never told are looked for, too. */
  isClosed?: boolean;
}

/**
 * What the server has of registrations at one moment. It tells every user of the jobs to do, in one answer
 * for each unit; of a finished job it may tell nothing, or not to this user.
 */
export class Arrivals {
  private readonly open = new Map<string, Promise<Map<string, BookedHistory>>>();

  constructor(private readonly api: JobHistoryApiService) {}

  async find(asked: Asked): Promise<Arrival | undefined> {
    const { jobHistory, unitNo } = asked;
    const answer = this.open.get(unitNo) ?? this.api.getOpenHistories(unitNo);
    this.open.set(unitNo, answer);
    const booked = (await answer).get(jobHistory.guid);
    return booked ? toArrival(asked, booked) : this.findFinished(asked);
  }

  async findFinished(asked: Asked): Promise<Arrival | undefined> {
    const { jobHistory, unitNo, changed } = asked;
    const booked = await this.api.getFinishedHistory(jobHistory.guid, unitNo, {
      hours: hasChangedHours(jobHistory, changed),
      items: hasChangedItems(jobHistory, changed),
    });
    return booked && toArrival(asked, booked);
  }
}

function toArrival(asked: Asked, booked: BookedHistory): Arrival | undefined {
  const { jobHistory, changed, isClosed } = asked;
  const amounts = readAmounts(jobHistory, changed, booked, isClosed);
  return amounts && { isFinal: booked.isFinal, amounts };
}
