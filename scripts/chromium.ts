import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright-core';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The Chromium that drives the journeys: the machine's own, else one that is installed now. */
export function findOrInstallChromium(): string {
  const found = onPath();
  if (found) return found;
  const downloaded = chromium.executablePath();
  if (existsSync(downloaded)) return downloaded;

  console.log('Installing Chromium for the journeys. This happens once.');
  const isRoot = process.getuid?.() === 0;
  if (isRoot && isDebian()) {
    run('apt-get', 'update', '-qq');
    run('apt-get', 'install', '-y', '-qq', 'chromium');
  } else {
    const libraries = isRoot ? ['--with-deps'] : [];
    run(join('node_modules', '.bin', 'playwright-core'), 'install', ...libraries, 'chromium');
  }
  return onPath() ?? downloaded;
}

/** Ubuntu calls itself a relative of Debian, but its package of that name holds no browser. */
function isDebian(): boolean {
  const description = '/etc/os-release';
  return existsSync(description) && /^ID=debian$/m.test(readFileSync(description, 'utf8'));
}

function run(program: string, ...parameters: string[]): void {
  const { status } = spawnSync(program, parameters, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status === 0) return;
  console.error(
    'Chromium could not be installed. Install it so that PATH leads to it, and try again.',
  );
  process.exit(1);
}

function onPath(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) => {
    try {
      accessSync(file, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}
