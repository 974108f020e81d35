import { Injectable, inject } from '@angular/core';
import type { ObjectLiteral, SelectQueryBuilder } from 'typeorm';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import {
  BaseDatabaseEntity,
  type RecordType,
} from '@/shared/services/base-database-entity.service';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { JobCreateStatus } from '@/shared/model/types';
import {
  allOf,
  anyOf,
  columnsOf,
  getBooleanWhereClause,
  isOneOf,
  statement,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { FoundRows } from '@/tools/found-rows';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobExpectedFaultEntity } from '../model/job-expected-fault.entity';
import { JobItemEntity } from '../model/job-item.entity';
import { JobJobGroupEntity } from '../model/job-job-group.entity';
import type { JobListEntity } from '../model/job-list.entity';
import { JobMSDocumentEntity } from '../model/job-ms-document.entity';
import { JobProcedureEntity } from '../model/job-procedure.entity';
import { JobResourceEntity } from '../model/job-resource.entity';
import { JOB_ROW, JobEntity, type JobRow } from '../model/job.entity';
import {
  closeness,
  hasComponentCode,
  hasPending,
  hasPosition,
  isMainJob,
  isOnComponent,
  isOnJobList,
} from './job-conditions';
import { updateGpsGeometricData, type PositionFactors } from './job-position';
import { removeUnlisted, replaceJobTree } from './job-tree-statements';
import { storeNewJob } from './new-job-statements';
import { joinWaitingWork } from './waiting-work';

const POSITION_COLUMNS = [
  'gpsLatitude',
  'gpsLongitude',
  'componentGPSLatitude',
  'componentGPSLongitude',
  'gpsLatitudeSIN',
  'gpsLatitudeCOS',
  'gpsLongitudeSIN',
  'gpsLongitudeCOS',
] as const;

interface JobOnList {
  jobGuid: string;
  jobListGuid: string;
  jobListName: string | null;
}

const SEARCHED_COLUMNS = [
  'name',
  'jobNo',
  'text',
  'latestJobHistoryRemark',
  'componentNo',
  'componentName',
  'componentNoStructure',
  'componentNameStructure',
];

/** With no work of this device among the stored jobs, the same download would leave them as they are. */
const isJustTheServers = `NOT EXISTS (
  ${selectPending('objectGuid')}
  UNION ALL SELECT guid FROM job WHERE ${getBooleanWhereClause(true, 'createdOnClient')}
  UNION ALL SELECT guid FROM kolvaneForm WHERE ${getBooleanWhereClause(true, 'deletedInApp')})`;

@Injectable({ providedIn: 'root' })
export class JobDatabaseService extends BaseDatabaseEntity<JobEntity> {
  readonly dbTableName = 'job';
  readonly newAble = JobEntity;
  private readonly jobHistories = inject(JobHistoryDatabaseService);

  override selectFullyPopulatedData(condition?: SqlCondition) {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('job.jobLists', 'jobList')
      .leftJoinAndSelect('job.jobHistory', 'jobHistory');
  }

  /** Its pictures go along, or the next run would send them. Other parts go with the next download. */
  deleteStatements(guid: string): SqlStatement[] {
    return [
      statement('DELETE FROM jobDocumentLink WHERE jobGuid = ?', guid),
      this.deleteStatement(guid),
    ];
  }

  /** A job made here, with its parts and with what the server must hear of it. */
  insertNewJob(job: JobEntity, changes: readonly SqlStatement[]): Promise<void> {
    return this.batch([...storeNewJob(job, this), ...changes]);
  }

  /**
   * The server's jobs take the place of the stored ones and of their lists, all at once or not at all. Those that
   * came damaged stay as they were.
   */
  replaceJobTree(jobs: readonly JobEntity[], damaged: readonly string[] = []): Promise<void> {
    return this.inTurn(async () => {
      const waiting = await joinWaitingWork(jobs, this, this.jobHistories);
      const statements = [
        ...waiting.statements,
        ...replaceJobTree(jobs, { withWork: waiting.jobs, damaged }),
      ];
      return this.batchUnlessRepeated(statements, isJustTheServers);
    });
  }

