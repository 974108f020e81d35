import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { FormTemplateEntity } from '../model/form-template.entity';

@Injectable({ providedIn: 'root' })
export class FormTemplateApiService extends ApiBaseService<FormTemplateEntity> {
  protected readonly apiControllerName = 'FormTemplates';
  protected readonly entityNameKey = 'Form.FormTemplate';
  protected readonly searchColumnsForEntity = [];
}
