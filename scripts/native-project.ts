import { readFileSync, writeFileSync } from 'node:fs';

export interface Release {
  /** By it devices and stores know the app. */
  appId: string;
  version: string;
  build: number;
}

export function edit(file: string, change: (text: string) => string): void {
  writeFileSync(file, change(readFileSync(file, 'utf8')));
}
