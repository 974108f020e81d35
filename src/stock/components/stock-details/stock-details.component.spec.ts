import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { AlertController, PopoverController } from '@ionic/angular';
import { NumberInputComponent } from '@/shared/components/number-input.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { adjustStock, moveStock } from '@/testing/test-stock';
import { NavigationService } from '@/tools/navigation.service';
import { StockMovementService } from '../../services/stock-movement.service';
import { StockMovementComponent } from '../stock-movement/stock-movement.component';
import { StockDetailsComponent } from './stock-details.component';

/**
 * One rope lies at two places of the same unit: 20 on the deck floor and 10 on the engine floor.
 * The text is cut at each semicolon and run piece by piece, so no value in it may contain one.
 */
const ROPE = `
  INSERT INTO unit (guid, name, MarkedForSynchronization) VALUES ('ship', 'Ship', 1);
  INSERT INTO warehouse (guid, unitGuid, warehouseNo) VALUES ('e', 'ship', 'ES'), ('d', 'ship', 'DS');
  INSERT INTO itemLocation (guid, itemLocationNo, warehouseGuid, warehouseNo)
    VALUES ('engine floor', 'FLOOR', 'e', 'ES'), ('deck floor', 'FLOOR', 'd', 'DS');
  INSERT INTO item (guid, itemNo, name, unitGuid) VALUES ('rope', 'R1', 'Rope', 'ship');
  INSERT INTO itemWarehouse (guid, guidForMainObject, guidForReferencedObject, stock, locationNo)
    VALUES ('engine', 'rope', 'e', 10, 'FLOOR'), ('deck', 'rope', 'd', 20, 'FLOOR')`;

