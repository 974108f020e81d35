import { randomUUID } from 'node:crypto';
import type { Account } from './data/accounts.ts';
import type { UnitRecord } from './records.ts';

export interface Session {
  token: string;
  account: Account;
  /** The unit named at the log-in; a log-in without one gives the user's own requests only. */
  unit: UnitRecord | undefined;
  expires: number;
}

const MINUTE = 60_000;
const LIFETIME_IN_MINUTES = 12 * 60;

export class Sessions {
  private readonly byToken = new Map<string, Session>();

  open(account: Account, unit: UnitRecord | undefined, minutes = LIFETIME_IN_MINUTES): Session {
    const session = {
      token: randomUUID().replaceAll('-', ''),
      account,
      unit,
      expires: Date.now() + minutes * MINUTE,
    };
    this.byToken.set(session.token, session);
    return session;
  }

  find(token: string): Session | undefined {
    const session = this.byToken.get(token);
    return session && session.expires > Date.now() ? session : undefined;
  }

  /** As after a restart of the installation: every token given so far is refused. */
  closeAll() {
    this.byToken.clear();
  }
}
