import { HttpClient, HttpErrorResponse, HttpHeaders } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, retry, timeout, type Observable } from 'rxjs';
import { BaseError } from '@/errors/base-error';
import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { ErrorSeverity } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { TokenService } from '@/shared/user/services/token.service';
import { toServerJson } from '@/tools/date-helpers';
import { needsPermission, waitForPermission } from '@/tools/device/local-network';
import type { HttpCustomHeader } from './http-custom-header';
import { describeFailure, type RequestFailure } from './request-failure';
import { ServerSilence } from './server-silence';

/** Whoever sends a request decides which error its failure becomes. */
export interface ApiCaller {
  getHttpError(failure: RequestFailure, url: string): BaseError;
}

type UnitNo = string | null | undefined;
type Address = Pick<DatabaseSettingsEntity, 'serverAddress' | 'useHttps'>;

interface Request {
  caller: ApiCaller;
  url: string;
}

/** The one HTTP client of the server. Each call sends its request once, with the address and token of that moment. */
@Injectable({ providedIn: 'root' })
export class PelmoraApiService {
  static customHeader?: HttpCustomHeader;

  private readonly http = inject(HttpClient);
  private readonly tokens = inject(TokenService);
  private readonly storage = inject(LocalStorageService);
  private readonly databaseSettings = inject(DatabaseSettingsService);
  private readonly silence = inject(ServerSilence);
  readonly translate = inject(TranslateService);

  dbSettings?: DatabaseSettingsEntity;
  /** Whether "/api" follows the server's address; absent until it is decided. */
  applyAPItoUrl?: boolean;

  constructor() {
    BaseDatabaseEntity.connectionEventEmitter.subscribe(() => void this.setupSettings());
  }

  get appVersionNumber() {
    return PelmoraApiService.customHeader?.clientVersion;
  }

  async reloadDatabaseSettings() {
    const previous = this.dbSettings;
    this.dbSettings = await this.databaseSettings.getFirstDbSetting();
    if (previous && this.buildUrl('', previous) !== this.buildUrl('')) await this.forgetServer();
    return this.dbSettings;
  }

  buildUrl(serviceMethod: string, settings: Address | undefined = this.dbSettings) {
    const address = `${settings?.serverAddress ?? ''}${this.applyAPItoUrl ? '/api' : ''}/${serviceMethod}`;
    if (settings?.useHttps) return `https://${address.replace(/^https?:\/\//i, '')}`;
    return /^https?:\/\//i.test(address) ? address : `http://${address}`;
  }

  buildHeaders(addContentType = true, addAuthorization = true, unitNoScope?: UnitNo) {
    let headers = new HttpHeaders();
    if (addContentType) headers = headers.set('content-type', 'application/json');
    const token = addAuthorization && this.tokens.getCachedToken(unitNoScope);
    if (token) headers = headers.set('Authorization', `Bearer ${token}`);
    const client = PelmoraApiService.customHeader;
    if (!client) return headers;
    if (client.clientID) headers = headers.set('x-ClientID', client.clientID);
    return headers.set('Custom-Header', toAscii(JSON.stringify(client)));
  }

  async get<T>(caller: ApiCaller, serviceMethod: string, unitNoScope?: UnitNo): Promise<T> {
    const headers = await this.authorize(unitNoScope);
    const request = { caller, url: this.buildUrl(serviceMethod) };
    return this.send(request, this.http.get<T>(request.url, { headers }).pipe(onceAllowed()));
  }

  /** `apiUrl` is a link from an earlier answer. */
  async getByUrl<T>(caller: ApiCaller, apiUrl: string, unitNoScope?: UnitNo): Promise<T> {
    const headers = await this.authorize(unitNoScope);
    const request = { caller, url: this.keepEncrypted(apiUrl) };
    return this.send(request, this.http.get<T>(request.url, { headers }));
  }

