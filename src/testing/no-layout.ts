/** The browser of unit tests lays nothing out: it never tells of a size. */
globalThis.ResizeObserver ??= class implements ResizeObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
};
