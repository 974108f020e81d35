import { TestBed } from '@angular/core/testing';
import { ScannerService } from './scan-dialog/scanner.service';
import { EventsService } from '@/shared/services/events.service';
import { EventTopic } from '@/tools/event-topics';
import { createTestApp } from '@/testing/test-app';
import { OxaSearchBarComponent } from './oxa-searchbar.component';

describe('the search bar', () => {
  let scan: () => Promise<string | undefined>;

  beforeEach(async () => {
    await createTestApp({ provide: ScannerService, useValue: { scan: () => scan() } });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  });

  afterEach(() => vi.useRealTimers());

  /** `reports` collects what the page hears; it listens to `qrClear` only when asked to. */
  function open(inputs: Record<string, unknown>, hearsQrClear = false) {
    const fixture = TestBed.createComponent(OxaSearchBarComponent);
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    const bar = fixture.componentInstance;
    const reports: string[] = [];
    for (const name of ['doSearch', 'doSubmit', 'qrClick'] as const) {
      bar[name].subscribe((text) => reports.push(`${name} ${text}`));
    }
    bar.clear.subscribe(() => reports.push('clear'));
    if (hearsQrClear) bar.qrClear.subscribe(() => reports.push('qrClear'));
    fixture.detectChanges();

    const find = (selector: string) =>
      (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
    const type = async (text: string, pause = 500) => {
      find('ion-searchbar')!.dispatchEvent(
        new CustomEvent('ionInput', { detail: { value: text } }),
      );
      fixture.detectChanges();
      await vi.advanceTimersByTimeAsync(pause);
    };
    const tap = async (selector: string) => {
      find(selector)!.click();
      await vi.advanceTimersByTimeAsync(0);
      fixture.detectChanges();
    };
    return { fixture, reports, find, type, tap };
  }

  it('reports a text that is long enough once the user pauses, and an emptied box', async () => {
    const { reports, type, find } = open({ minLength: 3 });
    await type('pu');
    await type('pum', 100);
    await type('pump');
    find('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
    await type('');
    expect(reports).toEqual(['doSearch pump', 'doSubmit pump', 'clear']);
  });

  it('forgets what a user has searched for when another one comes', async () => {
    const { reports, find, fixture } = open({ searchValue: '1001', qrSearch: true });
    TestBed.inject(EventsService).publish(EventTopic.UserChanged);
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(500);
    expect(reports).toEqual(['clear']);
    expect(find('ion-searchbar')).toHaveProperty('value', '');
  });

  it('searches for the text that the page puts into the box', async () => {
    const { reports, fixture } = open({ searchValue: 'valve' });
    await vi.advanceTimersByTimeAsync(500);
    fixture.componentRef.setInput('searchValue', 'pump');
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(500);
    expect(reports).toEqual(['doSearch valve', 'doSearch pump']);
  });

  it('reports at once that a text was emptied with which the page has opened', async () => {
    const { reports, type } = open({ searchValue: 'valve' });
    await type('', 0);
    expect(reports).toEqual(['clear']);
    await vi.advanceTimersByTimeAsync(500);
    expect(reports).toEqual(['clear']);
  });

  it.each([
    { hears: 'qrClear', listens: true, last: 'qrClear' },
    { hears: 'nothing of it', listens: false, last: 'doSearch ' },
  ])('shows that the hits come from a code; leaving them, the page hears $hears', async (page) => {
    scan = () => Promise.resolve('cp-7');
    const { reports, find, tap } = open({}, page.listens);
    await tap('.scan');
    expect(find('ion-searchbar')).toBeNull();
    await tap('.scan-results ion-button');
    expect(find('ion-searchbar')).not.toBeNull();
    expect(reports).toEqual(['qrClick cp-7', page.last]);
  });

  it('returns to the text when the user cancels the scanner', async () => {
    scan = () => Promise.resolve(undefined);
    const { reports, find, tap } = open({});
    await tap('.scan');
    expect(find('ion-searchbar')).not.toBeNull();
    expect(reports).toEqual([]);
  });
});
