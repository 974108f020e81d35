import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { HttpError, isAnsweredWith, isRefusedByServer, isTurnedDown } from '@/errors/http-error';
import { FailedRuns } from '@/shared/changeLog/services/failed-runs';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { ErrorSeverity, FormStatus } from '@/shared/model/types';
import { isNullOrUndefined, isTrue } from '@/tools/values';
import { haveSameEntries } from '../model/form-entries';
import { prepareForSubmitting, unpackContent } from '../model/form-transfer';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { FormDatabaseService, type DueForm } from './form-database.service';
import { FormRefusals } from './form-refusals';
import { KolvaneFormApiService } from './kolvane-form-api.service';

/** So many forms are on their way at once; each is read when its turn comes, since forms can be long. */
const AT_ONCE = 4;

/** Brings what the user did with forms to the server. */
@Injectable({ providedIn: 'root' })
export class FormSubmitService {
  private readonly forms = inject(FormDatabaseService);
  private readonly api = inject(KolvaneFormApiService);
  private readonly submitter = inject(SubmitService);
  private readonly refusals = inject(FormRefusals);
  private readonly failedRuns = inject(FailedRuns);
  private readonly translate = inject(TranslateService);

  /** One form, or all that wait. */
  async submitForms(kolvaneFormGuid?: string): Promise<void> {
    const waiting = await this.forms.getFormsToSubmit(kolvaneFormGuid);
    const rows = Array.from({ length: AT_ONCE }, (_, row) =>
      waiting.filter((_, index) => index % AT_ONCE === row),
    );
    const results = await Promise.allSettled(
      rows.map((row) =>
        this.submitter.submitEach(
          row,
          (due) => this.submit(due),
          async (due, reason, error) => {
            // Of an earlier attempt that says nothing.
            if (isTurnedDown(error)) await this.forms.keepDoubt(due);
            await this.refusals.add(due.guid, reason);
          },
        ),
      ),
    );
    for (const result of results) if (result.status === 'rejected') throw result.reason;
  }

  private async submit({ guid, inDoubt }: DueForm): Promise<void> {
    const form = await this.forms.getByGuid(guid);
    if (!form) return;
    const unitNo = this.submitter.requireUnit(form.unitEntity);
    if (inDoubt && (await this.isDecided(form, unitNo))) {
      return this.forms.updateKolvaneFormAfterSubmit({ guid }, form);
    }
    await this.forms.keepDoubt({ guid, inDoubt: 1 });
    const answer = await this.api.submitFormToApi(prepareForSubmitting(form), unitNo);
    if (!answer?.guid) {
      throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Warning);
    }
    if (isTrue(answer.deleted) && !isTrue(form.deletedInApp)) {
      // The office has deleted it; what the user wrote since is still his.
      throw new BaseError(this.translate.instant('Form.NotFound'), ErrorSeverity.Warning);
    }
    // What the office has written on a form that it had before comes with the next download.
    const isNew = isNullOrUndefined(form.hashCode) && !inDoubt;
    const hashCode = isNew ? answer.hashCode : null;
    await this.forms.updateKolvaneFormAfterSubmit({ ...answer, hashCode }, form);
  }

  /**
   * Whether an attempt without an answer has arrived, and the office has decided on the form since. Sent again,
   * it would await approval anew; the decision comes with the next download.
   */
  private async isDecided(form: KolvaneFormEntity, unitNo: string): Promise<boolean> {
    if (isTrue(form.deletedInApp)) return false;
    try {
      const held = await this.api.getFormByGuid(form.guid, unitNo);
      const isDecision = held.status === FormStatus.Approved || held.status === FormStatus.Rejected;
      const isNew = Number(held.hashCode) !== form.hashCode;
      return isDecision && isNew && haveSameEntries(unpackContent(held), form.formJSON);
    } catch (error) {
      if (!(error instanceof HttpError) || isAnsweredWith(error, 400, 404)) return false;
      // A busy server tells it the next time. One that never does must not hold up the form.
      const neverTells =
        isRefusedByServer(error) && (await this.failedRuns.count('silence', form.guid)) > 1;
      if (neverTells) return false;
      throw error;
    }
  }
}
