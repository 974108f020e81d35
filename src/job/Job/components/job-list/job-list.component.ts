import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonHeader, ModalController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { replaceRow, SearchHits } from '@/shared/components/search-hits';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { EventTopic } from '@/tools/event-topics';
import type { FoundRows, Rows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import type { JobListEntity } from '../../model/job-list.entity';
import type { JobRow } from '../../model/job.entity';
import { JobListService } from '../../services/job-list.service';
import { JobService } from '../../services/job.service';
import { NewJobEntry } from '../create-job/new-job-entry';
import { JobVirtualListComponent } from '../job-virtual-list/job-virtual-list.component';

/** The jobs of one list, and a search among them. */
@Component({
  selector: 'job-list',
  imports: [
    IonHeader,
    JobVirtualListComponent,
    LeftPanelFooterComponent,
    OxaSearchBarComponent,
    ToolbarComponent,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="jobList()?.name ?? ''"
        [showAddButton]="true"
        [showBackButton]="true"
        (add)="createJob()"
        (back)="goBack()"
      />
    </ion-header>
    <oxa-searchbar
      (clear)="search.clear()"
      (doSearch)="search.search($event)"
      (doSubmit)="search.search($event)"
      (qrClick)="qrScannerClicked($event)"
    />
    <job-virtual-list
      [dataAvailable]="jobList() !== undefined"
      [guid]="jobList()?.guid"
      [jobs]="jobs()"
      (jobSelected)="onJobSelected($event)"
    />
    <oxa-left-panel-footer (syncClicked)="sync()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobListComponent {
  /** From the route. */
  readonly jobListGuid = input.required<string>();

  private readonly jobService = inject(JobService);
  private readonly jobListService = inject(JobListService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(ModalController);
  private readonly newJobs = inject(NewJobEntry);

  protected readonly jobList = signal<JobListEntity | undefined>(undefined);
  protected readonly search = new SearchHits<JobRow, FoundRows<JobRow>>((text, isQr) =>
    this.jobService.searchLikeOnJobList(text, this.jobListGuid(), isQr),
  );
  protected readonly jobs = computed<Rows<JobRow>>(
    () => this.search.hits() ?? this.jobList()?.jobs ?? [],
  );
  private readonly loads = new LatestLoad();

  constructor() {
    listenTo(EventTopic.RefreshLeftPanel, () => this.loadJobList());
    listenTo(EventTopic.RefreshJob, (jobGuid) => this.refreshJob(jobGuid));
  }

  ionViewWillEnter() {
    void this.loadJobList();
  }

  protected async qrScannerClicked(code: string) {
    await this.search.search(code, true);
    if (this.jobs().length === 0) {
      const message = this.translate.instant('JobList.NoJobsFound') as string;
      this.alerts.translateTitleAndShow('General.Title', message);
    }
  }

  protected onJobSelected({ guid }: JobRow) {
    return this.navigation.NavigateMain(`JobList/${this.jobListGuid()}/Job/${guid}`);
  }

  protected createJob() {
    return this.newJobs.showCreateJobDialog();
  }

  protected async sync() {
    if (!(await this.navigation.closeDetail())) return;
    await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }

  protected goBack() {
    return this.navigation.NavigateSideMenu('JobLists');
  }

  private async loadJobList() {
    await Promise.all([
      this.loads.run(
        async () => {
          const jobList = await this.jobListService.getByGuid(this.jobListGuid());
          await this.jobListService.populateJobsOnJobList(jobList);
          return jobList;
        },
        (jobList) => this.jobList.set(jobList),
      ),
      this.search.repeat(),
    ]);
  }

  private async refreshJob(jobGuid: string) {
    const job = await this.jobService.getByGuid(jobGuid);
    if (!job) return;
    this.jobService.populateStatusAndOverdueDays(job);
    this.search.hits()?.replace(job);
    this.jobList.update((list) => list && { ...list, jobs: replaceRow(list.jobs ?? [], job) });
  }
}
