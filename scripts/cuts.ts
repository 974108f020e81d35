import { runTool } from './run-tool.ts';

/** Interrupts runs at each of their moments. `npm test` does that with a sample. */
process.env.CUTS = 'all';
process.exitCode = await runTool('ng', ['test', '--watch=false', '--include', '**/cuts.spec.ts']);
