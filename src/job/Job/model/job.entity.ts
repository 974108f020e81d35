import { Entity, JoinTable, ManyToMany } from 'typeorm';
import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import type { JobTemplateEntity } from '@/job/jobTemplate/model/job-template.entity';
import type { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { BooleanColumn, DateColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo, HasMany, UNTIED } from '@/shared/model/relations';
import type { JobCreateStatus } from '@/shared/model/types';
import { isNullOrUndefined } from '@/tools/values';
import type { JobDocumentLinkEntity } from './job-document-link.entity';
import type { JobExpectedFaultEntity } from './job-expected-fault.entity';
import type { JobItemEntity } from './job-item.entity';
import type { JobJobGroupEntity } from './job-job-group.entity';
import type { JobListEntity } from './job-list.entity';
import type { JobMSDocumentEntity } from './job-ms-document.entity';
import type { JobProcedureEntity } from './job-procedure.entity';
import type { JobResourceEntity } from './job-resource.entity';

export type JobStatus = 'NotActivated' | 'Activated' | 'Finalized';

@Entity({ name: 'job' })
export class JobEntity extends EntityBaseModel {
  /** Empty on a job made on the device until the server's copy arrives. */
  @TextColumn()
  jobNo?: string | null = '';

  @TextColumn()
  name?: string | null;

  @TextColumn()
  text?: string | null;

  @TextColumn()
  latestJobHistoryRemark?: string | null;

  /** The due date. */
  @DateColumn()
  nextDate?: string | null;

  @TextColumn()
  componentGuid?: string | null;

  @TextColumn()
  componentNo?: string | null;

  @TextColumn()
  componentName?: string | null;

  @TextColumn()
  componentNoStructure?: string | null;

  @TextColumn()
  componentNameStructure?: string | null;

  @TextColumn()
  componentTypeNo?: string | null;

  @TextColumn()
  responsibleUserGuid?: string | null;

  @TextColumn()
  responsibleUserNo?: string | null;

  @TextColumn()
  responsibleUserName?: string | null;

  @TextColumn()
  jobHistoryGuid?: string | null;

  @NumberColumn()
  componentGPSLatitude?: number | null;

  @NumberColumn()
  componentGPSLongitude?: number | null;

  @TextColumn()
  reportedBy?: string | null;

  @TextColumn()
  remarks?: string | null;

  @TextColumn()
  jobTemplateGuid?: string | null;

  @TextColumn()
  jobTemplateNo?: string | null;

  @TextColumn()
  jobTemplateName?: string | null;

  /** True on a job made on the device until the server has accepted it. */
  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @NumberColumn()
  createStatus?: JobCreateStatus | null;

  /** The job has sub-jobs. */
  @BooleanColumn()
  isMainJob?: boolean | null;

  /** The place among the sub-jobs of the main job. */
  @NumberColumn()
  jobOrder?: number | null;

  @TextColumn()
  mainJobGuid?: string | null;

  /** The colour of the mark, as a 24-bit RGB number; NULL when the component is not barricaded. */
  @NumberColumn()
  componentBarricaded?: number | null;

  @BooleanColumn({ default: false })
  jobSequenceIsNextJob?: boolean | null;

  @BooleanColumn({ nullable: false, default: false })
  isPartOfJobSequence?: boolean;

  @TextColumn()
  jobSequenceNextJobGuid?: string | null;

  @NumberColumn()
  gpsLatitude?: number | null;

  @NumberColumn()
  gpsLongitude?: number | null;

  // Sines and cosines of the job's position, or its component's: SQL has no such functions.
  @NumberColumn()
  gpsLatitudeSIN?: number | null;

  @NumberColumn()
  gpsLatitudeCOS?: number | null;

  @NumberColumn()
  gpsLongitudeSIN?: number | null;

  @NumberColumn()
  gpsLongitudeCOS?: number | null;

  /** Closeness to the device, filled by the queries for nearby jobs alone; larger is nearer. */
  @NumberColumn({ select: false })
  pointDistance?: number | null;

  @BelongsTo('jobHistory', 'jobHistoryGuid', { inverse: 'job', alone: true, eager: true })
  jobHistory?: JobHistoryEntity | null;

  @HasMany('jobFormTemplate', 'job')
  jobFormTemplates?: JobFormTemplateEntity[];

  @ManyToMany('jobList', undefined, UNTIED)
  @JoinTable({
    name: 'job_job_lists_job_list',
    joinColumn: { name: 'jobGuid' },
    inverseJoinColumn: { name: 'jobListGuid' },
  })
  jobLists?: JobListEntity[];

  @HasMany('jobResource', 'job')
  resources?: JobResourceEntity[];

  @HasMany('jobJobGroup', 'job')
  jobGroups?: JobJobGroupEntity[];

  @HasMany('jobProcedure', 'job')
  jobProcedures?: JobProcedureEntity[];

  @HasMany('jobExpectedFault', 'job')
  expectedFaults?: JobExpectedFaultEntity[];

  @HasMany('jobDocumentLink', 'job')
  documents?: JobDocumentLinkEntity[];

  @HasMany('jobMSDocument', 'job')
  managementSystemDocuments?: JobMSDocumentEntity[];

  @HasMany('jobItem', 'job')
  items?: JobItemEntity[];

  // What the services attach to a loaded job.
  status?: JobStatus;
  overdueDays?: number | null;
  statusImageString?: string;
  /** The sub-jobs of a main job. */
  relatedJobs?: JobEntity[];
  jobFormTemplatesActivation?: JobFormTemplateEntity[];
  jobFormTemplatesCompletion?: JobFormTemplateEntity[];
  jobFormTemplatesNotRequired?: JobFormTemplateEntity[];
  /** The user has told where the component stands while the job is being made. */
  movesComponent?: boolean;
  /** The template chosen while the job is being made. */
  jobTemplate?: JobTemplateEntity | null;

  hasCoordinates(this: JobRow): boolean {
    return (
      areBothPresent(this.gpsLatitude, this.gpsLongitude) ||
      areBothPresent(this.componentGPSLatitude, this.componentGPSLongitude)
    );
  }

  get jobDocuments(): JobDocumentLinkEntity[] | undefined {
    return this.documentsFrom('Job');
  }

  get componentDocuments(): JobDocumentLinkEntity[] | undefined {
    return this.documentsFrom('Component');
  }

  get safetyProcedureDocuments(): JobDocumentLinkEntity[] | undefined {
    return this.documentsFrom('SafetyProcedure');
  }

  get optionsDocuments(): JobDocumentLinkEntity[] | undefined {
    return this.documentsFrom('Options');
  }

  private documentsFrom(source: string) {
    return this.documents?.filter((document) => document.source === source);
  }
}

/** What the lists and the map read of a job: a whole one has many more columns, and long texts. */
export const JOB_ROW = {
  job: [
    'guid',
    'jobNo',
    'name',
    'text',
    'nextDate',
    'componentNo',
    'componentName',
    'componentNameStructure',
    'componentBarricaded',
    'componentGPSLatitude',
    'componentGPSLongitude',
    'gpsLatitude',
    'gpsLongitude',
  ],
  jobHistory: ['guid', 'status'],
} as const;

/** A job on a list, with what the services attach to it. */
export type JobRow = Pick<
  JobEntity,
  | (typeof JOB_ROW.job)[number]
  | 'hasCoordinates'
  | 'overdueDays'
  | 'pointDistance'
  | 'status'
  | 'statusImageString'
> & {
  jobHistory?: Pick<JobHistoryEntity, (typeof JOB_ROW.jobHistory)[number]> | null;
};

function areBothPresent(latitude?: number | null, longitude?: number | null): boolean {
  return !isNullOrUndefined(latitude) && !isNullOrUndefined(longitude);
}
