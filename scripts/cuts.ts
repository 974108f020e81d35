import { runTool } from './run-tool.ts';

/** Interrupts runs at each of their moments, and refuses each of their requests. `npm test` does that with a sample. */
process.env.CUTS = 'all';
process.exitCode = await runTool('ng', [
  'test',
  '--watch=false',
  '--include',
  '**/{cuts,refusals}.spec.ts',
]);
