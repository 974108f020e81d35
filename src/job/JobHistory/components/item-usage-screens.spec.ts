import type { Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { JobHistoryItemUsage } from '../model/job-history-item-usage';
import { JobHistoryEntity } from '../model/job-history.entity';
import { ItemSearchRowComponent } from './job-history-item-search/item-search-row.component';
import type { JobHistoryComponentBase } from './job-history-component.base';
import { JobHistoryItemSearchComponent } from './job-history-item-search/job-history-item-search.component';
import { JobHistoryItemUsageComponent } from './job-history-item-usage/job-history-item-usage.component';

const query = (sql: string) => BaseDatabaseEntity.connection.query(sql);

beforeEach(async () => {
  await createTestApp();
  await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
  await query(
    `INSERT INTO job (guid, unitGuid, jobNo, jobHistoryGuid) VALUES ('j', 'u', '7', 'h')`,
  );
  await query(`INSERT INTO jobHistory (guid, unitGuid, status) VALUES ('h', 'u', 'Open')`);
  await query(`INSERT INTO warehouse (guid, warehouseNo, name) VALUES ('w', '1', 'Store')`);
  await query(
    `INSERT INTO item (guid, unitGuid, itemNo, name)
      VALUES ('bolt', 'u', 'B1', 'Bolt M12'), ('seal', 'u', 'S1', 'Seal'), ('other', 'v', 'B2', 'Bolt')`,
  );
  await query(
    `INSERT INTO itemWarehouse (guid, guidForMainObject, guidForReferencedObject) VALUES ('1', 'bolt', 'w')`,
  );
  // The server has 5 bolts, of which 3 came from the store.
  await query(
    `INSERT INTO jobHistoryItem (guid, jobHistoryGuid, itemGuid, warehouseGuid, quantity, quantityFromStock, apiQuantity)
      VALUES ('line', 'h', 'bolt', 'w', 5, 3, 5)`,
  );
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

const open = async <T extends JobHistoryComponentBase>(screen: Type<T>, inputs: object) => {
  const fixture = TestBed.createComponent(screen);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await vi.waitFor(async () => {
    await fixture.whenStable();
    expect(all(fixture, 'ion-content')).toHaveLength(1);
  });
  return fixture;
};
const all = (fixture: ComponentFixture<unknown>, selector: string) =>
  [...fixture.nativeElement.querySelectorAll(selector)] as HTMLElement[];
const texts = (fixture: ComponentFixture<unknown>, selector: string) =>
  all(fixture, selector).map(({ textContent }) => textContent?.trim());

/** Opens the item, and returns the fields of its places. */
const openItem = async (fixture: ComponentFixture<unknown>, place = 0) => {
  all(fixture, 'jobhistory-itemusage-thumbnail ion-item[button]')[place].click();
  await fixture.whenStable();
  return all(fixture, 'amount-input input') as HTMLInputElement[];
};
const type = (field: HTMLInputElement, ...values: string[]) => {
  field.dispatchEvent(new Event('focus'));
  for (const value of values) {
    field.value = value;
    field.dispatchEvent(new Event('input'));
  }
};
const changes = () =>
  query('SELECT changeType, changeValue AS value, objectDeleted AS deleted FROM changeLog');

describe('the items used on a job', () => {
  it('stores what was typed last, and where that is no amount, what stood there before', async () => {
    const fixture = await open(JobHistoryItemUsageComponent, { jobGuid: 'j' });
    expect(texts(fixture, '.value')).toEqual(['5.00']);
    const [notFromStock, fromStock] = await openItem(fixture);
    expect([notFromStock.value, fromStock.value]).toEqual(['2', '3']);

    type(fromStock, '4', '4,', '4,5');
    fromStock.dispatchEvent(new Event('blur'));
    type(fromStock, '1', '1.2', '1.2.3', '2,35', '2,350');
    await fixture.componentInstance.canDeactivate();
    await fixture.whenStable();
    expect(texts(fixture, '.value')).toEqual(['6.50']);
    expect(fromStock.value).toBe('2,350');
    fromStock.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect(fromStock.value).toBe('4.5');
    expect(await query('SELECT quantity FROM jobHistoryItem ORDER BY quantity')).toEqual([
      { quantity: 2 },
      { quantity: 4.5 },
    ]);
    expect(await changes()).toEqual(
      expect.arrayContaining([
        { changeType: 'SparePart', value: -0.5, deleted: 0 },
        { changeType: 'SparePart', value: 2, deleted: 0 },
      ]),
    );
  });

  it('takes back what the server has when the item is deleted', async () => {
    const fixture = await open(JobHistoryItemUsageComponent, { jobGuid: 'j' });
    all(fixture, 'ion-item-option')[0].click();
    await fixture.componentInstance.canDeactivate();
    await fixture.whenStable();
    expect(texts(fixture, 'jobhistory-itemusage-thumbnail')).toEqual([]);
    expect(texts(fixture, '.value')).toEqual(['0.00']);
    expect(await changes()).toEqual([{ changeType: 'SparePart', value: 5, deleted: 1 }]);
  });

  it('shows the items of a finished job, and lets nobody change them', async () => {
    await query(`UPDATE jobHistory SET status = 'Final'`);
    const fixture = await open(JobHistoryItemUsageComponent, { jobGuid: 'j' });
    const fields = await openItem(fixture);
    expect(fields.map(({ readOnly }) => readOnly)).toEqual([true, true]);
    expect(all(fixture, 'oxa-add-button button')).toEqual([]);
  });
});

describe('the search for items', () => {
  it('lists few items at once, and registers an amount in both lists that show it', async () => {
    await query(
      `INSERT INTO jobItem (guid, jobGuid, itemGuid, quantity, expectedItem) VALUES ('p', 'j', 'bolt', 2, 1)`,
    );
    const fixture = await open(JobHistoryItemSearchComponent, { jobGuid: 'j' });
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(texts(fixture, 'h2')).toEqual(['B1', 'S1', 'B1']);
    });
    const [notFromStock, fromStock] = await openItem(fixture);
    type(fromStock, '6');
    type(notFromStock, '1');
    await fixture.componentInstance.canDeactivate();
    await fixture.whenStable();
    expect(texts(fixture, '.total strong')).toEqual(['7.00', '0.00', '7.00']);
    // Whoever corrects it further down changes the same line.
    const fields = await openItem(fixture, 2);
    type(fields[2], '2');
    await fixture.componentInstance.canDeactivate();
    await fixture.whenStable();
    expect(texts(fixture, '.total strong')).toEqual(['8.00', '0.00', '8.00']);
    expect(await changes()).toEqual([
      { changeType: 'SparePart', value: 1, deleted: 0 },
      { changeType: 'SparePart', value: 2, deleted: 0 },
    ]);
  });

  it('waits for a text where there are many, and finds them by it', async () => {
    await query(
      `WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 99)
        INSERT INTO item (guid, unitGuid, itemNo, name) SELECT i, 'u', i, 'Nut' FROM n`,
    );
    const fixture = await open(JobHistoryItemSearchComponent, { jobGuid: 'j' });
    expect(texts(fixture, 'oxa-search-info ion-list-header')).toEqual(['Number of items: 101']);
    all(fixture, 'oxa-searchbar form')[0].dispatchEvent(new Event('submit', { cancelable: true }));
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(texts(fixture, 'ion-list-header')).toEqual(['Search results: 101']);
    });
    expect(all(fixture, 'oxa-virtual-list')).toHaveLength(1);
  });

  it('tells of a hit what was counted for it, and nothing of what was not', async () => {
    const item = { itemNo: 'B1', componentItem: true, expectedItem: true } as ItemEntity;
    const usage = Object.assign(new JobHistoryItemUsage(item, []), { estimatedQuantity: 1200.5 });
    const fixture = TestBed.createComponent(ItemSearchRowComponent);
    fixture.componentRef.setInput('itemUsage', usage);
    await fixture.whenStable();
    expect(texts(fixture, 'oxa-chip')).toEqual(['1,200.5 Estimated Items']);
  });

  it('changes nothing but the draft of a job that is being made', async () => {
    const jobHistory = Object.assign(new JobHistoryEntity(), { guid: 'new', unitGuid: 'u' });
    const creator = TestBed.inject(JobCreatorService);
    creator.setJobDraft(Object.assign(new JobEntity(), { guid: 'draft', jobHistory }));
    const fixture = await open(JobHistoryItemSearchComponent, { createMode: true });
    const [notFromStock] = await openItem(fixture, 1);
    type(notFromStock, '2');
    await fixture.whenStable();
    expect(jobHistory.items).toMatchObject([{ itemNo: 'S1', quantity: 2, createdOnClient: true }]);
    expect(await query('SELECT guid FROM jobHistoryItem')).toEqual([{ guid: 'line' }]);
    expect(await changes()).toEqual([]);
  });
});
