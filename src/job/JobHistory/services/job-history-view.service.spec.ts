import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { JobHistoryView } from '../model/job-history-view.model';
import { JobHistoryViewService } from './job-history-view.service';

describe('JobHistoryViewService', () => {
  let sandbox: Sandbox;
  let service: JobHistoryViewService;

  beforeEach(async () => {
    sandbox = await startTestServer({ datesAsMilliseconds: true });
    const [{ guid, unitNo }] = sandbox.state.units.all();
    await BaseDatabaseEntity.connection.query(
      'INSERT INTO unit (guid, unitNo, MarkedForSynchronization) VALUES (?, ?, 1)',
      [guid, unitNo],
    );
    const [{ login, password }] = sandbox.state.accounts;
    await TestBed.inject(AuthenticationService).authenticate(login, password, unitNo);
    service = TestBed.inject(JobHistoryViewService);
    sandbox.requests.clear();
  });

  afterEach(() => stopTestServer(sandbox));

  it('finds what was finished on a job or a component, newest first', async () => {
    const ofJob = await service.getJobHistories({ jobNo: '1031' });
    expect(await service.getCount({ jobNo: '1031' })).toBe(ofJob.length);
    expect(ofJob.length).toBeGreaterThan(1);
    expect(ofJob.map(({ status }) => status)).toContain('Final');
    const dates = ofJob.map(({ linkDate }) => linkDate!);
    expect(dates).toEqual(dates.toSorted().reverse());
    expect(Date.parse(dates[0])).not.toBeNaN();

    const { componentGuid } = sandbox.state.jobs.find(({ jobNo }) => jobNo === '1031')!;
    const { componentNo } = sandbox.state.components.get(componentGuid)!;
    expect(await service.getCount({ componentNo })).toBeGreaterThanOrEqual(ofJob.length);
  });

  it('asks for nothing when the job has no number yet', async () => {
    expect(await service.getCount({ jobNo: '' })).toBe(0);
    expect(await service.getJobHistories({ componentNo: null })).toEqual([]);
    expect(sandbox.requests.all()).toEqual([]);
  });

  it('follows the links of a job history, whatever the case of their keys', async () => {
    const [{ guid }] = await service.getJobHistories({ jobNo: '1031' });
    const history = await service.loadJobHistory(guid);
    for (const link of history.links!) link.key = link.key!.toLowerCase();
    expect(await service.loadJobHistoryItems(history)).toMatchObject([
      { itemNo: '5-10/02', quantity: 1 },
      { itemNo: '5-30/02', quantity: 2 },
    ]);
    const [hours] = await service.loadJobHistoryResources(history);
    expect(hours).toMatchObject({ manhour: 8, totalCosts: { value: 500, currencyNo: 'EUR' } });
    expect(await service.loadJobHistoryFormTemplates(history)).toMatchObject([
      { formTemplateNo: 'F-30' },
    ]);
  });

  it('names documents as the office does', async () => {
    const [{ guid }] = await service.getJobHistories({ jobNo: '1001' });
    const documents = await service.loadJobHistoryDocuments(await service.loadJobHistory(guid));
    expect(documents[0]).toMatchObject({ documentNo: 'D-2001', description: /general drawing/ });
  });

  it.each<[string, JobHistoryView['links']]>([
    ['is missing', []],
    ['leads to no web address', [{ key: 'Items', url: 'file:///etc/hosts' }]],
    ['leads nowhere', [{ key: 'Items', url: '/JobHistories/1/Items' }]],
  ])('fails without a request when a link %s', async (_case, links) => {
    const history = Object.assign(new JobHistoryView(), { links });
    await expect(service.loadJobHistoryItems(history)).rejects.toThrow();
    expect(sandbox.requests.all()).toEqual([]);
  });
});
