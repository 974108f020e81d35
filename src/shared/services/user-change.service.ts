import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { ErrorSeverity } from '@/shared/model/types';
import type { UserEntity } from '@/shared/user/model/user.entity';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { UserService } from '@/shared/user/services/user.service';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { EventsService } from './events.service';

/** Keeps the work, the rights and the place of one user from the next one. */
@Injectable({ providedIn: 'root' })
export class UserChangeService {
  private readonly users = inject(UserService);
  private readonly userRights = inject(UserRightService);
  private readonly changes = inject(ChangesService);
  private readonly connection = inject(ConnectionService);
  private readonly navigation = inject(NavigationService);
  private readonly events = inject(EventsService);
  private readonly translate = inject(TranslateService);

  /** For a run that knows whom the server has let in, before it stores or sends anything in his name. */
  async logIn(user: UserEntity): Promise<void> {
    const former = await this.users.getLoggedInUser();
    if (!former || !isSame(former, user)) {
      if (former && (await this.changes.hasPendingChanges())) throw this.createRefusal();
      await this.userRights.setUserRights(null);
      this.beginAnew();
    }
    await this.users.LogUserIn(user);
    await this.connection.confirm();
  }

  /** Whoever has unsent work, refused work included, stays logged in. */
  async logOff(): Promise<void> {
    if (await this.changes.hasPendingChanges()) throw this.createRefusal();
    await this.connection.logOff();
    this.beginAnew();
  }

  private beginAnew(): void {
    this.navigation.beginAnew();
    this.events.publish(EventTopic.UserChanged);
  }

  private createRefusal(): BaseError {
    const message = this.translate.instant('AlertMessage.UnsynchronizedData') as string;
    return new BaseError(message, ErrorSeverity.Info);
  }
}

/** The office can give him another number, and his record in another unit has another guid. */
function isSame(former: UserEntity, user: UserEntity): boolean {
  return (
    former.guid === user.guid ||
    former.userNo === user.userNo ||
    (!!user.login && former.login === user.login)
  );
}
