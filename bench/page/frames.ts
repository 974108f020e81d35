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

/** Ends as soon as the page has changed so that `isShown` holds. */
export function shown(isShown: () => boolean | undefined): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(check);
    observer.observe(document.body, { subtree: true, childList: true, characterData: true });
    check();
    function check() {
      if (!isShown()) return;
      observer.disconnect();
      resolve();
    }
  });
}
