/*
 * Holds the state of the start screen and passes the work to services. Entering the screen or a
 * RefreshLeftPanel event reloads the lists and repeats a running search; a RefreshJob event only
 * exchanges one job where it is shown. The chosen tab decides whether a search runs over the job
 * lists or the jobs nearby. The last search and the last opened job are also kept in JobService,
 * so a new instance of the screen can take them up again.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
} from '@angular/core';
import {
  IonBadge,
  IonContent,
  IonHeader,
  IonInfiniteScroll,
  IonItem,
  IonLabel,
  IonList,
  IonSegment,
  IonSegmentButton,
  IonSpinner,
  type InfiniteScrollCustomEvent,
  MenuController,
  ModalController,
  type SegmentCustomEvent,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { replaceRow, SearchHits } from '@/shared/components/search-hits';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { AlertService } from '@/shared/services/alert.service';
import { listenTo } from '@/shared/services/events.service';
import { PlatformService } from '@/shared/services/platform.service';
import { UserService } from '@/shared/user/services/user.service';
import { EventTopic } from '@/tools/event-topics';
import type { Rows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import type { JobHit } from '../../model/job-hit';
import type { JobListEntity } from '../../model/job-list.entity';
import type { JobRow } from '../../model/job.entity';
import { JobListService } from '../../services/job-list.service';
import { JobService } from '../../services/job.service';
import { NewJobEntry } from '../create-job/new-job-entry';
import { JobThumbnail } from '../job-thumbnail/job-thumbnail.component';
import { JobVirtualListComponent } from '../job-virtual-list/job-virtual-list.component';
import { createSearchList } from './group-hits';
import { NearbyJobs } from './nearby-jobs';

/** A short text finds thousands of jobs; drawing them all would hold the next letter up. */
const HITS_AT_ONCE = 50;

/**
 * The value of a segment button is cast to this without a check, so the buttons must use these
 * same words.
 */
type ListView = 'jobLists' | 'addedJobs' | 'jobsNearby';

