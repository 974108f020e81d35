import { TestBed } from '@angular/core/testing';
import { createTestApp } from '@/testing/test-app';
import { JobEntity } from '../../model/job.entity';
import { JobVirtualListComponent } from './job-virtual-list.component';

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

describe('JobVirtualListComponent', () => {
  afterEach(() => vi.restoreAllMocks());

  it('draws the few rows in view of 5,000, without a gap wherever the user scrolls', async () => {
    giveSizes();
    await createTestApp();
    const jobs = Array.from({ length: 5000 }, (_, index) =>
      Object.assign(new JobEntity(), { guid: `job ${index}`, jobNo: `J${index}` }),
    );
    const fixture = TestBed.createComponent(JobVirtualListComponent);
    fixture.componentRef.setInput('dataAvailable', true);
    fixture.componentRef.setInput('jobs', jobs);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const scroller = element.querySelector<HTMLElement>('.scroller')!;

    const heightOf = (index: number) => ROW_HEIGHTS[index % 2];
    const heightBefore = (index: number) =>
      Array.from({ length: index }, (_, earlier) => heightOf(earlier)).reduce((a, b) => a + b, 0);

    for (const offset of [0, 1500, 3000, 4500, 400_000]) {
      scroller.scrollTop = offset;
      scroller.dispatchEvent(new Event('scroll'));
      await fixture.whenStable();
      const rows = [...element.querySelectorAll<HTMLElement>('job-thumbnail')];
      const first = Number(rows[0].dataset['index']);
      const start = Number(/\((.*)px\)/.exec(rows[0].parentElement!.style.transform)?.[1]);
      expect(rows.length).toBeLessThan(50);
      expect(start).toBeLessThanOrEqual(offset);
      const end = start + heightBefore(first + rows.length) - heightBefore(first);
      expect(end).toBeGreaterThanOrEqual(offset + VIEW_HEIGHT);
      // Where all rows so far were on view, their true heights place the next ones.
      if (offset < 5000) expect(start).toBe(heightBefore(first));
    }
  });
});
