import { TestBed } from '@angular/core/testing';
import { decideForm } from '../../../sandbox/forms.ts';
import type { Sandbox } from '../../../sandbox/server.ts';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { JobService } from '@/job/Job/services/job.service';
import { OverviewFilterType, SynchronizationType } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { decompressString } from '@/tools/compression-helper';
import { findJob } from '@/testing/test-engineer';
import { OpenForm } from '@/testing/test-forms';
import { selectUnit, sendRealFiles, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { FormService } from './form.service';
import { JobFormTemplateService } from './job-form-template.service';
import { PhotoService } from './photo.service';

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => {
    if (path.includes('lost')) throw new Error('File does not exist.');
    return { data: btoa(`picture ${path}`) };
  },
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

const { Draft, InProgress, Rejected, Submitted } = OverviewFilterType;

describe('a form', () => {
  let sandbox: Sandbox;
  let forms: FormService;

  beforeEach(async () => {
    await sendRealFiles();
    sandbox = await startTestServer();
    await setUpPhone();
    forms = TestBed.inject(FormService);
  });
  afterEach(() => stopTestServer(sandbox));

  const count = () =>
    Promise.all(
      [InProgress, Draft, Rejected, Submitted].map((group) => forms.getFormsCount(group)),
    );
  const onServer = (guid: string) => {
    const form = sandbox.state.forms.get(guid);
    return form && { ...form, text: decompressString(form.formJSONbase64String) };
  };
  const query = (sql: string) => BaseDatabaseEntity.connection.query(sql);

  it('is filled in, signed, sent, rejected, mended and sent again', async () => {
    expect(await count()).toEqual([1, 0, 1, 2]);
    const open = await OpenForm.make('F-10');
    const { guid } = open.form;
    expect(await count()).toEqual([2, 1, 1, 2]);
    open.fill({ Place: 'Μηχανοστάσιο', Work: 'Weld\na bracket', Hours: '2,5' });
    const photo = open.takePicture('Site', 'bulkhead');
    await open.sign('Responsible', 'drawn here').submit();
    expect(await count()).toEqual([1, 0, 1, 3]);
    const changes = TestBed.inject(ChangesService);
    expect(await changes.getTotalUnsyncedChangesCount()).toBe(1);
    expect(await changes.getUnsyncedChanges()).toMatchObject([
      { changeDescription: 'F-10 - Hot-work permit', changeTypeTranslated: 'Form' },
    ]);

    await synchronize();
    const sent = onServer(guid)!;
    const { Fields } = JSON.parse(sent.text) as { Fields: OpenForm['formObject']['Fields'] };
    const find = (name: string) => Fields.find(({ FieldName }) => FieldName === name)!;
    const [picture] = find('Site').Documents!;
    const signature = find('Responsible');
    expect(sent).toMatchObject({ status: 'AwaitingApproval', hashCode: 1 });
    expect(find('Work').Value).toBe('Weld\r\na bracket');
    expect(find('Hours').Value).toBe(2.5);
    expect(signature.Signature!.Guid).toBe(signature.Value);
    const contents = [picture.Guid, signature.Value].map((file) => {
      const documentNo = String(sandbox.state.documents.get(String(file))!['documentNo']);
      return new TextDecoder().decode(sandbox.state.files.get(documentNo)!.bytes);
    });
    expect(contents).toEqual([
      expect.stringMatching(/^picture .*bulkhead\.jpg$/),
      'signature drawn here',
    ]);
    expect(await TestBed.inject(PhotoService).getByGuid(photo.guid)).toBeUndefined();
    expect(await forms.getForm({ guid })).toMatchObject({
      kolvaneFormNo: sent.kolvaneFormNo,
      hashCode: 1,
      changedOnIpad: null,
      forceSubmitted: false,
      photos: [{ guid: picture.Guid, uploaded: true }],
    });
    expect((await forms.getLastestSyncedForms())[0]?.guid).toBe(guid);

    decideForm(sandbox.state, sent.kolvaneFormNo, { status: 'Rejected', remark: 'Which frame?' });
    await synchronize();
    expect(await count()).toEqual([2, 0, 2, 2]);
    const rejected = await OpenForm.open(guid);
    expect(rejected.form.kolvaneFormResponseList).toMatchObject([{ text: 'Which frame?' }]);
    await forms.ReopenForm(rejected.form);
    await rejected.fill({ Place: 'Frame 42' }).submit();
    await synchronize();
    expect(onServer(guid)).toMatchObject({ status: 'AwaitingApproval', hashCode: 3 });
    expect(sandbox.state.documents.size).toBe(2);
  });

  it('is saved again when something has changed, and not otherwise', async () => {
    const open = await OpenForm.make('F-40');
    const stored = async () =>
      JSON.parse((await forms.getForm(open.form))!.formJSON!).Fields[0].Value;
    await open.fill({ What: 'Oil' }).save();
    await open.fill({ What: 'Oil on\ndeck' }).save();
    expect(await stored()).toBe('Oil on\r\ndeck');
    await query(`UPDATE kolvaneForm SET formJSON = '{"Fields":[{"Value":"untouched"}]}'`);
    await open.save();
    expect(await stored()).toBe('untouched');
  });

  it('stays as it was when it cannot be stored, and keeps what the server said meanwhile', async () => {
    const open = await OpenForm.make('F-40');
    await query('ALTER TABLE photo RENAME TO away');
    await expect(open.fill({ What: 'Oil' }).submit()).rejects.toThrow();
    expect(open.form).toMatchObject({ status: 'Open', forceSubmitted: false });
    await query('ALTER TABLE away RENAME TO photo');
    await query(`UPDATE kolvaneForm SET kolvaneFormNo = 'F-40-7', hashCode = 12`);
    await open.save();
    expect(await forms.getForm(open.form)).toMatchObject({
      kolvaneFormNo: 'F-40-7',
      hashCode: 12,
      formJSON: expect.stringContaining('Oil'),
    });
  });

  it('keeps what was typed for a number and is none, and sends none', async () => {
    const made = await OpenForm.make('F-10');
    await made.fill({ Hours: '1-2' }).save();
    await synchronize();
    expect(onServer(made.form.guid)!.text).toMatch(/"FieldName":"Hours"[^}]*"Value":null/);
    const open = await OpenForm.open(made.form.guid);
    expect(open.field('Hours').Value).toBe('1-2');
  });

  it.each([
    ['a picture without its file', (open: OpenForm) => open.takePicture('Site', 'lost')],
    [
      'a unit that nobody knows',
      ({ form }: OpenForm) =>
        query(`UPDATE kolvaneForm SET unitGuid = 'x' WHERE guid = '${form.guid}'`),
    ],
  ])('waits with %s, while the others go', async (_, spoil) => {
    const stuck = (await OpenForm.make('F-10')).fill({ Place: 'Deck' });
    await spoil(stuck);
    await stuck.submit();
    const sound = await OpenForm.make('F-40');
    await sound.fill({ What: 'Oil' }).submit();
    await synchronize();
    expect(onServer(stuck.form.guid)).toBeUndefined();
    expect(onServer(sound.form.guid)).toBeDefined();
    const [{ name, reason }] = TestBed.inject(RefusalReport).take();
    expect(name).toBe('F-10 - Hot-work permit');
    // The user can still read it later.
    const pending = await TestBed.inject(ChangesService).getUnsyncedChanges();
    expect(pending).toMatchObject([{ isRefused: true, refusal: reason }]);
  });

  it('can be mended when it does not go', async () => {
    const open = await OpenForm.make('F-10');
    const photo = open.takePicture('Site', 'lost');
    await open.submit();
    await synchronize();
    await forms.ReopenForm(open.form);
    expect(await count()).toEqual([2, 1, 1, 2]);
    Object.assign(photo, { markDeleted: true, dirty: true });
    await open.submit();
    await synchronize();
    expect(onServer(open.form.guid)!.text).not.toContain(photo.guid);
    expect(await query('SELECT * FROM photo')).toEqual([]);
    expect(await query('SELECT guid FROM kolvaneForm WHERE refusal IS NOT NULL')).toEqual([]);
  });

  it('names its pictures as the server does, also one that was sent while it was open', async () => {
    const open = await OpenForm.make('F-30');
    open.takePicture('Pictures', 'flange');
    await open.save();
    await synchronize(SynchronizationType.Submit);
    open.takePicture('Pictures', 'gasket');
    await open.submit();
    await synchronize(SynchronizationType.Submit);
    expect(await forms.hasPendingChanges()).toBe(false);
  });

  it('goes together with three others at most, past what is left of deleted ones', async () => {
    for (let number = 1; number <= 9; number++) await (await OpenForm.make('F-40')).submit();
    await query(`INSERT INTO kolvaneFormSignature (guid, parentGuid, kolvaneFormGuid, uploaded)
      VALUES ('left over', 'gone', 'gone', 0)`);
    const together: number[] = [];
    sandbox.faults.strike = () => {
      const submits = sandbox.requests.to('Forms/appSubmit');
      together.push(submits.filter(({ status }) => status === undefined).length);
      return { action: 'delay', milliseconds: 200 };
    };
    await synchronize(SynchronizationType.Submit);
    expect(Math.max(...together)).toBe(4);
    expect(await forms.hasPendingChanges()).toBe(false);
    expect(await query('SELECT guid FROM kolvaneFormSignature')).toEqual([]);
  });

  it('goes with all that hangs on it, and its job may have another', async () => {
    const job = (await TestBed.inject(JobService).getByGuid(findJob(sandbox.state, '1005').guid))!;
    const links = TestBed.inject(JobFormTemplateService);
    const open = await OpenForm.make('F-20', job.jobFormTemplates![0].guid);
    await open.sign('Sign', 'x').save();
    await forms.MarkFormDelete(open.form);
    expect(await query('SELECT guid FROM kolvaneFormSignature')).toEqual([]);
    expect(await forms.getForm(open.form)).toBeUndefined();
    expect(await links.getJobFormTemplates(job)).toMatchObject([{ formGuid: null }]);
  });

  it('keeps its place on a job that comes anew before the form was sent', async () => {
    const { guid } = findJob(sandbox.state, '1005');
    const readLink = async () =>
      (await TestBed.inject(JobService).getByGuid(guid))!.jobFormTemplates![0];
    const open = await OpenForm.make('F-20', (await readLink()).guid);
    sandbox.state.jobs.change(guid, { name: 'Another name' });
    await synchronize();
    expect(await readLink()).toMatchObject({ formGuid: open.form.guid, formStatus: 'Open' });
    await open.submit();
    await synchronize();
    expect(findJob(sandbox.state, '1005')['jobFormTemplates']).toMatchObject([
      { formGuid: open.form.guid },
    ]);
    expect(await readLink()).toMatchObject({ formStatus: 'AwaitingApproval' });
  });

  it('is deleted on the server when that knows it, and then here, unless the user keeps it', async () => {
    const open = await OpenForm.make('F-10');
    await open.sign('Responsible', 'x').submit();
    await synchronize();
    const form = (await forms.getForm(open.form))!;
    await forms.MarkFormDelete(form);
    expect(await count()).toEqual([1, 0, 1, 2]);
    const changes = TestBed.inject(ChangesService);
    sandbox.faults.add({ action: 'status', status: 400, path: 'Forms/appSubmit' });
    await synchronize();
    expect(await changes.getUnsyncedChanges()).toMatchObject([{ deletedForm: form.guid }]);
    await changes.keepForm(form.guid);
    await synchronize();
    expect(await count()).toEqual([1, 0, 1, 3]);
    expect(await forms.getForm(form)).toMatchObject({ status: 'AwaitingApproval', hashCode: 1 });

    await forms.MarkFormDelete(form);
    await synchronize(SynchronizationType.Submit);
    expect(onServer(form.guid)).toBeUndefined();
    expect(await forms.getForm(form)).toBeUndefined();
    expect(await query('SELECT guid FROM kolvaneFormSignature')).toEqual([]);
  });

  it('is as it was, also for its job, when the user takes its deletion back', async () => {
    const { guid } = findJob(sandbox.state, '1005');
    const readLink = async () =>
      (await TestBed.inject(JobService).getByGuid(guid))!.jobFormTemplates![0];
    const made = await OpenForm.make('F-20', (await readLink()).guid);
    await made.save();
    await synchronize();
    const open = await OpenForm.open(made.form.guid);
    await open.fill({ Place: 'Forepeak' }).sign('Sign', 'the mate').submit();
    await forms.MarkFormDelete(open.form);
    expect(await readLink()).toMatchObject({ formGuid: null });
    // The server refuses, and sends the job with the form.
    sandbox.faults.add({ action: 'status', status: 400, path: 'Forms/appSubmit' });
    await synchronize();
    expect(await readLink()).toMatchObject({ formGuid: null });
    await forms.keepForm(open.form.guid);
    expect(await readLink()).toMatchObject({ formGuid: open.form.guid });
    await synchronize();
    expect(onServer(open.form.guid)!.text).toContain('Forepeak');
    expect(sandbox.state.documents.size).toBe(1);
  });

  it.each(['its change', 'its deletion'])(
    'is given up here when %s is refused, and comes back as the office has it',
    async (refused) => {
      const { guid } = findJob(sandbox.state, '1005');
      const readPlace = async () =>
        (await TestBed.inject(JobService).getByGuid(guid))!.jobFormTemplates![0];
      const { form } = await OpenForm.make('F-20', (await readPlace()).guid);
      await (await OpenForm.open(form.guid)).fill({ Place: 'Forepeak' }).save();
      await synchronize();
      await (await OpenForm.open(form.guid)).fill({ Place: 'Tank 3' }).save();
      if (refused === 'its deletion') await forms.MarkFormDelete((await forms.getForm(form))!);
      sandbox.faults.add({ action: 'status', status: 400, path: 'Forms/appSubmit' });
      await synchronize();
      const changes = TestBed.inject(ChangesService);
      const [change] = await changes.getUnsyncedChanges();
      expect(change.isRefused).toBe(true);
      await changes.discardForm(change.formGuid!);
      expect(await changes.hasPendingChanges()).toBe(false);
      await synchronize();
      expect((await forms.getForm(form))!.formJSON).toContain('Forepeak');
      expect(await readPlace()).toMatchObject({ formGuid: form.guid });
      expect(onServer(form.guid)!.text).toContain('Forepeak');
    },
  );

  it('keeps nobody from logging off whose unit the office has taken away', async () => {
    await (await OpenForm.make('F-10')).save();
    const [account] = sandbox.state.accounts;
    account.unitNos = account.unitNos.filter((unitNo) => unitNo !== 'M/T 07');
    await selectUnit(account.unitNos[0]);
    await synchronize();
    const changes = TestBed.inject(ChangesService);
    const [{ isRefused, formGuid }] = await changes.getUnsyncedChanges();
    expect(isRefused).toBe(true);
    await changes.discardForm(formGuid!);
    expect(await changes.hasPendingChanges()).toBe(false);
  });

  it('goes to the server again when its deletion had arrived before the user took that back', async () => {
    const open = await OpenForm.make('F-10');
    await open.fill({ Place: 'Forepeak' }).submit();
    await synchronize();
    // As on a device that has only received it.
    await query('UPDATE kolvaneForm SET draft = NULL');
    await forms.MarkFormDelete((await forms.getForm(open.form))!);
    sandbox.faults.add({ action: 'cut', path: 'Forms/appSubmit' });
    await expect(synchronize()).rejects.toBeDefined();
    expect(onServer(open.form.guid)).toBeUndefined();
    await forms.keepForm(open.form.guid);
    await synchronize();
    expect(await forms.hasFormPendingChanges(open.form)).toBe(true);
    await synchronize();
    expect(onServer(open.form.guid)!.text).toContain('Forepeak');
    expect(await forms.getForm(open.form)).toMatchObject({ status: 'AwaitingApproval' });
  });

  it.each([
    ['the connection breaks', { action: 'cut' }, 1],
    ['the server turns it down', { action: 'status', status: 400 }, 0],
  ] as const)('is deleted wherever it is when %s as it is sent', async (_, fault, deletions) => {
    const open = await OpenForm.make('F-10');
    await open.fill({ Place: 'Forepeak' }).submit();
    sandbox.faults.add({ ...fault, path: 'Forms/appSubmit' });
    await synchronize().catch(() => undefined);
    const before = sandbox.requests.to('Forms/appSubmit').length;
    await forms.MarkFormDelete((await forms.getForm(open.form))!);
    await synchronize();
    expect(sandbox.requests.to('Forms/appSubmit')).toHaveLength(before + deletions);
    expect(onServer(open.form.guid)).toBeUndefined();
    expect(await forms.getForm(open.form)).toBeUndefined();
  });

  it.each([
    ['it is sent', (open: OpenForm) => open, false],
    [
      'it is mended and sent again',
      async ({ form }: OpenForm) => {
        await synchronize();
        const { kolvaneFormNo } = sandbox.state.forms.get(form.guid)!;
        decideForm(sandbox.state, kolvaneFormNo, { status: 'Rejected', remark: 'Which frame?' });
        await synchronize();
        await forms.ReopenForm((await forms.getForm(form))!);
        const open = await OpenForm.open(form.guid);
        await open.submit();
        return open;
      },
      true,
    ],
  ])(
    'stays as the office has decided, though no answer came when %s',
    async (_, prepare, wasRejected) => {
      const first = await OpenForm.make('F-10');
      await first.fill({ Place: 'Forepeak' }).submit();
      const { guid } = (await prepare(first)).form;
      // Nothing arrives: the former decision is no answer to this.
      sandbox.faults.add({ action: 'refuse', path: 'Forms/appSubmit' });
      await expect(synchronize()).rejects.toBeDefined();
      expect(sandbox.state.forms.get(guid)?.status).toBe(wasRejected ? 'Rejected' : undefined);
      sandbox.faults.add({ action: 'cut', path: 'Forms/appSubmit' });
      await synchronize();
      const { status, kolvaneFormNo } = sandbox.state.forms.get(guid)!;
      expect(status).toBe('AwaitingApproval');
      decideForm(sandbox.state, kolvaneFormNo, { status: 'Rejected', remark: 'And which side?' });
      await synchronize();
      expect(sandbox.state.forms.get(guid)!.status).toBe('Rejected');
      expect(await forms.getForm({ guid })).toMatchObject({
        status: 'Rejected',
        kolvaneFormResponseList: expect.arrayContaining([
          expect.objectContaining({ text: 'And which side?' }),
        ]),
      });
      expect(await forms.hasPendingChanges()).toBe(false);
      // Mended now, it goes.
      await forms.ReopenForm((await forms.getForm({ guid }))!);
      await (await OpenForm.open(guid)).fill({ Place: 'Forepeak, port' }).submit();
      await synchronize();
      expect(sandbox.state.forms.get(guid)!.status).toBe('AwaitingApproval');
    },
  );

  it.each([401, 429, 500])(
    'stays as the office has decided when that answers the question about it with %s',
    async (status) => {
      const { form } = await OpenForm.make('F-10');
      await (await OpenForm.open(form.guid)).fill({ Place: 'Forepeak' }).submit();
      sandbox.faults.add({ action: 'cut', path: 'Forms/appSubmit' });
      await expect(synchronize()).rejects.toBeDefined();
      const { kolvaneFormNo } = sandbox.state.forms.get(form.guid)!;
      decideForm(sandbox.state, kolvaneFormNo, { status: 'Rejected' });
      sandbox.faults.add({ action: 'status', status, path: 'Forms/appRequest/*' });
      for (const _ of [1, 2]) await synchronize();
      expect(sandbox.state.forms.get(form.guid)!.status).toBe('Rejected');
      expect(await forms.getForm(form)).toMatchObject({ status: 'Rejected' });
      expect(await forms.hasPendingChanges()).toBe(false);
    },
  );

  it('is sent once more when the office never says what it has', async () => {
    const { form } = await OpenForm.make('F-10');
    await (await OpenForm.open(form.guid)).fill({ Place: 'Forepeak' }).submit();
    sandbox.faults.add({ action: 'refuse', path: 'Forms/appSubmit' });
    await expect(synchronize()).rejects.toBeDefined();
    sandbox.faults.add({ action: 'status', status: 500, path: 'Forms/appRequest/*', times: 0 });
    for (const _ of [1, 2]) await synchronize();
    expect(onServer(form.guid)!.text).toContain('Forepeak');
  });

  it('comes with what the office wrote on it while it was mended', async () => {
    const { guid } = (await (await forms.getForms(Rejected)).readAll())[0];
    await forms.ReopenForm((await forms.getForm({ guid }))!);
    await (await OpenForm.open(guid)).fill({ Port: 'Aalborg' }).submit();
    const { kolvaneFormNo } = sandbox.state.forms.get(guid)!;
    decideForm(sandbox.state, kolvaneFormNo, { status: 'Rejected', remark: 'The date, too.' });
    await synchronize();
    expect(await forms.getForm({ guid })).toMatchObject({
      formJSON: expect.stringContaining('Aalborg'),
      kolvaneFormResponseList: expect.arrayContaining([
        expect.objectContaining({ text: 'The date, too.' }),
      ]),
    });
  });

  it('keeps what was written in it when the server answers that it is deleted', async () => {
    const open = await OpenForm.make('F-10');
    await open.fill({ Place: 'Forepeak' }).submit();
    const { guid } = open.form;
    const body = { guid, deleted: true };
    sandbox.faults.add({ action: 'status', status: 200, path: 'Forms/appSubmit', body });
    await synchronize();
    expect(TestBed.inject(RefusalReport).takeText()).toContain('cannot be found on the server');
    expect((await forms.getForm({ guid }))!.formJSON).toContain('Forepeak');
  });

  it('can be looked at as the server has it, with the remarks on it', async () => {
    sandbox.state.settings.datesAsMilliseconds = true;
    const rejected = sandbox.state.forms.find(({ status }) => status === 'Rejected')!;
    const [{ createDate }] = rejected.kolvaneFormResponseList;
    expect(await forms.getFormFromApi(rejected.guid)).toMatchObject({
      onlineForm: true,
      formJSON: expect.stringContaining('Πειραιάς'),
      kolvaneFormResponseList: [{ createDate }, {}],
    });
  });

  it('stays as the office has approved it, though somebody submits it once more', async () => {
    const submitted = await (await forms.getForms(Submitted)).readAll();
    const approved = submitted.find(({ status }) => status === 'Approved')!;
    const open = await OpenForm.open(approved.guid);
    const { formJSON } = open.form;
    await open.fill({ [open.formObject.Fields[0].FieldName!]: 'Changed' }).submit();
    await open.save();
    await forms.saveMeanwhile();
    expect(await forms.hasPendingChanges()).toBe(false);
    expect(await forms.getForm(approved)).toMatchObject({ status: 'Approved', formJSON });
  });

  it('keeps what was typed when the server has another version or none', async () => {
    const [received] = await (await forms.getForms(Rejected)).readAll();
    const open = await OpenForm.open(received.guid);
    await forms.ReopenForm(open.form);
    await open.fill({ Port: 'Aalborg' }).save();
    const { kolvaneFormNo } = sandbox.state.forms.get(received.guid)!;
    sandbox.faults.add({ action: 'status', status: 400, path: 'Forms/appSubmit', times: 0 });
    decideForm(sandbox.state, kolvaneFormNo, { status: 'Approved' });
    await synchronize();
    sandbox.state.forms.remove(received.guid);
    await synchronize();
    expect(await forms.getForm(received)).toMatchObject({
      status: 'Open',
      formJSON: expect.stringContaining('Aalborg'),
    });
  });
});
