// Runs one of the project's commands. Plain JavaScript: before the set-up there is only the
// machine's own Node, which may be older than the one the project brings along.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

process.chdir(fileURLToPath(new URL('..', import.meta.url)));

const installed = 'node_modules/.package-lock.json';
const changedAt = (file) => statSync(file).mtimeMs;
if (!existsSync(installed) || changedAt(installed) < changedAt('package-lock.json')) {
  console.log('Installing what the project needs. This happens once and takes a minute or two.');
  run('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error']);
}

const [command, ...rest] = process.argv.slice(2);
run(
  process.platform === 'win32' ? 'node_modules/node/bin/node.exe' : 'node_modules/node/bin/node',
  [`scripts/${command}.ts`, ...rest],
);

function run(program, parameters) {
  const { status, error } = spawnSync(program, parameters, {
    stdio: 'inherit',
    shell: program === 'npm' && process.platform === 'win32',
  });
  if (error) console.error(`"${program}" could not be started: ${error.message}`);
  if (status !== 0) process.exit(status ?? 1);
}
