/*
 * Maps five nested URL paths to screens that are loaded lazily: each load function runs a dynamic
 * import and picks the component class out of the module, so a screen's code is fetched only when
 * load is called. The type import vanishes at compile time.
 */
import type { Screen } from './pane-routes';

/** The way to the stock of an item, and from there to another place. */
export const stockScreens: readonly Screen[] = [
  {
    path: 'Stock',
    load: () => import('@/stock/components/stock/stock.component').then((m) => m.StockComponent),
  },
  {
    path: 'StockDetails/:itemGuid/:warehouseGuid/:itemLocationGuid',
    // The three guids are read by position, so links must give item, warehouse and location in
    // that order.
    load: () =>
      import('@/stock/components/stock-details/stock-details.component').then(
        (m) => m.StockDetailsComponent,
      ),
  },
  {
    path: 'StockDetails/:itemGuid/:warehouseGuid/:itemLocationGuid/stockMovement',
    load: () =>
      import('@/stock/components/stock-movement/stock-movement.component').then(
        (m) => m.StockMovementComponent,
      ),
  },
  {
    path: 'StockDetails/:itemGuid/:warehouseGuid/:itemLocationGuid/stockMovement/selectUnit',
    // The full prefix is repeated so the three guids stay in the URL while a unit is picked.
    load: () =>
      import('@/stock/components/stock-movement/stock-movement-select-unit.component').then(
        (m) => m.StockMovementSelectUnitComponent,
      ),
  },
  {
    path: 'StockDetails/:itemGuid/:warehouseGuid/:itemLocationGuid/stockMovement/selectWarehouse',
    load: () =>
      import('@/stock/components/stock-movement/stock-movement-select-warehouse.component').then(
        (m) => m.StockMovementSelectWarehouseComponent,
      ),
  },
];
