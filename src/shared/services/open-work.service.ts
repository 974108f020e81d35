import { DestroyRef, inject, Injectable } from '@angular/core';

/** A screen that holds the user's work while a run reads and changes what is stored. */
interface OpenWork {
  /** Before the run: everything goes where the run finds it. */
  store(): Promise<unknown>;
  /** After it: what the server has changed comes in. */
  reload(): Promise<unknown>;
}

/** Knows the screens that must take part when a run begins and ends beneath them. */
@Injectable({ providedIn: 'root' })
export class OpenWorkService {
  private readonly screens = new Set<OpenWork>();

  /** Called while a screen is made: it takes part as long as it lives. */
  static takePart(screen: OpenWork): void {
    const { screens } = inject(OpenWorkService);
    screens.add(screen);
    inject(DestroyRef).onDestroy(() => screens.delete(screen));
  }

  async store(): Promise<void> {
    for (const screen of this.screens) await screen.store();
  }

  async reload(): Promise<void> {
    for (const screen of this.screens) await screen.reload();
  }
}
