/** Lets the screen draw what has changed before a long piece of work holds it up. */
export function nextPaint(): Promise<void> {
  return new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    // A page in the background draws nothing, but works on.
    setTimeout(resolve, 100);
  });
}
