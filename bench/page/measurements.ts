import type { Injector, ProviderToken } from '@angular/core';
import { watchRows } from './frames';

/** What one area measures within the page. */
export abstract class Measurements {
  constructor(private readonly injector: Injector) {}

  /** While the driver scrolls the list of a screen. */
  watchRows(screen: string, seconds: number) {
    return watchRows(screen, seconds);
  }

  protected get<T>(token: ProviderToken<T>): T {
    return this.injector.get(token);
  }
}
