import { inject, Injectable } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';

/** A screen that can lose input: it saves or asks before it is left, and may refuse. */
export interface GuardedScreen {
  canDeactivate(): boolean | Promise<boolean>;
}

@Injectable({ providedIn: 'root' })
export class DeactivateGuard {
  async canDeactivate(screen: GuardedScreen): Promise<boolean> {
    return screen.canDeactivate();
  }
}

/** The guard in the form in which a route takes it. */
export const askBeforeLeaving: CanDeactivateFn<GuardedScreen> = (screen) =>
  inject(DeactivateGuard).canDeactivate(screen);
