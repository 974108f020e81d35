import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { openTestDatabase } from '@/testing/test-database';
import { UnitEntity } from '../model/unit.entity';
import { UnitService } from './unit.service';

describe('UnitService', () => {
  it('sorts units as texts and keeps what the server leaves out when it sends them again', async () => {
    const connection = await openTestDatabase();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    const units = TestBed.inject(UnitService);
    expect((await units.getSelectedUnit()).guid).toBeUndefined();

    const received = () =>
      ['20', '100', 'b', 'A'].map((unitNo) =>
        Object.assign(new UnitEntity(), { guid: unitNo, unitNo, name: null }),
      );
    const [first] = received();
    await units.newUpdateUnitsForSynchronization([
      Object.assign(first, {
        MarkedForSynchronization: true,
        convertedToMultipleJobGroups: true,
        name: 'Ship',
      }),
    ]);
    await units.updateOrInsertEntities(received());
    expect(await units.getSelectedUnit()).toMatchObject({
      guid: '20',
      convertedToMultipleJobGroups: true,
      name: null,
    });
    expect((await units.getUnits()).map(({ unitNo }) => unitNo)).toEqual(['100', '20', 'A', 'b']);
    await connection.destroy();
  });
});
