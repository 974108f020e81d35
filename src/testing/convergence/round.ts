import type { InstallationSettings } from '../../../sandbox/installation.ts';
import { Refusal } from '../../../sandbox/router.ts';
import { startSandbox } from '../../../sandbox/server.ts';
import { BaseError } from '@/errors/base-error';
import { createDraw } from '../draw';
import { runToEnd } from '../test-phone';
import { changeUser, logOff } from './areas/settings';
import { canGiveUp, describeChange, deleteAll, readWaiting } from './changes';
import { compareWithNewDevice } from './comparison';
import { install, readLogin, switchOff } from './device';
import { Ledger } from './ledger';
import type { Step } from './plan';
import { lateArrival } from './runs';
import type { World } from './world';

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

/** However the day was: after two good runs and a look at the changes, nothing keeps the user. */
async function finish(world: World, story: string[]): Promise<void> {
  const { sandbox, repairs, faults, ledger } = world;
  const report = ({ message }: Error) => {
    faults.push(`Nobody can log off: ${message}`);
    return message;
  };
  sandbox.faults.clear();
  for (const repair of repairs) repair();
  if ((await readLogin()).login !== sandbox.state.accounts[0].login) {
    await settle(world, story);
    story.push(await changeUser(world).catch(report));
    if (faults.length > 0) return;
  }
  if (sandbox.faults.underWay.length > 0) {
    await runToEnd(sandbox);
    story.push((await lateArrival(world))!);
  }
  await settle(world, story);
  faults.push(...ledger.compare(sandbox.state), ...(await compareWithNewDevice(sandbox)));
  await logOff(sandbox).catch(report);
}

async function settle(world: World, story: string[]): Promise<void> {
  const { faults } = world;
  await runTwice(world);
  const stuck = (await readWaiting()).filter((change) => !canGiveUp(change));
  faults.push(...stuck.map((each) => `Neither goes nor can be deleted: ${describeChange(each)}`));
  const done = await deleteAll(world);
  if (!done) return;
  story.push(done);
  await runTwice(world);
  faults.push(...(await readWaiting()).map((each) => `For ever waits ${describeChange(each)}`));
}

/** What was refused before may go now, and what waited for it with the run after. */
async function runTwice({ sandbox, faults }: World): Promise<void> {
  for (const _ of [1, 2]) {
    const failure = await runToEnd(sandbox);
    if (failure !== undefined) faults.push(`A run fails: ${failure}`);
  }
}
