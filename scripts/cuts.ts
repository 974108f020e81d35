import { spawnSync } from 'node:child_process';

/** Interrupts runs at each of their moments. `npm test` does that with a sample. */
const { status } = spawnSync(
  'node_modules/.bin/ng',
  ['test', '--watch=false', '--include', '**/cuts.spec.ts'],
  {
    stdio: 'inherit',
    env: { ...process.env, CUTS: 'all', NG_CLI_ANALYTICS: 'false' },
    shell: process.platform === 'win32',
  },
);
process.exit(status ?? 1);
