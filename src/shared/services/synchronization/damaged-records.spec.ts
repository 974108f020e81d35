import { TestBed } from '@angular/core/testing';
import type { Fault } from '../../../../sandbox/faults.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { DamageReport } from '@/shared/services/damage-report';
import { query } from '@/testing/test-database';
import { setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { compressString } from '@/tools/compression-helper';

describe('damaged records in a run', () => {
  let sandbox: Sandbox;
  let report: DamageReport;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
    report = TestBed.inject(DamageReport);
  });
  afterEach(() => stopTestServer(sandbox));

  const answer = (path: string, body: unknown): Fault => ({
    ...{ action: 'status', status: 200 },
    ...{ path, body },
  });
  const findGuids = async (table: string) =>
    (await query(`SELECT guid FROM "${table}"`)).map(({ guid }) => guid);

  it('keep none of the others away, whatever the area', async () => {
    const struck: string[] = [];
    sandbox.faults.strike = (_method, path) => {
      const [area, action] = path.split('/');
      if (action !== 'search' || area === 'Units') return undefined;
      struck.push(area);
      const good = {
        guid: `good ${area}`,
        name: '',
        modified: `/Date(${'9'.repeat(20)})/`,
        resourceNo: '',
      };
      return answer(path, [null, { name: `Bad ${area}` }, good]);
    };
    await synchronize();
    const tables = await query(`SELECT name FROM sqlite_master WHERE type = 'table'`);
    const stored = await Promise.all(
      tables.map(({ name }) => findGuids(`${name}`).catch(() => [])),
    );
    const good = stored.flat().filter((guid) => `${guid}`.startsWith('good'));
    expect(struck.length).toBeGreaterThan(10);
    expect(good.sort()).toEqual(struck.map((area) => `good ${area}`).sort());
    expect(report.takeText()).toContain('Resource: Bad Resources');
  });

  it('are named, and leave what is stored when nothing else comes', async () => {
    const [jobs, templates] = [await findGuids('job'), await findGuids('formTemplate')];
    const packed = compressString('{"Fields":[]}');
    sandbox.faults.add(answer('Jobs/appRequest', [{ guid: '1', jobNo: '1005', name: 'Pump' }]));
    sandbox.faults.add(
      answer('FormTemplates/appRequest', [
        { guid: 'a', formTemplateNo: 'F-1', formLayoutJSON: packed.slice(0, 20) },
        { guid: 'b', formTemplateNo: 'F-2', formLayoutJSON: packed },
      ]),
    );
    await synchronize();
    expect(report.takeText()).toBe('Form Template: F-1\nJob: 1005 - Pump');
    expect(report.takeText()).toBe('');
    expect(await findGuids('job')).toEqual(jobs);
    expect(await findGuids('formTemplate')).toEqual([...templates, 'b'].sort());
  });

  it('end no run, and leave in place what they would replace', async () => {
    const options = await findGuids('options');
    const template = { formTemplateNo: 'F-1', formLayoutJSON: compressString('{"Fields":[]}') };
    const { version: kolvaneVersion } = sandbox.state.settings;
    const open = { fleetManagement: null, fleetManagementRole: null, pelmoraForms: null };
    sandbox.faults.add(answer('License', { kolvaneVersion, ...open, sparePartLocation: null }));
    sandbox.faults.add(answer('FormTemplates/appRequest', [template, { ...template, guid: 'a' }]));
    sandbox.faults.add(
      answer('Options/imagesettings', [null, { imageArea: 'Job' }, { guid: 'b' }]),
    );
    await synchronize();
    expect(report.takeText()).toBe('Settings\nForm Template: F-1');
    expect(await findGuids('formTemplate')).toContain('a');
    expect(await findGuids('optionsImageSetting')).toEqual(['b']);

    sandbox.faults.add(answer('Options', { jobNameMandatory: true }));
    await synchronize();
    expect(report.takeText()).toBe('Settings');
    expect(await findGuids('options')).toEqual(options);
  });

  it('leave the forms that are here as they were, but for what the office decided', async () => {
    const [form] = sandbox.state.forms.all().filter(({ status }) => status === 'Approved');
    const formJSON = async () =>
      (await query('SELECT status, formJSON FROM kolvaneForm WHERE guid = ?', [form.guid]))[0];
    const before = await formJSON();
    const cutOff = compressString('{"Fields":[');
    const changed = { ...form, status: 'Rejected', hashCode: 99, formJSONbase64String: cutOff };
    const added = { ...changed, guid: 'new', kolvaneFormNo: 'F-10-77', reportDate: '/Date(x)/' };
    const remarks = [null, { text: 'Why?' }];
    const content = compressString('{"Fields":[]}');
    const sound = {
      ...added,
      guid: 'sound',
      formJSONbase64String: content,
      kolvaneFormResponseList: remarks,
    };
    sandbox.faults.add(answer('Forms/appRequest', [null, {}, changed, added, sound]));
    await synchronize();
    expect(report.takeText()).toContain(`Form: ${form.kolvaneFormNo}`);
    expect(await formJSON()).toEqual({ ...before, status: 'Rejected' });
    expect(await findGuids('kolvaneForm')).toContain('sound');
    expect(await findGuids('kolvaneForm')).not.toContain('new');
  });
});
