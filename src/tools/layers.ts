const DIALOGS = ['Alert', 'Loading', 'Modal', 'Popover'];
const OPENED = ['ionWillOpen', ...DIALOGS.map((kind) => `ion${kind}WillPresent`)];
/** One that fails, or is interrupted, may tell only one of the two. */
const CLOSED = ['Will', 'Did'].flatMap((moment) => [
  `ion${moment}Close`,
  ...DIALOGS.map((kind) => `ion${kind}${moment}Dismiss`),
]);

/**
 * Behind the menu or a dialog no screen is heard, and no key reaches it; nor does one reach the menu behind a dialog.
 * Of several dialogs Ionic itself hides the lower ones: they may open in another order than they lie.
 * Workaround (@ionic/angular 9.0): it hides only one of two panes. Without this, the other one is still read aloud.
 */
export function hideScreensBehind(): void {
  const above = new Set<Element>();
  const edges = [createEdge(), createEdge()];
  document.body.prepend(edges[0]);
  document.body.append(edges[1]);
  const follow = (event: string, note: (layer: Element) => void) => {
    const change = ({ target }: Event) => {
      note(target as Element);
      const menu = document.querySelector('ion-menu');
      const hasDialog = [...above].some((layer) => layer !== menu);
      menu?.toggleAttribute('inert', hasDialog);
      document.querySelector('ion-split-pane')?.toggleAttribute('inert', above.size > 0);
      for (const edge of edges) edge.hidden = !hasDialog;
      // Workaround (@ionic/angular 9.0): of two dialogs that leave together, neither counts as the last.
      // Without this, no screen is heard any more.
      if (above.size === 0)
        document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
    };
    document.addEventListener(event, change, true);
  };
  for (const event of OPENED) follow(event, (opened) => above.add(opened));
  for (const event of CLOSED) follow(event, (closed) => above.delete(closed));
}

/** Whoever leaves a dialog by a key must meet something outside: from there Ionic leads back to its other end. */
function createEdge(): HTMLElement {
  const edge = document.createElement('div');
  Object.assign(edge, { tabIndex: 0, ariaHidden: 'true', hidden: true });
  return edge;
}
