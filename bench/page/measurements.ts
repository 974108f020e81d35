import type { Injector, ProviderToken } from '@angular/core';

/** What one area measures within the page. */
export abstract class Measurements {
  constructor(private readonly injector: Injector) {}

  protected get<T>(token: ProviderToken<T>): T {
    return this.injector.get(token);
  }
}
