import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { JobService } from '@/job/Job/services/job.service';
import { JobSubmitService } from '@/job/Job/services/job-submit.service';
import { JobHistorySubmitService } from '@/job/JobHistory/services/job-history-submit.service';
import { ComponentService } from '@/job/component/services/component.service';
import { ExpectedFaultService } from '@/job/expectedFault/services/expected-fault.service';
import { ItemService } from '@/job/item/services/item.service';
import { JobGroupService } from '@/job/jobGroup/services/job-group.service';
import { JobTemplateService } from '@/job/jobTemplate/services/job-template.service';
import { ResourceService } from '@/job/resource/services/resource.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { UserService } from '@/shared/user/services/user.service';
import { findJob, JOBS, useItem, writeRemark } from '@/testing/test-engineer';
import { downloadJobs, logIn } from '@/testing/test-device';
import { setUpPhone } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const texts: [name: string, text: string][] = [
  ['quotes', `O'Brien's "old" \`pump\`'); DROP TABLE job; --`],
  ['wildcards', '100 % of [a-z]* _ ? {0} {{name}} :guid $1'],
  ['slashes', '../A/B\\C?x=1&y#z;(main:root) %2F %'],
  ['markup', '<img src=x onerror="alert(1)"></script><!-- &amp;'],
  ['Danish and Greek letters', 'Ærøskøbing Åse Άξονας λιπαντικού'],
  ['emoji', '👩🏽‍🔧 🔧 🇩🇰'],
  ['control characters', 'a\u0000b\tc\r\nd\u2028e\u202Ef'],
];
const long = 'Ω'.repeat(100_000);

describe('unusual texts', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await logIn(sandbox);
  });

  afterEach(() => stopTestServer(sandbox));

  it.each([...texts, ['100,000 characters', long]])(
    'come, are found and go back whole: %s',
    async (_name, text) => {
      const jobs = TestBed.inject(JobService);
      const { guid } = findJob(sandbox.state, JOBS.fresh);
      sandbox.state.jobs.change(guid, { name: text, text });
      await downloadJobs();
      const job = (await jobs.getByGuid(guid))!;
      expect([job.name, job.text]).toEqual([text, text]);
      expect((await jobs.searchLike(text)).map((found) => found.guid)).toContain(guid);

      await jobs.activate(job);
      await writeRemark(job.jobHistory!, text);
      const [{ displayName }] = await TestBed.inject(ChangeLogService).getPendingChanges();
      expect(displayName).toBe(`${JOBS.fresh} - ${text}`);
      await TestBed.inject(JobHistorySubmitService).submitJobHistories();
      const [response] = sandbox.state.jobHistories.get(
        sandbox.state.ownGuid(job.jobHistory!.guid),
      )!.responses;
      expect(response['text']).toBe(text);
    },
  );

  it.each(texts)('stay whole in an address: %s', async (_name, componentNo) => {
    const jobs = TestBed.inject(JobService);
    const { guid, componentGuid } = findJob(sandbox.state, JOBS.fresh);
    sandbox.state.components.change(componentGuid, { componentNo });
    await downloadJobs();
    const position = { componentGPSLatitude: 55.4, componentGPSLongitude: 8.4 };
    await jobs.updateComponentGPSCoordinates(
      Object.assign((await jobs.getByGuid(guid))!, position),
    );
    const [component] = await TestBed.inject(JobSubmitService).getComponentGpsCoordinates();
    await TestBed.inject(ComponentService).updateGpsComponent(component);
    expect(sandbox.state.components.get(componentGuid)).toMatchObject({ gpsLatitude: 55.4 });
  });

  it.each<[string, number[]]>([
    ['2.50', [2.5]],
    ["3'); DROP TABLE job; --", []],
    ['1e999', []],
    ['٣ ½', []],
  ])('are no quantities, unless they are numbers: %s', async (typed, quantities) => {
    await setUpPhone();
    const jobs = TestBed.inject(JobService);
    const job = (await jobs.getByGuid(findJob(sandbox.state, JOBS.fresh).guid))!;
    await jobs.activate(job);
    await useItem(job.jobHistory!, typed);
    await TestBed.inject(JobHistorySubmitService).submitJobHistories();
    const { items } = sandbox.state.jobHistories.get(sandbox.state.ownGuid(job.jobHistory!.guid))!;
    expect(items.map((line) => line.quantity)).toEqual(quantities);
  });

  it('can be searched for everywhere', async () => {
    await setUpPhone();
    const searchable = [
      JobService,
      ComponentService,
      ItemService,
      WarehouseService,
      ResourceService,
      JobGroupService,
      ExpectedFaultService,
      JobTemplateService,
      UserService,
    ].map((type) => TestBed.inject<LocalBusinessService<{ guid: string }>>(type));
    for (const service of searchable) {
      expect(await service.getAll()).not.toEqual([]);
      for (const text of [...texts.map(([, each]) => each), long, 'pump '.repeat(20_000)]) {
        expect(Array.isArray(await service.searchLike(text))).toBe(true);
      }
    }
  }, 30_000);
});
