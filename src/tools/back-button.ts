import { DestroyRef, ElementRef, inject } from '@angular/core';
import { Platform } from '@ionic/angular';

/** Above the side menu (99) and the pages, below alerts and other dialogs that may close (100). */
const DIALOG = 99.5;
const PAGE = 2;
/** Ionic's own answer (0) knows only pages that lie on top of others. */
const APP = 1;

// These are called while constructing, and hold as long as what was constructed lives.

/**
 * For a dialog that only its own buttons may close: the device's back button does what the dialog
 * says, or nothing. Without this it would move the pages beneath the dialog.
 */
export function holdBackButton(answer: () => unknown = () => undefined): void {
  answerBackButton(DIALOG, answer);
}

/** For the bar of a page: the device's back button does what the arrow does, if the page is on view. */
export function goBackWithBackButton(hasArrow: () => boolean, goBack: () => void): void {
  const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const isOnView = () => bar.getClientRects().length > 0;
  answerBackButton(PAGE, (passOn) => (isOnView() && hasArrow() ? goBack() : passOn()));
}

/** What the device's back button does where no page has an arrow. */
export function answerLastBackButton(answer: () => unknown): void {
  answerBackButton(APP, answer);
}

/** Of two with the same priority, the one made later is asked first. */
function answerBackButton(priority: number, answer: (passOn: () => void) => unknown): void {
  const answers = inject(Platform).backButton.subscribeWithPriority(priority, async (passOn) => {
    await answer(passOn);
  });
  inject(DestroyRef).onDestroy(() => answers.unsubscribe());
}
