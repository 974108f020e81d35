import { Injectable, inject } from '@angular/core';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { JobHistoryDiscardService } from '@/job/JobHistory/services/job-history-discard.service';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { noName } from '@/tools/record-texts';
import { JobDatabaseService } from './job-database.service';
import { JobDocumentLinkDatabaseService } from './job-document-link-database.service';

const NOTHING = () => Promise.resolve([]);

/** What the user gives up of a job goes together with its changes, or it would travel all the same. */
@Injectable({ providedIn: 'root' })
export class JobDiscardService {
  readonly newJob: ChangeOwner = {
    describe: (change) => this.describeJob(change),
    discard: (change) => this.discardJob(change),
  };
  readonly beginning: ChangeOwner = {
    describe: ({ objectGuid }) => this.entries.describeHistory(objectGuid),
    canTakeBack: ({ objectGuid }) => this.entries.canTakeAllBack(objectGuid),
    discard: (change) => this.discardBeginning(change),
  };
  readonly end: ChangeOwner = {
    describe: ({ objectGuid }) => this.entries.describeHistory(objectGuid),
    discard: (change) => this.reopen(change),
  };
  /** The job comes whole with the next run. */
  readonly ownPosition: ChangeOwner = {
    describe: NOTHING,
    discard: ({ guid }) => this.changeLog.deleteByGuid(guid),
  };
  /** Its job has gone without it. */
  readonly picture: ChangeOwner = {
    describe: async ({ objectGuid }) => {
      const picture = await this.pictures.getByGuid(objectGuid);
      return picture ? [{ picture: picture.fileLocation }] : [];
    },
    discard: ({ objectGuid }) =>
      this.jobs.batch([
        this.pictures.deleteStatement(objectGuid),
        ...this.changeLog.forgetStatements(objectGuid),
      ]),
  };
  readonly componentPosition: ChangeOwner = {
    describe: NOTHING,
    discard: (change) => this.takeBackMove(change),
  };

  private readonly jobs = inject(JobDatabaseService);
  private readonly pictures = inject(JobDocumentLinkDatabaseService);
  private readonly jobHistories = inject(JobHistoryDatabaseService);
  private readonly components = inject(ComponentDatabaseService);
  private readonly entries = inject(JobHistoryDiscardService);
  private readonly changeLog = inject(ChangeLogService);

  /** Whether hours, items, remarks or pictures would go along with a discarded change. */
  async takesWorkAlong({ changeType, objectGuid }: ChangeLogEntity): Promise<boolean> {
    const job = changeType === 'CreateJob' && (await this.jobs.getByGuidComplete(objectGuid));
    const isBeginning = changeType === 'Activated' || changeType === 'CreateJobFinalized';
    const history = isBeginning ? objectGuid : job && job.jobHistoryGuid;
    return !!history && (await this.entries.describeHistory(history)).length > 0;
  }

  private async describeJob({ objectGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const job = await this.jobs.getByGuidComplete(objectGuid);
    if (!job) return [];
    const { componentNo, componentName, text, jobHistoryGuid } = job;
    const pictures = await this.jobs.getDocuments(job);
    return [
      { name: noName(componentNo, componentName), text },
      ...pictures.flatMap(({ fileLocation }) => (fileLocation ? { picture: fileLocation } : [])),
      ...(jobHistoryGuid ? await this.entries.describeHistory(jobHistoryGuid) : []),
    ];
  }

  /** The server never heard of this job, so nothing that hangs on it can be sent. */
  private async discardJob({ objectGuid: guid }: ChangeLogEntity): Promise<void> {
    const job = await this.jobs.getByGuidComplete(guid);
    const pending = await this.changeLog.getPendingOf(guid);
    const moves = pending.filter(({ changeType }) => changeType === 'ComponentGPSCoordinate');
    for (const { objectGuid } of moves) await this.changeLog.askAnew(objectGuid);
    await this.jobs.batch([
      ...(job?.jobHistoryGuid ? this.forgetHistory(job.jobHistoryGuid) : []),
      ...moves.map(({ objectGuid }) => this.components.positionStatement(objectGuid, null, null)),
      ...this.jobs.deleteStatements(guid),
      ...this.changeLog.forgetAllOf(guid),
    ]);
  }

  /** What the office may have is taken back there, once the next run has asked whether it has any of it. */
  private async discardBeginning({ guid, objectGuid, syncLock }: ChangeLogEntity): Promise<void> {
    const isTakenBack = syncLock && (await this.entries.takeAllBack(objectGuid));
    await this.jobs.batch(
      isTakenBack
        ? [this.changeLog.settleStatement(objectGuid), this.changeLog.becomeDeletionStatement(guid)]
        : this.forgetHistory(objectGuid),
    );
  }

  /** The work done so far still goes to the server, which would refuse it together with the finalization. */
  private reopen({ objectGuid }: ChangeLogEntity): Promise<void> {
    return this.jobs.batch([
      ...takeBackTurn(objectGuid),
      statement(
        `UPDATE jobHistory SET status = 'Open', finalizedDate = NULL WHERE guid = ?`,
        objectGuid,
      ),
      ...this.changeLog.forgetStatements(objectGuid, 'Finalized'),
    ]);
  }

  /** The next new job would bring the component's position along, and move it after all. */
  private async takeBackMove({ guid, objectGuid }: ChangeLogEntity): Promise<void> {
    await this.changeLog.askAnew(objectGuid);
    await this.jobs.batch([
      this.components.positionStatement(objectGuid, null, null),
      this.changeLog.deleteStatement(guid),
    ]);
  }

  /** The server never heard of this registration, so nothing that was booked on it can be sent. */
  private forgetHistory(guid: string): SqlStatement[] {
    return [
      ...takeBackTurn(guid),
      this.jobHistories.deleteStatement(guid),
      ...this.changeLog.forgetAllOf(guid),
    ];
  }
}

/**
 * A job of a sequence that is not done after all has its turn again, and passes it on once it is. The next
 * one gives the turn back, unless it has begun.
 */
function takeBackTurn(jobHistoryGuid: string): SqlStatement[] {
  const isUndone =
    `${getBooleanWhereClause(true, 'isPartOfJobSequence')} AND jobHistoryGuid IN ` +
    `(SELECT guid FROM jobHistory WHERE guid = ? AND status = 'Final')`;
  return [
    `UPDATE job SET jobSequenceIsNextJob = 0
      WHERE guid IN (SELECT jobSequenceNextJobGuid FROM job WHERE ${isUndone})
      AND NOT EXISTS (SELECT 1 FROM jobHistory WHERE guid = job.jobHistoryGuid)`,
    `UPDATE job SET jobSequenceIsNextJob = 1 WHERE ${isUndone}`,
  ].map((sql) => statement(sql, jobHistoryGuid));
}
