import { availableParallelism, freemem } from 'node:os';
import { runTool } from './run-tool.ts';

/** What one process needs at the most. */
const MEMORY = 3 * 2 ** 30;

/**
 * Interrupts runs at each of their moments, refuses each of their requests, and plays many rounds in which
 * anything happens. `npm test` does that with a sample.
 */
const play = (name: string) =>
  runTool('ng', ['test', '--watch=false', '--include', `**/${name}.spec.ts`]);

process.env.CUTS = 'all';
const atOnce = Math.min(availableParallelism(), Math.floor(freemem() / MEMORY)) - 2;
const shares = Math.max(1, atOnce);
const codes = await Promise.all([
  play('refusals'),
  play('convergence'),
  ...Array.from({ length: shares }, (_, share) => {
    process.env.CUTS_SHARE = `${share}/${shares}`;
    return play('cuts');
  }),
]);
process.exitCode = Math.max(...codes);
