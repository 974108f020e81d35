import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { compareTexts } from '@/tools/texts';
import type { JobEntity, JobRow } from '../model/job.entity';
import { JobListEntity } from '../model/job-list.entity';
import { JobDatabaseService } from './job-database.service';
import { JobListApiService } from './job-list-api.service';
import { JobListChecksumService } from './job-list-checksum.service';
import { JobListDatabaseService } from './job-list-database.service';
import { JobService } from './job.service';

const { UNSYNCED_JOB_LIST_GUID } = JobListDatabaseService;

@Injectable({ providedIn: 'root' })
export class JobListService extends BusinessBaseService<JobListEntity> {
  protected readonly databaseService = inject(JobListDatabaseService);
  protected readonly apiService = inject(JobListApiService);
  private readonly units = inject(UnitService);
  private readonly jobs = inject(JobService);
  private readonly jobTable = inject(JobDatabaseService);
  private readonly translate = inject(TranslateService);
  private readonly checksum = inject(JobListChecksumService);

  /** Stands in addresses for the jobs nearby; no list with this guid is stored. */
  readonly nearbyJobsVirtualListGuid = '00000000-0000-0000-0000-000000000000';

  /** The server's lists with the number of their jobs, by name. */
  async getJobListOverview(): Promise<JobListEntity[]> {
    const [lists, counts] = await Promise.all([
      this.databaseService.getAll(),
      this.jobTable.getCountsByJobList(),
    ]);
    return lists
      .filter((list) => list.guid !== UNSYNCED_JOB_LIST_GUID)
      .map((list) => Object.assign(list, { jobCount: counts.get(list.guid) ?? 0 }))
      .sort((a, b) => compareTexts(toSortKey(a), toSortKey(b)));
  }

  /** The jobs that were made on this device. */
  async getUnsyncedJobList(): Promise<JobListEntity | undefined> {
    const list = await this.getByGuid(UNSYNCED_JOB_LIST_GUID);
    await this.populateJobsOnJobList(list);
    return list;
  }

  async populateJobsOnJobList(jobList: JobListEntity | undefined): Promise<void> {
    if (!jobList) return;
    jobList.jobs = await this.getJobs(jobList);
    jobList.jobCount = jobList.jobs.length;
    for (const job of jobList.jobs) this.jobs.populateStatusAndOverdueDays(job);
  }

  /** By due date. */
  getJobs(jobList: JobListEntity): Promise<JobRow[]> {
    return this.jobTable.getByJobList(jobList);
  }

  /** Fetches the selected unit's jobs, each with its lists and all its parts. */
  async retreiveAllJobs(): Promise<JobEntity[]> {
    const { unitNo } = await this.units.getSelectedUnit();
    return this.apiService.getJobs(unitNo);
  }

  /** From now on the user hears when the server has other jobs than those just fetched. */
  followChanges(): void {
    void this.checksum.run({ updateChecksum: true }).then(() => this.checksum.startTimer());
  }

  /** Its name follows the language; the texts may still be on their way when the app starts. */
  async addUnsyncedDummyJobList(): Promise<void> {
    const name: string = await firstValueFrom(this.translate.get('SideMenu.AddedJobs'));
    const list = Object.assign(new JobListEntity(), { guid: UNSYNCED_JOB_LIST_GUID, name });
    await this.updateOrInsertEntity(list);
  }
}

function toSortKey({ name }: JobListEntity): string {
  return (name ?? '').toLowerCase();
}
