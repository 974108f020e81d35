import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { openTestDatabase } from '@/testing/test-database';
import { where } from '@/tools/database/sql';
import type { ComponentEntity } from '../model/component.entity';
import { ComponentDatabaseService } from './component-database.service';

describe('ComponentDatabaseService', () => {
  let components: ComponentDatabaseService;

  beforeEach(async () => {
    await openTestDatabase();
    components = TestBed.inject(ComponentDatabaseService);
    await components.updateOrInsertEntitiesCustom([
      { guid: 'P-2', unitGuid: 'unit', componentNo: 'C2', name: 'Bilge pump', qrCode: 'Tag 9' },
      { guid: 'P-1', unitGuid: 'unit', componentNo: 'C1', componentNameStructure: 'Pumps/Bilge' },
      { guid: 'P-3', unitGuid: 'unit', name: 'Pump without number' },
      { guid: 'P-4', unitGuid: 'other', componentNo: 'C4', name: 'Bilge pump' },
    ] as ComponentEntity[]);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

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
    expect(await components.searchLikeCount(text, ofUnit, isQr)).toBe(expected.length);
  });
});
