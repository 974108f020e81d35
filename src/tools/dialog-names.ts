/** A screen reader names a dialog as it opens: by its heading, or a menu by the button that opened it. */
export function nameDialogs(): void {
  document.addEventListener('ionModalWillPresent', ({ target }) => {
    const modal = target as HTMLElement;
    const heading = modal.querySelector('h1, h2')?.textContent.trim();
    const dialog = modal.shadowRoot?.querySelector('[role=dialog]');
    if (heading) dialog?.setAttribute('aria-label', heading);
  });
  document.addEventListener('ionPopoverWillPresent', ({ target }) => {
    const popover = target as HTMLIonPopoverElement;
    const opener = (popover.event as Event | undefined)?.target as HTMLElement | undefined;
    const button = opener?.closest('ion-button')?.shadowRoot?.querySelector('[aria-label]');
    const name = button?.getAttribute('aria-label');
    // Workaround (@ionic/angular 9.0): a popover has no role. Without this, its name is not read aloud.
    popover.setAttribute('role', 'dialog');
    if (name) popover.setAttribute('aria-label', name);
  });
}
