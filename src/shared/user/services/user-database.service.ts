import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import {
  allOf,
  getBooleanWhereClause,
  statement,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { toPattern } from '@/tools/database/text-search';
import { UserEntity } from '../model/user.entity';

const isLoggedIn = getBooleanWhereClause(true, 'loggedIn');
const isNotLoggedIn = getBooleanWhereClause(false, 'loggedIn');

/** Holds the logged-in user, whose row survives every download, and the colleagues in the unit. */
@Injectable({ providedIn: 'root' })
export class UserDatabaseService extends BaseDatabaseEntity<UserEntity> {
  readonly dbTableName = 'user';
  readonly newAble = UserEntity;

  async LogUserIn(user: UserEntity): Promise<void> {
    await this.updateOrInsertEntity(user);
    // One statement moves the mark, so that at no moment nobody is logged in.
    await this.batch([statement('UPDATE "user" SET loggedIn = (guid = ?)', user.guid)]);
  }

  async LogUserOff(): Promise<void> {
    await this.batch([statement(`UPDATE "user" SET loggedIn = 0 WHERE ${isLoggedIn}`)]);
  }

  getLoggedInUser(): Promise<UserEntity | undefined> {
    return this.fetchOne(where(isLoggedIn));
  }

  /** Another unit can know the same person by another record. */
  async getLoggedInUserForUnit(unitGuid: string): Promise<UserEntity | undefined> {
    const userNo = (await this.getLoggedInUser())?.userNo;
    if (!userNo) return undefined;
    return this.fetchOne(where('userNo = :userNo AND unitGuid = :unitGuid', { userNo, unitGuid }));
  }

  override searchLike(text: string, condition?: SqlCondition): Promise<UserEntity[]> {
    const matches = where(
      `LOWER(user.guid) = LOWER(:text)
        OR LOWER(user.userNo) LIKE LOWER(:pattern)
        OR LOWER(user.name) LIKE LOWER(:pattern)`,
      { text, pattern: toPattern(text) },
    );
    return this.fetch(allOf(matches, condition), 'user.userNo');
  }

  override deleteAllStatements(): SqlStatement[] {
    return [statement(`DELETE FROM "user" WHERE ${isNotLoggedIn}`)];
  }

  override deleteForUnitStatements(unitGuid: string): SqlStatement[] {
    return [statement(`DELETE FROM "user" WHERE unitGuid = ? AND ${isNotLoggedIn}`, unitGuid)];
  }
}
