import { globSync, readFileSync } from 'node:fs';
import { findFaults } from './import-rules.ts';

// Imports run one way: screen -> business service -> table service and API client -> database, HTTP, device.

const files = globSync('src/**/*.ts', {
  exclude: (name) => name.endsWith('.spec.ts') || name.endsWith('testing'),
});
const sources = new Map(
  files.map((file) => [file.replaceAll('\\', '/'), readFileSync(file, 'utf8')]),
);
const faults = findFaults(sources);
for (const fault of faults) console.error(fault);
console.log(`${files.length} files, ${faults.length} faults in their imports`);
process.exitCode = faults.length > 0 ? 1 : 0;
