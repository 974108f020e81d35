import { execFileSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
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
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium'], { stdio: 'inherit' });
  } else {
    execFileSync('node_modules/.bin/playwright-core', ['install', 'chromium'], {
      stdio: 'inherit',
    });
  }
  return onPath() ?? downloaded;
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
