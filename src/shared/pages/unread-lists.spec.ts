/*
 * Checks on two screens that the text for an empty list waits until the data is read. Each screen
 * first settles without its enter hook and must not show the text; then the hook is called and the
 * text must appear.
 */
import { type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { ChangesPage } from './changes/changes.page';
import { UnitSelectionPage } from './unit-selection/unit-selection.page';

it.each<[string, Type<object>, (page: never) => unknown]>([
  [
    'Everything is synced with KOLVANE',
    ChangesPage,
    (page: ChangesPage) => page.ionViewWillEnter(),
  ],
  [
    'There are no Units available',
    UnitSelectionPage,
    (page: UnitSelectionPage) => page.ionViewDidEnter(),
  ],
])('"%s" stands there only once that is known', async (claim, screen, enter) => {
  await createTestApp();
  const fixture = TestBed.createComponent(screen);
  await fixture.whenStable();
  const text = () => (fixture.nativeElement as HTMLElement).textContent;
  expect(text()).not.toContain(claim);
  enter(fixture.componentInstance as never);
  // The hook's result is not awaited, so the text is polled for.
  await vi.waitFor(() => expect(text()).toContain(claim));
  await BaseDatabaseEntity.connection.destroy();
});
