import { Injectable, inject } from '@angular/core';
import type { FormTemplateEntity } from '@/forms/model/form-template.entity';
import { ActivityGroupService } from '@/forms/services/activity-group.service';
import { FormArrivalService } from '@/forms/services/form-arrival.service';
import { FormSubmitService } from '@/forms/services/form-submit.service';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { FormService } from '@/forms/services/form.service';
import { PhotoService } from '@/forms/services/photo.service';
import { SignatureService } from '@/forms/services/signature.service';
import { decompressString } from '@/tools/compression-helper';
import {
  type AreaSynchronizer,
  type DelayedSubmit,
  type SynchronizationParameters,
  SynchronizationBase,
  type SynchronizationStep,
} from '../synchronization-base';

/** The forms area's share of a run. */
@Injectable({ providedIn: 'root' })
export class FormSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly activityGroups = inject(ActivityGroupService);
  private readonly formTemplates = inject(FormTemplateService);
  private readonly forms = inject(FormService);
  private readonly formSubmit = inject(FormSubmitService);
  private readonly formArrival = inject(FormArrivalService);
  private readonly photos = inject(PhotoService);
  private readonly signatures = inject(SignatureService);

  /** Pictures and signatures go first: a form names them by the guids that the server gave them. */
  async addSubmitTasks(
    steps: SynchronizationStep[],
    parameters?: SynchronizationParameters,
  ): Promise<void> {
    steps.push(
      this.submitFormSignature(parameters),
      this.submitFormPhotos(parameters),
      this.submitForms(parameters),
    );
  }

  async getDelayedSubmit({ form }: SynchronizationParameters = {}): Promise<
    DelayedSubmit | undefined
  > {
    if (form) return undefined;
    const signatures = await this.signatures.getDelayedFiles();
    const photos = await this.photos.getDelayedFiles();
    const forms = new Set([...signatures, ...photos].map(({ kolvaneFormGuid }) => kolvaneFormGuid));
    if (forms.size === 0) return undefined;
    return async () => {
      await this.signatures.submitDelayedFiles(signatures);
      await this.photos.submitDelayedFiles(photos);
      // The others have had their turn.
      for (const guid of forms) if (guid) await this.formSubmit.submitForms(guid);
    };
  }

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(
      this.retrieveActivityGroups(),
      this.retrieveFormTemplates(),
      this.retrieveKolvaneForm(),
    );
  }

  submitFormSignature({ form }: SynchronizationParameters = {}): SynchronizationStep {
    return this.createStep('Synchronization.Signature', () => this.signatures.submit(form?.guid));
  }

  submitFormPhotos({ form }: SynchronizationParameters = {}): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingPhotos', () =>
      this.photos.submit(form?.guid),
    );
  }

  submitForms({ form }: SynchronizationParameters = {}): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingForms', () =>
      this.formSubmit.submitForms(form?.guid),
    );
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
    return this.createFetchingStep('Synchronization.RetrievingFormTemplates', async (takeTurn) => {
      const templates = this.server.expectList(await this.formTemplates.receiveData());
      await takeTurn();
      await this.persistFormTemplates(templates);
    });
  }

  retrieveKolvaneForm(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.RetrievingKolvaneForms', async (takeTurn) => {
      const forms = this.server.expectList(await this.forms.receiveData());
      await takeTurn();
      await this.formArrival.UpdateOrInsertKolvaneForms(forms, (done) =>
        this.progress.pushProgress({ percentDone: (done / forms.length) * 100 }),
      );
    });
  }

  /** Their layouts come packed. */
  private async persistFormTemplates(received: FormTemplateEntity[]): Promise<void> {
    const kind = this.translate.instant('Form.FormTemplate');
    const templates = this.damage.readEach(received, kind, (template) => {
      const formLayoutJSON = decompressString(template.formLayoutJSON);
      if (formLayoutJSON) JSON.parse(formLayoutJSON);
      return Object.assign(template, { formLayoutJSON });
    });
    await this.formTemplates.updateOrInsertEntities(templates);
  }
}
