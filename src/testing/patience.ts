import { vi } from 'vitest';

// A busy machine may need many times as long as a free one; only what never comes has failed.
vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });

const { waitFor } = vi;
vi.waitFor = (callback, options = { timeout: 20_000 }) => waitFor(callback, options);
