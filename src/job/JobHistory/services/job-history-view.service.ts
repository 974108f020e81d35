import { Injectable, inject } from '@angular/core';
import type { SearchCriteria } from '@/shared/api/search/search-definition';
import { UnitService } from '@/shared/unit/services/unit.service';
import { isNullOrEmpty } from '@/tools/values';
import type { JobHistoryView } from '../model/job-history-view.model';
import { JobHistoryViewApiService } from './job-history-view-api.service';

/** Whose finished job histories are wanted: those of one job, or of all jobs on a component. */
export type HistoryOwner = InUnit &
  ({ jobNo: string | null | undefined } | { componentNo: string | null | undefined });

interface InUnit {
  unitGuid?: string | null;
}

/** The finished job histories that the server has, read live in the unit of the job or the component. */
@Injectable({ providedIn: 'root' })
export class JobHistoryViewService {
  private readonly api = inject(JobHistoryViewApiService);
  private readonly units = inject(UnitService);

  async getCount(owner: HistoryOwner): Promise<number> {
    const criteria = this.findFinal(owner);
    return criteria ? this.api.getCount(criteria, await this.getUnitNo(owner)) : 0;
  }

  /** Newest first. */
  async getJobHistories(owner: HistoryOwner): Promise<JobHistoryView[]> {
    const criteria = this.findFinal(owner);
    return criteria ? this.api.getJobHistories(criteria, await this.getUnitNo(owner)) : [];
  }

  /** Its parts are then read in the same unit. */
  async loadJobHistory(guid: string, unitGuid?: string | null): Promise<JobHistoryView> {
    const jobHistory = await this.api.getJobHistory(guid, await this.getUnitNo({ unitGuid }));
    return Object.assign(jobHistory, { unitGuid });
  }

  async loadJobHistoryItems(jobHistory: JobHistoryView) {
    return this.api.getJobHistoryItems(jobHistory, await this.getUnitNo(jobHistory));
  }

  async loadJobHistoryResources(jobHistory: JobHistoryView) {
    return this.api.getJobHistoryResources(jobHistory, await this.getUnitNo(jobHistory));
  }

  async loadJobHistoryDocuments(jobHistory: JobHistoryView) {
    const documents = await this.api.getJobHistoryDocuments(
      jobHistory,
      await this.getUnitNo(jobHistory),
    );
    // Lists of documents show them by this name.
    for (const document of documents) document.description = document.documentDescription;
    return documents;
  }

  /** A form that nobody has begun has no number yet, and nothing to show. */
  async loadJobHistoryFormTemplates(jobHistory: JobHistoryView) {
    const forms = await this.api.getJobHistoryFormTemplates(
      jobHistory,
      await this.getUnitNo(jobHistory),
    );
    return forms.filter(({ formNo }) => !isNullOrEmpty(formNo));
  }

  /** Without a number there is nothing to ask for: the server would name the histories of others. */
  private findFinal(owner: HistoryOwner): SearchCriteria[] | undefined {
    const [number, search] =
      'jobNo' in owner
        ? [owner.jobNo, this.api.searchByJobNo]
        : [owner.componentNo, this.api.searchByComponentNo];
    return isNullOrEmpty(number)
      ? undefined
      : [...search(number), ...this.api.searchByStatus('Final')];
  }

  private async getUnitNo({ unitGuid }: InUnit): Promise<string | null | undefined> {
    return (await this.units.getUnitOrSelected(unitGuid)).unitNo;
  }
}
