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

  /** With this one the server has let somebody in; others are tried since. */
  private former?: DatabaseSettingsEntity;

  /** The stored connection; a new device gets an empty one. */
  async open(): Promise<DatabaseSettingsEntity> {
    const stored = await this.settings.getFirstDbSetting();
    if (stored.guid) {
      return stored;
    }
    const created = { ...emptyConnection(), guid: newGuid() };
    // A full device must not keep the user from typing: he reads of it when he saves.
    const table = this.settings.databaseServiceExposed();
    await table.updateOrInsertEntity(created).catch(() => undefined);
    return created;
  }

  /** Every later request uses it. */
  async save(connection: DatabaseSettingsEntity): Promise<void> {
    const next = { ...connection, serverAddress: connection.serverAddress.trim() };
    const stored = await this.settings.getFirstDbSetting();
    this.former ??= stored;
    await this.leaveServer(stored.serverAddress, next.serverAddress);
    await this.settings.databaseServiceExposed().updateOrInsertEntity(next);
    if (stored.login !== next.login) this.tokens.clear();
    await this.api.reloadDatabaseSettings();
  }

  async changeUser(login: string, password: string): Promise<void> {
    await this.save({ ...(await this.open()), login, password });
  }

  /** Nobody is logged in afterwards, and no request goes out in the former user's name. */
  async logOff(): Promise<void> {
    await this.storage.setOpenBefore(false);
    await this.changeUser('', '');
    this.tokens.clear();
    await this.users.LogUserOff();
  }

  /** The server has let somebody in with the stored connection. */
  confirm(): void {
    this.former = undefined;
  }

  /** Whoever is at work here goes on with his own log-in. */
  async takeBack(): Promise<void> {
    if (!this.former) return;
    await this.save(this.former);
    // What the device holds has come from this server.
    await this.storage.setFormerServer(null);
    this.confirm();
  }

  /**
   * After a complete synchronization the device is ready for work. The guide, which cannot be left
   * without a network, need not open by itself any more.
   */
  async finishSetup(): Promise<void> {
    await this.storage.setOpenBefore(true);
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
