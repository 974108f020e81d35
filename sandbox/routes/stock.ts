/*
 * Hands stock movements and adjustments to the stock module, together with the unit of the log-in.
 * The handlers return nothing, so no result of the booking reaches the client.
 */
import { type Route, unitOf } from '../router.ts';
import { adjustStock, moveStock } from '../stock.ts';

/** Nobody reads the answers. */
export const stockRoutes: Route[] = [
  {
    method: 'POST',
    path: 'Items/appSubmitStockMovement',
    since: '5.15.23',
    right: ['SparePartWarehouseTransaction'],
    handle: (call) => {
      moveStock(call.installation, unitOf(call), call.body);
    },
  },
  {
    method: 'POST',
    path: 'Items/:itemNo/adjuststock',
    since: '5.15.23',
    right: ['SparePartWarehouseTransaction'],
    handle: (call) => {
      adjustStock(call.installation, unitOf(call), call.params['itemNo'], call.body);
    },
  },
];
