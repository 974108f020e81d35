import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { ComponentSearchComponent } from './component-search.component';

it('lists up to 500 hits while the user types, and all of them when he presses Enter', async () => {
  await createTestApp();
  await query(`INSERT INTO component (guid, unitGuid, componentNo, name)
    WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 501)
    SELECT n, 'u', n, 'Valve' || iif(n = 1, ' and pump', '') FROM numbers`);
  const fixture = TestBed.createComponent(ComponentSearchComponent);
  fixture.componentRef.setInput('unitGuid', 'u');
  fixture.componentRef.setInput('searchTitle', 'Component');
  const shows = (text: string) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      expect(fixture.nativeElement.textContent).toContain(text);
    });
  await shows('Number of component: 501');
  const box: OxaSearchBarComponent = fixture.debugElement.query(
    By.directive(OxaSearchBarComponent),
  ).componentInstance;
  box.doSearch.emit('pump');
  await shows('Search results: 1');
  box.doSearch.emit('valve');
  await shows('Number of component: 501');
  box.doSubmit.emit('valve');
  await shows('Search results: 501');
  await BaseDatabaseEntity.connection.destroy();
});
