/*
 * Renders the pick list with two choices and a stub for the navigation, which leaves the page
 * standing when asked to go back. The rows are then fired directly through their checkbox
 * components, while the test notes the guids that come out.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OxaCheckboxComponent } from '@/shared/components/oxa-checkbox.component';
import { createTestApp } from '@/testing/test-app';
import { NavigationService } from '@/tools/navigation.service';
import { StockPickListComponent } from './stock-pick-list.component';

afterEach(() => vi.restoreAllMocks());

it('leads back with the first choice alone, however often it is tapped', async () => {
  // The test's browser lays nothing out; a list without height has no rows.
  for (const size of ['clientHeight', 'offsetHeight'] as const) {
    vi.spyOn(HTMLElement.prototype, size, 'get').mockReturnValue(80);
  }
  const GoBack = vi.fn();
  await createTestApp({ provide: NavigationService, useValue: { GoBack } });
  const fixture = TestBed.createComponent(StockPickListComponent);
  fixture.componentRef.setInput('title', 'Select warehouse');
  fixture.componentRef.setInput('choices', [
    { guid: 'e', caption: 'Engine store' },
    { guid: 'd', caption: 'Deck store' },
  ]);
  const picked: string[] = [];
  fixture.componentInstance.picked.subscribe((guid) => picked.push(guid));
  // The virtual list renders its rows some time after the choices are set, so the search is
  // repeated until both are there. The component instances are kept, because the test emits their
  // output instead of clicking.
  const rows = await vi.waitFor(async () => {
    await fixture.whenStable();
    const found = fixture.debugElement.queryAll(By.directive(OxaCheckboxComponent));
    expect(found).toHaveLength(2);
    return found.map(({ componentInstance }) => componentInstance as OxaCheckboxComponent);
  });
  for (const row of rows) row.checkedChange.emit(true);
  expect(picked).toEqual(['e']);
  expect(GoBack).toHaveBeenCalledOnce();
});
