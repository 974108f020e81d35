import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DamageReport } from '@/shared/services/damage-report';
import type { SqlStatement, SqlValue } from '@/tools/database/sql';
import { nextPaint } from '@/tools/next-paint';
import { isTrue } from '@/tools/values';
import { FormFromKolvane, readRemarks, unpackContent } from '../model/form-transfer';
import { KolvaneFormResponseEntity } from '../model/kolvane-form-response.entity';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormDatabaseService, UNSURE, type HeldForm } from './form-database.service';

/** So many forms are unpacked and stored at a time: all together may fill the memory. */
const AT_ONCE = 100;

/** Stores the forms that the server sends. It may send some that have not changed, again and again. */
@Injectable({ providedIn: 'root' })
export class FormArrivalService {
  private readonly forms = inject(FormDatabaseService);
  private readonly damage = inject(DamageReport);
  private readonly translate = inject(TranslateService);

  async UpdateOrInsertKolvaneForms(
    answer: readonly KolvaneFormEntity[],
    onProgress: (done: number) => void = () => undefined,
  ): Promise<void> {
    const received = this.readEach(answer, (form) => form);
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
    const added = this.readEach(
      present.filter(({ guid }) => !held.has(guid)),
      FormFromKolvane,
    );
    const changed = present.filter((form) => hasChanged(form, held.get(form.guid)));
    return [
      ...this.forms.removeStatements(removed.map(({ guid }) => guid)),
      {
        // The server had carried out the deletion before the user took it back: it gets the form again.
        sql: 'UPDATE kolvaneForm SET changedOnIpad = 1 WHERE guid = ?',
        rows: kept.map(({ guid }) => [guid]),
      },
      ...this.forms.upsertStatements(added),
      {
        sql: `UPDATE kolvaneForm SET status = ?, kolvaneFormNo = ?, hasBeenRejected = ?,
          formJSON = ifnull(?, formJSON), hashCode = ifnull(?, hashCode),
          forceSubmitted = 0, reopenInApp = 0 WHERE guid = ?`,
        rows: changed.map((form) => this.toUpdatedRow(form)),
      },
      ...this.insertResponseLog(
        present.filter(({ guid }) => held.has(guid)).concat(added),
        changed,
      ),
    ];
  }

  /** Without content that can be read, the stored one stays, and its hash with it. */
  private toUpdatedRow(form: KolvaneFormEntity): SqlValue[] {
    const { guid, status, kolvaneFormNo, hasBeenRejected, hashCode } = form;
    const [content = null] = this.readEach([form], unpackContent);
    return [
      status ?? null,
      kolvaneFormNo ?? null,
      Number(isTrue(hasBeenRejected)),
      content,
      content && Number(hashCode),
      guid,
    ];
  }

  private readEach<Read>(
    forms: readonly KolvaneFormEntity[],
    read: (form: KolvaneFormEntity) => Read,
  ): Read[] {
    return this.damage.readEach(forms, this.translate.instant('Form.Form'), read);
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
      this.forms.upsertStatement(forms.flatMap(readRemarks), KolvaneFormResponseEntity),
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
  return held?.hashCode === UNSURE && !held.deletedInApp;
}

function hasChanged(form: KolvaneFormEntity, held: HeldForm | undefined): boolean {
  return !!held && (held.hashCode !== Number(form.hashCode) || held.status !== form.status);
}
