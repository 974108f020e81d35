import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import { ComponentService } from '@/job/component/services/component.service';
import {
  ChangeLogService,
  type LoggedChange,
} from '@/shared/changeLog/services/change-log.service';
import { AlertService } from '@/shared/services/alert.service';
import { EventsService } from '@/shared/services/events.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { PlatformService } from '@/shared/services/platform.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { SqlStatement } from '@/tools/database/sql';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { noName } from '@/tools/record-texts';
import { isEmpty } from '@/tools/values';
import type { JobEntity } from '../model/job.entity';
import { NEW_JOB_PATH } from '../model/new-job-path';
import { JobDatabaseService } from './job-database.service';
import { createJobDraft, reviveJobDraft, setComponent } from './job-draft';
import { JobListService } from './job-list.service';
import { NewJobRulesService } from './new-job-rules.service';

/**
 * Holds the one job that is being made on the device. All screens of its making work on this very
 * object; nothing of it is stored before the user saves it, and nothing of it is left when he does not.
 */
@Injectable({ providedIn: 'root' })
export class JobCreatorService {
  private readonly jobs = inject(JobDatabaseService);
  private readonly jobLists = inject(JobListService);
  private readonly rules = inject(NewJobRulesService);
  private readonly components = inject(ComponentService);
  private readonly componentTable = inject(ComponentDatabaseService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly units = inject(UnitService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);
  private readonly isPhone = inject(PlatformService).isPhone();

  private jobDraft?: JobEntity;
  private leaving?: Promise<boolean>;
  /** The draft was begun on the screen of its component, to which its own screen returns. */
  fromComponent = false;

  getJobDraft(): JobEntity | undefined {
    return this.jobDraft;
  }

  setJobDraft(job: JobEntity | undefined): void {
    this.jobDraft = job;
  }

  /**
   * Begins a job: an open one, or with "Final" one that is done already. A job that is still being made
   * comes first: the user may save it, or stay with it.
   */
  async start(status: 'Open' | 'Final', component?: ComponentEntity): Promise<void> {
    if (!(await this.canDeactivate())) return;
    // A screen of the former job would take the new one for its own.
    if (!(await this.navigation.closeDetail())) return;
    await this.jobLists.addUnsyncedDummyJobList();
    const { guid } = await this.units.getUnitOrSelected(component?.unitGuid);
    const draft = createJobDraft(status, guid);
    if (component) setComponent(draft, component);
    this.fromComponent = component !== undefined;
    this.jobDraft = draft;
    await this.navigation.NavigateMain(NEW_JOB_PATH);
    // Another screen may have refused to give way.
    if (!this.navigation.isMainAt(NEW_JOB_PATH)) this.jobDraft = undefined;
  }

  /** Goes on with a draft that was written down before the device closed the app. */
  resume(draft: JobEntity): JobEntity {
    return (this.jobDraft = reviveJobDraft(draft));
  }

  /** Whoever leaves the making of a job is asked, once, whether to save it; false keeps him there. */
  canDeactivate(): Promise<boolean> {
    return (this.leaving ??= this.saveJobBeforeLeave().finally(() => (this.leaving = undefined)));
  }

  /** False when the user thinks better of it. What cannot be stored leaves the draft as it was. */
  async saveJob(job: JobEntity): Promise<boolean> {
    const { warnOnMissingResource } = await this.settings.getOptions(job.unitGuid);
    if (warnOnMissingResource && isEmpty(job.resources)) {
      if (!(await this.ask('Job.CreateJobNoRessourceWarrning'))) return false;
    }
    await this.setDocumentGroup(job);
    await this.jobs.insertNewJob(job, [
      ...this.keepComponentPosition(job),
      ...describeChanges(job).flatMap((change) => this.changeLog.changeStatements(change)),
    ]);
    this.jobDraft = undefined;
    if (!this.isPhone) this.events.publish(EventTopic.RefreshLeftPanel);
    return true;
  }

  private async saveJobBeforeLeave(): Promise<boolean> {
    const job = this.jobDraft;
    if (!job) return true;
    const wantsToSave = await this.ask('Job.SaveJobBeforeLeave');
    // He has touched the screen beside the question.
    if (wantsToSave === undefined) return false;
    if (!wantsToSave) {
      this.jobDraft = undefined;
      return true;
    }
    if ((await this.rules.findMissing(job)).size > 0) {
      this.alerts.translateTitleAndShow('General.Title', this.text('Job.CantSaveJob'));
      return false;
    }
    return this.saveJob(job);
  }

  /** The pictures of a job are filed with its component's documents. */
  private async setDocumentGroup(job: JobEntity): Promise<void> {
    const component = job.componentGuid && (await this.components.getByGuid(job.componentGuid));
    if (!component) return;
    const pictures = [...(job.jobDocuments ?? []), ...(job.jobHistory?.jobHistoryPictures ?? [])];
    for (const picture of pictures) picture.documentGroupNo = component.documentGroupNo;
  }

  /** The next new job begins with the position that the device knows of the component. */
  private keepComponentPosition(job: JobEntity): SqlStatement[] {
    if (!job.movesComponent) return [];
    const { componentGuid, componentGPSLatitude, componentGPSLongitude } = job;
    const { componentTable } = this;
    return [
      componentTable.positionStatement(componentGuid, componentGPSLatitude, componentGPSLongitude),
    ];
  }

  private ask(question: string): Promise<boolean | undefined> {
    return this.alerts.showConfirmationDialog(this.text('General.Title'), this.text(question));
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}

/** What the server must hear of a new job. The position that its component had here may be old by now. */
function describeChanges(job: JobEntity): LoggedChange[] {
  const { jobHistory } = job;
  const displayName = noName(job.jobNo, job.name);
  const ofJob = { displayName, primaryReferenceGuid: job.guid };
  const changes: LoggedChange[] = (jobHistory?.jobHistoryPictures ?? []).map(({ guid }) => ({
    objectGuid: guid,
    changeType: 'Images',
    displayName,
    primaryReferenceGuid: jobHistory?.guid,
  }));
  if (job.movesComponent) {
    const objectGuid = job.componentGuid ?? '';
    changes.push({ objectGuid, changeType: 'ComponentGPSCoordinate', ...ofJob });
  }
  changes.push({
    objectGuid: job.guid,
    changeType: 'CreateJob',
    displayName: job.name,
    primaryReferenceGuid: jobHistory?.guid,
  });
  if (jobHistory) {
    changes.push({ objectGuid: jobHistory.guid, changeType: 'CreateJobFinalized', ...ofJob });
  }
  return changes;
}
