import { Injectable, inject } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { FormStatus, OverviewFilterType } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { UserService } from '@/shared/user/services/user.service';
import {
  allOf,
  anyOf,
  columnsOf,
  getBooleanWhereClause,
  isOneOf,
  statement,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { getNewDateToday } from '@/tools/date-helpers';
import { FoundRows } from '@/tools/found-rows';
import { isNullOrUndefined, isTrue } from '@/tools/values';
import { KolvaneFormResponseEntity } from '../model/kolvane-form-response.entity';
import { FORM_ROW, KolvaneFormEntity, type FormRow } from '../model/kolvane-form.entity';
import { PhotoEntity } from '../model/photo.entity';

/** What the server says of a form that it has taken. */
export type SubmitAnswer = Pick<
  KolvaneFormEntity,
  'guid' | 'deleted' | 'hashCode' | 'kolvaneFormNo'
>;

/** What the user's work on a form changes in its record. */
export type EditedColumns = Pick<
  KolvaneFormEntity,
  'formJSON' | 'status' | 'forceSubmitted' | 'changedOnIpad' | 'draft' | 'reopenInApp'
>;

/**
 * Stands in place of the hash of a form that the server may have in another state, since its deletion was taken
 * back. The server sends it again.
 */
export const UNSURE = 0;

/** A form's row, as it is stored. */
export interface HeldForm {
  hashCode: number | null;
  status: FormStatus | null;
  changedOnIpad: 0 | 1 | null;
  deletedInApp: 0 | 1 | null;
  inDoubt: 0 | 1 | null;
}

/** A form that can go now. */
export interface DueForm {
  guid: string;
  inDoubt: 0 | 1 | null;
}

const isSubmitted = where(getBooleanWhereClause(true, 'kolvaneForm.forceSubmitted'));
const isNotSubmitted = where(getBooleanWhereClause(false, 'kolvaneForm.forceSubmitted'));
const hasStatus = (...statuses: FormStatus[]) =>
  where(`kolvaneForm.status IN (${statuses.map((status) => `'${status}'`).join(', ')})`);

/** The groups in which the user finds his forms. */
const groups: Record<OverviewFilterType, SqlCondition> = {
  [OverviewFilterType.InProgress]: allOf(
    isNotSubmitted,
    hasStatus(FormStatus.Open, FormStatus.Rejected),
  ),
  [OverviewFilterType.Draft]: allOf(isNotSubmitted, hasStatus(FormStatus.Open)),
  [OverviewFilterType.Rejected]: allOf(isNotSubmitted, hasStatus(FormStatus.Rejected)),
  [OverviewFilterType.Submitted]: anyOf(
    isSubmitted,
    hasStatus(FormStatus.Approved, FormStatus.AwaitingApproval),
  ),
};

/** Pending until the server has taken it. NULL, once it has. */
const isPending = 'kolvaneForm.changedOnIpad = 1';

@Injectable({ providedIn: 'root' })
export class FormDatabaseService extends BaseDatabaseEntity<KolvaneFormEntity> {
  readonly dbTableName = 'kolvaneForm';
  readonly newAble = KolvaneFormEntity;
  private readonly users = inject(UserService);

  /** With its template, unit, response log and pictures. */
  override async getByGuid(guid: string): Promise<KolvaneFormEntity | undefined> {
    const form = await this.selectFullyPopulatedData(where('kolvaneForm.guid = :guid', { guid }))
      .leftJoinAndSelect('kolvaneForm.deviceFormTemplate', 'formTemplate')
      .leftJoinAndSelect('kolvaneForm.unitEntity', 'unit')
      .getOne();
    if (!form) return undefined;
    // Joined as well, the long content would come once for each picture and remark.
    const { connection } = BaseDatabaseEntity;
    const ofForm = { kolvaneFormGuid: guid };
    form.photos = await connection.getRepository(PhotoEntity).findBy(ofForm);
    form.kolvaneFormResponseList = await connection
      .getRepository(KolvaneFormResponseEntity)
      .findBy(ofForm);
    return form;
  }

  /** For lists: without content, pictures and remarks. Null: what the user has deleted. */
  async getForms(
    filter: OverviewFilterType | null,
    setCreateUser = true,
  ): Promise<FoundRows<FormRow>> {
    const query = await this.getWhereClauseOnOverviewFilterType(filter, setCreateUser);
    const hits = await query
      .select('kolvaneForm.guid', 'guid')
      .orderBy('kolvaneForm.rowid')
      .getRawMany<{ guid: string }>();
    return new FoundRows(
      hits.map(({ guid }) => guid),
      (guids) => this.selectOverview(isOneOf('kolvaneForm.guid', guids)).getMany(),
    );
  }

  getFormsCount(filter: OverviewFilterType | null): Promise<number> {
    return this.getWhereClauseOnOverviewFilterType(filter, true).then((query) => query.getCount());
  }

  /** Which forms the device holds, and in which version. Only those that were once saved here are listed. */
  getFormsToReceive(): Promise<Pick<KolvaneFormEntity, 'guid' | 'hashCode'>[]> {
    return this.executeRawQuery(
      'SELECT guid, hashCode FROM kolvaneForm WHERE deletedInApp = 0 AND draft = 0',
    );
  }

  /** What is known here of forms that the server sends. */
  async getHeldForms(guids: readonly string[]): Promise<Map<string, HeldForm>> {
    const rows = await this.executeRawQuery<HeldForm & { guid: string }>(
      `SELECT guid, hashCode, status, changedOnIpad, deletedInApp, inDoubt FROM kolvaneForm
        WHERE guid IN (${guids.map(() => '?').join(', ')})`,
      guids,
    );
    return new Map(rows.map((row) => [row.guid, row]));
  }

  /** What waits for the server, without content. */
  getPendingForms(): Promise<FormRow[]> {
    return this.selectOverview(where(isPending)).getMany();
  }

  /**
   * What can go now. The server refuses a form that names a picture or signature which it does not have:
   * such a form waits until its files have arrived. One that is deleted needs none.
   */
  getFormsToSubmit(kolvaneFormGuid?: string): Promise<DueForm[]> {
    const lacks = (table: string) =>
      `EXISTS (SELECT 1 FROM ${table} WHERE kolvaneFormGuid = kolvaneForm.guid AND uploaded = 0)`;
    const hasFiles = `NOT ${lacks('photo')} AND NOT ${lacks('kolvaneFormSignature')}`;
    return this.executeRawQuery(
      `SELECT guid, inDoubt FROM kolvaneForm WHERE ${isPending} AND (deletedInApp = 1 OR (${hasFiles}))
        AND guid = ifnull(?, guid)`,
      [kolvaneFormGuid ?? null],
    );
  }

  /** What the server has taken from this user, the latest first. */
  async getLastestSyncedForms(): Promise<FormRow[]> {
    const isSynced = where('kolvaneForm.changedOnIpad IS NULL AND kolvaneForm.deletedInApp = 0');
    return this.selectOverview(allOf(isSynced, await this.isOfUser()))
      .orderBy('kolvaneForm.submitDate', 'DESC')
      .limit(10)
      .getMany();
  }

  getPendingChangesCount(): Promise<number> {
    return this.selectFullyPopulatedData(where(isPending)).getCount();
  }

  async hasFormPendingChanges(guid: string): Promise<boolean> {
    const condition = allOf(where(isPending), where('kolvaneForm.guid = :guid', { guid }));
    return (await this.selectFullyPopulatedData(condition).getCount()) > 0;
  }

  keepRefusal(guid: string, reason: string): Promise<void> {
    return this.batch([
      statement('UPDATE kolvaneForm SET refusal = ? WHERE guid = ?', reason, guid),
    ]);
  }

  insertForm(form: KolvaneFormEntity): Promise<void> {
    const { guid, jobFormTemplateGuid = null } = form;
    return this.batch([
      ...this.upsertStatements([form]),
      statement(
        'UPDATE jobFormTemplate SET formGuid = ? WHERE guid = ?',
        guid,
        jobFormTemplateGuid,
      ),
    ]);
  }

  async updateColumns(
    guid: string,
    columns: EditedColumns,
    also: readonly SqlStatement[] = [],
  ): Promise<void> {
    const names = Object.keys(columns);
    const values = Object.values(columns).map((value) =>
      typeof value === 'boolean' ? Number(value) : (value ?? null),
    );
    const set = names.map((name) => `${name} = ?`).join(', ');
    await this.batch([
      statement(`UPDATE kolvaneForm SET ${set} WHERE guid = ?`, ...values, guid),
      ...also,
    ]);
  }

  keepDoubt({ guid, inDoubt }: DueForm): Promise<void> {
    return this.batch([
      statement('UPDATE kolvaneForm SET inDoubt = ? WHERE guid = ?', inDoubt, guid),
    ]);
  }

  /** What the user has done to the form since it was sent stays pending. */
  async updateKolvaneFormAfterSubmit(answer: SubmitAnswer, sent: KolvaneFormEntity) {
    const { guid } = sent;
    if (answer.deleted) return this.batch(this.removeStatements([guid]));
    await this.batch([
      statement(
        `UPDATE kolvaneForm SET kolvaneFormNo = ifnull(?, kolvaneFormNo),
          hashCode = ?, submitDate = ?, inDoubt = NULL WHERE guid = ?`,
        answer.kolvaneFormNo ?? null,
        answer.hashCode ?? null,
        getNewDateToday().format(),
        guid,
      ),
      statement(
        `UPDATE kolvaneForm SET changedOnIpad = NULL, forceSubmitted = 0, refusal = NULL
          WHERE guid = ? AND formJSON IS ? AND status IS ? AND ifnull(deletedInApp, 0) = ?`,
        guid,
        sent.formJSON ?? null,
        sent.status ?? null,
        Number(isTrue(sent.deletedInApp)),
      ),
    ]);
  }

  /** The forms with all that hangs on them; the jobs that asked for them may have new ones. */
  removeStatements(guids: readonly string[]): SqlStatement[] {
    const rows = guids.map((guid) => [guid]);
    return [
      'UPDATE jobFormTemplate SET formGuid = NULL WHERE formGuid = ?',
      'DELETE FROM photo WHERE kolvaneFormGuid = ?',
      'DELETE FROM kolvaneFormSignature WHERE kolvaneFormGuid = ?',
      'DELETE FROM kolvaneFormResponse WHERE kolvaneFormGuid = ?',
      'DELETE FROM kolvaneForm WHERE guid = ?',
    ].map((sql) => ({ sql, rows }));
  }

  /** A form that the server knows stays whole, out of sight, until the server has heard of it. */
  async MarkFormDelete({ guid, kolvaneFormNo }: FormRow): Promise<void> {
    const held = (await this.getHeldForms([guid])).get(guid);
    const isKnown = !!kolvaneFormNo || !!held?.inDoubt || !isNullOrUndefined(held?.hashCode);
    if (!isKnown) return this.batch(this.removeStatements([guid]));
    await this.batch([
      statement('UPDATE jobFormTemplate SET formGuid = NULL WHERE formGuid = ?', guid),
      statement(
        'UPDATE kolvaneForm SET deletedInApp = 1, changedOnIpad = 1, refusal = NULL WHERE guid = ?',
        guid,
      ),
    ]);
  }

  /**
   * What the user may have changed before goes to the server after all. Any other form comes as the server
   * has it.
   */
  keepForm(guid: string): Promise<void> {
    return this.batch([
      // What was refused was the deletion. If it has arrived after all, the server tells of saved forms only.
      statement(
        'UPDATE kolvaneForm SET deletedInApp = 0, draft = 0, refusal = NULL WHERE guid = ?',
        guid,
      ),
      statement(
        `UPDATE kolvaneForm SET changedOnIpad = 0, hashCode = ${UNSURE}
          WHERE guid = ? AND status IS NOT 'Open' AND ifnull(forceSubmitted, 0) = 0`,
        guid,
      ),
      statement(
        `UPDATE jobFormTemplate SET formGuid = ? WHERE formGuid IS NULL
          AND guid = (SELECT jobFormTemplateGuid FROM kolvaneForm WHERE guid = ?)`,
        guid,
        guid,
      ),
    ]);
  }

  private async getWhereClauseOnOverviewFilterType(
    filter: OverviewFilterType | null,
    setCreateUser: boolean,
  ): Promise<SelectQueryBuilder<FormRow>> {
    const condition = allOf(
      where(getBooleanWhereClause(filter === null, 'kolvaneForm.deletedInApp')),
      filter === null ? undefined : groups[filter],
      setCreateUser ? await this.isOfUser() : undefined,
      // Without its template nobody could tell what the form is.
      where('formTemplate.guid IS NOT NULL'),
    );
    return this.selectOverview(condition);
  }

  private async isOfUser(): Promise<SqlCondition> {
    const user = await this.users.getLoggedInUser();
    return where('kolvaneForm.createUserGuid = :user', { user: user?.guid ?? 'NULL' });
  }

  private selectOverview(condition: SqlCondition): SelectQueryBuilder<FormRow> {
    return this.selectFullyPopulatedData(condition)
      .leftJoin('kolvaneForm.deviceFormTemplate', 'formTemplate')
      .leftJoin('kolvaneForm.unitEntity', 'unit')
      .select(columnsOf(FORM_ROW));
  }
}