  /** Of these jobs the server has told in the last download. Other parts of the rest go with the next one. */
  removeUnlisted(listed: readonly string[]): Promise<void> {
    return this.batch([removeUnlisted(listed)]);
  }

  /** What stores the positions of a job and of its component. */
  positionStatement(job: JobEntity): SqlStatement {
    updateGpsGeometricData(job);
    const columns = POSITION_COLUMNS.map((column) => `${column} = ?`).join(', ');
    return statement(
      `UPDATE job SET ${columns} WHERE guid = ?`,
      ...POSITION_COLUMNS.map((column) => job[column] ?? null),
      job.guid,
    );
  }

  /** The number of main jobs on each list that has any. */
  async getCountsByJobList(): Promise<Map<string, number>> {
    const counts = await this.executeRawQuery<{ jobListGuid: string; count: number }>(
      `SELECT jobListGuid, COUNT(*) AS count
        FROM job_job_lists_job_list JOIN job ON job.guid = jobGuid
        WHERE mainJobGuid IS NULL GROUP BY jobListGuid`,
    );
    return new Map(counts.map(({ jobListGuid, count }) => [jobListGuid, count]));
  }

  getByJobList(jobList: JobListEntity): Promise<JobRow[]> {
    return this.selectForList(this.selectOnJobList(jobList.guid)).getMany();
  }

  async getByJobHistoryGuid(jobHistoryGuid: string): Promise<JobEntity | undefined> {
    const condition = where('job.jobHistoryGuid = :jobHistoryGuid', { jobHistoryGuid });
    return (await super.selectFullyPopulatedData(condition).getOne()) ?? undefined;
  }

  getRelatedJobs({ guid }: JobEntity): Promise<JobEntity[]> {
    return this.fetch(where('job.mainJobGuid = :guid', { guid }), 'job.jobOrder');
  }

  getResources(job: JobEntity): Promise<JobResourceEntity[]> {
    return selectParts(JobResourceEntity, job).orderBy('part.resourceNo').getMany();
  }

  getProcedures(job: JobEntity): Promise<JobProcedureEntity[]> {
    return selectParts(JobProcedureEntity, job)
      .leftJoinAndSelect('part.documents', 'document')
      .orderBy('part.procedureNo')
      .getMany();
  }

  getJobGroups(job: JobEntity): Promise<JobJobGroupEntity[]> {
    return selectParts(JobJobGroupEntity, job).orderBy('part.jobGroupNo').getMany();
  }

  getExpectedFaults(job: JobEntity): Promise<JobExpectedFaultEntity[]> {
    return selectParts(JobExpectedFaultEntity, job).orderBy('part.expectedFaultNo').getMany();
  }

  getDocuments(job: JobEntity): Promise<JobDocumentLinkEntity[]> {
    return selectParts(JobDocumentLinkEntity, job).orderBy('part.documentNo').getMany();
  }

  /** Each document with its downloaded copy, if there is one. */
  getMSDocuments(job: JobEntity): Promise<JobMSDocumentEntity[]> {
    return selectParts(JobMSDocumentEntity, job)
      .leftJoinAndMapOne(
        'part.jobMSDocumentCache',
        'jobMSDocumentCache',
        'cache',
        'cache.jobMSDocumentGuid = part.guid',
      )
      .orderBy('part.managementSystemNo')
      .addOrderBy('part.managementSystemDocumentNo')
      .getMany();
  }

  getItems(job: JobEntity): Promise<JobItemEntity[]> {
    return selectParts(JobItemEntity, job)
      .leftJoinAndSelect('part.item', 'item')
      .leftJoinAndSelect('part.warehouse', 'warehouse')
      .orderBy('item.itemNo')
      .getMany();
  }

