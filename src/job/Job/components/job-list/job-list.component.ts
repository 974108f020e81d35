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
import type { JobEntity } from '../../model/job.entity';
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
      [qrSearch]="former.isQr"
      [searchValue]="former.isQr ? '' : former.text"
      (clear)="find('')"
      (doSearch)="find($event)"
      (doSubmit)="find($event)"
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
  protected readonly search = new SearchHits<JobEntity, FoundRows<JobEntity>>((text, isQr) =>
    this.jobService.searchLikeOnJobList(text, this.jobListGuid(), isQr),
  );
  /** A phone makes the list anew when the user comes back from a job that he has found here. */
  protected readonly former = {
    text: this.jobListService.lastSearchValue ?? '',
    isQr: this.jobListService.lastSearchWasQr,
  };
  protected readonly jobs = computed<Rows<JobEntity>>(
    () => this.search.hits() ?? this.jobList()?.jobs ?? [],
  );
  private readonly loads = new LatestLoad();

  constructor() {
    this.search.text.set(this.former.text);
    this.search.isQr.set(this.former.isQr);
    listenTo(EventTopic.RefreshLeftPanel, () => this.loadJobList());
    listenTo(EventTopic.RefreshJob, (jobGuid) => this.refreshJob(jobGuid));
  }

  ionViewWillEnter() {
    void this.loadJobList();
  }

  /** The search box also tells what it was given: only a new text is a new search. */
  protected async find(text: string, isQr = false) {
    if (text === this.search.text() && isQr === this.search.isQr()) return;
    this.jobListService.lastSearchValue = text;
    this.jobListService.lastSearchWasQr = isQr;
    await this.search.search(text, isQr);
  }

  protected async qrScannerClicked(code: string) {
    await this.find(code, true);
    if (this.jobs().length === 0) {
      const message = this.translate.instant('JobList.NoJobsFound') as string;
      this.alerts.translateTitleAndShow('General.Title', message);
    }
  }

  protected onJobSelected({ guid }: JobEntity) {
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

  private loadJobList() {
    return this.loads.run(
      async () => {
        const jobList = await this.jobListService.getByGuid(this.jobListGuid());
        await this.jobListService.populateJobsOnJobList(jobList);
        // Before the whole list shows, where there is a search.
        await this.search.repeat();
        return jobList;
      },
      (jobList) => this.jobList.set(jobList),
    );
  }

  private async refreshJob(jobGuid: string) {
    const job = await this.jobService.getByGuid(jobGuid);
    if (!job) return;
    this.jobService.populateStatusAndOverdueDays(job);
    this.search.hits()?.replace(job);
    this.jobList.update((list) => list && { ...list, jobs: replaceRow(list.jobs ?? [], job) });
  }
}
