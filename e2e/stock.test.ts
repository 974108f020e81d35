/*
 * Walks through the stores, corrects the stock of one item and moves part of it to another unit,
 * then checks the screens and the sandbox against the same figures. Each step builds on the stock
 * left by the one before, so their order is fixed. Offline, the bookings are made without a
 * network after the set-up and sent when it is back.
 */
import assert from 'node:assert/strict';
import type { Locator } from 'playwright-core';
import { type Device, picture, type Sandbox } from './app.ts';
import { journey } from './journey.ts';
import {
  button,
  findNetwork,
  goBack,
  goOffline,
  openMenu,
  setUp,
  slide,
  synchronize,
} from './steps.ts';

journey('a round through the stores', walkAndAdjust);

async function walkAndAdjust(device: Device, online: boolean) {
  const { errors, page, sandbox, size } = device;
  await setUp(page, sandbox);
  if (!online) await goOffline(device);

  await openMenu(page, 'Stock');
  const list = page.locator('stock');
  await list.getByText('Engine store').click();
  await list.getByText('Cabinet B').waitFor();
  await picture(device, 'warehouse');
  // Marked here so that the cabinet can be found under Favorites near the end.
  await slide(page, list.locator('ion-item-sliding', { hasText: 'Cabinet B' }), 'left');
  await button(page, 'Add to favorite').click();
  await list.getByText('Cabinet B').click();
  await list.getByText('Drawer B1').click();
  await list.getByText('Purifier friction block').click();

  const details = page.locator('stock-details');
  await details.getByText('Stock: 8 pcs').waitFor();
  // Goes to the neighbouring item and back, so the adjustments start from the same 8 pieces on
  // every device.
  if (size === 'phone') {
    await button(page, 'Previous').click();
    await details.getByText('Purifier major service kit', { exact: true }).waitFor();
    await button(page, 'Next').click();
    await details.getByText('Stock: 8 pcs').waitFor();
  }
  // Writing down takes 2 from 8 and leaves 6. A stocktake replaces the stock, here with 5.5 typed
  // with a comma, and writing up adds 1 to make 6.5.
  await adjust(details, 'Write down', '2', 6);
  await adjust(details, 'Stocktake', '5,5', 5.5);
  await adjust(details, 'Write up', '1', 6.5);
  await picture(device, 'stock-details');

  await details.getByRole('button', { name: 'Actions' }).click();
  await page.getByText('Move item').click();
  const movement = page.locator('stock-movement');
  // Of the 6.5 pieces 3 leave, so 3.5 stay behind; the details and the list both have to show it.
  await movement.getByPlaceholder('Write quantity').fill('3');
  await pick(device, 'Unit', 'Esbjerg Heat and Power');
  await pick(device, 'Warehouse', 'Service van 4');
  await picture(device, 'stock-movement');
  await movement.getByRole('button', { name: 'Move item' }).click();
  await details.getByText('Stock: 3.5 pcs').waitFor();
  if (size === 'phone') await goBack(page, 'stock-details');
  await list.getByText('Stock: 3.5 pcs').waitFor();
  await list.getByText('Favorites').click();
  await list.getByText('Cabinet B').waitFor();
  await picture(device, 'favorites');

  if (!online) {
    await findNetwork(device);
    await synchronize(page);
  }
  await synchronize(page);
  // The keys join warehouse and location. The van's reads `V4 null` because the move named a
  // warehouse but no location within it.
  assert.deepEqual(bookedStock(sandbox, '5-10/04'), { 'ES ES-B1': 3.5, 'V4 null': 3 });
  assert.equal(sandbox.state.collection('stockAdjustments').size, 3);
  assert.equal(sandbox.state.collection('stockMovements').size, 1);

  // Takes the way through the list once more, to see that the stock on the device is still right
  // after synchronizing.
  await list.getByText('Cabinet B').click();
  await list.getByText('Drawer B1').click();
  await list.getByText('Purifier friction block').waitFor();
  await list.getByText('Stock: 3.5 pcs').waitFor();
  assert.deepEqual(errors, []);
}

/**
 * `stock` is the total expected after saving, not the change. Waiting for it keeps the next
 * adjustment from starting too early.
 */
async function adjust(details: Locator, kind: string, quantity: string, stock: number) {
  await details.locator('ion-segment-button', { hasText: kind }).click();
  await details.getByPlaceholder('Write quantity').fill(quantity);
  await details.getByRole('button', { name: 'Save' }).click();
  await details.getByText(`New Stock Value: ${stock} pcs`).waitFor();
}

/**
 * Waits until the choice stands in the form again, so the next row is not tapped while the pick
 * list is still open.
 */
async function pick({ page }: Device, row: string, choice: string): Promise<void> {
  await page.locator('stock-movement').getByRole('button', { name: row }).click();
  await page.locator('stock-pick-list').getByText(choice).click();
  await page.locator('stock-movement').getByText(choice).waitFor();
}

/**
 * Several items can share a number, one for each unit for instance, so the places of all of them
 * are gathered into one record. Should two places give the same key, the later one would win.
 */
function bookedStock({ state }: Sandbox, no: string): Record<string, number> {
  const warehouses = state.collection('warehouses');
  return Object.fromEntries(
    state.items
      .all(({ itemNo }) => itemNo === no)
      .flatMap((item) => item.warehouses)
      .map(({ guidForReferencedObject, locationNo, stock }) => {
        const warehouse = warehouses.get(guidForReferencedObject)!;
        return [`${String(warehouse['warehouseNo'])} ${locationNo}`, stock];
      }),
  );
}
