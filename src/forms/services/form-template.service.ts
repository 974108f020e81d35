import { Injectable, inject } from '@angular/core';
import type { AppRequest } from '@/shared/api/request/app-request';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { FormTemplateEntity } from '../model/form-template.entity';
import { FormTemplateApiService } from './form-template-api.service';
import { FormTemplateDatabaseService } from './form-template-database.service';

@Injectable({ providedIn: 'root' })
export class FormTemplateService extends BusinessBaseService<FormTemplateEntity> {
  protected readonly databaseService = inject(FormTemplateDatabaseService);
  protected readonly apiService = inject(FormTemplateApiService);
  private readonly units = inject(UnitService);

  getFormTemplates(): Promise<FormTemplateEntity[]> {
    return this.databaseService.getFormTemplates();
  }

  /** Of a form that the device does not hold. */
  async getFormTemplateFromApi(guid: string): Promise<FormTemplateEntity> {
    const { unitNo } = await this.units.getSelectedUnit();
    return this.apiService.getFormTemplateByGuid(guid, unitNo);
  }

  /** The server then sends only what is new or has changed. */
  protected override async addDeviceDataToRequest(request: AppRequest): Promise<AppRequest> {
    const deviceFormTemplateList = await this.databaseService.getDeviceFormTemplateList();
    return Object.assign(request, { deviceFormTemplateList });
  }
}
