import { ItemEntity } from '@/job/item/model/item.entity';
import { JobItemEntity } from '../model/job-item.entity';
import { JobEntity } from '../model/job.entity';
import { JobItemService } from './job-item.service';

describe('JobItemService', () => {
  const line = (itemGuid: string, warehouseGuid: string | null, quantity: number, more = {}) =>
    Object.assign(new JobItemEntity(), { itemGuid, warehouseGuid, quantity }, more);

  it('groups the lines by item, what is not from stock first and only once', () => {
    const item = Object.assign(new ItemEntity(), { itemNo: 'A' });
    const items = [
      line('a', 'w1', 0.1, { item, expectedItem: true, sparePartStock: 7 }),
      line('b', null, 1, { itemNo: 'B', itemName: 'Bolt' }),
      line('a', null, 0.2),
      line('a', null, 9),
      line('a', 'w2', 4, { deleted: true }),
    ];
    const job = Object.assign(new JobEntity(), { items });
    const service = new JobItemService();
    const usage = service.getItemUsage(job);
    expect(usage.map((group) => [group.item.itemNo, group.total])).toEqual([
      ['A', 0.3],
      ['B', 1],
    ]);
    expect(usage[0].usageList.map(({ warehouseGuid }) => warehouseGuid)).toEqual([
      null,
      'w1',
      'w2',
    ]);
    expect(service.getItemUsage(job, true)).toMatchObject([{ total: 0.1, sparePartStock: 7 }]);
    expect(service.getItemUsage(new JobEntity())).toEqual([]);
  });
});
