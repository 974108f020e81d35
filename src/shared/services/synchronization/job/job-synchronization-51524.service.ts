import { Injectable, inject } from '@angular/core';
import { JobMSDocumentCacheService } from '@/job/Job/services/job-ms-document-cache.service';
import type { SynchronizationStep } from '../synchronization-base';
import { JobSynchronization51518Service } from './job-synchronization-51518.service';

/** These servers know management systems, whose documents the device keeps for a while. */
@Injectable({ providedIn: 'root' })
export class JobSynchronization51524Service extends JobSynchronization51518Service {
  private readonly documentCache = inject(JobMSDocumentCacheService);

  override cleanUpMSDocumentCache(): SynchronizationStep {
    // It fetches nothing, and so holds up no request of later steps.
    return this.createFetchingStep('Job.CleanUpMSDocument', async (takeTurn) => {
      await takeTurn();
      await this.documentCache.deleteMSDocumentCacheTimeStampHaveBeenExceededOrUpdateDateHaveChanged();
    });
  }
}
