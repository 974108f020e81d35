import { HttpStatusCode } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { HttpError, isAnsweredWith } from '@/errors/http-error';
import { PelmoraApiService, type ApiCaller } from '@/shared/api/pelmora-api.service';
import type { RequestFailure } from '@/shared/api/request-failure';
import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { ErrorSeverity } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { UserEntity } from '../model/user.entity';
import { TokenService } from './token.service';
import { UserRightService } from './user-right.service';
import { UserService } from './user.service';

type Credentials = Pick<DatabaseSettingsEntity, 'login' | 'password'>;

interface LogInAnswer {
  accessToken: string;
}

const LOG_IN_TIMEOUT = 30_000;
const DOCUMENT_LINK_TIMEOUT = 10_000;
const DOCUMENT_LINK_LIFETIME_IN_MINUTES = 2;

/** Logs in to the server and finds out who the user is. */
@Injectable({ providedIn: 'root' })
export class AuthenticationService implements ApiCaller {
  private readonly apiService = inject(PelmoraApiService);
  private readonly tokens = inject(TokenService);
  private readonly storage = inject(LocalStorageService);
  private readonly databaseSettings = inject(DatabaseSettingsService);
  private readonly units = inject(UnitService);
  private readonly users = inject(UserService);
  private readonly userRights = inject(UserRightService);
  private readonly translate = inject(TranslateService);

  /** Some servers refuse a log-in with nothing but a status. For one unit it says that he has no access there. */
  private readonly generalLogIn: ApiCaller = {
    getHttpError: ({ message, status }, url) => {
      const wrongLogIn = this.translate.instant('Synchronization.UsernameOrPasswordError');
      const text = status === 401 ? `${wrongLogIn}\r\n${message}` : message;
      return this.getHttpError({ message: text }, url);
    },
  };

  constructor() {
    this.tokens.fetchWith(() => this.authenticateAllUnits());
  }

  /** Without a unit number it gets the general token. */
  async authenticate(login: string, password: string, unitNo?: string | null) {
    const { session } = this.tokens;
    const answer = await this.requestToken('Auth', { login, password }, unitNo, LOG_IN_TIMEOUT);
    const { accessToken } = this.apiService.expectRecord(answer, 'accessToken');
    if (session === this.tokens.session) this.tokens.setToken(unitNo, accessToken);
    if (!unitNo) await this.rememberApiAddress();
    return accessToken;
  }

  /**
   * Fails as soon as the log-in to the selected unit does; the others go on and keep their tokens. Another unit
   * that fails holds up nothing but the work for it.
   */
  authenticateAllUnits() {
    const logIn = this.logInToAllUnits();
    this.tokens.expectTokens(logIn);
    return logIn;
  }

  /** Tokens live in memory only: after a start without a network some are missing. */
  async lacksUnitToken(): Promise<boolean> {
    const units = await this.getUnitsOfUser();
    return units.some(({ unitNo }) => !this.tokens.getCachedToken(unitNo));
  }

  /** A token that may stand in a document's address: it soon expires. */
  async getDocumentlinkToken(unitNo?: string | null) {
    const path = `Auth?lifetime=${DOCUMENT_LINK_LIFETIME_IN_MINUTES}`;
    const credentials = await this.databaseSettings.getFirstDbSetting();
    const answer = await this.requestToken(path, credentials, unitNo, DOCUMENT_LINK_TIMEOUT);
    return answer?.accessToken;
  }

  async getFileDownloadToken(
    { login, password }: Credentials,
    unitNo: string | null | undefined,
  ): Promise<LogInAnswer> {
    await this.authenticate(login, password, unitNo);
    return this.apiService.get(this, 'Auth/FileDownloadToken', unitNo);
  }

  async getUserInfo(): Promise<{ userNo: string }> {
    const info = await this.apiService.get<{ userNo: string } | null>(this, 'Auth');
    return this.apiService.expectRecord(info, 'userNo');
  }

  /** Completes the user with the roles that the server grants. */
  async getRoles(user: UserEntity): Promise<UserEntity> {
    const path = `Auth/${encodeURIComponent(user.login ?? '')}/roles`;
    const roles = await this.apiService.get<{ guid: string }[] | null>(this, path);
    if (!roles) return user;
    // NULL takes the place of a stored list: who has lost the last role has none.
    const roleGuidList = roles.map((role) => role.guid).join(',') || null;
    return Object.assign(user, { roles, roleGuidList });
  }

