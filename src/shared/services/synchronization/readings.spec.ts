import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import type { CounterTypeEntity } from '@/counters/model/counter-type.entity';
import { CounterTypeService } from '@/counters/services/counter-type.service';
import { CounterService } from '@/counters/services/counter.service';
import { MeasurementService } from '@/measurements/services/measurement.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { SynchronizationType } from '@/shared/model/types';
import { DamageReport } from '@/shared/services/damage-report';
import { setUpPhone, synchronize } from '@/testing/test-phone';
import { bookedReadings, findCounter, measure, readCounter } from '@/testing/test-readings';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { getNewDateToday } from '@/tools/date-helpers';

const PLANT = 'P-12';

describe('readings in a run', () => {
  let sandbox: Sandbox;
  let counters: CounterService;
  let measurements: MeasurementService;

  const booked = (kind: Parameters<typeof bookedReadings>[1]) =>
    bookedReadings(sandbox.state, kind);
  const pending = async () =>
    (await TestBed.inject(ChangeLogService).getPendingChanges()).map(
      ({ displayName, hasSyncErrors }) => `${displayName}${hasSyncErrors ? ' refused' : ''}`,
    );

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
    counters = TestBed.inject(CounterService);
    measurements = TestBed.inject(MeasurementService);
  });

  afterEach(() => stopTestServer(sandbox));

  it('brings each reading to its unit once, and the new state back', async () => {
    // The plant's counter was fetched while its unit was selected.
    const odometer = sandbox.state
      .collection('counters')
      .find((each) => each.counterNo === 'V4-KM')!;
    await counters.updateOrInsertEntity({ ...odometer } as never);
    await readCounter('V4-KM', 148300);
    await readCounter('601-RH', 48230.5);
    await measure('601-LO', 198.5, '01-06-2026');
    sandbox.faults.add({ action: 'cut', path: 'Counters/appSubmit' });
    await expect(synchronize()).rejects.toBeDefined();
    await synchronize();

    const today = `${getNewDateToday().format('YYYY-MM-DD')}T00:00:00.000Z`;
    expect(booked('counterReadings')).toEqual([
      [148300, today],
      [48230.5, today],
    ]);
    expect(booked('measurementReadings')).toEqual([[198.5, today]]);
    expect(await pending()).toEqual([]);
    const counter = await findCounter('601-RH');
    expect(await counters.getSavedReadings(counter)).toEqual([]);
    expect(counter).toMatchObject({
      latestReading: 48230.5,
      latestReadingFromAPI: 48230.5,
      latestReadingDateFromAPI: today,
      counterType: { measuringUnit: 'h' },
    });
    expect((await measurements.searchLike('601-LO'))[0]).toMatchObject({ latestReading: 198.5 });
    const sent = sandbox.requests.all().filter(({ path }) => /^(Cou|Mea).*appSubmit/.test(path));
    expect(sent.map(({ path, unitNo }) => `${path} ${unitNo}`)).toEqual([
      'Measurements/appSubmit undefined',
      `Counters/appSubmit ${PLANT}`,
      `Counters/appSubmit ${PLANT}`,
      'Counters/appSubmit M/T 07',
    ]);
  });

  it('keeps only what the server refuses', async () => {
    const office = { latestReading: 50000 };
    sandbox.state.collection('counters').change((await findCounter('601-RH')).guid, office);
    await readCounter('601-RH', 48230.5);
    await readCounter('601-RH', 48231);
    await readCounter('651.01-RH', 21860);
    await measure('601-LO', 198.5);
    await measure('705-CL', 40);
    await synchronize(SynchronizationType.Submit);
    expect(await pending()).toEqual(['601-LO refused', '601-RH refused', '601-RH refused']);
    expect([...booked('counterReadings'), ...booked('measurementReadings')]).toHaveLength(2);

    // No counters were fetched; a mistake that is taken back still leads to what the server has.
    await readCounter('651.01-RH', 99999);
    const [mistake] = await counters.getSavedReadings(await findCounter('651.01-RH'));
    await counters.deleteReading(mistake);
    expect(await findCounter('651.01-RH')).toMatchObject({ latestReading: 21860 });

    // A download does not hide what still waits.
    await synchronize();
    expect(await findCounter('601-RH')).toMatchObject({ latestReading: 48231 });

    const changes = TestBed.inject(ChangesService);
    const [period, late, early] = await changes.getUnsyncedChanges();
    await changes.discard(early.changeObject!);
    expect(await pending()).toEqual(['601-LO refused', '601-RH refused']);
    const counter = await findCounter('601-RH');
    expect((await counters.getSavedReadings(counter)).map(({ value }) => value)).toEqual([48231]);
    for (const { changeObject } of [period, late]) await changes.discard(changeObject!);
    await synchronize();
    expect(await findCounter('601-RH')).toMatchObject(office);
  });

  it('takes the readings of a counter day by day, whatever the clock said and whatever is refused', async () => {
    const counter = await findCounter('601-RH');
    const enter = (value: number, day: string, createTimeStamp: string) =>
      counters.saveReading(
        Object.assign(counters.initializeNewReading(counter, `${day}T00:00:00.000Z`), {
          value,
          createTimeStamp,
        }),
      );
    const yesterday = getNewDateToday().subtract(1, 'day').format('YYYY-MM-DD');
    const today = getNewDateToday().format('YYYY-MM-DD');
    await enter(48230.5, yesterday, `${today}T00:50:00.000Z`);
    await enter(48254, today, `${today}T00:10:00.000Z`);
    expect(await findCounter('601-RH')).toMatchObject({ latestReading: 48254 });
    expect((await counters.getSavedReadings(counter)).map(({ value }) => value)).toEqual([
      48254, 48230.5,
    ]);

    sandbox.faults.add({ action: 'status', status: 500, path: 'Counters/appSubmit' });
    await synchronize(SynchronizationType.Submit);
    expect(await pending()).toEqual(['601-RH refused', '601-RH refused']);
    await synchronize(SynchronizationType.Submit);
    expect(await pending()).toEqual([]);
    expect(booked('counterReadings').map(([value]) => value)).toEqual([48230.5, 48254]);
  });

  it('takes the type of the own unit, and needs none for a deleted counter', async () => {
    const types = sandbox.state.collection('counterTypes');
    const office = sandbox.state.collection('counters');
    const ofPlant = types.find(({ name }) => name === 'Operating hours')!;
    const stored = { ...ofPlant, guid: '0', deleted: false } as CounterTypeEntity;
    await TestBed.inject(CounterTypeService).updateOrInsertEntity(stored);
    const [main, lifts] = [await findCounter('601-RH'), await findCounter('303-LIFT')];
    office.change(main.guid, { name: 'Main engine, port' });
    office.remove(lifts.guid);
    types.remove(lifts.counterType!.guid);
    await synchronize();
    expect(await findCounter('601-RH')).toMatchObject({
      name: 'Main engine, port',
      counterType: { name: 'Running hours' },
    });
    expect(await findCounter('303-LIFT')).toBeUndefined();

    office.change(main.guid, { counterTypeNo: 'GONE', name: 'Main engine' });
    await synchronize();
    expect(await findCounter('601-RH')).toMatchObject({ name: 'Main engine', counterType: null });
    const report = TestBed.inject(DamageReport).takeText();
    expect(report).toContain('601-RH has the counter type GONE');
  });
});
