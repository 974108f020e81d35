/*
 * Drives the stock browser through its search bar, its toolbar and its rows, and checks which rows
 * the list then holds. The database is seeded anew for each test, and a stub records what the
 * detail pane would show. A test calls `enter` first, then alternates an action with `shows`,
 * which waits for the outcome; without that wait the next tap could hit rows of the list before.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ItemService } from '@/job/item/services/item.service';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import type { StockListObject } from '../../model/stock-list-object';
import { StockService } from '../../services/stock.service';
import { StockComponent } from './stock.component';

/**
 * In the ship's warehouse ES stands rack A, in it shelf A1, and there lies the rope. The plant has
 * its own warehouse P but is not marked, so P must not appear at first.
 */
const PLACES = `
  INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('ship', 1), ('plant', 0);
  INSERT INTO warehouse (guid, unitGuid, warehouseNo) VALUES ('e', 'ship', 'ES'), ('p', 'plant', 'P');
  INSERT INTO itemLocation (guid, itemLocationNo, name, warehouseGuid, parentLocationGuid)
    VALUES ('rack', 'A', 'Rack', 'e', NULL), ('shelf', 'A1', 'Shelf', 'e', 'rack');
  INSERT INTO item (guid, itemNo, name, unitGuid) VALUES ('rope', 'R1', 'Rope', 'ship');
  INSERT INTO itemWarehouse (guid, guidForMainObject, guidForReferencedObject, stock, locationNo)
    VALUES ('1', 'rope', 'e', 4, 'A1')`;

