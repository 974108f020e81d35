import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { isTurnedDown } from '@/errors/http-error';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { ErrorSeverity } from '@/shared/model/types';
import { isTrue } from '@/tools/values';
import { prepareForSubmitting } from '../model/form-transfer';
import { FormDatabaseService } from './form-database.service';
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
          ({ guid }) => this.submit(guid),
          async ({ guid }, reason, error) => {
            if (isTurnedDown(error)) await this.forms.noteTurnedDown(guid);
            await this.refusals.add(guid, reason);
          },
        ),
      ),
    );
    for (const result of results) if (result.status === 'rejected') throw result.reason;
  }

  private async submit(guid: string): Promise<void> {
    const form = await this.forms.getByGuid(guid);
    if (!form) return;
    const unitNo = this.submitter.requireUnit(form.unitEntity);
    await this.forms.noteSending(guid);
    const answer = await this.api.submitFormToApi(prepareForSubmitting(form), unitNo);
    if (!answer?.guid) {
      throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Warning);
    }
    if (isTrue(answer.deleted) && !isTrue(form.deletedInApp)) {
      // The office has deleted it; what the user wrote since is still his.
      throw new BaseError(this.translate.instant('Form.NotFound'), ErrorSeverity.Warning);
    }
    await this.forms.updateKolvaneFormAfterSubmit(answer, form);
  }
}
