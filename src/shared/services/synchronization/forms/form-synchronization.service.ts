import { Injectable, inject } from '@angular/core';
import { BaseError } from '@/errors/base-error';
import type { FormTemplateEntity } from '@/forms/model/form-template.entity';
import { ActivityGroupService } from '@/forms/services/activity-group.service';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { ErrorSeverity } from '@/shared/model/types';
import { decompressString } from '@/tools/compression-helper';
import {
  type AreaSynchronizer,
  SynchronizationBase,
  type SynchronizationStep,
} from '../synchronization-base';

/** The forms area's share of a run. */
@Injectable({ providedIn: 'root' })
export class FormSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly activityGroups = inject(ActivityGroupService);
  private readonly formTemplates = inject(FormTemplateService);

  /** Nothing in this area is changed on the device. */
  async addSubmitTasks(): Promise<void> {}

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(this.retrieveActivityGroups(), this.retrieveFormTemplates());
  }

  retrieveActivityGroups(): SynchronizationStep {
    const groups = this.translate.instant('ActivityGroup.ActivityGroups');
    const service = this.activityGroups;
    return this.retrieve(
      'Synchronization.RetrievingActivityGroups',
      groups,
      async (request, onFetched) => {
        await service.searchAndConfirm(request, undefined, onFetched);
        await service.cleanupDataMarkedForDeletion();
      },
    );
  }

  retrieveFormTemplates(): SynchronizationStep {
    return this.createStep('Synchronization.RetrievingFormTemplates', async () => {
      await this.persistFormTemplates(await this.formTemplates.receiveData());
    });
  }

  /** Their layouts come packed. */
  private async persistFormTemplates(templates: FormTemplateEntity[]): Promise<void> {
    if (!Array.isArray(templates)) {
      throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Error);
    }
    for (const template of templates) {
      template.formLayoutJSON = decompressString(template.formLayoutJSON);
    }
    await this.formTemplates.updateOrInsertEntities(templates, true);
  }
}
