import { ignoreStrayTaps } from './stray-taps';

const CHANGED_AT = 10_000;

beforeAll(ignoreStrayTaps);

it.each([
  { tap: 'as soon as the screen has changed', after: 100, isHeard: false },
  { tap: 'before a busy phone has drawn it', after: 900, dated: CHANGED_AT + 100, isHeard: false },
  { tap: 'when everybody has seen it', after: 500, isHeard: true },
  { tap: 'at once, by a later clock', after: 100, dated: 1.8e12, isHeard: false },
  { tap: 'much later, by an earlier clock', after: 20_000, dated: 500, isHeard: true },
])('a tap $tap', ({ after, dated = CHANGED_AT + after, isHeard }) => {
  const dispatch = (event: Event, timeStamp: number) =>
    document.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }));
  vi.spyOn(performance, 'now').mockReturnValue(CHANGED_AT + after);
  const hear = vi.fn();
  document.addEventListener('pointerdown', hear, true);
  dispatch(new Event('ionViewWillEnter'), CHANGED_AT);
  dispatch(Object.assign(new Event('pointerdown'), { pointerType: 'touch' }), dated);
  expect(hear).toHaveBeenCalledTimes(Number(isHeard));
  document.removeEventListener('pointerdown', hear, true);
});
