import type { DataSource } from 'typeorm';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import { JobEntity } from '@/job/Job/model/job.entity';
import { openTestDatabase } from '@/testing/test-database';
import { databaseIndexes } from './indexes';
import { EntityDatabaseObject } from './records';

describe('records', () => {
  let connection: DataSource;

  beforeEach(async () => {
    connection = await openTestDatabase();
  });

  afterEach(() => connection.destroy());

  const save = (record: object) => connection.manager.save(record, { transaction: false });
  const rows = (sql: string) => connection.query<Record<string, unknown>[]>(sql);

  it('can be read whole from every table, with all their relations', async () => {
    for (const record of EntityDatabaseObject) {
      const { relations } = connection.getMetadata(record);
      const all = Object.fromEntries(relations.map(({ propertyName }) => [propertyName, true]));
      expect(await connection.getRepository<object>(record).find({ relations: all })).toEqual([]);
    }
  });

  it('have every column that an index names', () => {
    const stored = connection.entityMetadatas.flatMap(({ tableName, columns }) =>
      columns.map(({ databaseName }) => `${tableName}.${databaseName}`),
    );
    const indexed = databaseIndexes.flatMap(({ table, columns }) =>
      columns.map((column) => `${table}.${column}`),
    );
    expect(stored).toEqual(expect.arrayContaining(indexed));
  });

  it('store a job with its parts, and keep those that a later save does not hold', async () => {
    const job = connection.manager.create(JobEntity, {
      guid: 'job',
      gpsLatitude: 55.25,
      pointDistance: 0.5,
      jobLists: [{ guid: 'list' }],
      resources: [{ guid: 'first', manHours: 1.5 }, { guid: 'second' }],
      jobProcedures: [
        { guid: 'procedure', procedureNo: '1', documents: [{ guid: 'pdf', parentGuid: 'any' }] },
      ],
      jobFormTemplates: [{ guid: 'form', unitGuid: 'unit' }],
      jobHistory: { guid: 'history', resources: [{ guid: 'hours', manhour: 2.25 }] },
    });
    await save(job);
    job.resources = [job.resources![0]];
    job.jobHistory!.resources = [];
    await save(job);

    expect(await rows('SELECT gpsLatitude, pointDistance, jobHistoryGuid FROM job')).toEqual([
      { gpsLatitude: 55.25, pointDistance: null, jobHistoryGuid: 'history' },
    ]);
    expect(await rows('SELECT * FROM job_job_lists_job_list')).toEqual([
      { jobGuid: 'job', jobListGuid: 'list' },
    ]);
    expect(
      await rows(`SELECT guid, jobGuid AS owner FROM jobResource
        UNION ALL SELECT guid, jobProcedureGuid FROM jobProcedureDocumentLink
        UNION ALL SELECT guid, guidForMainObject FROM jobFormTemplate
        UNION ALL SELECT guid, jobHistoryGuid FROM jobHistoryResource`),
    ).toEqual([
      { guid: 'first', owner: 'job' },
      { guid: 'second', owner: 'job' },
      { guid: 'pdf', owner: 'procedure' },
      { guid: 'form', owner: 'job' },
      { guid: 'hours', owner: 'history' },
    ]);
  });

  it('keep the key of a related record that is not on the device', async () => {
    await rows(
      `INSERT INTO itemWarehouse (guid, guidForReferencedObject, stock) VALUES ('line', 'warehouse', 5)`,
    );
    const line = await connection.manager.findOneByOrFail(ItemWarehouseEntity, { guid: 'line' });
    expect(line.warehouse).toBeNull();

    await save(Object.assign(line, { stock: 2.5 }));

    expect(await rows('SELECT guidForReferencedObject, stock FROM itemWarehouse')).toEqual([
      { guidForReferencedObject: 'warehouse', stock: 2.5 },
    ]);
  });

  it('find the form template of the right unit', async () => {
    await rows(`INSERT INTO formTemplate (guid, unitGuid, formTemplateNo, formTemplateName)
      VALUES ('template', 'ship', '7', 'Safety round'), ('template', 'plant', '7', 'Other')`);
    await rows(`INSERT INTO kolvaneForm (guid, formTemplateGuid, formtemplateUnitGuid)
      VALUES ('form', 'template', 'ship')`);

    const form = await connection.manager.findOneByOrFail(KolvaneFormEntity, { guid: 'form' });

    expect(form.noName).toBe('7 - Safety round');
  });
});
