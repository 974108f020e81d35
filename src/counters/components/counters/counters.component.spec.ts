/*
 * Renders the counter list against a database with two counters of one unit and checks which
 * titles it shows after a search, a stored change or a scan. The scanner is a stub that answers
 * with whatever `code` holds at that moment, so a test sets `code` before it taps the scan button.
 * Each test gets its own app and rows, and the connection is destroyed afterwards.
 */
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

describe('the counter list', () => {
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

  it.each([
    { kind: 'a text', text: 'M', isQr: false },
    { kind: 'a scan', text: 'ctm', isQr: true },
  ])('shows the hits of $kind also once the stored ones have changed', async ({ text, isQr }) => {
    // The search runs on the shared service before the component exists, so the list has to take
    // it over from there. `M` occurs only in `ME`, and `ctm` is the prefix `ct` followed by the
    // guid `m`.
    await TestBed.inject(CounterService).findOfUnit(text, isQr);
    open();
    await shows('ME');
    await query(`UPDATE counter SET counterNo = 'ME 1' WHERE guid = 'm'`);
    TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
    await shows('ME 1');
    // `shows` passes at the first match, so this pause gives a late reload time to replace the
    // hits before they are checked again.
    await new Promise((resolve) => setTimeout(resolve, 700));
    await shows('ME 1');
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
    // The title is `ME` already, so the check could pass before the cancelled scan has had any
    // effect; a timer turn lets it settle first.
    await new Promise((resolve) => setTimeout(resolve));
    await shows('ME');
    tap('.scan-results ion-button');
    await shows('AE', 'ME');
  });
});
