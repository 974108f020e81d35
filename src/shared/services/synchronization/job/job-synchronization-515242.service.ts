import { Injectable, inject } from '@angular/core';
import { ShowJobsOnMapTemplateService } from '@/job/Job/services/show-jobs-on-map-template.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronization51524Service } from './job-synchronization-51524.service';

/** These servers provide the page that shows jobs on a map. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization515242Service extends JobSynchronization51524Service {
  private readonly mapTemplates = inject(ShowJobsOnMapTemplateService);

  override retrieveShowJobsOnMapTemplate(): SynchronizationStep {
    return this.createFetchingStep(
      'Synchronization.RetrievingShowJobsOnMapTemplate',
      async (takeTurn) => {
        const answer = await this.mapTemplates.retrieveShowJobsOnMapTemplate();
        await takeTurn();
        if (answer?.content) await this.mapTemplates.storeTemplate(answer.content);
      },
    );
  }
}
