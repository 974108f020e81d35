import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { AlertController } from '@ionic/angular';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import type { JobEntity } from '../../model/job.entity';
import { JobCreatorService } from '../../services/job-creator.service';
import { addJobGroup, createJobDraft } from '../../services/job-draft';
import type { JobComponentBase } from '../job-component.base';
import { CreateJobComponent } from './create-job.component';
import { JobJobGroupSearchComponent } from './job-job-group-search.component';
import { JobResourceSearchComponent } from './job-resource-search.component';
import { JobJobTemplateSearchComponent } from './job-job-template-search.component';

describe('the screens of a new job', () => {
  let draft: JobEntity;
  let alerts: string[];

  beforeEach(async () => {
    alerts = [];
    const messages = {
      create: async ({ message }: { message: string }) => ({
        present: async () => void alerts.push(message),
      }),
    };
    await createTestApp(provideRouter([]), { provide: AlertController, useValue: messages });
    // The test's browser lays nothing out, and a list draws only the rows that have room.
    for (const size of ['clientHeight', 'offsetHeight'] as const) {
      vi.spyOn(HTMLElement.prototype, size, 'get').mockReturnValue(100);
    }
    vi.spyOn(TestBed.inject(UserRightService), 'hasUserRight').mockReturnValue(true);
    vi.spyOn(TestBed.inject(NavigationService), 'NavigateMain').mockResolvedValue();
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO user (guid, userNo, unitGuid, loggedIn) VALUES ('me', '1', 'u', 1)`);
    await query(`INSERT INTO options (guid, unitGuid) VALUES ('o', 'u')`);
    draft = createJobDraft('Final', 'u');
    Object.assign(draft, { name: 'Drips', componentGuid: 'c', componentTypeNo: '12' });
    TestBed.inject(JobCreatorService).setJobDraft(draft);
  });

  afterEach(async () => {
    vi.restoreAllMocks();
    await BaseDatabaseEntity.connection.destroy();
  });

  const open = async <T extends JobComponentBase>(screen: Type<T>, ready: string) => {
    const fixture = TestBed.createComponent(screen);
    fixture.componentRef.setInput('createMode', true);
    const page = fixture.nativeElement as HTMLElement;
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(page.querySelector(ready)).toBeTruthy();
    });
    return page;
  };

  it.each([
    ['Time used', 'resourceMandatoryJobHistory', {}],
    ['Remark', 'jobHistoryRemarkMandatory', {}],
    ['Items', '', { jobGroups: [{ itemUsageMandatoryOnJobHistory: true }] }],
    ['Component', '', { componentGuid: null }],
    ['Job Name', 'jobNameMandatory', { name: '' }],
    ['Resources', 'resourcesMandatory', {}],
    ['Job Group', 'jobGroupMandatory', {}],
    ['Responsible', 'responsibleMandatoryOnJob', {}],
  ])('tell that "%s" is missing, and store nothing', async (name, option, values) => {
    if (option) await query(`UPDATE options SET ${option} = 1`);
    Object.assign(draft, values);
    const page = await open(CreateJobComponent, 'ion-footer ion-button');
    page.querySelector<HTMLElement>('ion-footer ion-button')!.click();
    await vi.waitFor(() =>
      expect(alerts).toEqual([`Following fields must not be empty:\n${name}`]),
    );
    expect(await query('SELECT guid FROM job')).toEqual([]);
  });

  it('keep the groups that a template brought until the user picks the one of the job', async () => {
    const groups = () => draft.jobGroups!.map(({ jobGroupNo }) => jobGroupNo);
    await query(
      `INSERT INTO jobGroup (guid, unitGuid, jobGroupNo) VALUES ('1', 'u', '10'), ('2', 'u', '20'), ('3', 'u', '30')`,
    );
    for (const no of ['10', '20']) {
      addJobGroup(draft, Object.assign({ guid: no[0], jobGroupNo: no }), true);
    }
    const page = await open(JobJobGroupSearchComponent, '[role=checkbox]');
    expect(groups()).toEqual(['10', '20']);
    page.querySelectorAll<HTMLElement>('[role=checkbox]')[2].click();
    await vi.waitFor(() => expect(groups()).toEqual(['30']));
  });

  it('list what is too much to be listed at once when the user presses Enter in the empty box', async () => {
    await query(`INSERT INTO resource (guid, unitGuid, resourceNo)
      WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 101)
      SELECT n, 'u', n FROM numbers`);
    const page = await open(JobResourceSearchComponent, 'oxa-search-info');
    page.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
    await vi.waitFor(() =>
      expect(page.querySelector('.list-caption')?.textContent).toContain(': 101'),
    );
  });

  it('offer no resource that the office has deleted', async () => {
    await query(`INSERT INTO resource (guid, unitGuid, resourceNo, deleted)
      VALUES ('left', 'u', 'E-01', 1), ('here', 'u', 'E-02', 0), ('new', 'u', 'E-03', NULL)`);
    const page = await open(JobResourceSearchComponent, '[role=checkbox]');
    expect(page.querySelectorAll('[role=checkbox]')).toHaveLength(2);
    expect(page.textContent).not.toContain('E-01');
  });

  it('put one template in place of another, with all that came with it', async () => {
    await query(
      `INSERT INTO jobTemplate (guid, unitGuid, templateNo, componentTypeNos, jobName) VALUES
        ('a', 'u', 'A', '112', 'Repair'), ('b', 'u', 'B', '12', ''), ('other', 'u', 'C', '13', '')`,
    );
    await query(`INSERT INTO resource (guid, unitGuid, resourceNo, deleted)
      VALUES ('r', 'u', 'E-01', 0), ('left', 'u', 'E-02', 1)`);
    await query(`INSERT INTO jobTemplateResource (guid, jobTemplateGuid, guidForReferencedObject)
      VALUES ('l', 'a', 'r'), ('m', 'a', 'left')`);
    const page = await open(JobJobTemplateSearchComponent, '[role=checkbox]');
    const templates = page.querySelectorAll<HTMLElement>('[role=checkbox]');
    expect(templates).toHaveLength(2);
    templates[0].click();
    await vi.waitFor(() => expect(draft).toMatchObject({ jobTemplateNo: 'A', name: 'Repair' }));
    expect(draft.resources).toMatchObject([{ resourceNo: 'E-01' }]);
    templates[1].click();
    await vi.waitFor(() => expect(draft).toMatchObject({ jobTemplateNo: 'B', name: null }));
    expect(draft.resources).toEqual([]);
  });
});
