/** Nobody has read a new screen as soon as this: the tap was meant for the one before. */
const MOMENT = 400;
/** A busy phone hears of a tap no later than this. */
const LATEST = 5000;

/** Of a screen that turns its own pages. */
const PAGE_TURNED = 'pageTurned';
const SCREEN_CHANGES = [
  PAGE_TURNED,
  'ionViewWillEnter',
  'ionModalWillPresent',
  'ionModalWillDismiss',
  'ionAlertWillPresent',
  'ionAlertWillDismiss',
  'ionLoadingWillPresent',
];
const PARTS_OF_A_TAP = ['touchstart', 'pointerup', 'touchend', 'mousedown', 'mouseup', 'click'];

export function tellOfTurnedPage(): void {
  document.dispatchEvent(new Event(PAGE_TURNED));
}

/** Some versions of iOS date taps by another clock: then the moment counts at which they are heard. */
function timeOf({ timeStamp }: Event): number {
  const now = performance.now();
  return timeStamp <= now && timeStamp > now - LATEST ? timeStamp : now;
}

/**
 * A second tap, that comes when the first has already changed the screen, must not hit whatever now
 * lies under the finger. A mouse is exact; only its double click is such a tap.
 */
export function ignoreStrayTaps(): void {
  let changedAt = -Infinity;
  let isStray = false;

  // These events do not bubble: only on their way down does the document see them.
  for (const change of SCREEN_CHANGES) {
    document.addEventListener(change, ({ timeStamp }) => (changedAt = timeStamp), true);
  }
  const judge = (event: PointerEvent) => {
    isStray = event.pointerType !== 'mouse' && timeOf(event) - changedAt < MOMENT;
    if (isStray) event.stopImmediatePropagation();
  };
  const drop = (event: Event) => {
    const { detail } = event as MouseEvent;
    // A key, a screen reader or the app itself clicks without a finger.
    if (event.type === 'click' && detail === 0) return;
    const isDoubleClick = detail > 1 && timeOf(event) - changedAt < MOMENT;
    if (!isStray && !isDoubleClick) return;
    event.stopImmediatePropagation();
    if (event.type === 'click') event.preventDefault();
  };
  document.addEventListener('pointerdown', judge, true);
  document.addEventListener('pointercancel', () => (isStray = false), true);
  for (const part of PARTS_OF_A_TAP) document.addEventListener(part, drop, true);
}
