/** A screen reader names a dialog as it opens: each is called by its heading. */
export function nameDialogs(): void {
  document.addEventListener('ionModalWillPresent', ({ target }) => {
    const modal = target as HTMLElement;
    const heading = modal.querySelector('h1, h2')?.textContent.trim();
    const dialog = modal.shadowRoot?.querySelector('[role=dialog]');
    if (heading) dialog?.setAttribute('aria-label', heading);
  });
}