describe('the stock browser', () => {
  let fixture: ComponentFixture<StockComponent>;
  /** What the pane beside the list has shown, one after the other. */
  let details: string[];

  // Gives `undefined`, in spite of the cast, while no such component is rendered.
  const find = <T>(part: new (...values: never[]) => T) =>
    fixture.debugElement.query(By.directive(part))?.componentInstance as T;
  // Creates a new page but keeps the app and its services, so a second call shows what is
  // remembered between visits.
  const enter = async () => {
    fixture = TestBed.createComponent(StockComponent);
    await fixture.componentInstance.ionViewWillEnter();
  };
  // Compares the object numbers in their order with what the list was given, and tries again until
  // they match. Called without numbers, it waits for an empty list.
  const shows = (...numbers: string[]) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      const rows = find(VirtualListComponent<StockListObject>).items() as StockListObject[];
      expect(rows.map(({ objectNo }) => objectNo)).toEqual(numbers);
    });
  const tap = (text: string) => {
    const rows = [...fixture.nativeElement.querySelectorAll('.record-row')] as HTMLElement[];
    rows.find(({ textContent }) => textContent.includes(text))!.click();
  };
  const goBack = () => find(ToolbarComponent).back.emit();
  const choose = (value: string) =>
    fixture.nativeElement
      .querySelector('ion-segment')
      .dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));

  beforeEach(async () => {
    // The test's browser lays nothing out; a list without height has no rows.
    for (const size of ['clientHeight', 'offsetHeight'] as const) {
      vi.spyOn(HTMLElement.prototype, size, 'get').mockReturnValue(80);
    }
    details = [];
    const navigation = {
      closeDetail: async () => void details.push('nothing'),
      // The last entry counts as the current page, so after `closeDetail` has added 'nothing' no
      // path is current any more.
      isMainAt: (path: string) => details.at(-1) === path,
      NavigateMain: async (path: string) => void details.push(path),
    };
    await createTestApp({ provide: NavigationService, useValue: navigation });
    for (const sql of PLACES.split(';')) await query(sql);
  });

  afterEach(() => {
    vi.restoreAllMocks();
    return BaseDatabaseEntity.connection.destroy();
  });

  it('leads from the hits of a search into a location, back to them, and to the top', async () => {
    await enter();
    await shows('ES');
    const box = find(OxaSearchBarComponent);
    box.doSubmit.emit('a1');
    await shows('A1');
    tap('Shelf');
    await shows('R1');
    // The box tells that it was emptied some time after it was.
    box.clear.emit();
    // The late message must not throw the user out of the location he has opened meanwhile.
    await shows('R1');
    goBack();
    await shows('A1');
    expect(find(ToolbarComponent).showBackButton()).toBe(true);
    goBack();
    await shows('ES');
    expect(find(ToolbarComponent).showMenuButton()).toBe(true);

    box.doSubmit.emit('a1');
    await shows('A1');
    tap('Shelf');
    await shows('R1');
    goBack();
    await shows('A1');
    // Here the hits themselves are on screen, so emptying the box ends the search and leads to the
    // top, unlike above, where a location was open.
    box.clear.emit();
    await shows('ES');
    expect(find(ToolbarComponent).showMenuButton()).toBe(true);
  });

  it('finds a scanned label, and shows all again without it', async () => {
    await enter();
    await shows('ES');
    tap('ES');
    await shows('A');
    // The part after 'lo' matches the shelf although the case differs. The shelf is found from
    // within ES, and clearing the scan leads back to the content of ES, not to the top.
    find(OxaSearchBarComponent).qrClick.emit('loSHELF');
    await shows('A1');
    find(OxaSearchBarComponent)['clearQr']();
    await shows('A');
  });

  it('opens a place once, however often it is tapped before its content is there', async () => {
    await enter();
    await shows('ES');
    // No wait between the taps, so the second comes while the content is still being read. Had it
    // opened ES twice, a single step back would still show A.
    tap('ES');
    tap('ES');
    await shows('A');
    goBack();
    await shows('ES');
  });

  it('forgets what was typed when the user opens a row before the search begins', async () => {
    await enter();
    await shows('ES');
    const box = find(OxaSearchBarComponent);
    // Fills the box without submitting, the state in which the user has typed but no search has
    // started yet.
    box['text'].set('rack');
    await fixture.whenStable();
    tap('ES');
    await shows('A');
    expect(box['text']()).toBe('');
  });

  it('shows each item as it is beside the page of another one', async () => {
    // X1 and X2 are location numbers for which there is no `itemLocation` row. Both paths thus end
    // in 'null' and are the same, although the rows differ.
    await query(`INSERT INTO itemWarehouse
      (guid, guidForMainObject, guidForReferencedObject, stock, locationNo)
      VALUES ('2', 'rope', 'e', 5, 'X1'), ('3', 'rope', 'e', 6, 'X2')`);
    await enter();
    await shows('ES');
    tap('ES');
    await shows('A');
    find(OxaSearchBarComponent).doSubmit.emit('rope');
    await shows('R1', 'R1', 'R1');
    tap('Location: X1');
    tap('Location: X2');
    const page = 'StockDetails/rope/e/null';
    // Going from X1 to X2 does not change the path, so the pane has to be closed in between for
    // the second item to be opened afresh.
    await vi.waitFor(() => expect(details).toEqual([page, 'nothing', page]));

    // The seeded stocks are 4, 5 and 6, so a 3 in the list can only come from `showNewStock`,
    // which must update the row without a new search.
    const [line] = (await TestBed.inject(ItemService).getItemWithWarehouses('rope'))!.warehouses!;
    TestBed.inject(StockService).showNewStock(line, 3);
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('Stock: 3');
  });

  it('opens where the user left it, in each view, and from the top in another unit', async () => {
    await enter();
    await shows('ES');
    tap('ES');
    await shows('A');
    tap('Rack');
    await shows('A1');
    // The favourites are empty, and switching back must return to the rack, not to the top.
    choose('favorite');
    await shows();
    choose('stocks');
    await shows('A1');
    await enter();
    await shows('A1');
    // Sets the mark to the result of the comparison: 1 for the plant, 0 for the ship. The
    // remembered position belongs to the ship, so the browser has to start at the top of the
    // plant.
    await query(`UPDATE unit SET MarkedForSynchronization = guid = 'plant'`);
    await enter();
    await shows('P');
  });
});
