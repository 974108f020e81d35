import { findOrInstallChromium } from './chromium.ts';
import { runTool } from './run-tool.ts';

const steps: Record<string, string[]> = {
  'types of the tools': ['tsc', '-p', 'tsconfig.node.json'],
  'types of the tests': ['tsc', '-p', 'tsconfig.spec.json'],
  lint: ['eslint', '.', '--max-warnings', '0'],
  format: ['prettier', '--check', '.', '--log-level', 'warn'],
  imports: ['node', 'scripts/check-imports.ts'],
  texts: ['node', 'scripts/check-texts.ts'],
  'unit tests': ['ng', 'test', '--watch=false'],
  'production build': ['ng', 'build'],
  'build with a guarded screen': ['ng', 'build', '--configuration', 'panes'],
  // Each file has several devices at work: more at once would only wait for each other.
  'sandbox and journeys': [
    'node',
    '--test',
    '--test-concurrency=4',
    '{scripts,sandbox,e2e}/**/*.test.ts',
  ],
};

process.env.CHROMIUM = findOrInstallChromium();

for (const [name, [program, ...parameters]] of Object.entries(steps)) {
  const start = performance.now();
  console.log(`\n── ${name}`);
  if ((await runTool(program, parameters)) !== 0) {
    console.error(`\nThe step "${name}" failed.`);
    process.exit(1);
  }
  console.log(`── ${name}: ${((performance.now() - start) / 1000).toFixed(0)} s`);
}
