/** The kit brings the user back to the button he left a screen by, but takes it out of the tab order. */
export function keepTabOrder(): void {
  document.addEventListener('focusin', ({ target }) => {
    const opener = target as HTMLElement;
    if (!opener.hasAttribute('ion-last-focus')) return;
    opener.removeAttribute('ion-last-focus');
    opener.removeAttribute('tabindex');
    // A row is no button itself, but has one.
    opener.shadowRoot?.querySelector('button')?.focus();
  });
}
