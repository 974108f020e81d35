import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { allOf, statement, where } from '@/tools/database/sql';

/** A picture or signature that belongs to a form. */
export interface FormFile {
  guid: string;
  kolvaneFormGuid?: string | null;
  documentNo?: string | null;
  unit?: UnitEntity | null;
}

/** The base of the tables that hold the files of forms. */
export abstract class FormFileDatabaseService<
  Row extends object & FormFile,
> extends BaseDatabaseEntity<Row> {
  /** What the server lacks, of one form or of all, each with its unit. */
  async getFilesToSubmit(kolvaneFormGuid?: string): Promise<Row[]> {
    const table = this.dbTableName;
    const form = `FROM kolvaneForm WHERE kolvaneForm.guid = ${table}.kolvaneFormGuid`;
    // Nothing can name them any more.
    await this.batch([{ sql: `DELETE FROM ${table} WHERE NOT EXISTS (SELECT 1 ${form})` }]);
    const condition = allOf(
      where(`${table}.uploaded = 0`),
      where(`NOT EXISTS (SELECT 1 ${form} AND deletedInApp = 1)`),
      kolvaneFormGuid
        ? where(`${table}.kolvaneFormGuid = :kolvaneFormGuid`, { kolvaneFormGuid })
        : undefined,
    );
    return this.selectFullyPopulatedData(condition)
      .leftJoinAndSelect(`${table}.unit`, 'unit')
      .getMany();
  }

  keepDocumentNo(guid: string, documentNo: string | null): Promise<void> {
    const sql = `UPDATE ${this.dbTableName} SET documentNo = ? WHERE guid = ?`;
    return this.batch([statement(sql, documentNo, guid)]);
  }

  /**
   * The server's guid takes the place of the device's, in the row and in the form's content at once. The user may be
   * writing on the form: the rest of its content stays as it is by then.
   */
  markAsUploaded({ guid, kolvaneFormGuid }: Row, newGuid: string): Promise<void> {
    return this.batch([
      statement(
        `UPDATE ${this.dbTableName} SET uploaded = 1, guid = ? WHERE guid = ?`,
        newGuid,
        guid,
      ),
      statement(
        'UPDATE kolvaneForm SET formJSON = replace(formJSON, ?, ?) WHERE guid = ?',
        JSON.stringify(guid),
        JSON.stringify(newGuid),
        kolvaneFormGuid ?? null,
      ),
    ]);
  }
}
