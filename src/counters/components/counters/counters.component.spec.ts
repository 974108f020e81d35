import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ScannerService } from '@/shared/components/scan-dialog/scanner.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EventsService } from '@/shared/services/events.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { EventTopic } from '@/tools/event-topics';
import { CounterService } from '../../services/counter.service';
import { CountersComponent } from './counters.component';

describe('the counter list after a scan', () => {
  let fixture: ComponentFixture<CountersComponent>;
  let code: string | undefined;

  const page = () => fixture.nativeElement as HTMLElement;
  const shows = (...numbers: string[]) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      const titles = [...page().querySelectorAll('.title')].map(({ textContent }) => textContent);
      expect(titles).toEqual(numbers);
    });
  const open = () => (fixture = TestBed.createComponent(CountersComponent));

  beforeEach(async () => {
    // The test's browser lays nothing out; a list without height has no rows.
    for (const size of ['clientHeight', 'offsetHeight'] as const) {
      vi.spyOn(HTMLElement.prototype, size, 'get').mockReturnValue(300);
    }
    const scan = () => Promise.resolve(code);
    await createTestApp({ provide: ScannerService, useValue: { scan } });
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('ship', 1)`);
    await query(`INSERT INTO counter (guid, unitGuid, counterNo)
      VALUES ('a', 'ship', 'AE'), ('m', 'ship', 'ME')`);
  });

  afterEach(() => {
    vi.restoreAllMocks();
    return BaseDatabaseEntity.connection.destroy();
  });

  it('shows all counters once the stored ones have changed, also when it opened with the scan', async () => {
    await TestBed.inject(CounterService).findOfUnit('ctme', true);
    open();
    await shows('ME');
    TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
    await shows('AE', 'ME');
    await new Promise((resolve) => setTimeout(resolve, 700));
    await shows('AE', 'ME');
  });

  it('keeps the hit, and the way back to all, when another scan is cancelled', async () => {
    open();
    await shows('AE', 'ME');
    const box = fixture.debugElement.query(By.directive(OxaSearchBarComponent));
    const tap = (selector: string) => box.nativeElement.querySelector(selector).click();
    code = 'ctme';
    tap('.scan');
    await shows('ME');
    code = undefined;
    tap('.scan');
    await new Promise((resolve) => setTimeout(resolve));
    await shows('ME');
    tap('.scan-results ion-button');
    await shows('AE', 'ME');
  });
});
