import { after, before, describe, test } from 'node:test';
import { type Device, everySize, RunningApp } from './app.ts';

/** A journey on each size, with a network, and with none between its first run and its last. */
export function journey(
  name: string,
  travel: (device: Device, online: boolean) => Promise<void>,
): void {
  describe(name, { concurrency: 3 }, () => {
    let app: RunningApp;
    before(async () => (app = await RunningApp.start()));
    after(() => app.stop());

    for (const size of everySize) {
      for (const online of [true, false]) {
        test(`on a ${size} with ${online ? 'a network' : 'no network in between'}`, async () =>
          travel(await app.newDevice(size), online));
      }
    }
  });
}
