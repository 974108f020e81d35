const DIALOGS = ['Alert', 'Loading', 'Modal', 'Popover'];
const OPENED = ['ionWillOpen', ...DIALOGS.map((kind) => `ion${kind}WillPresent`)];
/** One that fails, or is interrupted, may tell only one of the two. */
const CLOSED = ['Will', 'Did'].flatMap((moment) => [
  `ion${moment}Close`,
  ...DIALOGS.map((kind) => `ion${kind}${moment}Dismiss`),
]);

/** Behind a dialog or the menu nothing is heard, and no key reaches it: neither a screen nor another dialog. */
export function useTopLayerOnly(): void {
  let above: EventTarget[] = [];
  const change = (layers: EventTarget[]) => {
    above = layers;
    const all = [document.querySelector('ion-split-pane'), ...above] as (HTMLElement | null)[];
    for (const layer of all) layer?.toggleAttribute('inert', layer !== all.at(-1));
  };
  const listen = (events: string[], hear: (layer: EventTarget) => void) => {
    for (const event of events) document.addEventListener(event, (e) => hear(e.target!), true);
  };
  listen(OPENED, (opened) => change([...above, opened]));
  listen(CLOSED, (closed) => change(above.filter((layer) => layer !== closed)));
}
