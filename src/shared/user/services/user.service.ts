import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { SqlStatement } from '@/tools/database/sql';
import type { GuidReference, UserEntity } from '../model/user.entity';
import { TokenService } from './token.service';
import { UserApiService } from './user-api.service';
import { UserDatabaseService } from './user-database.service';

@Injectable({ providedIn: 'root' })
export class UserService extends BusinessBaseService<UserEntity> {
  protected readonly databaseService = inject(UserDatabaseService);
  protected readonly apiService = inject(UserApiService);
  private readonly units = inject(UnitService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);

  LogUserIn(user: UserEntity): Promise<void> {
    return this.databaseService.LogUserIn(user);
  }

  LogUserOff(): Promise<void> {
    return this.databaseService.LogUserOff();
  }

  getLoggedInUser(): Promise<UserEntity | undefined> {
    return this.databaseService.getLoggedInUser();
  }

  /** The user's record in the unit of a job, or else in the chosen one: registrations are made in its name. */
  async getLoggedInUserForUnit(
    unitGuid: string | null | undefined,
  ): Promise<UserEntity | undefined> {
    const { guid } = await this.units.getUnitOrSelected(unitGuid);
    return guid ? this.databaseService.getLoggedInUserForUnit(guid) : undefined;
  }

  getUser(userNo: string): Promise<UserEntity> {
    return this.apiService.getUser(userNo);
  }

  /** Completes the user with the units that the server grants; without one the app is of no use. */
  async getUserUnits(user: UserEntity): Promise<UserEntity> {
    const units = await this.apiService.getUserUnits(user);
    if (units.length === 0) {
      const refusal = this.translate.instant('Synchronization.NoUnitAccess') as string;
      this.tokens.session.refusal = refusal;
      throw new Error(refusal);
    }
    return Object.assign(user, { units, unitGuidList: listGuids(units) });
  }

  /** The server sends less about a colleague than about the logged-in user, whose own row stays. */
  protected override async storeReceived(
    rows: UserEntity[],
    removeOld: SqlStatement[],
  ): Promise<void> {
    const loggedIn = await this.getLoggedInUser();
    const colleagues = rows.filter((user) => user.guid !== loggedIn?.guid);
    return super.storeReceived(colleagues, removeOld);
  }
}

export function listGuids(references: readonly GuidReference[]): string {
  return references.reduce(
    (list, { guidForReferencedObject }) => `${list && `${list},`}${guidForReferencedObject ?? ''}`,
    '',
  );
}
