/*
 * Exercises the component table through the service against a test app that is set up anew for
 * each case. One group of cases checks which components a typed or scanned text finds; the other
 * follows a position through a move on the device and the server's later answers.
 */
import { TestBed } from '@angular/core/testing';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { JobDatabaseService } from '@/job/Job/services/job-database.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { where } from '@/tools/database/sql';
import type { ComponentEntity } from '../model/component.entity';
import { ComponentDatabaseService } from './component-database.service';

describe('ComponentDatabaseService', () => {
  let components: ComponentDatabaseService;

  beforeEach(async () => {
    await createTestApp();
    components = TestBed.inject(ComponentDatabaseService);
    // P-3 has no number and P-4 belongs to another unit, so each can show up only where a filter
    // lets it through.
    await components.updateOrInsertEntities([
      { guid: 'P-2', unitGuid: 'unit', componentNo: 'C2', name: 'Bilge pump', qrCode: 'Tag 9' },
      { guid: 'P-1', unitGuid: 'unit', componentNo: 'C1', componentNameStructure: 'Pumps/Bilge' },
      { guid: 'P-3', unitGuid: 'unit', name: 'Pump without number' },
      { guid: 'P-4', unitGuid: 'other', componentNo: 'C4', name: 'Bilge pump' },
    ] as ComponentEntity[]);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // Typed words may stand in any order and in different columns: "pump  bilge" finds P-1 by its
  // name structure and P-2 by its name. An empty text leaves out P-3, which has no number, yet its
  // guid finds it. A scanned code must match as a whole, and the prefix "cp" counts in lower case
  // alone.
  it.each([
    ['pump  bilge', false, ['P-1', 'P-2']],
    ['p-3', false, ['P-3']],
    ['', false, ['P-1', 'P-2']],
    ['tag 9', true, ['P-2']],
    ['tag', true, []],
    ['cpp-1', true, ['P-1']],
    ['cpC2', true, ['P-2']],
    ['CPp-1', true, []],
  ])('finds <%s> (scanned: %s) in the unit', async (text, isQr, expected) => {
    const ofUnit = where('component.unitGuid = :unitGuid', { unitGuid: 'unit' });
    const found = await components.searchLike(text, ofUnit, isQr);
    expect(found.map(({ guid }) => guid)).toEqual(expected);
    // The count builds its own query, so it has to agree with the list for every text.
    expect(await components.searchLikeCount(text, ofUnit, isQr)).toBe(expected.length);
  });

  it('stays where the user has moved it until the server has heard', async () => {
    const jobs = TestBed.inject(JobDatabaseService);
    const changes = TestBed.inject(JobChangeLogService);
    // Two moves of the same component wait in the change log, 55 before 56, so the test also shows
    // that the later one wins.
    for (const componentGPSLatitude of [55, 56]) {
      const job = { guid: `job at ${componentGPSLatitude}`, componentGuid: 'P-1' };
      const moved = Object.assign(new JobEntity(), job, {
        componentGPSLatitude,
        componentGPSLongitude: 8,
      });
      await jobs.updateOrInsertEntity(moved);
      await changes.insertChangeLogForChangeJobComponentGPSCoordinates(moved);
    }
    const ofServer = ['P-1', 'P-2'].map((guid) => ({ guid, gpsLatitude: 40, gpsLongitude: 4 }));
    const receive = () => components.updateOrInsertEntities(ofServer as ComponentEntity[]);
    const latitudes = async () =>
      (await components.getByGuids(['P-1', 'P-2'])).map(({ gpsLatitude }) => gpsLatitude);
    await receive();
    expect(await latitudes()).toEqual([56, 40]);
    // Once the moves count as synced, nothing holds the server's 40 back any more.
    await query('UPDATE changeLog SET synced = 1');
    await receive();
    expect(await latitudes()).toEqual([40, 40]);
  });
});
