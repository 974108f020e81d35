import { ErrorHandler, Injector, inject } from '@angular/core';
import { HttpCustomError } from '@/errors/http-custom-error';
import { HttpError, RefusalError, UnclearAnswerError } from '@/errors/http-error';
import type { HypermediaLink } from '@/tools/links.helper';
import { format } from '@/tools/texts';
import { KeptAnswer } from './kept-answer';
import { PelmoraApiService, type ApiCaller } from './pelmora-api.service';
import { readMessages, type RequestFailure } from './request-failure';
import type { AppRequest } from './request/app-request';
import type { ForDeviceRequest } from './request/for-device-request';
import { SearchDefinitionBuilder } from './search/search-definition.builder';
import type { SearchCriteria, SearchDefinition } from './search/search-definition';

/**
 * The client of one controller of the server. `unitNo` names the unit whose token a request carries;
 * without one it carries the general token.
 */
export abstract class ApiBaseService<Row extends object = object> implements ApiCaller {
  protected readonly apiService = inject(PelmoraApiService);
  protected readonly keptAnswer = inject(KeptAnswer);
  private readonly injector = inject(Injector);

  protected abstract readonly apiControllerName: string;
  /** The record's name in messages. */
  protected abstract readonly entityNameKey: string | undefined;
  /** What a delta retrieve asks for beyond the guids. A getter where it depends on the server's version. */
  protected abstract readonly searchColumnsForEntity: readonly string[];
  protected readonly searchCriteriaForEntity: readonly SearchCriteria[] = [];

  get translatedEntityName() {
    return this.entityNameKey && this.translate(this.entityNameKey);
  }

  get<T = Row[]>(unitNo?: string | null): Promise<T> {
    return this.apiService.get(this, this.apiControllerName, unitNo);
  }

  getByID<T = Row>(id: string, unitNo?: string | null): Promise<T> {
    const path = `${this.apiControllerName}/${encodeURIComponent(id)}`;
    return this.apiService.get(this, path, unitNo);
  }

  /** For what cannot go on without the record. */
  async requireByID(id: string, unitNo?: string | null): Promise<Row> {
    return this.apiService.expectRecord(await this.getByID<Row | null>(id, unitNo));
  }

  postAppRequest<T = Row[]>(
    request: AppRequest | object | null,
    unitNo?: string | null,
  ): Promise<T> {
    return this.post(`${this.apiControllerName}/appRequest`, request, unitNo);
  }

  searchCount(definition: SearchDefinition, unitNo?: string | null): Promise<number> {
    return this.post(`${this.apiControllerName}/searchCount`, definition, unitNo);
  }

  async search<T = Row>(definition: SearchDefinition, unitNo?: string | null): Promise<T[]> {
    const path = `${this.apiControllerName}/search?pageSize=0`;
    return this.apiService.expectList(await this.post<T[]>(path, definition, unitNo));
  }

  post<T>(serviceMethod: string, parameters: unknown, unitNo?: string | null): Promise<T> {
    return this.apiService.post(this, serviceMethod, parameters, unitNo);
  }

  /** How many records have changed for this device. */
  async countNews(request: ForDeviceRequest, unitNo: string | null | undefined): Promise<number> {
    const count = await this.searchCount(this.deviceSearch(request, false).Create(), unitNo);
    // An empty answer must not count as "none".
    return typeof count === 'number' ? count : Infinity;
  }

  /** Fetches what changed for this device, hands it to `store` and confirms it. */
  searchAndConfirm(
    request: ForDeviceRequest,
    includeSubObjects: boolean,
    unitNo: string | null | undefined,
    store: (rows: Row[]) => Promise<void>,
  ): Promise<Row[]> {
    const definition = this.deviceSearch(request, includeSubObjects).Create();
    return this.storeAndConfirm(request, this.search(definition, unitNo), unitNo, store);
  }

  /** Sends what the user did. A server may also answer well, and name what it has against the record. */
  protected async submit<T>(path: string, record: object, unitNo?: string | null): Promise<T> {
    this.keptAnswer.forget();
    const answer = await this.post<T>(path, record, unitNo);
    if (readMessages(answer)) throw this.describeRefusal(answer, path);
    return answer;
  }

  /** Fails unless the answer, or its first element, names the record as taken. */
  protected async submitRecord<T extends { guid?: string | null }>(
    path: string,
    record: object,
    unitNo?: string | null,
  ): Promise<T> {
    const answer = await this.submit<T | T[] | null>(path, record, unitNo);
    const taken = Array.isArray(answer) ? answer[0] : answer;
    if (taken?.guid) return taken;
    throw this.describeRefusal(answer, path);
  }

  /** Only a server that says what it has against the record has surely not taken it. */
  protected describeRefusal(answer: unknown, path: string): HttpError {
    const url = this.apiService.buildUrl(path);
    const message = readMessages(answer);
    return message
      ? new RefusalError(message, url)
      : new UnclearAnswerError(this.translate('Settings.ServerError'), url);
  }

  getReferences<T>(link: HypermediaLink, unitNo?: string | null): Promise<T> {
    return this.apiService.getByUrl(this, link.url, unitNo);
  }

  getHttpError(failure: RequestFailure, url: string): HttpError {
    if (failure.status !== 403) return new HttpError(failure.message, url);
    const action = `${this.translate('UserRightErrors.Update')} ${this.translatedEntityName ?? ''}`;
    const message = format(this.translate('UserRightErrors.GenericError'), [action]);
    return new HttpCustomError(message, url);
  }

  protected translate(key: string): string {
    return this.apiService.translate.instant(key);
  }

  protected deviceSearch(request: ForDeviceRequest, includeSubObjects: boolean) {
    return new SearchDefinitionBuilder()
      .SearchByForDeviceRequest(request)
      .includeSubObjects(includeSubObjects)
      .columns(['guid', 'unitGuid', 'deleted', ...this.searchColumnsForEntity])
      .criteria(this.searchCriteriaForEntity);
  }

  /** The server forgets these changes once they are confirmed: only what is stored may be. */
  protected async storeAndConfirm(
    request: ForDeviceRequest,
    answer: Promise<Row[]>,
    unitNo: string | null | undefined,
    store: (rows: Row[]) => Promise<void>,
  ): Promise<Row[]> {
    const rows = this.apiService.expectList(await answer);
    await store(rows);
    this.confirm(request, unitNo);
    return rows;
  }

  /** Nobody waits for it: unconfirmed rows just come again. */
  private confirm(request: ForDeviceRequest, unitNo: string | null | undefined) {
    this.post('Device/confirm', request, unitNo).catch((error: unknown) =>
      this.injector.get(ErrorHandler).handleError(error),
    );
  }
}
