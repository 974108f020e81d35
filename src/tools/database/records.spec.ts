import type { DataSource } from 'typeorm';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { openTestDatabase } from '@/testing/test-database';
import { databaseIndexes } from './indexes';
import { EntityDatabaseObject } from './records';

describe('records', () => {
  let connection: DataSource;

  beforeEach(async () => {
    connection = await openTestDatabase();
  });

  afterEach(() => connection.destroy());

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

  it('find the form template of the right unit', async () => {
    await rows(`INSERT INTO formTemplate (guid, unitGuid, formTemplateNo, formTemplateName)
      VALUES ('template', 'ship', '7', 'Safety round'), ('template', 'plant', '7', 'Other')`);
    await rows(`INSERT INTO kolvaneForm (guid, formTemplateGuid, formtemplateUnitGuid)
      VALUES ('form', 'template', 'ship')`);

    const form = await connection.manager.findOneByOrFail(KolvaneFormEntity, { guid: 'form' });

    expect(form.noName).toBe('7 - Safety round');
  });
});
