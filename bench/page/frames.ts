/** Calls `onFrame` with the milliseconds since the last frame, until the returned function is called. */
export function watchFrames(onFrame: (milliseconds: number) => void): () => void {
  let last = performance.now();
  const tick = () => {
    const now = performance.now();
    onFrame(now - last);
    last = now;
  };
  const next = () => {
    tick();
    frame = requestAnimationFrame(next);
  };
  let frame = requestAnimationFrame(next);
  return () => {
    cancelAnimationFrame(frame);
    tick();
  };
}

/** The browser now and then forgets an observer that only its page holds, with all who wait for it. */
const observers = new Set<MutationObserver>();

/** Ends as soon as the page has changed so that `isShown` holds. */
export function shown(isShown: () => boolean | undefined): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(check);
    observers.add(observer);
    observer.observe(document.body, { subtree: true, childList: true, characterData: true });
    check();
    function check() {
      if (!isShown()) return;
      observer.disconnect();
      observers.delete(observer);
      resolve();
    }
  });
}

/** Types into the search box of a screen, and ends when hits are on view. */
export function search(screen: string, row: string, text: string): Promise<void> {
  const input = document.querySelector<HTMLInputElement>(`${screen} input`)!;
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  input.form!.requestSubmit();
  return shown(() => {
    const hit = document.querySelector(`${screen} ${row}`)?.textContent;
    return !!hit?.toLowerCase().includes(text);
  });
}

/** Counts the frames in which a list moves, and those of them that leave a part of its room empty. */
export async function watchRows(screen: string, seconds: number) {
  const scroller = document.querySelector(`${screen} .scroller`)!;
  const counted = { frames: 0, withEmptyRow: 0 };
  let position = scroller.scrollTop;
  const stop = watchFrames(() => {
    if (scroller.scrollTop === position) return;
    position = scroller.scrollTop;
    const room = scroller.getBoundingClientRect();
    const rows = scroller.querySelectorAll('[role=listitem]');
    counted.frames++;
    if (
      rows[0].getBoundingClientRect().top > room.top ||
      rows[rows.length - 1].getBoundingClientRect().bottom < room.bottom
    ) {
      counted.withEmptyRow++;
    }
  });
  await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
  stop();
  return counted;
}

/** The longest time without a new frame, in milliseconds. */
export async function longestGap(action: () => Promise<unknown>): Promise<number> {
  let longest = 0;
  const stop = watchFrames((time) => (longest = Math.max(longest, time)));
  await action();
  stop();
  return longest;
}
