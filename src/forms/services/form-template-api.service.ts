import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { castObject } from '@/tools/object-creator';
import { FormTemplateEntity } from '../model/form-template.entity';

@Injectable({ providedIn: 'root' })
export class FormTemplateApiService extends ApiBaseService<FormTemplateEntity> {
  protected readonly apiControllerName = 'FormTemplates';
  protected readonly entityNameKey = 'Form.FormTemplate';
  protected readonly searchColumnsForEntity = [];

  async getFormTemplateByGuid(guid: string, unitNo?: string | null): Promise<FormTemplateEntity> {
    const path = `FormTemplates/appRequest/${encodeURIComponent(guid)}`;
    const answer = await this.apiService.get<object | null>(this, path, unitNo);
    return castObject(FormTemplateEntity, answer ?? {});
  }
}
