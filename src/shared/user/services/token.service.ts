import { Injectable } from '@angular/core';

/** Bearer tokens live in memory only. */
@Injectable({ providedIn: 'root' })
export class TokenService {
  private cachedToken?: string;
  private readonly cachedUnitTokens = new Map<string, string>();

  /** Without a unit number it is the general token, which the user's own requests carry. */
  setToken(unitNo: string | null | undefined, token: string) {
    if (unitNo) this.cachedUnitTokens.set(unitNo, token);
    else this.cachedToken = token;
  }

  getCachedToken(unitNo?: string | null) {
    return unitNo ? this.cachedUnitTokens.get(unitNo) : this.cachedToken;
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
