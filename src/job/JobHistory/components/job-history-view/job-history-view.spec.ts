import type { Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import type { Sandbox } from '../../../../../sandbox/server.ts';
import { FormService } from '@/forms/services/form.service';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { provideTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { startTestServer, stopTestServer, storeConnection } from '@/testing/test-server';
import { NavigationService } from '@/tools/navigation.service';
import { JobHistoriesItemComponent } from '../job-histories-item/job-histories-item.component';
import { JobHistoryViewFormTemplatesComponent } from './job-history-view-form-templates.component';
import { JobHistoryViewItemsComponent } from './job-history-view-items.component';
import { JobHistoryViewListComponent } from './job-history-view-list.component';
import { JobHistoryViewComponent } from './job-history-view.component';

const FROM_JOB = 'JobList/list/Job/j/JobJobHistoryView';
const FROM_COMPONENT = 'JobList/list/Job/j/Component/ComponentJobHistoryView';
const FROM_REGISTER = 'MoveComponentSearch/c/Component/ComponentJobHistoryView';

describe('the viewer of finished work', () => {
  let sandbox: Sandbox;
  let fixture: ComponentFixture<unknown>;
  let withheldRight: string | undefined;
  let opened: string[];
  const route = { snapshot: { url: [] as { path: string }[] } };

  beforeEach(async () => {
    withheldRight = undefined;
    opened = [];
    sandbox = await startTestServer();
    provideTestApp({ provide: ActivatedRoute, useValue: route });
    await storeConnection({});
    const [{ guid, unitNo }] = sandbox.state.units.all();
    await query('INSERT INTO unit (guid, unitNo, MarkedForSynchronization) VALUES (?, ?, 1)', [
      guid,
      unitNo,
    ]);
    await storeVersion('5.15.15');
    await query(
      `INSERT INTO job (guid, jobNo, name, componentNo, componentName)
        VALUES ('j', '1031', 'Major service', '701.02', 'Purifier')`,
    );
    await query(
      `INSERT INTO component (guid, componentNo, name) VALUES ('c', '701.02', 'Purifier')`,
    );
    const [{ login, password }] = sandbox.state.accounts;
    await TestBed.inject(AuthenticationService).authenticate(login, password, unitNo);
    vi.spyOn(TestBed.inject(UserRightService), 'hasUserRight').mockImplementation(
      (right) => right !== withheldRight,
    );
    vi.spyOn(TestBed.inject(NavigationService), 'NavigateMain').mockImplementation(
      async (path) => void opened.push(path),
    );
    sandbox.requests.clear();
  });

  afterEach(() => stopTestServer(sandbox));

  const storeVersion = (kolvaneVersion: string) =>
    TestBed.inject(LicenseDatabaseService).updateOrInsertEntity(
      Object.assign(new LicenseEntity(), { kolvaneVersion }),
    );
  const open = async (screen: Type<unknown>, path: string) => {
    route.snapshot.url = path.split('/').map((part) => ({ path: part }));
    const inputs = path.startsWith('JobList') ? { jobGuid: 'j' } : { componentGuid: 'c' };
    const [, jobHistoryGuid] = /HistoryView\/([^/]+)/.exec(path) ?? [];
    fixture = TestBed.createComponent(screen);
    for (const [name, value] of Object.entries({ ...inputs, jobHistoryGuid })) {
      if (value) fixture.componentRef.setInput(name, value);
    }
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(all('ion-list-header').length).toBeGreaterThan(0);
      expect(all('ion-spinner')).toEqual([]);
    });
  };
  const all = (selector: string) =>
    [...fixture.nativeElement.querySelectorAll(selector)] as HTMLButtonElement[];
  const texts = (selector: string) =>
    all(selector).map(({ textContent }) => textContent?.replace(/\s+/g, ' ').trim());
  const findHistory = () => {
    const { guid: jobGuid } = sandbox.state.jobs.find(({ jobNo }) => jobNo === '1031')!;
    return sandbox.state.jobHistories.all((each) => each.jobGuid === jobGuid)[0].guid;
  };

  it('tells how many there are, or that only the server knows', async () => {
    const count = async () => {
      fixture = TestBed.createComponent(JobHistoriesItemComponent);
      fixture.componentRef.setInput('owner', { componentNo: '701.02' });
      await vi.waitFor(async () => {
        await fixture.whenStable();
        expect(all('ion-spinner')).toEqual([]);
      });
      return texts('ion-item');
    };
    expect(await count()).toEqual([expect.stringMatching(/^Job histories [1-9]/)]);
    const unknown = ['Job histories Can be seen with a connection to the server only'];
    sandbox.faults.add({ action: 'refuse' });
    expect(await count()).toEqual(unknown);
    sandbox.state.sessions.closeAll();
    expect(await count()).toEqual(['Job histories']);
  });

  it.each([
    [FROM_JOB, '1031 - Major service', 'JobList/list/Job/j'],
    [FROM_COMPONENT, '701.02 - Purifier', 'JobList/list/Job/j/Component'],
    [FROM_REGISTER, '701.02 - Purifier', 'MoveComponentSearch/c'],
  ])('shows what was done, from %s and back', async (path, title, origin) => {
    await open(JobHistoryViewListComponent, path);
    expect(texts('h1')).toEqual([title]);
    expect(texts('h2')[0]).toMatch(/ - Finalized$/);
    all('ion-item')[0].click();
    all('oxa-toolbar ion-button')[0].click();
    const [history, back] = opened;
    expect(history).toMatch(new RegExp(`^${path}/[^/]+$`));
    expect(back).toBe(origin);

    await open(JobHistoryViewComponent, history);
    all('ion-item[button]')[0].click();
    all('oxa-toolbar ion-button')[0].click();
    expect(opened.slice(2)).toEqual([`${history}/Items`, path]);
  });

  it.each([FROM_JOB, FROM_COMPONENT, FROM_REGISTER])(
    'reads from %s in the unit of the job or the component, whichever is chosen',
    async (path) => {
      const [{ guid }] = sandbox.state.units.all();
      await query('UPDATE unit SET MarkedForSynchronization = 0');
      await query(`INSERT INTO unit (guid, unitNo, MarkedForSynchronization) VALUES ('u', '2', 1)`);
      for (const table of ['job', 'component']) {
        await query(`UPDATE ${table} SET unitGuid = ?`, [guid]);
      }
      await open(JobHistoryViewListComponent, path);
      expect(texts('h2')).not.toEqual([]);
      await open(JobHistoryViewComponent, `${path}/${findHistory()}`);
      expect(texts('ion-item[button]')).toContain('Item usage 2');
    },
  );

  it('counts the parts of a job history, and opens none that is empty', async () => {
    await open(JobHistoryViewComponent, `${FROM_JOB}/${findHistory()}`);
    expect(texts('ion-item[button]')).toEqual([
      'Item usage 2',
      'Resources 2',
      'Documents 0',
      'Forms 1',
    ]);
    expect(all('ion-item[button]').map(({ disabled }) => disabled)).toEqual([
      false,
      false,
      true,
      false,
    ]);
  });

  it('calls no part empty that the server does not send', async () => {
    sandbox.faults.add({ action: 'status', status: 500, path: '*/Resources' });
    await open(JobHistoryViewComponent, `${FROM_JOB}/${findHistory()}`);
    const others = ['Documents 0', 'Forms 1'];
    expect(texts('ion-item[button]')).toEqual(['Item usage 2', 'Resources', ...others]);
    sandbox.faults.add({ action: 'refuse', path: '*/Resources' });
    await open(JobHistoryViewComponent, `${FROM_JOB}/${findHistory()}`);
    const unknown = 'Resources Can be seen with a connection to the server only';
    expect(texts('ion-item[button]')).toEqual(['Item usage 2', unknown, ...others]);
  });

  it('asks for no items without the right, nor for forms of an older server', async () => {
    withheldRight = 'SparePart';
    await storeVersion('5.15.14');
    await open(JobHistoryViewComponent, `${FROM_JOB}/${findHistory()}`);
    expect(texts('ion-item[button]')).toEqual(['Item usage 0', 'Resources 2', 'Documents 0']);
    await open(JobHistoryViewItemsComponent, `${FROM_JOB}/${findHistory()}/Items`);
    expect(texts('ion-list-header')).toEqual(['Job history', 'Item usage']);
    const asked = sandbox.requests.all().map(({ path }) => path);
    expect(asked.filter((path) => /Items|FormTemplates/.test(path))).toEqual([]);
  });

  it('opens a form that the server has found, unless the user has gone elsewhere', async () => {
    const list = `${FROM_JOB}/${findHistory()}/FormTemplates`;
    await open(JobHistoryViewFormTemplatesComponent, list);
    const tap = () => all('job-form-thumbnail ion-item')[0].click();
    tap();
    await vi.waitFor(() => expect(opened).toEqual([expect.stringContaining('FormWizardPage/')]));
    await open(JobHistoryViewFormTemplatesComponent, list);
    let answer!: (guid: string) => void;
    const found = new Promise<string>((resolve) => (answer = resolve));
    const search = vi.spyOn(TestBed.inject(FormService), 'getFormGuid').mockReturnValue(found);
    tap();
    await vi.waitFor(() => expect(search).toHaveBeenCalled());
    fixture.destroy();
    answer('f');
    await new Promise((resolve) => setTimeout(resolve));
    expect(opened).toHaveLength(1);
  });

  it.each([
    { status: 403, reason: /^You do not have user rights/ },
    { status: undefined, reason: /^The job histories could not be fetched. Check the connection/ },
  ])('says why nothing comes: $status', async ({ status, reason }) => {
    sandbox.faults.add({ action: status ? 'status' : 'refuse', status, times: 0 });
    route.snapshot.url = FROM_JOB.split('/').map((path) => ({ path }));
    fixture = TestBed.createComponent(JobHistoryViewListComponent);
    fixture.componentRef.setInput('jobGuid', 'j');
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(texts('.empty-hint')).toEqual([expect.stringMatching(reason)]);
    });
  });
});
