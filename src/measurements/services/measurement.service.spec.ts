import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import type { MeasurementEntity } from '../model/measurement.entity';
import { MeasurementService } from './measurement.service';

describe('readings of a measurement', () => {
  let measurements: MeasurementService;
  let measurement: MeasurementEntity;

  const enter = async (value: unknown) => {
    const reading = measurements.initializeNewReading(measurement);
    await measurements.saveReading(Object.assign(reading, { value }));
    return reading;
  };
  const saved = async () =>
    (await measurements.getSavedReadings(measurement)).map(({ value }) => value);

  beforeEach(async () => {
    await createTestApp();
    measurements = TestBed.inject(MeasurementService);
    await query(`INSERT INTO measurement (guid, measurementNo) VALUES ('m', 'LO')`);
    measurement = (await measurements.getByGuid('m'))!;
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('are kept with one pending change each until they are deleted', async () => {
    const reading = await enter('-0,04');
    await measurements.saveReading(Object.assign(reading, { value: '-0.05' }));
    expect(await saved()).toEqual([-0.05]);
    expect(await query('SELECT displayName, changeValue FROM changeLog')).toEqual([
      { displayName: 'LO', changeValue: -0.05 },
    ]);
    await measurements.deleteReading(reading);
    expect([await saved(), await query('SELECT guid FROM changeLog')]).toEqual([[], []]);
  });

  it('are not kept when their change cannot be logged', async () => {
    await query('DROP TABLE changeLog');
    await expect(enter(5)).rejects.toThrow('changeLog');
    expect(await saved()).toEqual([]);
  });
});
