import { inject, Injectable } from '@angular/core';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { TokenService } from '@/shared/user/services/token.service';
import { UserService } from '@/shared/user/services/user.service';
import { newGuid } from '@/tools/guid';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';
import { DatabaseSettingsService } from './database-settings.service';

/** Sets up and changes the one connection to the server, for the screens on which the user does so. */
@Injectable({ providedIn: 'root' })
export class ConnectionService {
  private readonly settings = inject(DatabaseSettingsService);
  private readonly api = inject(PelmoraApiService);
  private readonly storage = inject(LocalStorageService);
  private readonly tokens = inject(TokenService);
  private readonly users = inject(UserService);

  /** What the server has said to whoever is at work here, while somebody else's log-in is tried. */
  private ownSession = this.tokens.session;

  /** The connection in use; a new device gets an empty one. */
  async open(): Promise<DatabaseSettingsEntity> {
    const stored = await this.settings.getFirstDbSetting();
    if (stored.guid) {
      return stored;
    }
    const created = { ...emptyConnection(), guid: newGuid() };
    // A full device must not keep the user from typing: he reads of it when he saves.
    await this.settings.store(created).catch(() => undefined);
    return created;
  }

  /**
   * Every later request uses it. While somebody is at work here, the log-in of somebody else is only tried: one that
   * lets nobody in must not take over the device, however the attempt ends.
   */
  async save(connection: DatabaseSettingsEntity): Promise<void> {
    const next = { ...connection, serverAddress: connection.serverAddress.trim() };
    const former = await this.settings.getFirstDbSetting();
    await this.leaveServer(former.serverAddress, next.serverAddress);
    if (!this.settings.isTrying) this.ownSession = this.tokens.session;
    if (await this.isOfSomebodyElse(next)) this.settings.try(next);
    else await this.settings.store(next);
    // A newly typed password has not been refused yet.
    const isSame = former.login === next.login && former.password === next.password;
    if (!isSame) this.tokens.clear();
    await this.api.reloadDatabaseSettings();
  }

  async changeUser(login: string, password: string): Promise<void> {
    await this.save({ ...(await this.open()), login, password });
  }

  /** Nobody is logged in afterwards, and no request goes out in the former user's name. */
  async logOff(): Promise<void> {
    await this.storage.setOpenBefore(false);
    await this.settings.store({ ...(await this.open()), login: '', password: '' });
    await this.api.reloadDatabaseSettings();
    this.tokens.clear();
    await this.users.LogUserOff();
  }

  /** The server has let somebody in with the connection in use. */
  async confirm(): Promise<void> {
    if (this.settings.isTrying) await this.settings.store(await this.open());
  }

  /**
   * The attempt of somebody else has failed: whoever is at work here goes on with his own log-in. False when it was
   * his own.
   */
  async takeBack(): Promise<boolean> {
    // Another server has let somebody else in, and nothing is left of the former one and its user.
    if (!(await this.users.getLoggedInUser())) await this.confirm();
    if (!this.settings.isTrying) return false;
    this.settings.try(undefined);
    this.tokens.clear();
    await this.api.reloadDatabaseSettings();
    this.tokens.session = this.ownSession;
    return true;
  }

  /**
   * After a complete synchronization the device is ready for work. The guide, which cannot be left
   * without a network, need not open by itself any more.
   */
  async finishSetup(): Promise<void> {
    await this.storage.setOpenBefore(true);
  }

  private async isOfSomebodyElse({ login }: DatabaseSettingsEntity): Promise<boolean> {
    const own = await this.settings.databaseServiceExposed().fetchOne();
    return login !== own?.login && !!(await this.users.getLoggedInUser());
  }

  /** First, so that no interruption leaves records that seem to come from the new server. */
  private async leaveServer(address: string, next: string): Promise<void> {
    if (!address || address === next) return;
    if (!(await this.storage.getFormerServer())) await this.storage.setFormerServer(address);
  }
}

export function emptyConnection(): DatabaseSettingsEntity {
  return Object.assign(new DatabaseSettingsEntity(), {
    databaseId: 1,
    serverAddress: '',
    login: '',
    password: '',
    useHttps: false,
    unitGuid: '',
    baseUnitGuid: null,
    deleted: false,
  });
}
