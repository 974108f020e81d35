import { TestBed } from '@angular/core/testing';
import { JobEntity } from '@/job/Job/model/job.entity';
import { ItemEntity } from '@/job/item/model/item.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../model/job-history-item-usage';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { JobHistoryItemService } from './job-history-item.service';
import { JobHistoryService } from './job-history.service';

describe('JobHistoryItemService', () => {
  let service: JobHistoryItemService;
  const read = async () => (await TestBed.inject(JobHistoryService).getByGuid('h'))!;
  const listQuantities = ([usage]: JobHistoryItemUsage[]) =>
    usage.usageList.map(({ warehouseGuid, locationNo, quantity }) =>
      [warehouseGuid ?? 'none', locationNo, quantity].filter((part) => part != null).join(' '),
    );

  beforeEach(async () => {
    await createTestApp();
    service = TestBed.inject(JobHistoryItemService);
    await query(`INSERT INTO item (guid, itemNo) VALUES ('i', 'Bolt')`);
    await query(`INSERT INTO warehouse (guid, warehouseNo) VALUES ('w1', '1'), ('w2', '2')`);
    await query(
      `INSERT INTO itemWarehouse (guid, guidForMainObject, guidForReferencedObject, locationNo)
        VALUES ('1', 'i', 'w1', 'A'), ('2', 'i', 'w1', 'a'), ('3', 'i', 'w2', NULL)`,
    );
    await query(`INSERT INTO jobHistory (guid, status) VALUES ('h', 'Open')`);
    await query(
      `INSERT INTO jobHistoryItem (guid, jobHistoryGuid, itemGuid, warehouseGuid, locationNo,
          quantity, quantityFromStock, apiQuantity)
        VALUES ('l', 'h', 'i', 'w1', 'A', 5, 3, 5)`,
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('stores all places of an item where the registration is by now', async () => {
    const shown = await read();
    const table = TestBed.inject(JobHistoryDatabaseService);
    await table.batch(table.acceptHistory('h', 'of the server'));
    const [{ usageList }] = service.getItemUsage(shown);
    await service.updateJobHistoryItemWithNewAmount(shown, usageList[0], false);
    const stored = await query('SELECT DISTINCT jobHistoryGuid FROM jobHistoryItem');
    expect(stored).toEqual([{ jobHistoryGuid: 'of the server' }]);
    const changes = await query('SELECT DISTINCT primaryReferenceGuid AS guid FROM changeLog');
    expect(changes).toEqual([{ guid: 'of the server' }]);
  });

  it('shows apart what did not come from stock, and keeps it when another line changes', async () => {
    const jobHistory = await read();
    const usage = service.getItemUsage(jobHistory);
    expect(listQuantities(usage)).toEqual(['none 2', 'w1 A 3']);
    expect(listQuantities(service.getItemUsage(jobHistory))).toEqual(['none 2', 'w1 A 3']);

    const fromStock = usage[0].usageList[1];
    await service.updateJobHistoryItemWithNewAmount(
      jobHistory,
      Object.assign(fromStock, { quantity: 4 }),
      false,
    );
    expect(listQuantities(service.getItemUsage(await read()))).toEqual(['none 2', 'w1 A 4']);
    expect(await query('SELECT changeValue FROM changeLog ORDER BY changeValue')).toEqual([
      { changeValue: -1 },
      { changeValue: 2 },
    ]);
  });

  it('changes no half of an amount when the other cannot be stored', async () => {
    const jobHistory = await read();
    const [{ usageList }] = service.getItemUsage(jobHistory);
    await query(
      `CREATE TRIGGER fails BEFORE INSERT ON jobHistoryItem WHEN NEW.warehouseGuid IS NULL
        BEGIN SELECT RAISE(ABORT, 'The disk is full'); END`,
    );
    const changed = Object.assign(usageList[1], { quantity: 4 });
    await expect(
      service.updateJobHistoryItemWithNewAmount(jobHistory, changed, false),
    ).rejects.toThrow('The disk is full');
    expect(await query('SELECT quantity FROM jobHistoryItem')).toEqual([{ quantity: 5 }]);
    expect(await query('SELECT * FROM changeLog')).toEqual([]);
  });

  it('shows all that counts, also what several lines have from elsewhere', async () => {
    const jobHistory = await read();
    const more = [1, 2].map((quantity) =>
      Object.assign(new JobHistoryItemEntity(), { guid: `${quantity}`, itemGuid: 'i', quantity }),
    );
    jobHistory.items!.push(...more);
    const usage = service.getItemUsage(jobHistory);
    expect(listQuantities(usage)).toEqual(['none 3', 'none 2', 'w1 A 3']);
    expect(usage[0].total).toBe(TestBed.inject(JobHistoryService).getTotalItemQuantity(jobHistory));
  });

  it('offers every place of an item, and a new line where one was deleted', async () => {
    const jobHistory = await read();
    const item = Object.assign(new ItemEntity(), { guid: 'i' });
    const search = () => service.buildItemUsageSearchList(jobHistory, [item]);
    expect(listQuantities(await search())).toEqual(['none', 'w1 A 5', 'w1 a', 'w2']);
    await service.deleteJobHistoryItem(jobHistory, jobHistory.items![0], false);
    expect(listQuantities(await search())).toEqual(['none', 'w1 A', 'w1 a', 'w2']);
    expect(service.getItemUsage(await read())).toEqual([]);
  });

  it('counts what the job expects apart from what belongs to its component', async () => {
    const planned = [
      { itemGuid: 'i', quantity: 1, expectedItem: true, componentItem: true },
      { itemGuid: 'i', quantity: 2, expectedItem: true },
      { itemGuid: 'other', quantity: 4 },
    ];
    const usage = service.getItemUsage(await read());
    service.setEstimatedQuantity(Object.assign(new JobEntity(), { items: planned }), usage);
    expect(usage[0]).toMatchObject({ estimatedQuantity: 3 });
    expect(usage[0].componentQuantity).toBeUndefined();
  });
});
