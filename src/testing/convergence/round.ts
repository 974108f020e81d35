import type { InstallationSettings } from '../../../sandbox/installation.ts';
import { Refusal } from '../../../sandbox/router.ts';
import { startSandbox } from '../../../sandbox/server.ts';
import { BaseError } from '@/errors/base-error';
import { createDraw } from '../draw';
import { runToEnd } from '../test-phone';
import { changeUser } from './areas/settings';
import { describeChange, giveUp, readWaiting } from './changes';
import { compareWithNewDevice } from './comparison';
import { install, readLogin, switchOff } from './device';
import { Ledger } from './ledger';
import type { Step } from './plan';
import type { World } from './world';

/** More than changes are ever refused in a round. */
const MOST_RUNS = 30;

export interface Round {
  /** What happened, step by step. */
  story: string[];
  faults: string[];
}

/** All steps on a new device with a new office. In the end the server is well, and nothing waits. */
export async function playRound(
  office: Partial<InstallationSettings>,
  steps: readonly Step[],
): Promise<Round> {
  const sandbox = await startSandbox(office);
  const story = [`office ${JSON.stringify(office)}`];
  const world: World = { sandbox, ledger: new Ledger(), repairs: [], faults: [], draw: () => 0 };
  try {
    await install(sandbox);
    for (const { deed, seed } of steps) {
      const done = await deed({ ...world, draw: createDraw(seed) }).catch((error: Error) => {
        // The app tells the user, or the office a colleague, that it is not possible.
        const isAnswer = error instanceof BaseError || error instanceof Refusal;
        if (!isAnswer) world.faults.push(`A deed fails: ${error.stack}`);
        return `not possible: ${error.message}`;
      });
      if (done) story.push(done);
    }
    await finish(world, story);
    await switchOff();
  } finally {
    await sandbox.close();
  }
  return { story, faults: [...new Set(world.faults)] };
}

async function finish(world: World, story: string[]): Promise<void> {
  const { sandbox, repairs, faults, ledger } = world;
  sandbox.faults.clear();
  for (const repair of repairs) repair();
  if ((await readLogin()).login !== sandbox.state.accounts[0].login) {
    story.push(await changeUser(world));
  }
  for (let run = 1; run <= MOST_RUNS; run++) {
    const failure = await runToEnd(sandbox);
    if (failure !== undefined) faults.push(`A run fails: ${failure}`);
    // What was refused before may go now, and what waited for it with the run after.
    if (run < 3) continue;
    const refused = (await readWaiting()).find(({ changeObject }) => changeObject);
    if (!refused) break;
    story.push(await giveUp(world, refused, refused.changeObject!));
  }
  faults.push(...(await readWaiting()).map((each) => `For ever waits ${describeChange(each)}`));
  faults.push(...ledger.compare(sandbox.state), ...(await compareWithNewDevice(sandbox)));
}
