/** Workaround (@ionic/angular 9.0): a button that opens a screen leaves the tab order. Without this, keys miss it. */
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
