import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { getPendingQuantity } from './job-history-changes';

it.each([
  [{ quantity: 7, apiQuantity: 5 }, 2],
  [{ quantity: 7 }, 7],
  [{ quantity: 0.3, apiQuantity: 0.1 }, 0.2],
  [{ quantity: 7, apiQuantity: 5, deleted: true }, 5],
  // A server that does not repeat its quantity must hear of the deletion all the same.
  [{ quantity: 5, deleted: true }, 5],
  [{ quantity: 5, createdOnClient: true, deleted: true }, 0],
])('of %o the server is told %d', (line, expected) => {
  expect(getPendingQuantity(Object.assign(new JobHistoryItemEntity(), line))).toBe(expected);
});
