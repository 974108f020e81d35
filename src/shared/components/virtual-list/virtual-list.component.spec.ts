import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RowOfDirective } from './row-of.directive';
import { VirtualListComponent } from './virtual-list.component';

const VIEW_HEIGHT = 700;
const ROW_HEIGHTS = [90, 240];

/** The test's browser lays nothing out, so the sizes are told here: every second row is high. */
function giveSizes() {
  const give = (property: 'clientHeight' | 'scrollHeight' | 'offsetHeight', height: GetHeight) =>
    vi.spyOn(HTMLElement.prototype, property, 'get').mockImplementation(height);
  give('clientHeight', () => VIEW_HEIGHT);
  give('scrollHeight', () => 1_000_000);
  give('offsetHeight', function () {
    return ROW_HEIGHTS[Number(this.getAttribute('data-index')) % 2];
  });
}

type GetHeight = (this: HTMLElement) => number;

@Component({
  imports: [RowOfDirective, VirtualListComponent],
  template: `
    <oxa-virtual-list
      emptyMessage="Nothing here"
      [estimatedHeight]="125"
      [items]="pumps()"
      [subject]="search()"
    >
      <ng-template let-pump [rowOf]="pumps()">{{ pump.name }}</ng-template>
    </oxa-virtual-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PumpList {
  readonly pumps = input<{ guid: string; name: string }[]>([]);
  readonly search = input('');
}

describe('VirtualListComponent', () => {
  afterEach(() => vi.restoreAllMocks());

  it('draws the few rows in view of 5,000, without a gap wherever the user scrolls', async () => {
    giveSizes();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(PumpList);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    expect(element.textContent?.trim()).toBe('Nothing here');
    const pumps = Array.from({ length: 5000 }, (_, index) => ({
      guid: String(index),
      name: `Pump ${index}`,
    }));
    fixture.componentRef.setInput('pumps', pumps);
    await fixture.whenStable();
    const scroller = element.querySelector<HTMLElement>('.scroller')!;

    const heightOf = (index: number) => ROW_HEIGHTS[index % 2];
    const heightBefore = (index: number) =>
      Array.from({ length: index }, (_, earlier) => heightOf(earlier)).reduce((a, b) => a + b, 0);

    for (const offset of [0, 1500, 3000, 4500, 400_000]) {
      scroller.scrollTop = offset;
      scroller.dispatchEvent(new Event('scroll'));
      await fixture.whenStable();
      const rows = [...element.querySelectorAll<HTMLElement>('[role=listitem]')];
      const first = Number(rows[0].dataset['index']);
      const start = Number(/\((.*)px\)/.exec(rows[0].parentElement!.style.transform)?.[1]);
      expect(rows[0].textContent?.trim()).toBe(`Pump ${first}`);
      expect(rows.length).toBeLessThan(50);
      expect(start).toBeLessThanOrEqual(offset);
      const end = start + heightBefore(first + rows.length) - heightBefore(first);
      expect(end).toBeGreaterThanOrEqual(offset + VIEW_HEIGHT);
      // Where all rows so far were on view, their true heights place the next ones.
      if (offset < 5000) expect(start).toBe(heightBefore(first));
    }

    fixture.componentRef.setInput('pumps', pumps.slice(0, 4000));
    await fixture.whenStable();
    expect(scroller.scrollTop).toBe(400_000);
    fixture.componentRef.setInput('search', 'another');
    await fixture.whenStable();
    expect(scroller.scrollTop).toBe(0);
  });
});
