import { Injectable } from '@angular/core';

/** Bearer tokens live in memory only. */
@Injectable({ providedIn: 'root' })
export class TokenService {
  private cachedToken?: string;
  private readonly cachedUnitTokens = new Map<string, string>();

  /** The log-in to all units that is under way, or was last. */
  private logIn: Promise<unknown> = Promise.resolve();

  /** Without a unit number it is the general token, which the user's own requests carry. */
  setToken(unitNo: string | null | undefined, token: string) {
    if (unitNo) this.cachedUnitTokens.set(unitNo, token);
    else this.cachedToken = token;
  }

  getCachedToken(unitNo?: string | null) {
    return unitNo ? this.cachedUnitTokens.get(unitNo) : this.cachedToken;
  }

  expectTokens(logIn: Promise<unknown>) {
    this.logIn = logIn.catch(() => undefined);
  }

  /** Until there is a token, or none will come: a screen may ask before the app has logged in. */
  async waitForToken(unitNo?: string | null) {
    if (unitNo && !this.cachedUnitTokens.has(unitNo)) await this.logIn;
  }

  /** Every run logs in to all units of the user: one without a token has been withdrawn from him. */
  hasLostUnit(unitNo?: string | null) {
    return !!unitNo && !this.cachedUnitTokens.has(unitNo);
  }

  clearUnitTokens() {
    this.cachedUnitTokens.clear();
  }

  clear() {
    this.cachedToken = undefined;
    this.clearUnitTokens();
  }
}
