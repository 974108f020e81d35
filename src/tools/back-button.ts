import { DestroyRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular';

/** Above the side menu (99) and the pages (0), below alerts and other dialogs that may close (100). */
const ABOVE_PAGES = 99.5;

/**
 * For a dialog that only its own buttons may close: as long as it lives, the device's back button
 * does nothing. Without this it would move the pages beneath the dialog. Call it while constructing.
 */
export function holdBackButton(): void {
  const held = inject(Platform).backButton.subscribeWithPriority(ABOVE_PAGES, () => undefined);
  inject(DestroyRef).onDestroy(() => held.unsubscribe());
}
