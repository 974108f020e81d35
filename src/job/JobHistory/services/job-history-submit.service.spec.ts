import { TestBed } from '@angular/core/testing';
import type { Fault } from '../../../../sandbox/faults.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { JobService } from '@/job/Job/services/job.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { RefusalReport } from '@/shared/changeLog/services/refusal-report';
import { downloadJobs, logIn } from '@/testing/test-device';
import { TokenService } from '@/shared/user/services/token.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { takePicture, writeRemark } from '@/testing/test-engineer';
import { answerLater, query } from '@/testing/test-database';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { JobHistoryItemService } from './job-history-item.service';
import { JobHistoryPictureService } from './job-history-picture.service';
import { JobHistoryResourceService } from './job-history-resource.service';
import { JobHistorySubmitService } from './job-history-submit.service';
import { JobHistoryService } from './job-history.service';

/** In the sample data somebody has booked 1.5 hours on job 1030; nobody has begun 1003. */
const BEGUN = '1030';
const NEW = '1003';

describe('registrations on their way to the server', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await logIn(sandbox);
    await downloadJobs();
    answerLater();
  });

  afterEach(() => stopTestServer(sandbox));

  const submit = () => TestBed.inject(JobHistorySubmitService).submitJobHistories();
  const countPending = () => TestBed.inject(ChangeLogService).getPendingChangesCount();
  const posts = () => sandbox.requests.to('JobHistories/appSubmit').length;

  const readHistory = async (jobNo: string): Promise<JobHistoryEntity> => {
    const { guid } = sandbox.state.jobs.find((job) => job.jobNo === jobNo)!;
    return (await TestBed.inject(JobService).getByGuid(guid))!.jobHistory!;
  };
  const activate = async (jobNo: string) => {
    const { guid } = sandbox.state.jobs.find((job) => job.jobNo === jobNo)!;
    const jobs = TestBed.inject(JobService);
    await jobs.activate((await jobs.getByGuid(guid))!);
  };
  const changeHours = async (jobNo: string, manhour: number) => {
    const [hours] = (await readHistory(jobNo)).resources!;
    await TestBed.inject(JobHistoryResourceService).storeWithChange(
      Object.assign(hours, { manhour }),
    );
  };
  const addHours = async (jobNo: string, manhour: number) => {
    const history = await readHistory(jobNo);
    const hours =
      await TestBed.inject(JobHistoryService).createJobHistoryResourceForCurrentUser(history);
    await TestBed.inject(JobHistoryResourceService).storeWithChange(
      Object.assign(hours, { manhour }),
    );
  };
  const serverHours = (jobNo: string) => {
    const { jobHistoryGuid } = sandbox.state.jobs.find((job) => job.jobNo === jobNo)!;
    const history = sandbox.state.jobHistories.get(jobHistoryGuid);
    return (history?.resources ?? []).map(({ manhour }) => manhour).sort();
  };

  it('adds up what is changed between runs, and sends nothing twice', async () => {
    await changeHours(BEGUN, 4);
    await changeHours(BEGUN, 3);
    await addHours(BEGUN, 2);
    expect(await countPending()).toBe(2);
    await submit();
    expect(serverHours(BEGUN)).toEqual([2, 3]);

    await submit();
    expect([posts(), await countPending()]).toEqual([1, 0]);

    await changeHours(BEGUN, 0.5);
    await submit();
    expect(serverHours(BEGUN)).toHaveLength(2);
    expect(serverHours(BEGUN)).toContain(0.5);
  });

  it('sends what comes after a registration made here has been sent', async () => {
    await activate(NEW);
    await addHours(NEW, 2);
    await submit();
    expect(serverHours(NEW)).toEqual([2]);
    expect(await countPending()).toBe(0);

    await changeHours(NEW, 2.5);
    await addHours(NEW, 1);
    await downloadJobs();
    await submit();
    expect(serverHours(NEW)).toEqual([1, 2.5]);
    await downloadJobs();
    expect(await countPending()).toBe(0);
    expect((await readHistory(NEW)).resources).toHaveLength(2);
  });

  it('sends first what was begun first, on a ship that sets its clock back', async () => {
    const begun = ['1040', NEW];
    vi.useFakeTimers({ toFake: ['Date'] });
    for (const jobNo of begun) {
      vi.setSystemTime(Date.now() - 3_600_000);
      await activate(jobNo);
    }
    vi.useRealTimers();
    await addHours(begun[0], 1);
    await submit();
    const sent = sandbox.requests.to('JobHistories/appSubmit').map(({ body }) => body);
    const jobGuids = begun.map((no) => sandbox.state.jobs.find(({ jobNo }) => jobNo === no)!.guid);
    expect(sent).toMatchObject(jobGuids.map((jobGuid) => ({ jobGuid })));
  });

  it('takes back what the server has, and tells it nothing of what it never had', async () => {
    const registrations = TestBed.inject(JobHistoryResourceService);
    const [booked] = (await readHistory(BEGUN)).resources!;
    await registrations.markDeleted(booked);
    await addHours(BEGUN, 2);
    const added = (await readHistory(BEGUN)).resources!.find(({ guid }) => guid !== booked.guid)!;
    await registrations.markDeleted(added);
    expect(await countPending()).toBe(1);
    await submit();
    expect(serverHours(BEGUN)).toEqual([]);
  });

  it('counts what is changed on a screen from before the run from what the server has now', async () => {
    const registrations = TestBed.inject(JobHistoryResourceService);
    await addHours(BEGUN, 2);
    const [booked, added] = (await readHistory(BEGUN)).resources!.sort(
      (a, b) => a.manhour! - b.manhour!,
    );
    await registrations.storeWithChange({ ...booked, manhour: 3 });
    await submit();
    await registrations.storeWithChange({ ...booked, manhour: 4 });
    await registrations.markDeleted({ ...added });
    await submit();
    expect(serverHours(BEGUN)).toEqual([4]);
  });

  it('takes no hours for a registration that is not there any more', async () => {
    const lost = Object.assign(new JobHistoryEntity(), { guid: 'lost' });
    const hours =
      await TestBed.inject(JobHistoryService).createJobHistoryResourceForCurrentUser(lost);
    const storing = TestBed.inject(JobHistoryResourceService).storeWithChange(hours);
    await expect(storing).rejects.toThrow('This job is no longer on the device');
  });

  it('sends a remark in its last wording, also when it is cleared after it was sent', async () => {
    const changes = TestBed.inject(JobChangeLogService);
    const histories = TestBed.inject(JobHistoryService);
    await activate(NEW);
    const remark = await histories.getLatestResponsesForCurrentUser(await readHistory(NEW));
    // Typed faster than it is stored.
    await Promise.all(
      ['Valve', 'Valve tight'].map((text) =>
        changes.createChangeLogForResponses(Object.assign(remark, { text })),
      ),
    );
    await submit();
    const { guid } = await readHistory(NEW);
    const onServer = () =>
      sandbox.state.jobHistories.get(guid)!.responses.map((response) => response['text']);
    expect(onServer()).toEqual(['Valve tight']);

    const [sent] = (await readHistory(NEW)).responses!;
    await changes.createChangeLogForResponses(Object.assign(sent, { text: 'Valve' }));
    await changes.createChangeLogForResponses(Object.assign(sent, { text: '' }), true);
    await submit();
    expect(onServer()).toEqual([]);
  });

  it('forgets an item quantity that is set back to what the server has', async () => {
    const changes = TestBed.inject(JobChangeLogService);
    const { guid: jobHistoryGuid, unitGuid } = await readHistory(BEGUN);
    const line = Object.assign(new JobHistoryItemEntity(), {
      guid: 'line',
      itemGuid: sandbox.state.items.find(() => true)!.guid,
      createdOnClient: true,
      jobHistoryGuid,
      unitGuid,
      quantity: 5,
    });
    const read = async () => (await readHistory(BEGUN)).items!.find(({ guid }) => guid === 'line')!;
    await changes.insertChangeLogForJobHistoryItem(line);
    await submit();
    for (const quantity of [7, 5]) {
      await changes.insertChangeLogForJobHistoryItem(Object.assign(await read(), { quantity }));
      expect(await countPending()).toBe(quantity === 7 ? 1 : 0);
    }
    expect((await read()).quantity).toBe(5);
  });

  it('tells of no item that was taken back before, and can delete what is left of one that the office had', async () => {
    const usages = TestBed.inject(JobHistoryItemService);
    const enter = async (itemGuid: string, quantity: number | null) => {
      const history = await readHistory(NEW);
      const line =
        history.items!.find((each) => each.itemGuid === itemGuid) ??
        Object.assign(new JobHistoryItemEntity(), {
          guid: itemGuid,
          itemGuid,
          createdOnClient: true,
        });
      Object.assign(line, { quantity, jobHistoryGuid: history.guid });
      await usages.updateJobHistoryItemWithNewAmount(history, line, false);
    };
    const booked = async () => {
      const { items } = sandbox.state.jobHistories.get((await readHistory(NEW)).guid)!;
      return items.map(({ quantity }) => quantity);
    };
    await activate(NEW);
    for (const [item, quantity] of [
      ['wrong', 2],
      ['wrong', null],
      ['right', 3],
    ] as const) {
      await enter(item, quantity);
    }
    expect(usages.getItemUsage(await readHistory(NEW)).map(({ guid }) => guid)).toEqual(['right']);
    await submit();
    expect(await booked()).toEqual([3]);

    await enter('right', null);
    await submit();
    await downloadJobs();
    const history = await readHistory(NEW);
    const [{ usageList }] = usages.getItemUsage(history);
    await usages.deleteJobHistoryItem(history, usageList[0], false);
    await submit();
    expect(await booked()).toEqual([]);
  });

  it('tells only once that an item was deleted, also when it is used again later', async () => {
    const usages = TestBed.inject(JobHistoryItemService);
    const history = await readHistory(BEGUN);
    const { unitGuid } = history;
    const use = async (guid: string) => {
      const line = Object.assign(new JobHistoryItemEntity(), {
        guid,
        itemGuid: sandbox.state.items.find(() => true)!.guid,
        createdOnClient: true,
        jobHistoryGuid: history.guid,
        unitGuid,
        quantity: 5,
      });
      await usages.updateJobHistoryItemWithNewAmount(await readHistory(BEGUN), line, false);
    };
    await use('first');
    await submit();
    const sent = await readHistory(BEGUN);
    const first = sent.items!.find(({ guid }) => guid === 'first')!;
    await usages.deleteJobHistoryItem(sent, first, false);
    await submit();
    await use('second');
    const pending = await TestBed.inject(ChangeLogService).getPendingChanges();
    expect(pending.map(({ objectGuid }) => objectGuid)).toEqual(['second']);
  });

  it('takes a picture for sent only when it went, not one taken while the run looks what is ready', async () => {
    await activate(NEW);
    const pictures = TestBed.inject(JobHistoryPictureService);
    const getWaitingGuids = pictures.getWaitingGuids.bind(pictures);
    let taking: Promise<void> | undefined;
    vi.spyOn(pictures, 'getWaitingGuids').mockImplementationOnce(async (guid) => {
      const waiting = await getWaitingGuids(guid);
      taking = takePicture(await readHistory(NEW), 'valve');
      return waiting;
    });
    await submit();
    await taking;
    const pending = await TestBed.inject(ChangeLogService).getPendingChanges();
    expect(pending.map(({ changeType }) => changeType)).toEqual(['Images']);
  });

  it.each([
    { taken: false, does: 'begins no job' },
    { taken: true, does: 'leaves no hours and no picture on a job' },
  ])('$does in the office whose beginning was deleted after a 500', async ({ taken }) => {
    await activate(NEW);
    await addHours(NEW, 2);
    await takePicture(await readHistory(NEW), 'valve');
    sandbox.faults.add({ action: 'status', status: 500, taken, path: 'JobHistories/appSubmit' });
    await submit();
    const changes = TestBed.inject(ChangesService);
    const waiting = await changes.getUnsyncedChanges();
    const beginning = waiting.find(({ changeType }) => changeType === 'Activated')!;
    await changes.discard(beginning.changeObject!);

    await submit();
    expect(await countPending()).toBe(0);
    const { jobHistoryGuid } = sandbox.state.jobs.find((job) => job.jobNo === NEW)!;
    expect(!!jobHistoryGuid).toBe(taken);
    expect(serverHours(NEW)).toEqual([]);
    expect(await TestBed.inject(JobHistoryPictureService).submitJobHistoriesPictures()).toEqual([]);
  });

  it('deletes here and now, after a question, what a lost unit would never take back', async () => {
    await activate(NEW);
    await addHours(NEW, 2);
    sandbox.faults.add({ action: 'status', status: 500, path: 'JobHistories/appSubmit' });
    await submit();
    await query(`UPDATE "user" SET unitGuidList = 'another unit'`);
    const changes = TestBed.inject(ChangesService);
    const waiting = await changes.getUnsyncedChanges();
    const { changeObject } = waiting.find(({ changeType }) => changeType === 'Activated')!;
    expect(await changes.mayBeInOffice(changeObject!)).toBe(true);
    await changes.discard(changeObject!);
    expect(await countPending()).toBe(0);
  });

  it.each<Fault['action']>(['refuse', 'cut', 'rubbish', 'empty'])(
    'books hours once, as they were corrected, when the first attempt ends in <%s>',
    async (action) => {
      await changeHours(BEGUN, 3);
      await addHours(BEGUN, 2);
      sandbox.faults.add({ action, path: 'JobHistories/appSubmit' });
      await submit().catch(() => undefined);
      expect(await countPending()).toBe(2);
      const { resources } = await readHistory(BEGUN);
      const corrected = resources!.find(({ manhour }) => manhour === 3)!;
      await TestBed.inject(JobHistoryResourceService).storeWithChange(
        Object.assign(corrected, { manhour: 4 }),
      );
      await submit();
      expect(serverHours(BEGUN)).toEqual([2, 4]);
      expect(await countPending()).toBe(0);
    },
  );

  it.each([
    { what: 'the first attempt', hours: 3, follow: () => sandbox.faults.bringLate() },
    {
      what: 'a correction by the office',
      hours: 8,
      follow: async () => {
        const { guid } = await readHistory(BEGUN);
        const [line] = sandbox.state.jobHistories.get(guid)!.resources;
        sandbox.state.jobHistories.change(guid, { resources: [{ ...line, manhour: 8 }] });
      },
    },
  ])('ends with $hours h when $what follows what went once more', async ({ hours, follow }) => {
    await changeHours(BEGUN, 3);
    sandbox.faults.add({ action: 'late', path: 'JobHistories/appSubmit' });
    await submit().catch(() => undefined);
    await submit();
    expect(await countPending()).toBe(0);
    await follow();
    await downloadJobs();
    await submit();
    await downloadJobs();
    expect(serverHours(BEGUN)).toEqual([hours]);
    expect((await readHistory(BEGUN)).resources).toMatchObject([{ manhour: hours }]);
    await submit();
    expect(posts()).toBe(hours === 3 ? 3 : 2);
  });

  it('finds its hours also behind a job that has come empty', async () => {
    await changeHours(BEGUN, 3);
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await submit().catch(() => undefined);
    const { guid, unitGuid, jobHistoryGuid } = sandbox.state.jobs.find(
      ({ jobNo }) => jobNo === BEGUN,
    )!;
    const jobHistory = { ...sandbox.state.jobHistories.get(jobHistoryGuid) };
    const body = [null, { guid, unitGuid, jobHistory }];
    sandbox.faults.add({ action: 'status', status: 200, body, path: 'Jobs/appRequest' });
    await submit();
    expect([await countPending(), ...serverHours(BEGUN)]).toEqual([0, 3]);
  });

  it('names in a refusal nothing that the office has', async () => {
    await changeHours(BEGUN, 3);
    sandbox.faults.add({ action: 'late', path: 'JobHistories/appSubmit' });
    await submit().catch(() => undefined);
    await submit();
    await writeRemark(await readHistory(BEGUN), 'Leaks again.');
    TestBed.inject(TokenService).clearUnitTokens();
    await submit();
    expect(TestBed.inject(RefusalReport).take()).toMatchObject([{ changeType: 'Remarks' }]);
  });

  it.each([
    { after: 'a broken run', hasDownload: false },
    { after: 'a download', hasDownload: true },
  ])(
    'finds its hours again under the guid of the server, corrected once more since, after $after',
    async ({ hasDownload }) => {
      await addHours(BEGUN, 3.75);
      const correct = async (from: number, manhour: number) => {
        const { resources } = await readHistory(BEGUN);
        const hours = resources!.find((each) => each.manhour === from)!;
        await TestBed.inject(JobHistoryResourceService).storeWithChange({ ...hours, manhour });
      };
      for (const [from, to] of [
        [3.75, 6.75],
        [6.75, 5],
      ]) {
        sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
        await submit().catch(() => undefined);
        await correct(from, to);
      }
      if (hasDownload) await downloadJobs();
      const shown = (await readHistory(BEGUN)).resources!.map(({ manhour }) => manhour);
      expect(shown.sort()).toEqual([1.5, 5]);
      await submit();
      expect(serverHours(BEGUN)).toEqual([1.5, 5]);
    },
  );

  it.each([
    { jobNo: NEW, expected: [3] },
    { jobNo: BEGUN, expected: [1.5, 3] },
  ])(
    'counts hours once on $jobNo that were taken, but refused, given up and entered anew',
    async ({ jobNo, expected }) => {
      if (jobNo === NEW) await activate(jobNo);
      await addHours(jobNo, 3);
      const path = 'JobHistories/appSubmit';
      sandbox.faults.add({ action: 'status', status: 500, taken: true, path });
      await submit();
      const changes = TestBed.inject(ChangesService);
      const [{ changeObject }] = await changes.getUnsyncedChanges();
      await changes.discard(changeObject!);
      await addHours(jobNo, 3);
      await submit();
      expect(serverHours(jobNo)).toEqual(expected);
      expect(await countPending()).toBe(0);
    },
  );

  it.each([
    { change: { manhour: 4 }, expected: [1.5, 3, 4] },
    { change: { deleted: true }, expected: [1.5, 3] },
  ])('loses no hours that are like others were before ($change)', async ({ change, expected }) => {
    await addHours(BEGUN, 3);
    await submit();
    const { resources } = await readHistory(BEGUN);
    const sent = resources!.find(({ manhour }) => manhour === 3)!;
    await TestBed.inject(JobHistoryResourceService).storeWithChange({ ...sent, ...change });
    await addHours(BEGUN, 3);
    sandbox.faults.add({ action: 'refuse', path: 'JobHistories/appSubmit' });
    await expect(submit()).rejects.toThrow();
    await submit();
    expect(serverHours(BEGUN)).toEqual(expected);
  });

  it('deletes hours in the office also when others like them were deleted before', async () => {
    for (const action of ['delay', 'refuse'] as const) {
      await addHours(BEGUN, 1);
      await submit();
      const { resources } = await readHistory(BEGUN);
      const hours = resources!.find(({ manhour, deleted }) => manhour === 1 && !deleted)!;
      await TestBed.inject(JobHistoryResourceService).markDeleted(hours);
      sandbox.faults.add({ action, milliseconds: 0, path: 'JobHistories/appSubmit' });
      await submit().catch(() => undefined);
    }
    await submit();
    expect(serverHours(BEGUN)).toEqual([1.5]);
  });

  it('sends what was done since a lost answer also to a server that reads no registration twice', async () => {
    await activate(NEW);
    await addHours(NEW, 2);
    const path = 'JobHistories/appSubmit';
    sandbox.faults.add({ action: 'cut', path });
    await expect(submit()).rejects.toThrow();
    await changeHours(NEW, 2.5);
    await addHours(NEW, 3);
    const job = sandbox.state.jobs.find(({ jobNo }) => jobNo === NEW)!;
    const jobs = TestBed.inject(JobService);
    await jobs.finalizeJob((await jobs.getByGuid(job.guid))!, new Date());
    const body = { guid: job.jobHistoryGuid };
    sandbox.faults.add({ action: 'status', status: 200, body, path });
    await submit();
    expect(serverHours(NEW)).toEqual([2.5, 3]);
    expect(sandbox.state.jobHistories.get(job.jobHistoryGuid)!.status).toBe('Final');
    expect(await countPending()).toBe(0);
  });

  it('adds nothing twice after an error that hid a success, when the server then tells nothing', async () => {
    vi.spyOn(TestBed.inject(UserRightService), 'haveJobHistoryUserRights').mockReturnValue(true);
    await changeHours(BEGUN, 4);
    const jobs = TestBed.inject(JobService);
    const { guid } = sandbox.state.jobs.find((job) => job.jobNo === BEGUN)!;
    await jobs.finalizeJob((await jobs.getByGuid(guid))!, new Date());
    const path = 'JobHistories/appSubmit';
    sandbox.faults.add({ action: 'status', status: 500, taken: true, path });
    sandbox.faults.add({
      action: 'status',
      status: 429,
      path: 'JobHistories/*',
      method: 'GET',
      times: 0,
    });
    for (const _ of [1, 2]) await submit();
    expect(serverHours(BEGUN)).toEqual([4]);
  });

  it('puts right what has arrived twice also when the server first refuses to say what it has', async () => {
    await changeHours(BEGUN, 3);
    sandbox.faults.add({ action: 'repeat', path: 'JobHistories/appSubmit' });
    sandbox.faults.add({ action: 'status', status: 500, path: 'Jobs/appRequest' });
    for (const _ of [1, 2]) await submit();
    expect(serverHours(BEGUN)).toEqual([3]);
    expect(await countPending()).toBe(0);
  });

  it('counts from what the server has when a change is given up that had arrived', async () => {
    await changeHours(BEGUN, 6);
    sandbox.faults.add({ action: 'empty', path: 'JobHistories/appSubmit' });
    await submit();
    await downloadJobs();
    const changes = TestBed.inject(ChangesService);
    const [{ changeObject }] = await changes.getUnsyncedChanges();
    await changes.discard(changeObject!);
    expect((await readHistory(BEGUN)).resources![0].manhour).toBe(6);
    await changeHours(BEGUN, 5);
    await submit();
    expect(serverHours(BEGUN)).toEqual([5]);
  });

  it('takes a registration without its lines for no answer, not for an empty one', async () => {
    await changeHours(BEGUN, 3);
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await expect(submit()).rejects.toThrow();
    const body = [{ jobHistory: { guid: (await readHistory(BEGUN)).guid } }];
    sandbox.faults.add({ action: 'status', status: 200, body, path: 'Jobs/appRequest', times: 0 });
    await submit();
    expect(serverHours(BEGUN)).toEqual([3]);
  });

  it('adds its hours to what the office has booked meanwhile', async () => {
    await changeHours(BEGUN, 3);
    const { jobHistories } = sandbox.state;
    const { guid, resources } = jobHistories.get((await readHistory(BEGUN)).guid)!;
    jobHistories.change(guid, { resources: [{ ...resources[0], manhour: 2 }] });
    await submit();
    expect(serverHours(BEGUN)).toEqual([3.5]);
  });

  it('deletes no hours of the same resource that others have booked meanwhile', async () => {
    const { guid, resources: own } = await readHistory(BEGUN);
    const { jobHistories } = sandbox.state;
    const { resources } = jobHistories.get(guid)!;
    const others = { ...resources[0], guid: 'of a colleague', manhour: 7 };
    jobHistories.change(guid, { resources: [...resources, others] });
    await TestBed.inject(JobHistoryResourceService).markDeleted(own![0]);
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await expect(submit()).rejects.toThrow();
    await submit();
    expect(serverHours(BEGUN)).toEqual([7]);
  });

  it('takes back what may have arrived, though no answer came', async () => {
    const registrations = TestBed.inject(JobHistoryResourceService);
    await addHours(BEGUN, 2);
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await expect(submit()).rejects.toThrow();
    const added = (await readHistory(BEGUN)).resources!.find(({ manhour }) => manhour === 2)!;
    await registrations.markDeleted(added);
    await submit();
    expect(serverHours(BEGUN)).toEqual([1.5]);
  });

  it('takes back hours that are deleted while their new registration is on its way', async () => {
    await activate(NEW);
    await addHours(NEW, 2);
    const [hours] = (await readHistory(NEW)).resources!;
    let deleting: Promise<unknown> | undefined;
    sandbox.faults.strike = () => {
      deleting ??= TestBed.inject(JobHistoryResourceService).markDeleted(hours);
      return undefined;
    };
    await submit();
    await deleting;
    await submit();
    expect(serverHours(NEW)).toEqual([]);
  });

  it('is content when the server refuses a job that it has finished already', async () => {
    const jobs = TestBed.inject(JobService);
    const { guid } = sandbox.state.jobs.find((job) => job.jobNo === BEGUN)!;
    await jobs.finalizeJob((await jobs.getByGuid(guid))!, new Date());
    sandbox.state.settings.refusesFinished = true;
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await expect(submit()).rejects.toThrow();
    await submit();
    expect([posts(), await countPending()]).toEqual([2, 0]);
  });

  it.each([
    { refusesFinished: false, pictures: 1, waiting: [] },
    { refusesFinished: true, pictures: 0, waiting: ['Images'] },
  ])(
    'loses no picture that comes after the end of its job, whose answer was lost ($refusesFinished)',
    async ({ refusesFinished, pictures, waiting }) => {
      Object.assign(sandbox.state.settings, { refusesFinished });
      vi.spyOn(TestBed.inject(UserRightService), 'haveJobHistoryUserRights').mockReturnValue(true);
      await changeHours(BEGUN, 4);
      await addHours(BEGUN, 2);
      const history = await readHistory(BEGUN);
      await takePicture(history, 'leak');
      const { guid } = sandbox.state.jobs.find((job) => job.jobNo === BEGUN)!;
      const jobs = TestBed.inject(JobService);
      await jobs.finalizeJob((await jobs.getByGuid(guid))!, new Date());
      sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
      await expect(submit()).rejects.toThrow();

      const service = TestBed.inject(JobHistoryPictureService);
      const [picture] = await service.submitJobHistoriesPictures();
      sandbox.state.documents.put({ guid: 'document', documentNo: 'A1' });
      await service.afterSubmitJobHistoryPicture(
        Object.assign(picture, { documentNo: 'A1' }),
        'document',
      );
      for (const _ of [1, 2]) await submit();
      expect(serverHours(BEGUN)).toEqual([2, 4]);
      expect(sandbox.state.jobHistories.get(history.guid)!.documents).toHaveLength(pictures);
      const left = await TestBed.inject(ChangeLogService).getPendingChanges();
      expect(left.map(({ changeType }) => changeType)).toEqual(waiting);
    },
  );

  it('keeps, and marks, what no job can take any more, and sends the rest', async () => {
    const jobs = TestBed.inject(JobService);
    await changeHours(BEGUN, 3);
    await activate(NEW);
    const { guid } = sandbox.state.jobs.find((job) => job.jobNo === NEW)!;
    await jobs.deleteEntity((await jobs.getByGuid(guid))!);
    await submit();
    const pending = await TestBed.inject(ChangeLogService).getPendingChanges();
    expect(pending.map(({ hasSyncErrors }) => hasSyncErrors)).toEqual([true]);
    expect(serverHours(BEGUN)).toEqual([3]);
  });
});
