import { Injectable, inject } from '@angular/core';
import { throwError } from 'rxjs';
import { BaseError } from '@/errors/base-error';
import { NoUnitError } from '@/errors/no-unit-error';
import { SearchDefinitionBuilder } from '@/shared/api/search/search-definition.builder';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { ErrorSeverity } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { PlatformService } from '@/shared/services/platform.service';
import { ServerChangeService } from '@/shared/services/server-change.service';
import { UserChangeService } from '@/shared/services/user-change.service';
import type { UserEntity } from '@/shared/user/model/user.entity';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserService } from '@/shared/user/services/user.service';
import { SynchronizationBase, type SynchronizationStep } from './synchronization-base';

/** The steps that open the server to the user: who he is, what he may do and on which units. */
@Injectable({ providedIn: 'root' })
export class ConnectionSynchronizationService extends SynchronizationBase {
  private readonly platform = inject(PlatformService);
  private readonly databaseSettings = inject(DatabaseSettingsService);
  private readonly authentication = inject(AuthenticationService);
  private readonly licenseApi = inject(LicenseApiService);
  private readonly licenses = inject(LicenseDatabaseService);
  private readonly users = inject(UserService);
  private readonly units = inject(UnitService);
  private readonly serverChange = inject(ServerChangeService);
  private readonly userChange = inject(UserChangeService);
  private readonly storage = inject(LocalStorageService);

  authenticate(): SynchronizationStep {
    return this.whenOnline(
      this.createStep('Synchronization.TestingConnection', async () => {
        const { login, password } = await this.databaseSettings.getFirstDbSetting();
        const token = await this.authentication.authenticate(login, password);
        await this.serverChange.settle();
        return token;
      }),
    );
  }

  validateInstallation(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.ValidatingInstallation', async (takeTurn) => {
      const license = await this.licenseApi.getLicense();
      await takeTurn();
      LicenseApiService.API_VERSION = license.kolvaneVersion;
      const former = await this.licenses.fetchOne();
      // What a newer server tells for the first time does not count as a change there.
      const isUpdated = former && former.kolvaneVersion !== license.kolvaneVersion;
      if (isUpdated) await this.storage.setFullSyncNextTime(true);
      const stored = await this.licenses.updateOrInsertEntity(license);
      // This very run fetches as that version does.
      this.settings.reset();
      return stored;
    });
  }

  getUserInformation(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.UserInformation', async (takeTurn) => {
      const logIn = async () => {
        const user = await this.fetchUser();
        await Promise.all([this.users.getUserUnits(user), this.authentication.getRoles(user)]);
        await takeTurn();
        await this.userChange.logIn(user);
      };
      const loggedIn = logIn();
      const rights = this.authentication.GetUserRights(() => loggedIn);
      // Whoever is not let in hears why, and not that he has no rights to read.
      rights.catch(() => undefined);
      await loggedIn;
      await rights;
    });
  }

  retrieveUnits(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.RetrievingUnits', async (takeTurn) => {
      const user = await this.users.getLoggedInUser();
      const guids = user?.getUnitGuidListAsArray() ?? [];
      if (guids.length === 0) {
        throw this.createError('Synchronization.NoUnitAccess', ErrorSeverity.Error);
      }
      const ofUser = new SearchDefinitionBuilder().SearchByList('guid', guids).Create();
      const units = await this.units.search(ofUser);
      await takeTurn();
      const license = await this.licenses.fetchOne();
      const marked = await this.units.getUnitsMarkedForSync();
      const hasFleet = license?.fleetManagement === true;
      return this.units.updateOrInsertEntities(updateMarks(units, marked, hasFleet));
    });
  }

  validateUnitsSelected(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.ValidatingUnitsSelected', async (takeTurn) => {
      await takeTurn();
      const marked = await this.units.getUnitsMarkedForSync();
      if (marked.length === 0) {
        throw new NoUnitError(this.translate.instant('Synchronization.NoSelectedUnits'));
      }
    });
  }

  /** It begins with the units of the last run, which are the same as a rule. */
  authenticateAllUnits(): SynchronizationStep {
    return this.whenOnline(
      this.createFetchingStep('Synchronization.AuthenticatingUnits', async (takeTurn) => {
        const readUnits = async () => JSON.stringify(await this.units.getUnits());
        const known = await readUnits();
        const loggedIn = this.authentication.authenticateAllUnits();
        await loggedIn.catch(() => undefined);
        await takeTurn();
        const areSame = known === (await readUnits());
        return areSame ? loggedIn : this.authentication.authenticateAllUnits();
      }),
    );
  }

  /** As a rule it is the user of the last run: his record need not wait until the server has told who he is. */
  private async fetchUser(): Promise<UserEntity> {
    const known = (await this.users.getLoggedInUser())?.userNo;
    const expected = known ? this.users.getUser(known) : undefined;
    // Another user may not read it.
    expected?.catch(() => undefined);
    const { userNo } = await this.authentication.getUserInfo();
    return expected && userNo === known ? expected : this.users.getUser(userNo);
  }

  private whenOnline(step: SynchronizationStep): SynchronizationStep {
    if (this.platform.isOnline()) return step;
    return throwError(() => this.createError('Synchronization.NotConnected', ErrorSeverity.Info));
  }

  private createError(key: string, severity: ErrorSeverity) {
    return new BaseError(this.translate.instant(key), severity);
  }
}

/**
 * The received units, and those that the user has lost, without their mark. Without fleet management
 * nobody chooses a unit, so the first is marked, as is an only one; a choice once made stays.
 */
export function updateMarks(
  received: UnitEntity[],
  marked: UnitEntity[],
  fleetManagement: boolean,
): UnitEntity[] {
  // The server has just told that the user has units: none of them is lost.
  if (received.length === 0) return [];
  const guids = new Set(received.map((unit) => unit.guid));
  const lost = marked.filter((unit) => !guids.has(unit.guid));
  const nothingMarked = lost.length === marked.length;
  const hasChoice = fleetManagement && received.length > 1;
  return [
    ...received.map((unit, index) =>
      index === 0 && nothingMarked && !hasChoice ? withMark(unit, true) : unit,
    ),
    ...lost.map((unit) => withMark(unit, false)),
  ];
}

function withMark(unit: UnitEntity, MarkedForSynchronization: boolean): UnitEntity {
  return Object.assign(unit, { MarkedForSynchronization });
}
