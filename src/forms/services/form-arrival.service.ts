import { Injectable, inject } from '@angular/core';
import { decompressString } from '@/tools/compression-helper';
import type { SqlStatement, SqlValue } from '@/tools/database/sql';
import { nextPaint } from '@/tools/next-paint';
import { isTrue } from '@/tools/values';
import { FormFromKolvane, readRemarks } from '../model/form-transfer';
import { KolvaneFormResponseEntity } from '../model/kolvane-form-response.entity';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormDatabaseService, KEPT, type HeldForm } from './form-database.service';

/** So many forms are unpacked and stored at a time: all together may fill the memory. */
const AT_ONCE = 100;

/** Stores the forms that the server sends. It may send some that have not changed, again and again. */
@Injectable({ providedIn: 'root' })
export class FormArrivalService {
  private readonly forms = inject(FormDatabaseService);

  async UpdateOrInsertKolvaneForms(
    received: readonly KolvaneFormEntity[],
    onProgress: (done: number) => void = () => undefined,
  ): Promise<void> {
    for (let start = 0; start < received.length; start += AT_ONCE) {
      if (start > 0) await nextPaint();
      const part = received.slice(start, start + AT_ONCE);
      const held = await this.forms.getHeldForms(part.map(({ guid }) => guid));
      await this.forms.batch(this.storePart(part, held));
      onProgress(start + part.length);
    }
  }

  private storePart(part: KolvaneFormEntity[], held: Map<string, HeldForm>): SqlStatement[] {
    const accepted = part.filter((form) => !isWorkedOn(form, held.get(form.guid)));
    const gone = accepted.filter(({ deleted }) => isTrue(deleted));
    const kept = gone.filter(({ guid }) => wasKept(held.get(guid)));
    const removed = gone.filter((form) => !kept.includes(form));
    const present = accepted.filter(({ deleted }) => !isTrue(deleted));
    const added = present.filter(({ guid }) => !held.has(guid));
    const changed = present.filter((form) => hasChanged(form, held.get(form.guid)));
    return [
      ...this.forms.removeStatements(removed.map(({ guid }) => guid)),
      {
        // The server had carried out the deletion before the user took it back: it gets the form again.
        sql: 'UPDATE kolvaneForm SET changedOnIpad = 1 WHERE guid = ?',
        rows: kept.map(({ guid }) => [guid]),
      },
      ...this.forms.upsertStatements(added.map(FormFromKolvane)),
      {
        sql: `UPDATE kolvaneForm SET status = ?, kolvaneFormNo = ?, hasBeenRejected = ?,
          formJSON = ifnull(?, formJSON), hashCode = ifnull(?, hashCode),
          forceSubmitted = 0, reopenInApp = 0 WHERE guid = ?`,
        rows: changed.map(toUpdatedRow),
      },
      ...this.insertResponseLog(present, changed),
    ];
  }

  /** Those of a changed form anew, in the order in which the server has them now. */
  private insertResponseLog(
    forms: KolvaneFormEntity[],
    changed: KolvaneFormEntity[],
  ): SqlStatement[] {
    const hasRemarks = (form: KolvaneFormEntity) => !!form.kolvaneFormResponseList?.length;
    return [
      {
        sql: 'DELETE FROM kolvaneFormResponse WHERE kolvaneFormGuid = ?',
        rows: changed.filter(hasRemarks).map(({ guid }) => [guid]),
      },
      this.forms.upsertStatement(forms.flatMap(readRemarks), KolvaneFormResponseEntity, []),
    ];
  }
}

/** What the user did to a form goes to the server before anything comes back. */
function isWorkedOn(form: KolvaneFormEntity, held: HeldForm | undefined): boolean {
  const isGone = isTrue(form.deleted) && !!held?.deletedInApp;
  return !!held?.changedOnIpad && !isGone;
}

/** The user has taken the deletion back, and has not thought better of it since. */
function wasKept(held: HeldForm | undefined): boolean {
  return held?.hashCode === KEPT && !held.deletedInApp;
}

function hasChanged(form: KolvaneFormEntity, held: HeldForm | undefined): boolean {
  return !!held && (held.hashCode !== Number(form.hashCode) || held.status !== form.status);
}

/** Without content, the stored one stays, and its hash with it. */
function toUpdatedRow(form: KolvaneFormEntity): SqlValue[] {
  const { guid, status, kolvaneFormNo, hasBeenRejected, hashCode } = form;
  const content = decompressString(form.formJSONbase64String) || null;
  return [
    status ?? null,
    kolvaneFormNo ?? null,
    Number(isTrue(hasBeenRejected)),
    content,
    content && Number(hashCode),
    guid,
  ];
}
