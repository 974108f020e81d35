/*
 * Drives the screens for hours and remarks against a test database, with Ionic's dialogs and
 * alerts replaced by fakes. Tests open a screen, act through its DOM elements and mostly read the
 * tables afterwards to see what was stored. The fake dialog takes its results from a queue shared
 * by the tests, so that queue has to be filled before the tap that opens a dialog. Leaving a
 * screen is played by calling `canDeactivate`, which is expected to resolve only after pending
 * work is stored.
 */
import type { Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { AlertController, ModalController, type ModalOptions } from '@ionic/angular';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import { JobHistoryEntity } from '../model/job-history.entity';
import type { JobHistoryComponentBase } from './job-history-component.base';
import { JobHistoryRemarksComponent } from './job-history-remarks/job-history-remarks.component';
import { JobHistoryResourcesComponent } from './job-history-resources/job-history-resources.component';

describe('registration screens', () => {
  /** What the user answers to the next dialogs; nothing stands for Cancel. */
  let answers: unknown[];
  let lastDialog: ModalOptions;
  let alerts: string[];

  beforeEach(async () => {
    answers = [];
    alerts = [];
    const dialogs = {
      create: async (options: ModalOptions) => {
        lastDialog = options;
        return {
          present: async () => undefined,
          // One answer leaves the queue per dismissed dialog, and an empty queue yields undefined,
          // just like Cancel. Answers that remain therefore show that no further dialog was
          // opened.
          onDidDismiss: async () => ({ data: answers.shift() }),
        };
      },
    };
    const messages = {
      create: async ({ message }: { message: string }) => ({
        // Recorded on presenting, so an alert that is created but never shown does not count.
        present: async () => void alerts.push(message),
      }),
    };
    await createTestApp(
      { provide: ModalController, useValue: dialogs },
      { provide: AlertController, useValue: messages },
    );
    // These rows depend on each other: job 'j' points to registration 'h', and the logged-in user
    // 'me' belongs to the same unit 'u' as the job.
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO user (guid, userNo, unitGuid, loggedIn) VALUES ('me', '1', 'u', 1)`);
    await query(`INSERT INTO options (guid, unitGuid) VALUES ('o', 'u')`);
    await query(
      `INSERT INTO job (guid, unitGuid, jobNo, jobHistoryGuid) VALUES ('j', 'u', '7', 'h')`,
    );
    await query(`INSERT INTO jobHistory (guid, unitGuid, status) VALUES ('h', 'u', 'Open')`);
  });

  // The connection hangs on the class and not on the test module, so it is closed here by hand.
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // Without a `jobGuid` the screen opens in create mode. The fixture is handed out only once
  // `ion-content` is there, so callers can query elements right away.
  const open = async <T extends JobHistoryComponentBase>(screen: Type<T>, jobGuid?: string) => {
    const fixture = TestBed.createComponent(screen);
    fixture.componentRef.setInput('jobGuid', jobGuid);
    fixture.componentRef.setInput('createMode', !jobGuid);
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.querySelector('ion-content')).toBeTruthy();
    });
    return fixture;
  };
  const find = (fixture: ComponentFixture<unknown>, selector: string) =>
    fixture.nativeElement.querySelector(selector) as HTMLElement;
  const leave = (fixture: ComponentFixture<JobHistoryComponentBase>) =>
    fixture.componentInstance.canDeactivate();

  // The second row has no guid, so the screen is in create mode while no draft was set. The
  // fixture is built by hand because `open` sets no `jobListGuid`, which the first path contains.
  it.each([
    ['a job that is not on the device', 'gone', 'JobList/l/Job/gone'],
    ['a job that is no longer being made', undefined, 'JobLists/create'],
  ])('leave the word to the screen of %s', async (_, jobGuid, path) => {
    const go = vi.spyOn(TestBed.inject(NavigationService), 'NavigateMain').mockResolvedValue();
    const fixture = TestBed.createComponent(JobHistoryResourcesComponent);
    fixture.componentRef.setInput('jobListGuid', 'l');
    fixture.componentRef.setInput('jobGuid', jobGuid);
    fixture.componentRef.setInput('createMode', !jobGuid);
    await vi.waitFor(() => expect(go).toHaveBeenCalledWith(path));
  });

  describe('time', () => {
    const add = (fixture: ComponentFixture<unknown>) =>
      find(fixture, 'oxa-add-button button').click();
    const rows = () => query('SELECT manhour, resourceDoneDate AS day FROM jobHistoryResource');
    const total = (fixture: ComponentFixture<unknown>) =>
      find(fixture, 'oxa-add-button .value').textContent?.trim();

    it('registers once, however often the button is tapped, and then changes that registration', async () => {
      const fixture = await open(JobHistoryResourcesComponent, 'j');
      // The 9 is bait: a second dialog opened by the second tap would take it, and the total would
      // not settle at 2.5, shown as 2 h 30 m.
      answers = [2.5, 9];
      add(fixture);
      add(fixture);
      await vi.waitFor(() => expect(total(fixture)).toBe('2 h 30 m'));
      answers = [3];
      add(fixture);
      await vi.waitFor(() => expect(total(fixture)).toBe('3 h 0 m'));
      expect(await rows()).toEqual([{ manhour: 3, day: null }]);
      // Two confirmed values leave a single pending change, which carries the latest one.
      expect(await query('SELECT changeType, changeValue FROM changeLog')).toEqual([
        { changeType: 'ManHour', changeValue: 3 },
      ]);
    });

    it('is left only when the hours that were just confirmed are stored', async () => {
      const fixture = await open(JobHistoryResourcesComponent, 'j');
      answers = [2.5];
      add(fixture);
      // Nothing waits between the tap and leaving, so `canDeactivate` itself has to hold until the
      // dialog is answered and the row is written.
      expect(await leave(fixture)).toBe(true);
      expect(await rows()).toEqual([{ manhour: 2.5, day: null }]);
    });

    it('moves hours to another day only when the hours are confirmed too', async () => {
      // With this option the day is asked for first and the hours second, hence two answers per
      // change below.
      await query('UPDATE options SET registerHoursOverDays = 1');
      await query(
        `INSERT INTO jobHistoryResource (guid, jobHistoryGuid, resourceNo, manhour, resourceDoneDate)
          VALUES ('r', 'h', '1', 120.25, '2026-03-14T00:00:00.000Z')`,
      );
      const fixture = await open(JobHistoryResourcesComponent, 'j');
      const change = async (...given: unknown[]) => {
        // The extra entry marks the end: once it is the only one left, the dialogs for the given
        // answers have been dismissed.
        answers = [...given, 'not asked for'];
        find(fixture, 'jobhistory-resource-item ion-item').click();
        await vi.waitFor(() => expect(answers).toEqual(['not asked for']));
        await leave(fixture);
        await fixture.whenStable();
      };
      // The same day as stored, so nothing is moved; the undefined cancels the hours dialog.
      await change('2026-03-14', undefined);
      expect(lastDialog.componentProps).toMatchObject({ isMoved: false });
      await change('2026-03-16', undefined);
      expect(lastDialog.componentProps).toMatchObject({ isMoved: true });
      // Cancelling the hours drops the new day as well: 120.25 still reads 120 h 15 m on the old
      // date.
      expect(find(fixture, 'jobhistory-resource-item').textContent).toMatch(
        /120 h 15 m.*3\/14\/26/,
      );
      expect(await rows()).toEqual([{ manhour: 120.25, day: '2026-03-14T00:00:00.000Z' }]);

      await change('2026-03-16', 100);
      await vi.waitFor(async () =>
        expect(await rows()).toEqual([{ manhour: 100, day: '2026-03-16T00:00:00.000Z' }]),
      );
    });

    it('says why a user without a row for the unit cannot register', async () => {
      // The user's unit no longer matches the job's unit 'u', although the user is still logged
      // in.
      await query(`UPDATE user SET unitGuid = 'elsewhere'`);
      const fixture = await open(JobHistoryResourcesComponent, 'j');
      add(fixture);
      await vi.waitFor(() => expect(alerts).toHaveLength(1));
      expect(alerts[0]).toContain('Your user is missing in the unit of this job');
      expect(await rows()).toEqual([]);
    });

    it('changes nothing but the draft of a job that is being made', async () => {
      const jobHistory = Object.assign(new JobHistoryEntity(), { guid: 'new', status: 'Open' });
      const creator = TestBed.inject(JobCreatorService);
      // The draft has to be set before the screen opens, since `open` without a guid gives the
      // screen nothing else to find the job by.
      creator.setJobDraft(Object.assign(new JobEntity(), { guid: 'draft', jobHistory }));
      const fixture = await open(JobHistoryResourcesComponent);
      for (const hours of [1, 2]) {
        answers = [hours];
        add(fixture);
        await vi.waitFor(() => expect(total(fixture)).toBe(`${hours} h 0 m`));
      }
      // The second round replaces the hours of the first instead of adding a resource, and the
      // number equals the seeded user's `userNo`.
      expect(jobHistory.resources).toMatchObject([{ manhour: 2, resourceNo: '1' }]);
      expect([await rows(), await query('SELECT * FROM changeLog')]).toEqual([[], []]);
    });
  });

  describe('remarks', () => {
    // The events are dispatched in one go without waiting, which is what makes the edits overlap.
    const type = (fixture: ComponentFixture<unknown>, ...texts: string[]) => {
      for (const value of texts) {
        const typed = new CustomEvent('ionInput', { detail: { value } });
        find(fixture, 'ion-textarea').dispatchEvent(typed);
      }
    };
    const remarks = () => query('SELECT text, deleted FROM jobHistoryResponse');
    const changes = () => query('SELECT changeType, objectDeleted FROM changeLog');

    it('stores the last of edits that overlap, and does so before the screen is left', async () => {
      const fixture = await open(JobHistoryRemarksComponent, 'j');
      // The spy only counts; the original method still runs, so the change log is really written.
      const store = vi.spyOn(TestBed.inject(JobChangeLogService), 'createChangeLogForResponses');
      expect(await remarks()).toEqual([]);
      type(fixture, 'W', 'Wo', '', 'N', 'New', 'New seal');
      expect(await leave(fixture)).toBe(true);
      expect(await remarks()).toEqual([{ text: 'New seal', deleted: 0 }]);
      // Six edits but two calls: edits that arrive while one is being stored do not each get a
      // store of their own.
      expect(store).toHaveBeenCalledTimes(2);
      expect(await changes()).toEqual([{ changeType: 'Remarks', objectDeleted: 0 }]);

      // Emptying a remark that was begun here takes away both its row and its pending change, so
      // nothing is left over.
      type(fixture, 'New', '');
      await leave(fixture);
      expect(await remarks()).toEqual([]);
      expect(await changes()).toEqual([]);
    });

    it("lists other remarks; the user's own older ones can be changed and deleted", async () => {
      await query(
        `INSERT INTO jobHistoryResponse (guid, jobHistoryGuid, createUserGuid, createDate, text) VALUES
          ('new', 'h', 'me', '2026-03-03', 'Newest'), ('old', 'h', 'me', '2026-03-01', 'Old'),
          ('theirs', 'h', 'you', '2026-03-02', 'Theirs')`,
      );
      const fixture = await open(JobHistoryRemarksComponent, 'j');
      // Queried anew on each call, because the list is rendered again after a change or deletion.
      const rows = () =>
        [
          ...fixture.nativeElement.querySelectorAll('jobhistory-response-thumbnail'),
        ] as HTMLElement[];
      const texts = () => rows().map((row) => row.querySelector('.text')?.textContent);
      // The user's newest remark is missing from the list, and the others run from the latest date
      // to the earliest.
      expect(texts()).toEqual(['Theirs', 'Old']);

      // Two quick taps may open one dialog only; a second would take the other text and overwrite
      // the correction.
      answers = ['Old, corrected', 'a second dialog'];
      rows()[1].querySelector('ion-item')!.click();
      rows()[1].querySelector('ion-item')!.click();
      await vi.waitFor(() => expect(texts()).toEqual(['Theirs', 'Old, corrected']));
      rows()[1].querySelector<HTMLElement>('ion-item-option')!.click();
      await vi.waitFor(() => expect(texts()).toEqual(['Theirs']));
      expect(await query('SELECT objectGuid, objectDeleted FROM changeLog')).toEqual([
        { objectGuid: 'old', objectDeleted: 1 },
      ]);
      // Unlike the remark begun on the screen, this one keeps its row, marked as deleted and with
      // the corrected text.
      expect(await query(`SELECT text FROM jobHistoryResponse WHERE deleted = 1`)).toEqual([
        { text: 'Old, corrected' },
      ]);
    });
  });
});
