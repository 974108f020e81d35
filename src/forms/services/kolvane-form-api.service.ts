import { Injectable } from '@angular/core';
import { firstValueFrom, from, timeout } from 'rxjs';
import { BaseError } from '@/errors/base-error';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { SearchDefinitionBuilder } from '@/shared/api/search/search-definition.builder';
import { ErrorSeverity } from '@/shared/model/types';
import { castObject } from '@/tools/object-creator';
import { withoutLostNumbers } from '../model/kolvane-form-object';
import { KolvaneFormEntity } from '../model/kolvane-form.entity';
import type { SubmitAnswer } from './form-database.service';

/** A server may draw many pages before it answers. */
const PDF_TIMEOUT = 180_000;

@Injectable({ providedIn: 'root' })
export class KolvaneFormApiService extends ApiBaseService<KolvaneFormEntity> {
  protected readonly apiControllerName = 'Forms';
  protected readonly entityNameKey = 'Form.Form';
  protected readonly searchColumnsForEntity = [];

  /** `form` is prepared for submitting. */
  submitFormToApi(form: KolvaneFormEntity, unitNo: string): Promise<SubmitAnswer | null> {
    return this.submit('Forms/appSubmit', form, unitNo);
  }

  async getFormByGuid(guid: string, unitNo?: string | null): Promise<KolvaneFormEntity> {
    const path = `Forms/appRequest/${encodeURIComponent(guid)}`;
    const answer = await this.apiService.get<object | null>(this, path, unitNo);
    return castObject(KolvaneFormEntity, answer ?? {});
  }

  /** Fails for a number that the server does not know. */
  async getFormGuid(formNo: string, unitNo?: string | null): Promise<string> {
    const definition = new SearchDefinitionBuilder()
      .column('Guid')
      .criteria([{ field: 'FormNo', operator: 'Equals', values: [formNo] }])
      .Create();
    const [form] = await this.search(definition, unitNo);
    if (!form) throw new BaseError(this.translate('Form.NotFound'), ErrorSeverity.Warning);
    return form.guid;
  }

  /** The form as a PDF, in Base64. */
  getFormPDFPreview(
    form: KolvaneFormEntity,
    timeoutInMs = PDF_TIMEOUT,
  ): Promise<{ document?: string | null }> {
    const answer = this.post<{ document?: string | null }>(
      'Forms/appFormPDFPreview',
      { ...form, formJSON: withoutLostNumbers(form.formJSON) },
      form.unitEntity?.unitNo,
    );
    return firstValueFrom(from(answer).pipe(timeout(timeoutInMs)));
  }
}