describe('the stock of an item', () => {
  let alerts: string[];
  let paths: string[];
  let fixture: ComponentFixture<StockDetailsComponent | StockMovementComponent>;

  // Plays the part of the router and of Ionic: it sets the route inputs and calls the entry hook
  // itself. The inputs must come first, because the hook reads them and a required input throws
  // while it has no value.
  const open = async (
    page: new () => StockDetailsComponent | StockMovementComponent,
    itemLocationGuid = 'deck floor',
  ) => {
    fixture = TestBed.createComponent(page);
    const place = { itemGuid: 'rope', warehouseGuid: 'd', itemLocationGuid };
    for (const [name, guid] of Object.entries(place)) fixture.componentRef.setInput(name, guid);
    await fixture.componentInstance.ionViewWillEnter();
    await fixture.whenStable();
  };
  // Sets the text in the number input directly, so it reaches the page as typed, comma and all,
  // without key events.
  const type = async (quantity: string) => {
    const input = fixture.debugElement.query(By.directive(NumberInputComponent));
    (input.componentInstance as NumberInputComponent).value.set(quantity);
    await fixture.whenStable();
  };
  const choose = (value: string) =>
    fixture.nativeElement
      .querySelector('ion-segment')
      .dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
  // The clicks follow one another without a pause, so a second one arrives while the work of the
  // first is still pending. Only then does the helper wait, to let the database calls finish.
  const tap = async (times = 1) => {
    const button = fixture.nativeElement.querySelector('.main-action') as HTMLElement;
    for (let tapped = 0; tapped < times; tapped++) button.click();
    await new Promise((resolve) => setTimeout(resolve, 50));
    await fixture.whenStable();
  };
  // Sorting by guid puts 'deck' before 'engine', so the first number belongs to the place that
  // `open` shows by default.
  const stock = async () =>
    (await query('SELECT stock FROM itemWarehouse ORDER BY guid')).map(({ stock }) => stock);
  const count = async (table: string) => (await query(`SELECT guid FROM ${table}`)).length;

  beforeEach(async () => {
    alerts = [];
    paths = [];
    const create = async ({ message }: { message: string }) => {
      alerts.push(message);
      return { present: async () => undefined, onDidDismiss: async () => ({}) };
    };
    await createTestApp(
      { provide: AlertController, useValue: { create } },
      {
        provide: NavigationService,
        useValue: { NavigateMain: async (path: string) => void paths.push(path) },
      },
      {
        provide: PopoverController,
        useValue: {
          // Answers as a user who picks the entry in the menu; without `data` the page would stay
          // where it is.
          create: async () => ({
            present: async () => undefined,
            onDidDismiss: async () => ({ data: true }),
          }),
        },
      },
    );
    for (const sql of ROPE.split(';')) await query(sql);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // A number is the stock expected on the deck floor, a text the alert expected instead. Writing
  // down '2,5' gives 20 - 2.5 = 17.5, and writing down 25 gives -5, so stock may fall below zero.
  // Zero is a valid count for a stock take but no valid amount to write down.
  it.each([
    ['WriteDownStock', '2,5', 17.5],
    ['WriteDownStock', '25', -5],
    ['WriteUpStock', '0.1', 20.1],
    ['StockTake', '0', 0],
    ['WriteDownStock', '0', 'Quantity must be larger than zero.'],
    ['StockTake', '2,350', 'Value must be a valid number (123.45)'],
    ['StockTake', '1.2,3', 'Quantity are an invalid number.'],
    ['StockTake', ',', 'Quantity are an invalid number.'],
  ])('%s with <%s> gives %s, at this place alone', async (kind, quantity, expected) => {
    await open(StockDetailsComponent);
    choose(kind);
    await type(quantity);
    // Two taps must leave one adjustment: with '2,5' a second one would bring the stock to 15
    // instead of 17.5.
    await tap(2);
    const isTaken = typeof expected === 'number';
    expect(await stock()).toEqual([isTaken ? expected : 20, 10]);
    expect(alerts[0]).toBe(isTaken ? undefined : expected);
    expect(await count('stockAdjustment')).toBe(isTaken ? 1 : 0);
  });

  it('keeps to its own unit while another one is chosen', async () => {
    // The mark moves from the ship to the plant, while the rope still belongs to the ship. Both
    // pages must go by the unit of the item: the ship's options demand the description, and the
    // ship is the unit to which the movement goes at first.
    await query(`UPDATE unit SET MarkedForSynchronization = 0`);
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('plant', 1)`);
    await query(`INSERT INTO options (guid, unitGuid, sparePartTextOnStockAdjustments)
      VALUES ('o', 'ship', 1)`);
    await open(StockDetailsComponent);
    await type('1');
    await tap();
    expect(alerts).toEqual(['Description is Mandatory']);
    await open(StockMovementComponent);
    expect(TestBed.inject(StockMovementService).destinationUnit()?.guid).toBe('ship');
  });

  it('needs a description where the office wants one', async () => {
    await query(`INSERT INTO options (guid, unitGuid, sparePartTextOnStockAdjustments)
      VALUES ('o', 'ship', 1)`);
    await open(StockDetailsComponent);
    await type('1');
    await tap();
    expect(alerts).toEqual(['Description is Mandatory']);
    expect(await stock()).toEqual([20, 10]);
  });

  it('stays alone where the server counts each piece, and tells why', async () => {
    await query('UPDATE item SET trackedItem = 1, trackExpiry = 1');
    await open(StockDetailsComponent);
    expect(fixture.nativeElement.querySelector('.main-action')).toBeNull();
    fixture.nativeElement.querySelector('.blocker').click();
    expect(alerts[0]).toContain('Track expiry is enabled');
  });

  it('does not change when the office would not hear of it', async () => {
    // Without this table the change cannot be logged, so both writes fail. The stock and the
    // adjustment or movement row have to stay unwritten together with the log entry.
    await query('DROP TABLE changeLog');
    await expect(adjustStock('Rope', 'DS/FLOOR', { quantity: 1 })).rejects.toThrow('changeLog');
    await expect(moveStock('Rope', 'Ship', 'ES', 1)).rejects.toThrow('changeLog');
    expect(await stock()).toEqual([20, 10]);
    expect([await count('stockAdjustment'), await count('stockMovement')]).toEqual([0, 0]);
  });

  it('is not moved from a place that is gone', async () => {
    // This row lies in the same warehouse but has no location. A guid that matches no location
    // must not fall back to it, or the user would move stock from a place he did not open.
    await query(`INSERT INTO itemWarehouse (guid, guidForMainObject, guidForReferencedObject, stock)
      VALUES ('no location', 'rope', 'd', 5)`);
    await open(StockMovementComponent, 'gone');
    expect(fixture.nativeElement.textContent).toContain('does not lie here any more');
    expect(fixture.nativeElement.querySelector('.main-action')).toBeNull();
  });

  it('is moved from the place whose menu was opened', async () => {
    await open(StockDetailsComponent);
    // The second menu belongs to the engine floor, although the page was opened for the deck
    // floor. The path must therefore name 'e' and 'engine floor', not the guids of the route.
    const menus = fixture.nativeElement.querySelectorAll('stock-adjustment-card header ion-button');
    menus[1].click();
    await vi.waitFor(() =>
      expect(paths).toEqual(['StockDetails/rope/e/engine floor/stockMovement']),
    );
  });

  it('is moved once, however often the button is tapped', async () => {
    await open(StockMovementComponent);
    const movements = TestBed.inject(StockMovementService);
    movements.destinationWarehouse.set({ guid: 'e' } as never);
    // A lone minus sign is refused. The tap after it must work all the same, so a refused quantity
    // may not leave the button blocked.
    await type('-');
    await tap();
    expect(alerts[0]).toContain('valid number');
    await type('3,5');
    await tap(2);
    // 20 - 3.5 = 16.5 at the origin. The engine store keeps its 10 although it is the destination:
    // the movement is recorded, but nothing is added there.
    expect(await stock()).toEqual([16.5, 10]);
    expect(await query('SELECT stockQuantity, originItemLocationGuid FROM stockMovement')).toEqual([
      { stockQuantity: 3.5, originItemLocationGuid: 'deck floor' },
    ]);
  });
});
