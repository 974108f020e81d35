import { Injectable } from '@angular/core';
import { filter, firstValueFrom, from, race, Subject } from 'rxjs';
import { isAnsweredWith } from '@/errors/http-error';
import { Session } from './session';

/** Bearer tokens live in memory only. */
@Injectable({ providedIn: 'root' })
export class TokenService {
  private cachedToken?: string;
  private readonly cachedUnitTokens = new Map<string, string>();
  private readonly arrivals = new Subject<string>();
  /** What the server said at a log-in that has failed, though the user may work on the unit. */
  private readonly failures = new Map<string, string>();

  /** The log-in to all units that is under way, or was last. None after one that may go better next time. */
  private logIn?: Promise<unknown>;
  /** Begins such a log-in. */
  private begin?: () => Promise<unknown>;

  /** Another one for each user and server. What was asked for in a former one concerns nobody any more. */
  session = new Session();

  /** Without a unit number it is the general token, which the user's own requests carry. */
  setToken(unitNo: string | null | undefined, token: string) {
    if (!unitNo) {
      this.cachedToken = token;
      return;
    }
    this.cachedUnitTokens.set(unitNo, token);
    this.arrivals.next(unitNo);
  }

  getCachedToken(unitNo?: string | null) {
    return unitNo ? this.cachedUnitTokens.get(unitNo) : this.cachedToken;
  }

  /** Whoever needs a token can have it fetched. */
  fetchWith(begin: () => Promise<unknown>) {
    this.begin = begin;
  }

  expectTokens(logIn: Promise<unknown>) {
    const expected = logIn.catch((error: unknown) => {
      const isRefused = isAnsweredWith(error, 400, 401);
      if (!isRefused && this.logIn === expected) this.logIn = undefined;
    });
    this.logIn = expected;
  }

  /**
   * Until there is a token, or none will come: a screen may ask before the app has logged in, or after a start
   * without a network.
   */
  async waitForToken(unitNo?: string | null) {
    if (!unitNo || this.cachedUnitTokens.has(unitNo)) return;
    if (!this.logIn) this.begin?.().catch(() => undefined);
    // Another unit may keep the log-in waiting.
    const arrival = this.arrivals.pipe(filter((arrived) => arrived === unitNo));
    await firstValueFrom(race(from(this.logIn ?? Promise.resolve()), arrival));
  }

  /** Every run logs in to all units of the user: one without a token has been withdrawn from him. */
  hasLostUnit(unitNo?: string | null) {
    return !!unitNo && !this.cachedUnitTokens.has(unitNo);
  }

  noteFailure(unitNo: string, message: string) {
    this.failures.set(unitNo, message);
  }

  getFailure(unitNo: string) {
    return this.failures.get(unitNo);
  }

  clearUnitTokens() {
    this.cachedUnitTokens.clear();
    this.failures.clear();
  }

  clear() {
    this.session = new Session();
    this.cachedToken = undefined;
    this.logIn = undefined;
    this.clearUnitTokens();
  }
}
