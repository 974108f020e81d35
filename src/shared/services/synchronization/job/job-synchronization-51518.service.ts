import { Injectable, inject } from '@angular/core';
import { JobTemplateService } from '@/job/jobTemplate/services/job-template.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronization51511Service } from './job-synchronization-51511.service';

/** These servers know job templates. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51518Service extends JobSynchronization51511Service {
  private readonly jobTemplates = inject(JobTemplateService);

  override retrieveJobTemplates(): SynchronizationStep {
    const template = this.translate.instant('Job.JobTemplate');
    return this.retrieveForUnit(
      'Synchronization.RetrievingJobTemplates',
      template,
      this.jobTemplates,
      { includeSubObjects: true },
    );
  }
}