/** The first screen: the job lists, the jobs made on the device, the jobs nearby, and a search over all. */
@Component({
  selector: 'job-list-overview',
  imports: [
    IonBadge,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonItem,
    IonLabel,
    IonList,
    IonSegment,
    IonSegmentButton,
    IonSpinner,
    JobThumbnail,
    JobVirtualListComponent,
    LeftPanelFooterComponent,
    OxaSearchBarComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  providers: [NearbyJobs],
  templateUrl: './job-list-overview.component.html',
  styleUrl: './job-list-overview.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobListOverviewComponent implements OnInit {
  /** From the route, when a phone returns from a job nearby. */
  readonly jobListGuid = input<string>();

  private readonly users = inject(UserService);
  private readonly jobService = inject(JobService);
  protected readonly jobListService = inject(JobListService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(ModalController);
  private readonly newJobs = inject(NewJobEntry);
  private readonly menu = inject(MenuController);
  private readonly isPhone = inject(PlatformService).isPhone();
  /**
   * Provided by this component, so its position and jobs live and end with the screen.
   */
  protected readonly nearby = inject(NearbyJobs);

  protected readonly listView = signal<ListView>('jobLists');
  /**
   * Undefined means not loaded yet; an empty array means that there are none.
   */
  protected readonly jobLists = signal<JobListEntity[] | undefined>(undefined);
  protected readonly unsyncedJobList = signal<JobListEntity | undefined>(undefined);
  /**
   * The tab is read when a search starts. Changing the tab alone does not search again.
   */
  protected readonly hits = new SearchHits<JobHit, Rows<JobHit>>((text, isQr) =>
    this.listView() === 'jobsNearby'
      ? this.nearby.searchJobsNearby(text, isQr)
      : this.jobService.searchOnJobLists(text, isQr),
  );
  protected readonly searchError = signal<string | undefined>(undefined);
  /**
   * Falls back to 50 whenever the hits change. A plain signal would carry a count of, say, 200
   * from one text over to the next and draw that many at once.
   */
  private readonly hitsShown = linkedSignal({
    source: this.hits.hits,
    computation: () => HITS_AT_ONCE,
  });
  protected readonly searchJobListObject = computed(() =>
    createSearchList(this.hits.hits() ?? [], this.hitsShown()),
  );
  protected readonly currentJobListGuid = signal<string | undefined>(undefined);
  /**
   * Starts from the service, so that a screen built anew still knows which job was opened last.
   */
  protected readonly currentJobGuid = signal(this.jobService.lastOpenedGuid);

  /**
   * Read once, while the fields are set up. A typed text is kept for the search bar in qrValue; a
   * scanned code is not, and is searched again in ngOnInit().
   */
  protected readonly restoresQrSearch = this.jobService.lastSearchWasQr;
  protected readonly qrValue = this.restoresQrSearch ? undefined : this.jobService.lastSearchValue;

  /**
   * loadData() can start again while an earlier run still waits for the database.
   */
  private readonly loads = new LatestLoad();

  constructor() {
    listenTo(EventTopic.RefreshLeftPanel, () => this.loadData());
    listenTo(EventTopic.RefreshJob, (jobGuid) => this.refreshJob(jobGuid));
  }

  ngOnInit() {
    // This guid stands in the path of a job that was opened without a list, so finding it here
    // means that the user returns from a job nearby. Inputs are not yet set in the constructor,
    // hence the check at this point.
    if (this.isPhone && this.jobListGuid() === this.jobListService.nearbyJobsVirtualListGuid) {
      this.listView.set('jobsNearby');
    }
    if (this.restoresQrSearch) void this.search(this.jobService.lastSearchValue ?? '', true);
  }

  ionViewWillEnter() {
    void this.loadData();
  }

  protected listViewChanged({ detail }: SegmentCustomEvent) {
    const view = detail.value as ListView;
    this.listView.set(view);
    // Nearby jobs need the position, so they are loaded when their tab is chosen and not before.
    if (view === 'jobsNearby') void this.nearby.loadJobsNearby();
  }

  /**
   * The text is noted before the search starts, so it is remembered even if the search fails. A
   * new search also takes away the error of the former one.
   */
  protected async search(text: string, isQr = false) {
    this.jobService.lastSearchValue = text;
    this.jobService.lastSearchWasQr = isQr;
    this.searchError.set(undefined);
    // Finding the position takes a while: the hits of the former text must not stand there meanwhile.
    if (this.listView() === 'jobsNearby' && !this.nearby.hasPosition) this.hits.clear();
    try {
      await this.hits.search(text, isQr);
    } catch (error) {
      // Callers start the search without waiting, so an error must end here; an unknown position,
      // for one, becomes a text on the screen.
      this.searchError.set(String(error));
    }
  }

  protected showMoreHits({ target }: InfiniteScrollCustomEvent) {
    // Goes from 50 to 100 and so on. It may pass the number of hits, as createSearchList() stops
    // at the last one.
    this.hitsShown.update((count) => count + HITS_AT_ONCE);
    // Ionic fires no further scroll event until it is told that this one is done.
    void target.complete();
  }

  protected async qrScannerClicked(code: string) {
    await this.search(code, true);
    // Only a search that really found nothing brings up the message; undefined hits do not.
    if (this.hits.hits()?.length === 0) {
      const message = this.translate.instant('JobList.NoJobsFound') as string;
      this.alerts.translateTitleAndShow('General.Title', message);
    }
  }

  /** A search that was cleared is forgotten: it must not hide the lists when the screen opens again. */
  protected clear() {
    // Searching for the empty text also overwrites the one remembered in JobService.
    void this.search('');
  }

  protected jobListSelected({ guid }: Pick<JobListEntity, 'guid'>) {
    this.currentJobListGuid.set(guid);
    return this.navigation.NavigateSideMenu(`JobList/${guid}`);
  }

  /** A job nearby is opened without a list. */
  protected onJobSelected(job: JobRow, jobList?: Pick<JobListEntity, 'guid'>) {
    // The signal serves this instance, the service the next one.
    this.currentJobGuid.set(job.guid);
    this.jobService.lastOpenedGuid = job.guid;
    const listGuid = jobList?.guid ?? this.jobListService.nearbyJobsVirtualListGuid;
    return this.navigation.NavigateMain(`JobList/${listGuid}/Job/${job.guid}`);
  }

  protected createJob() {
    return this.newJobs.showCreateJobDialog();
  }

  protected async sync() {
    // If the detail page does not close, nothing is synchronized.
    if (!(await this.navigation.closeDetail())) return;
    await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }

  protected openMenu() {
    return this.menu.open();
  }

  /**
   * Search and nearby jobs run on their own and are not waited for. Without a logged-in user the
   * job lists stay as they are, while the unsynced list is fetched all the same. Both are set
   * together once both are there.
   */
  private async loadData() {
    if (this.hits.text()) void this.search(this.hits.text(), this.hits.isQr());
    if (this.listView() === 'jobsNearby') void this.nearby.loadJobsNearby();
    await this.loads.run(
      async () => ({
        jobLists: (await this.users.getLoggedInUser())
          ? await this.jobListService.getJobListOverview()
          : this.jobLists(),
        unsyncedJobList: await this.jobListService.getUnsyncedJobList(),
      }),
      ({ jobLists, unsyncedJobList }) => {
        this.jobLists.set(jobLists);
        this.unsyncedJobList.set(unsyncedJobList);
      },
    );
  }

  /**
   * Exchanges the job among the jobs nearby and in the unsynced list; a job that is no longer
   * found changes nothing.
   */
  private async refreshJob(jobGuid: string) {
    const job = await this.jobService.getByGuid(jobGuid);
    if (!job) return;
    // Has to come before the exchange, as the rows take over this very object.
    this.jobService.populateStatusAndOverdueDays(job);
    this.nearby.replace(job);
    // A new list object is needed, since a signal tells of no change when it gets the same one. If
    // no list is loaded, it stays undefined.
    this.unsyncedJobList.update(
      (list) => list && { ...list, jobs: replaceRow(list.jobs ?? [], job) },
    );
  }
}
