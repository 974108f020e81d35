import type { Injector, ProviderToken } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { JobListService } from '@/job/Job/services/job-list.service';
import { JobService } from '@/job/Job/services/job.service';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { NavigationService } from '@/tools/navigation.service';
import { BareWriter, engine, restore, select } from './engine';
import { shown, watchFrames } from './frames';
import { recordedAnswers } from './recorded-answers';

const imagesSaved = countImages();

/** What the driver asks of the page. What `prepare…` does must not count in what follows it. */
export class Measurements {
  private emptyDevice?: Uint8Array;
  private components: ComponentEntity[] = [];
  private bareWriter?: BareWriter;

  constructor(private readonly injector: Injector) {}

  async connect(serverAddress: string, login: string, password: string) {
    await shown(() => !!document.querySelector('job-list-overview'));
    const connection = { guid: 'connection', databaseId: 1, serverAddress, login, password };
    const table = this.get(DatabaseSettingsService).databaseServiceExposed();
    await table.updateOrInsertEntity(Object.assign(new DatabaseSettingsEntity(), connection));
    await this.get(PelmoraApiService).reloadDatabaseSettings();
    this.emptyDevice = engine().export();
  }

  async prepareFirstRun() {
    await restore(this.emptyDevice!);
    await this.get(LocalStorageService).setFullSyncNextTime(true);
  }

  /** The server has nothing new to tell, and the client does not ask it again and again. */
  prepareNextRun() {
    recordedAnswers.forget();
  }

  /** A run as the user starts it, in its dialog. */
  async run() {
    recordedAnswers.rewind();
    const rowsBefore = rowsWritten();
    let longestGap = 0;
    const stop = watchFrames((time) => (longestGap = Math.max(longestGap, time)));
    const succeeded = await SynchronizationPage.show(
      this.get(ModalController),
      SynchronizationType.Synchronize,
    );
    stop();
    if (!succeeded) throw new Error('The run failed.');
    return { longestGap, rowsWritten: rowsWritten() - rowsBefore };
  }

  readAnswers() {
    return recordedAnswers.read();
  }

  prepareBareWriter(...tables: string[]) {
    this.bareWriter = new BareWriter(tables.length > 0 ? tables : undefined);
  }

  writeBare() {
    this.bareWriter!.write();
  }

  async readAnswersAndWriteBare() {
    await recordedAnswers.read();
    this.writeBare();
  }

  async prepareStoring() {
    if (this.components.length === 0) {
      this.components = await BaseDatabaseEntity.connection.query('SELECT * FROM component');
    }
    await restore(this.emptyDevice!);
  }

  async storeComponents() {
    await this.get(ComponentDatabaseService).updateOrInsertEntitiesCustom(this.components);
  }

  imagesSaved() {
    return imagesSaved();
  }

  /** Opens ten jobs, each when the one before it has taken its place on screen. */
  async openJobs(round: number) {
    const { nearbyJobsVirtualListGuid: noList } = this.get(JobListService);
    // In no order: finding them must not take longer among many.
    const jobs = select('SELECT guid, jobNo FROM job LIMIT 10 OFFSET ?', (round % 4) * 10);
    for (const [guid, jobNo] of jobs) {
      await this.get(NavigationService).NavigateMain(`JobList/${noList}/Job/${guid}`);
      await shown(() => {
        const [job, ...leaving] = document.querySelectorAll('job');
        const isComplete = !!job?.querySelector('ion-content') && leaving.length === 0;
        return isComplete && job.querySelector('h1')!.textContent.includes(String(jobNo));
      });
    }
  }

  /** Types into the search box above the job lists, and ends when hits are on screen. */
  searchJobs(text: string) {
    return search('job-list-overview', 'job-thumbnail', text);
  }

  /** Begins a job, and opens the search for the items that were used on it. */
  async openItemSearch() {
    const [[guid]] = select('SELECT guid FROM job WHERE jobHistoryGuid IS NULL');
    const jobs = this.get(JobService);
    await jobs.activate((await jobs.getByGuid(String(guid)))!);
    const { nearbyJobsVirtualListGuid: noList } = this.get(JobListService);
    const path = `JobList/${noList}/Job/${guid}/JobHistoryItemUsage/searchItems`;
    await this.get(NavigationService).NavigateMain(path);
    await shown(() => !!document.querySelector('jobhistory-itemsearch oxa-search-info'));
  }

  /** Ends when hits are on screen, each of which can show where it lies. */
  searchItems(text: string) {
    return search('jobhistory-itemsearch', 'item-search-row', text);
  }

  async prepareComponentSearch() {
    await this.get(NavigationService).NavigateSideMenu('MoveComponentSearch');
    await shown(() => !!document.querySelector('component-search oxa-search-info'));
  }

  /** Types into the search box above the components, and ends when hits are on screen. */
  async searchComponents(text: string) {
    const input = document.querySelector<HTMLInputElement>('component-search input')!;
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
    const [kind] = text.split(' ');
    await shown(() =>
      document
        .querySelector('component-search oxa-pick-row')
        ?.textContent.toLowerCase()
        .includes(kind),
    );
  }

  /** One look at each row, and the hits as the engine gives them. */
  searchBare(table: string, text: string) {
    select(`SELECT * FROM "${table}" WHERE lower(name) LIKE lower(?)`, `%${text}%`);
  }

  /** Shows all jobs as one list. */
  async openLongList() {
    const [[listGuid]] = select('SELECT jobListGuid FROM job_job_lists_job_list');
    engine().run(
      'INSERT OR IGNORE INTO job_job_lists_job_list (jobGuid, jobListGuid) SELECT guid, ? FROM job',
      [listGuid],
    );
    await this.get(NavigationService).NavigateSideMenu(`JobList/${listGuid}`);
    await shown(() => !!document.querySelector('job-list job-thumbnail'));
  }

  /** Counts the frames in which the list moves, and those of them that leave a part of its room empty. */
  async watchRows(seconds: number) {
    const scroller = document.querySelector('job-list .scroller')!;
    const counted = { frames: 0, withEmptyRow: 0 };
    let position = scroller.scrollTop;
    const stop = watchFrames(() => {
      if (scroller.scrollTop === position) return;
      position = scroller.scrollTop;
      const room = scroller.getBoundingClientRect();
      const rows = scroller.querySelectorAll('job-thumbnail');
      counted.frames++;
      if (
        rows[0].getBoundingClientRect().top > room.top ||
        rows[rows.length - 1].getBoundingClientRect().bottom < room.bottom
      ) {
        counted.withEmptyRow++;
      }
    });
    await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
    stop();
    return counted;
  }

  private get<T>(token: ProviderToken<T>): T {
    return this.injector.get(token);
  }
}

/** Types into the search box of a screen, and ends when hits are on view. */
function search(screen: string, row: string, text: string): Promise<void> {
  const input = document.querySelector<HTMLInputElement>(`${screen} input`)!;
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  input.form!.requestSubmit();
  return shown(() => {
    const hit = document.querySelector(`${screen} ${row}`)?.textContent;
    return !!hit?.toLowerCase().includes(text);
  });
}

function rowsWritten(): number {
  return Number(select('SELECT total_changes()')[0][0]);
}

function countImages(): () => number {
  let count = 0;
  const { put } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    if (value instanceof Blob) count++;
    return put.call(this, value, key);
  };
  return () => count;
}