  async post<T>(
    caller: ApiCaller,
    serviceMethod: string,
    parameters: unknown,
    unitNoScope?: UnitNo,
  ): Promise<T> {
    const headers = await this.authorize(unitNoScope);
    const request = { caller, url: this.buildUrl(serviceMethod) };
    return this.send(request, this.http.post<T>(request.url, toJsonBody(parameters), { headers }));
  }

  postAnonymous<T>(
    caller: ApiCaller,
    serviceMethod: string,
    parameters: unknown,
    pTimeout: number,
  ): Promise<T> {
    const request = { caller, url: this.buildUrl(serviceMethod) };
    const headers = this.buildHeaders(true, false);
    const answer = this.http.post<T>(request.url, toJsonBody(parameters), { headers });
    return this.send(request, answer.pipe(timeout(pTimeout), onceAllowed()));
  }

  async postFile<T>(
    caller: ApiCaller,
    serviceMethod: string,
    file: FormData,
    unitNoScope?: UnitNo,
  ): Promise<T> {
    const headers = await this.authorize(unitNoScope, false);
    const request = { caller, url: this.buildUrl(serviceMethod) };
    return this.send(request, this.http.post<T>(request.url, file, { headers }), file);
  }

  /** Stored records give way to an answer, so one without a list must not count as "none". */
  expectList<T>(answer: T[]): T[] {
    if (Array.isArray(answer)) return answer;
    throw this.createUnclearAnswer();
  }

  /** An empty answer says nothing; nor does one that lacks the field on which all that follows hangs. */
  expectRecord<T extends object>(answer: T | null, field?: keyof T): T {
    if (answer && (!field || answer[field])) return answer;
    throw this.createUnclearAnswer();
  }

  private createUnclearAnswer() {
    return new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Error);
  }

  /** The log-in itself goes without: it must not wait for itself. */
  private async authorize(unitNoScope: UnitNo, addContentType = true) {
    await this.tokens.waitForToken(unitNoScope);
    return this.buildHeaders(addContentType, true, unitNoScope);
  }

  private async send<T>(request: Request, answer: Observable<T>, file?: FormData): Promise<T> {
    try {
      // A browser takes the path's first word for a missing host, and would send the log-in there.
      // Nor may a link in an answer carry a token to anything but a web address.
      if (!/^https?:\/\/[^/]/i.test(request.url)) throw new HttpErrorResponse({ status: 0 });
      return await firstValueFrom(this.silence.follow(answer, file));
    } catch (error) {
      throw this.toError(request, error);
    }
  }

  private toError({ caller, url }: Request, error: unknown) {
    const failure = describeFailure(error, (key) => this.translate.instant(key));
    if (failure.status === 0 && needsPermission()) {
      failure.message += `\r\n${this.translate.instant('General.LocalNetwork')}`;
    }
    return Object.assign(caller.getHttpError(failure, url), { statusCode: failure.status });
  }

  private async setupSettings() {
    await this.reloadDatabaseSettings();
    this.applyAPItoUrl = (await this.storage.getUsePelmoraAPI()) ?? undefined;
  }

  /** What was found out about the former server, and its tokens, mean nothing to the new one. */
  private async forgetServer() {
    this.tokens.clear();
    this.applyAPItoUrl = undefined;
    await this.storage.setUsePelmoraAPI(null);
  }

  /** Behind a proxy the server may name itself with http; a token must not follow it there. */
  private keepEncrypted(url: string) {
    return this.buildUrl('').startsWith('https:') ? url.replace(/^http:/i, 'https:') : url;
  }
}

/** For what may go twice, reading and logging in: the device refuses it while it asks the user for permission. */
function onceAllowed<T>() {
  return retry<T>({
    count: 1,
    delay: async (error: unknown) => {
      const isUnanswered = error instanceof HttpErrorResponse && error.status === 0;
      if (!isUnanswered || !(await waitForPermission())) throw error;
    },
  });
}

function toJsonBody(value: unknown) {
  return value == null ? null : toServerJson(value);
}

/** A header holds ASCII only; a device may be named otherwise. */
function toAscii(json: string) {
  return json.replace(
    /[^\x20-\x7e]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}
