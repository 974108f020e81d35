import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { AlertController, ModalController } from '@ionic/angular';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EventsService } from '@/shared/services/events.service';
import { createTestApp } from '@/testing/test-app';
import { EventTopic } from '@/tools/event-topics';
import { query } from '@/testing/test-database';
import { JobComponent } from './job.component';

describe('JobComponent', () => {
  let fixture: ComponentFixture<JobComponent>;
  /** What came up over the screen: the messages of alerts, and the finalize dialogs. */
  let shown: string[];
  let doneDate: Date | undefined;

  beforeEach(async () => {
    shown = [];
    doneDate = undefined;
    const overlays = (nameOf: (options: { message: string }) => string) => ({
      create: async (options: { message: string }) => ({
        present: async () => void shown.push(nameOf(options)),
        onDidDismiss: async () => ({ data: doneDate }),
      }),
    });
    await createTestApp(
      {
        provide: ActivatedRoute,
        useValue: { snapshot: { paramMap: convertToParamMap({ jobGuid: 'j' }) } },
      },
      { provide: AlertController, useValue: overlays(({ message }) => message) },
      { provide: ModalController, useValue: overlays(() => 'finalize dialog') },
    );
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO user (guid, userNo, unitGuid, loggedIn) VALUES ('me', '1', 'u', 1)`);
    await query(`INSERT INTO options (guid, unitGuid) VALUES ('o', 'u')`);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const open = async () => {
    fixture = TestBed.createComponent(JobComponent);
    fixture.componentRef.setInput('jobGuid', 'j');
    await settle();
  };
  const settle = () =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.querySelector('job-state')).toBeTruthy();
    });
  const tap = (text: string) => {
    const buttons = [...fixture.nativeElement.querySelectorAll('ion-button')] as HTMLElement[];
    buttons.find((button) => button.textContent?.includes(text))!.click();
  };

  it('names the first thing that keeps a job from being finalized, in an order of its own', async () => {
    await query(
      `INSERT INTO job (guid, unitGuid, jobNo, nextDate, jobHistoryGuid)
        VALUES ('j', 'u', '1', '2020-01-01T00:00:00.000Z', 'h')`,
    );
    await query(`INSERT INTO jobHistory (guid, status) VALUES ('h', 'Open')`);
    await query(
      'UPDATE options SET resourceMandatoryJobHistory = 1, jobHistoryRemarkMandatory = 1',
    );
    await query(
      `INSERT INTO jobJobGroup (guid, jobGuid, jobGroupNo, requireRemark, itemUsageMandatoryOnJobHistory)
        VALUES ('g', 'j', '1', 1, 1)`,
    );
    await query(`INSERT INTO formTemplate (guid, unitGuid) VALUES ('t', 'u')`);
    await query(
      `INSERT INTO jobFormTemplate (guid, guidForMainObject, guidForReferencedObject, unitGuid, completion)
        VALUES ('f', 'j', 't', 'u', 1)`,
    );
    const remedies = [
      'UPDATE jobJobGroup SET requireRemark = 0',
      `INSERT INTO jobHistoryResource (guid, jobHistoryGuid, manhour) VALUES ('r', 'h', 2)`,
      `UPDATE jobHistory SET remark = 'Done'`,
      'UPDATE jobFormTemplate SET completion = 0',
      `INSERT INTO jobHistoryItem (guid, jobHistoryGuid, quantity) VALUES ('i', 'h', 1)`,
    ];
    for (const remedy of [...remedies, 'SELECT 1']) {
      await open();
      tap('Finalize Job');
      const before = shown.length;
      await vi.waitFor(() => expect(shown.length).toBe(before + 1));
      await query(remedy);
    }
    expect(shown).toEqual([
      'There must be a remark on this job before it can be finalized, since the job is overdue',
      'You must register man hours before finalizing the job',
      'You must add a remark before finalizing the job',
      'One or more forms have not been filled out or approved.',
      'You must add item usage before finalizing the job',
      'finalize dialog',
    ]);
  });

  it.each([
    [
      'jobSequenceIsNextJob = 0',
      "The Job can't be activated as it isn't the next Job in Job Sequence.",
    ],
    ['jobSequenceIsNextJob = 1', 'One or more forms have not been filled out or approved.'],
  ])('tells why a job with %s cannot be activated', async (place, message) => {
    await query(`INSERT INTO job (guid, unitGuid, isPartOfJobSequence) VALUES ('j', 'u', 1)`);
    await query(`UPDATE job SET ${place}`);
    await query(`INSERT INTO formTemplate (guid, unitGuid) VALUES ('t', 'u')`);
    await query(
      `INSERT INTO jobFormTemplate (guid, guidForMainObject, guidForReferencedObject, unitGuid, activation)
        VALUES ('f', 'j', 't', 'u', 1)`,
    );
    await open();
    tap('Activate Job');
    await vi.waitFor(() => expect(shown).toEqual([message]));
    expect(await query('SELECT guid FROM jobHistory')).toEqual([]);
  });

  it('activates and finalizes once, however often it is tapped, and tells the lists', async () => {
    await query(`INSERT INTO job (guid, unitGuid) VALUES ('j', 'u')`);
    const told: string[] = [];
    const events = TestBed.inject(EventsService);
    events.subscribe(EventTopic.RefreshLeftPanel, () => told.push('lists'));
    events.subscribe(EventTopic.RefreshJob, (guid) => told.push(guid));
    const state = () => fixture.nativeElement.querySelector('[aria-current]').textContent.trim();
    await open();
    tap('Activate Job');
    tap('Activate Job');
    await vi.waitFor(() => expect(state()).toBe('Activated'));
    await open();
    doneDate = new Date(2026, 2, 14);
    tap('Finalize Job');
    tap('Finalize Job');
    await vi.waitFor(() => expect(state()).toBe('Finalized'));
    expect(shown).toEqual(['finalize dialog']);
    expect(await query('SELECT status, doneDate FROM jobHistory')).toEqual([
      { status: 'Final', doneDate: '2026-03-14T00:00:00.000Z' },
    ]);
    expect(told).toEqual(['lists', 'j', 'lists', 'j']);
  });

  it('shows what a run has made of the job, and says when the job is gone', async () => {
    await query(`INSERT INTO job (guid, unitGuid, text) VALUES ('j', 'u', 'Check the seal')`);
    await open();
    const showsAfterRun = async (sql: string, text: string) => {
      await query(sql);
      TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
      await vi.waitFor(() => expect(fixture.nativeElement.textContent).toContain(text));
    };
    await showsAfterRun(`UPDATE job SET text = 'Check the valve'`, 'Check the valve');
    await showsAfterRun('DELETE FROM job', 'This job is no longer on the device.');
  });

  it('says why a job cannot be activated without a user', async () => {
    await query('UPDATE options SET jobCopyTextToRemarkOnHistory = 1');
    await query(`INSERT INTO job (guid, unitGuid, text) VALUES ('j', 'u', 'Check the seal')`);
    await open();
    await query('DELETE FROM user');
    tap('Activate Job');
    await vi.waitFor(() => expect(shown).toHaveLength(1));
    expect(shown[0]).toContain('Your user is missing');
  });
});
