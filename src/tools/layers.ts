const DIALOGS = ['Alert', 'Loading', 'Modal', 'Popover'];
const OPENED = ['ionWillOpen', ...DIALOGS.map((kind) => `ion${kind}WillPresent`)];
const CLOSED = ['ionWillClose', ...DIALOGS.map((kind) => `ion${kind}WillDismiss`)];

/** Behind a dialog or the menu nothing is heard, and no key reaches it: neither a screen nor another dialog. */
export function useTopLayerOnly(): void {
  let above: EventTarget[] = [];
  const change = (layers: EventTarget[]) => {
    above = layers;
    const all = [document.querySelector('ion-split-pane'), ...above] as (HTMLElement | null)[];
    for (const layer of all) layer?.toggleAttribute('inert', layer !== all.at(-1));
  };
  for (const event of OPENED) {
    document.addEventListener(event, ({ target }) => change([...above, target!]));
  }
  for (const event of CLOSED) {
    document.addEventListener(event, ({ target }) =>
      change(above.filter((layer) => layer !== target)),
    );
  }
}
