import { Injectable } from '@angular/core';
import { BaseError } from '@/errors/base-error';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { SearchDefinitionBuilder } from '@/shared/api/search/search-definition.builder';
import type { SearchCriteria, SearchDefinition } from '@/shared/api/search/search-definition';
import { ErrorSeverity } from '@/shared/model/types';
import { getReferenceLink } from '@/tools/links.helper';
import { castAll } from '@/tools/object-creator';
import {
  JobHistoryDocumentLinkView,
  JobHistoryFormTemplateView,
  JobHistoryItemView,
  JobHistoryResourceView,
  JobHistoryView,
} from '../model/job-history-view.model';

type UnitNo = string | null | undefined;
type RecordType<T> = new () => T;

/** Reads job histories from the server each time; the device keeps none of it. */
@Injectable({ providedIn: 'root' })
export class JobHistoryViewApiService extends ApiBaseService<JobHistoryView> {
  protected readonly apiControllerName = 'JobHistories';
  protected readonly entityNameKey = 'JobHistory.JobHistories';
  protected readonly searchColumnsForEntity = [];
  readonly searchColumnsForList = [
    'Guid',
    'LiveJobNo',
    'LiveJobName',
    'LiveComponentNo',
    'LiveComponentName',
    'Remark',
    'Status',
    'LinkDate',
  ];

  getCount(criteria: readonly SearchCriteria[], unitNo: UnitNo): Promise<number> {
    return this.searchCount(this.getSearchDefinition(criteria, []), unitNo);
  }

  /** Newest first. */
  async getJobHistories(
    criteria: readonly SearchCriteria[],
    unitNo: UnitNo,
  ): Promise<JobHistoryView[]> {
    const definition = this.getSearchDefinition(criteria, this.searchColumnsForList);
    const path = `${this.apiControllerName}/search?pageSize=0`;
    return this.toRecords(JobHistoryView, await this.post(path, definition, unitNo));
  }

  async getJobHistory(guid: string, unitNo: UnitNo): Promise<JobHistoryView> {
    return castAll(JobHistoryView, (await this.getByID<object | null>(guid, unitNo)) ?? {});
  }

  getJobHistoryItems(jobHistory: JobHistoryView, unitNo: UnitNo): Promise<JobHistoryItemView[]> {
    return this.follow(jobHistory, 'Items', JobHistoryItemView, unitNo);
  }

  getJobHistoryResources(
    jobHistory: JobHistoryView,
    unitNo: UnitNo,
  ): Promise<JobHistoryResourceView[]> {
    return this.follow(jobHistory, 'Resources', JobHistoryResourceView, unitNo);
  }

  getJobHistoryDocuments(
    jobHistory: JobHistoryView,
    unitNo: UnitNo,
  ): Promise<JobHistoryDocumentLinkView[]> {
    return this.follow(jobHistory, 'Documents', JobHistoryDocumentLinkView, unitNo);
  }

  getJobHistoryFormTemplates(
    jobHistory: JobHistoryView,
    unitNo: UnitNo,
  ): Promise<JobHistoryFormTemplateView[]> {
    return this.follow(jobHistory, 'FormTemplates', JobHistoryFormTemplateView, unitNo);
  }

  getSearchDefinition(
    criteria: readonly SearchCriteria[],
    columns: readonly string[],
  ): SearchDefinition {
    return new SearchDefinitionBuilder()
      .columns(columns)
      .criteria(criteria)
      .orderBy('LinkDate', 'Desc')
      .Create();
  }

  searchByJobNo(jobNo: string): SearchCriteria[] {
    return [{ field: 'JobNo', operator: 'Equals', values: [jobNo] }];
  }

  searchByComponentNo(componentNo: string): SearchCriteria[] {
    return [{ field: 'LiveComponentNo', operator: 'Equals', values: [componentNo] }];
  }

  searchByStatus(status: string): SearchCriteria[] {
    return [{ field: 'Status', operator: 'Equals', values: [status] }];
  }

  private async follow<T extends object>(
    { links }: JobHistoryView,
    key: string,
    type: RecordType<T>,
    unitNo: UnitNo,
  ): Promise<T[]> {
    const link = getReferenceLink(links, key);
    if (!link) {
      throw new BaseError(`The job history has no link "${key}".`, ErrorSeverity.Warning);
    }
    return this.toRecords(type, await this.getReferences(link, unitNo));
  }

  private toRecords<T extends object>(type: RecordType<T>, answer: object[] | null): T[] {
    return this.apiService.expectList(answer ?? []).map((row) => castAll(type, row));
  }
}