  /** Finds out whether the server's API sits under "/api", unless that is already known. */
  async SetPelmoraApiAfterUrl(): Promise<void> {
    const known = await this.storage.getUsePelmoraAPI();
    this.apiService.applyAPItoUrl = known ?? false;
    if (known === undefined) await this.findApiElsewhere();
  }

  /** They are stored once `onFetched` has ended. An empty answer says nothing about them: those known stay. */
  async GetUserRights(onFetched?: () => Promise<void>): Promise<void> {
    const rights = await this.apiService.get<string[] | null>(this, 'Auth/UserRights');
    await onFetched?.();
    if (rights) await this.userRights.setUserRights(this.apiService.expectList(rights));
  }

  getHttpError({ message }: RequestFailure, url: string): HttpError {
    return new HttpError(message, url.replace(/(\/Auth\/)[^/]+(?=\/roles$)/, '$1***'));
  }

  private async logInToAllUnits() {
    this.tokens.clearUnitTokens();
    const { login, password } = await this.databaseSettings.getFirstDbSetting();
    const selected = await this.units.getSelectedUnit();
    const isSelected = ({ guid }: UnitEntity) => guid === selected.guid;
    // The first one may have to speak for the others.
    const units = (await this.getUnitsOfUser()).sort((a, b) => +isSelected(b) - +isSelected(a));
    return Promise.all(
      units.map(async (unit) => {
        try {
          return await this.authenticate(login, password, unit.unitNo);
        } catch (error) {
          if (isSelected(unit)) throw error;
          const isWithdrawn = isAnsweredWith(error, 400, 401, 403);
          if (!isWithdrawn) this.tokens.noteFailure(unit.unitNo ?? '', (error as Error).message);
          return undefined;
        }
      }),
    );
  }

  /** Goes to the other place only where an installation answers there: a hotspot answers everywhere. */
  private async findApiElsewhere(): Promise<boolean> {
    const here = this.apiService.applyAPItoUrl;
    this.apiService.applyAPItoUrl = !here;
    const answer = await this.apiService.get(this, 'license').catch(() => undefined);
    if (answer === undefined) this.apiService.applyAPItoUrl = here;
    return answer !== undefined;
  }

  /** A log-in proves where the API sits; without this a restarted app would look in the wrong place. */
  private async rememberApiAddress() {
    const { applyAPItoUrl } = this.apiService;
    if (applyAPItoUrl !== undefined) await this.storage.setUsePelmoraAPI(applyAPItoUrl);
  }

  private requestToken(
    path: string,
    { login, password }: Credentials,
    unitNo: string | null | undefined,
    timeout: number,
  ) {
    const body = { login, password, unitNo: unitNo ?? undefined };
    const caller = unitNo ? this : this.generalLogIn;
    const { session } = this.tokens;
    const send = async () => {
      // It may have waited for another one: a password must not go to the server of the next user.
      if (session !== this.tokens.session) {
        throw new BaseError('Somebody else logs in now.', ErrorSeverity.Info);
      }
      if (!password) throw this.createPasswordMissing(path);
      return this.apiService.postAnonymous<LogInAnswer | null>(caller, path, body, timeout);
    };
    return session.logIn(unitNo, () =>
      send().catch(async (error: unknown) => {
        // An installation can move its API. Where none has answered, nobody has judged the password yet.
        const isMissing = !unitNo && isAnsweredWith(error, 200, 404, 405);
        if (isMissing && (await this.findApiElsewhere())) return send();
        throw error;
      }),
    );
  }

  /**
   * Devices lose it at times, and have none while nobody is logged in. It counts as refused, without an attempt for
   * which the server might lock the user out.
   */
  private createPasswordMissing(path: string) {
    const message = this.translate.instant('Synchronization.PasswordMissing') as string;
    const statusCode = HttpStatusCode.Unauthorized;
    return Object.assign(this.getHttpError({ message }, path), { statusCode });
  }

  /** Units that the user has lost stay stored, but the server refuses their log-in. */
  private async getUnitsOfUser() {
    const [units, user] = await Promise.all([this.units.getUnits(), this.users.getLoggedInUser()]);
    return units.filter((unit) => unit.UnitInUserUnitList(user?.unitGuidList));
  }
}
