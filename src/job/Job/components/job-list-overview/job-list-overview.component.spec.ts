/*
 * Tests the nearby jobs on their own and the whole screen with its search, both on a real test
 * database with three pumps at known distances. The device position is a spy that answers HERE
 * unless a test changes it. The nearby tests call NearbyJobs directly; the search tests drive the
 * search bar and read the drawn sections. Timers are faked only where a test has to pass a delay
 * or an age.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { GeoLocationHelper } from '@/shared/services/geo-location-helper';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { createTestApp } from '@/testing/test-app';
import type { JobEntity } from '../../model/job.entity';
import { JobService } from '../../services/job.service';
import { JobListOverviewComponent } from './job-list-overview.component';
import { NearbyJobs } from './nearby-jobs';

/**
 * All jobs share this longitude, so their distance depends on latitude alone: 0.1 degrees north is
 * some 11 km, 2 degrees some 222 km.
 */
const HERE = { latitude: 55, longitude: 8, accuracy: 10 };

describe('job-list overview', () => {
  let jobs: JobService;
  let findPosition: ReturnType<typeof vi.spyOn>;

  beforeEach(async () => {
    // The screen provides NearbyJobs for itself, so tests that inject it without the screen need
    // it handed over here.
    await createTestApp(NearbyJobs);
    jobs = TestBed.inject(JobService);
    findPosition = vi
      .spyOn(TestBed.inject(GeoLocationHelper), 'getCoordinates')
      .mockResolvedValue(HERE);
    const [deck, engine] = [
      { guid: 'deck', name: 'Deck' },
      { guid: 'engine', name: 'Engine' },
    ];
    // One degree of latitude is some 111 km.
    const received = [
      { guid: 'pump here', gpsLatitude: 55, jobLists: [deck, engine] },
      { guid: 'pump 11 km away', gpsLatitude: 55.1, jobLists: [deck] },
      { guid: 'pump 222 km away', gpsLatitude: 57, jobLists: [] },
    ].map((job) => ({ ...job, jobNo: job.guid, name: job.guid, gpsLongitude: 8 }));
    // The plain objects hold just the fields that matter here, hence the cast.
    await jobs.replaceJobs(received as unknown as JobEntity[]);
  });

  afterEach(async () => {
    // A test that fails halfway leaves its fake timers behind, which could stall the closing of
    // the database and the next test.
    vi.useRealTimers();
    await BaseDatabaseEntity.connection.destroy();
  });

  describe('jobs nearby', () => {
    const shown = (nearby: NearbyJobs) => nearby.jobsNearby()?.map(({ name }) => name);

    it('follow the slider once it rests, and keep the new state of a changed job', async () => {
      // 50 km takes in the pump at 11 km and leaves out the one at 222 km.
      await TestBed.inject(LocalStorageService).setDistanceSliderValue(50);
      const nearby = TestBed.inject(NearbyJobs);
      await nearby.loadJobsNearby();
      expect(shown(nearby)).toEqual(['pump here', 'pump 11 km away']);

      const changed = (await jobs.getByGuid('pump 11 km away'))!;
      // The new name must appear without loading again, and must still be there after the job has
      // been filtered out and in.
      nearby.replace(Object.assign(changed, { name: 'changed' }));
      vi.useFakeTimers();
      // Two moves in quick succession: nothing changes until the slider has rested for 500 ms, and
      // then only the 10 counts, which shuts out the pump at 11 km.
      for (const kilometres of [5, 10]) nearby.chooseDistance(kilometres);
      expect(shown(nearby)).toEqual(['pump here', 'changed']);
      vi.advanceTimersByTime(500);
      expect(shown(nearby)).toEqual(['pump here']);
      // At 12 km the job is back, still under its changed name.
      nearby.chooseDistance(12);
      vi.advanceTimersByTime(500);
      expect(shown(nearby)).toEqual(['pump here', 'changed']);
      // Reading the storage may need real timers, so they return before the wait.
      vi.useRealTimers();
      expect(await TestBed.inject(LocalStorageService).getDistanceSliderValue()).toBe(12);
    });

    it('are looked for where the user is by now', async () => {
      const nearby = TestBed.inject(NearbyJobs);
      await nearby.loadJobsNearby();
      // Only the clock is moved, by one minute; timers go on, so the database calls can finish.
      // The position found before must not be used again after that time.
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
      findPosition.mockResolvedValue({ ...HERE, latitude: 57 });
      await nearby.loadJobsNearby();
      expect(shown(nearby)).toEqual(['pump 222 km away']);
    });

    it('say that the position is unknown, and look for it again next time', async () => {
      // Fails once; the next call gets HERE again.
      findPosition.mockRejectedValueOnce(new Error('Switch it on'));
      const nearby = TestBed.inject(NearbyJobs);
      await nearby.loadJobsNearby();
      expect(nearby.jobsNearbyError()).toBe('Error: Switch it on');
      await nearby.loadJobsNearby();
      // Success has to remove the former error too. Two jobs lie within the distance that holds
      // when none was chosen.
      expect([nearby.jobsNearbyError(), nearby.jobsNearby()?.length]).toEqual([undefined, 2]);
    });
  });

  it('says so when there are no lists', async () => {
    await BaseDatabaseEntity.connection.query('DELETE FROM jobList');
    // The screen asks for the job lists only when a user is logged in; without this row they would
    // stay undefined, which is not the same as none.
    await BaseDatabaseEntity.connection.query('INSERT INTO user (guid, loggedIn) VALUES (1, 1)');
    const fixture = TestBed.createComponent(JobListOverviewComponent);
    await fixture.whenStable();
    // Before the first load the lists are unknown, so the text must not yet claim that there are
    // none.
    expect(fixture.nativeElement.textContent).not.toContain('Could not find any Jobs.');
    fixture.componentInstance.ionViewWillEnter();
    await vi.waitFor(() =>
      expect(fixture.nativeElement.textContent).toContain('Could not find any Jobs.'),
    );
  });

  describe('search', () => {
    let fixture: ComponentFixture<JobListOverviewComponent>;
    let element: HTMLElement;

    beforeEach(() => {
      fixture = TestBed.createComponent(JobListOverviewComponent);
      element = fixture.nativeElement;
      // Ionic calls this on a page in its outlet; a fixture has no outlet, so the test does it.
      fixture.componentInstance.ionViewWillEnter();
    });

    // Emits from the search bar directly, past the typing. The bar is looked up each time, after
    // the screen has settled.
    const search = async (text: string) => {
      await fixture.whenStable();
      const box = fixture.debugElement.query(By.directive(OxaSearchBarComponent));
      (box.componentInstance as OxaSearchBarComponent).doSearch.emit(text);
    };
    // One array for each section: the heading of the list first, then the numbers of its jobs.
    const hits = () =>
      [...element.querySelectorAll('section')].map((group) =>
        [...group.querySelectorAll('h2, .number')].map((text) => text.textContent?.trim()),
      );

    it('shows a job under each of its lists, and one that is on none not at all', async () => {
      await search('pump');
      const expected = [
        ['Deck', 'pump 11 km away', 'pump here'],
        ['Engine', 'pump here'],
      ];
      // The order of jobs within a list is left open, so each group is sorted; capitals sort
      // before small letters, which keeps the heading in front.
      await vi.waitFor(() => expect(hits().map((group) => group.toSorted())).toEqual(expected));
    });

    it('draws the first of many hits, and more as the user scrolls', async () => {
      // Makes 70 jobs, more than the 50 that are drawn at once and fewer than two such portions.
      await BaseDatabaseEntity.connection.query(
        `WITH RECURSIVE number(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < 70)
          INSERT INTO job (guid, jobNo, name) SELECT n, n, 'fan ' || n FROM number`,
      );
      await BaseDatabaseEntity.connection.query(
        `INSERT INTO job_job_lists_job_list (jobGuid, jobListGuid)
          SELECT guid, iif(jobNo > 40, 'deck', 'engine') FROM job WHERE name LIKE 'fan%'`,
      );
      // Leaves out the heading of each group, so that only jobs are counted.
      const drawn = () => hits().flatMap(([, ...jobNumbers]) => jobNumbers);
      await search('fan');
      await vi.waitFor(() => expect(drawn().length).toBe(50));
      const end = element.querySelector('ion-infinite-scroll')!;
      // The screen calls complete() on the element after adding hits, so the test gives it one
      // that does nothing.
      Object.assign(end, { complete: async () => undefined });
      end.dispatchEvent(new CustomEvent('ionInfinite'));
      // The set drops repeats, so 70 means that each job is drawn, not that some are drawn twice.
      await vi.waitFor(() => expect(new Set(drawn()).size).toBe(70));
    });

    it('does not leave old hits under a new text when no position is known', async () => {
      await search('pump');
      await vi.waitFor(() => expect(hits().length).toBe(2));
      // The tabs are looked for only after the text is cleared.
      await search('');
      await vi.waitFor(() => expect(element.querySelector('ion-segment')).toBeTruthy());
      // From here on no position can be found, so the nearby search fails instead of replacing the
      // two groups.
      findPosition.mockRejectedValue(new Error('Switch it on'));
      const nearby = new CustomEvent('ionChange', { detail: { value: 'jobsNearby' } });
      element.querySelector('ion-segment')!.dispatchEvent(nearby);
      await search('11 km');
      await vi.waitFor(() => expect(element.textContent).toContain('Switch it on'));
      expect(hits()).toEqual([]);
    });
  });
});
