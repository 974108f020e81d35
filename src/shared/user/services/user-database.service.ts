import { Injectable } from '@angular/core';
import { PickListDatabaseService } from '@/shared/services/pick-list-database.service';
import { getBooleanWhereClause, statement, where, type SqlStatement } from '@/tools/database/sql';
import { UserEntity } from '../model/user.entity';

const isLoggedIn = getBooleanWhereClause(true, 'loggedIn');
const isNotLoggedIn = getBooleanWhereClause(false, 'loggedIn');

/** Holds the logged-in user, whose row survives every download, and the colleagues in the unit. */
@Injectable({ providedIn: 'root' })
export class UserDatabaseService extends PickListDatabaseService<UserEntity> {
  readonly dbTableName = 'user';
  readonly newAble = UserEntity;
  protected readonly searchedColumns = ['userNo', 'name'];

  async LogUserIn(user: UserEntity): Promise<void> {
    const markAlone = statement('UPDATE "user" SET loggedIn = (guid = ?)', user.guid);
    await this.batch([...this.upsertInPart([user]), markAlone]);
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

  override deleteAllStatements(): SqlStatement[] {
    return [statement(`DELETE FROM "user" WHERE ${isNotLoggedIn}`)];
  }

  override deleteForUnitStatements(unitGuid: string): SqlStatement[] {
    return [statement(`DELETE FROM "user" WHERE unitGuid = ? AND ${isNotLoggedIn}`, unitGuid)];
  }
}