  /** The jobs made here, and those whose own coordinates were changed. */
  getJobsToSubmit(): Promise<JobEntity[]> {
    const isNew = where('job.createStatus = :isNew', { isNew: JobCreateStatus.New });
    const isPresent = where(getBooleanWhereClause(false, 'job.deleted'));
    // Without its number the server would take a job for another new one.
    const isMoved = allOf(hasPending('JobGPSCoordinate'), where(`job.jobNo <> ''`));
    return super.selectFullyPopulatedData(allOf(isPresent, anyOf(isNew, isMoved))).getMany();
  }

  getJobsWithUpdatedComponentGpsCoordinates(): Promise<JobEntity[]> {
    return super.selectFullyPopulatedData(hasPending('ComponentGPSCoordinate')).getMany();
  }

  /** What a search finds on each list, by due date: a job on several lists is found on each. */
  searchOnJobLists(text: string, isQr = false): Promise<JobOnList[]> {
    return this.selectHits(text, undefined, isQr)
      .innerJoin('job.jobLists', 'jobList')
      .select('job.guid', 'jobGuid')
      .addSelect('jobList.guid', 'jobListGuid')
      .addSelect('jobList.name', 'jobListName')
      .getRawMany<JobOnList>();
  }

  /** With what the lists show of them, by due date. */
  getForList(guids: readonly string[]): Promise<JobRow[]> {
    return this.selectForList(super.selectFullyPopulatedData(isOneOf('job.guid', guids))).getMany();
  }

  async searchLikeOnJobList(
    text: string,
    jobListGuid: string,
    isQr = false,
  ): Promise<FoundRows<JobRow>> {
    const condition = this.getSearchCondition(text, isQr);
    const hits = await this.selectOnJobList(jobListGuid, condition)
      .select('job.guid', 'guid')
      .orderBy('job.nextDate')
      .getRawMany<{ guid: string }>();
    return new FoundRows(
      hits.map(({ guid }) => guid),
      (guids) => this.getForList(guids),
    );
  }

  /** The main jobs that have a position, nearest first. */
  async getAllWithCoordinates(
    position: PositionFactors,
    condition?: SqlCondition,
  ): Promise<JobRow[]> {
    const query = super.selectFullyPopulatedData(allOf(isMainJob, hasPosition, condition));
    const { entities, raw } = await this.selectForList(query)
      .addSelect(closeness, 'closeness')
      .setParameters({ ...position })
      .orderBy('closeness', 'DESC')
      .addOrderBy('job.nextDate')
      .getRawAndEntities<{ closeness: number }>();
    return entities.map((job, index) =>
      Object.assign(job, { pointDistance: raw[index].closeness }),
    );
  }

  searchLikeAllWithCoordinates(
    position: PositionFactors,
    text: string,
    isQr = false,
  ): Promise<JobRow[]> {
    return this.getAllWithCoordinates(position, this.getSearchCondition(text, isQr));
  }

  /** Sub-jobs are found too. */
  protected override selectHits(text: string, _condition?: SqlCondition, isQr = false) {
    const found = this.getSearchCondition(text, isQr);
    return super.selectFullyPopulatedData(found).orderBy('job.nextDate');
  }

  protected override getSearchColumns() {
    return SEARCHED_COLUMNS;
  }

  private getSearchCondition(text: string, isQr: boolean): SqlCondition {
    const words = this.getSearchLikeExpression(text ?? '');
    return anyOf(
      isQr ? hasComponentCode(text) : isOnComponent(text),
      words.sql ? words : where('job.jobNo IS NOT NULL'),
    );
  }

  private selectOnJobList(jobListGuid: string, condition?: SqlCondition) {
    return super.selectFullyPopulatedData(allOf(isOnJobList(jobListGuid), isMainJob, condition));
  }

  private selectForList(query: SelectQueryBuilder<JobEntity>): SelectQueryBuilder<JobRow> {
    return query
      .leftJoin('job.jobHistory', 'jobHistory')
      .select(columnsOf(JOB_ROW))
      .orderBy('job.nextDate');
  }
}

function selectParts<Part extends ObjectLiteral>(type: RecordType<Part>, { guid }: JobEntity) {
  return BaseDatabaseEntity.connection
    .getRepository(type)
    .createQueryBuilder('part')
    .where('part.jobGuid = :guid', { guid });
}
