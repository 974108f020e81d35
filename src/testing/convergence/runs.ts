import type { Fault } from '../../../sandbox/faults.ts';
import { SynchronizationType } from '@/shared/model/types';
import { runToEnd } from '../test-phone';
import { areas } from './areas';
import { readDevice, readLogin, switchOff, switchOn, type Device } from './device';
import { findLostWork } from './jobs';
import { pick, type Deed, type World } from './world';

/** Not among them are late ones: a server may let the old replace the new. */
const USUAL_FAULTS: Fault[] = [
  { action: 'status', status: 400 },
  { action: 'status', status: 400 },
  { action: 'status', status: 403 },
  { action: 'status', status: 500 },
  { action: 'status', status: 500, taken: true },
  { action: 'status', status: 500, taken: true },
  { action: 'status', status: 500, taken: true },
  { action: 'cut' },
  { action: 'cut' },
  { action: 'refuse' },
  { action: 'rubbish' },
  { action: 'empty' },
  { action: 'repeat' },
];
const chosen = process.env['FAULTS']?.split(',') as Fault['action'][] | undefined;
const FAULTS = chosen?.map((action): Fault => ({ action })) ?? USUAL_FAULTS;
const PATHS = [
  ...['*submit*', '*submit*', 'JobHistories/appSubmit', 'Jobs/appSubmit', 'Components/appSubmit'],
  ...['Documents*', 'Documents/*/file', 'Form*', 'Items/*adjust*', '*/search', '*'],
];

/** The server behaves so until it is well again. */
export const trouble: Deed = async (world) => {
  const fault = { ...pick(world, FAULTS), path: pick(world, PATHS) };
  const lasts = fault.action === 'status' && world.draw(2) === 0;
  world.sandbox.faults.add({ ...fault, ...(lasts ? { times: 0 } : { nth: 1 + world.draw(4) }) });
  return `from now on ${lasts ? 'always' : 'once'}: ${describeFault(fault.path, fault)}`;
};

export const recovery: Deed = async ({ sandbox }) => {
  sandbox.faults.clear();
  return 'the server is well again';
};

/** What a run has given up, the network may still bring. */
export const lateArrival: Deed = async ({ sandbox: { faults } }) => {
  const count = faults.underWay.length;
  if (count === 0) return undefined;
  await faults.bringLate();
  return `${count} late requests arrive`;
};

const describeFault = (path: string, { action, status, taken }: Fault) =>
  `${path} ${taken ? 'taken, but ' : ''}${status ?? action}`;

/** Whatever happens in a run, work must be on the device or in the office. */
const judged =
  (run: Deed): Deed =>
  async (world) => {
    const done = await run(world);
    world.faults.push(...(await findLostWork(world)));
    return done;
  };

const run = async ({ sandbox }: World, type?: SynchronizationType) =>
  `run: ${(await runToEnd(sandbox, type)) ?? 'ended well'}`;

const isSubmit = (path: string) =>
  /submit|adjust|^documents|^forms/i.test(path) && !/search|request/i.test(path);

const badRun: Deed = async (world) => {
  let left = 1 + world.draw(5);
  const struck: string[] = [];
  const end = await watchRun(world, (_, path) => {
    if (left === 0 || world.draw(isSubmit(path) ? 2 : 40) > 0) return undefined;
    left--;
    const fault = pick(world, FAULTS);
    struck.push(describeFault(path, fault));
    return fault;
  });
  return `${end}; struck: ${struck.join(', ')}`;
};

const runWhileWorking: Deed = async (world) => {
  const moment = world.draw(40);
  const { registrations, jobs, readings, stock, forms } = areas;
  const deeds = [registrations, jobs, readings, stock, forms].flatMap(({ user }) => user);
  const isLate = world.sandbox.faults.underWay.length > 0 && world.draw(2) === 0;
  const deed = isLate ? lateArrival : pick(world, deeds);
  let work: Promise<string | undefined> | undefined;
  const end = await watchRun(world, (nth) => {
    if (nth === moment) work = deed(world).catch((error: Error) => error.message);
    return undefined;
  });
  return `${end}; meanwhile, at request ${moment}: ${await work}`;
};

const runThatEndsTheApp: Deed = async (world) => {
  const { sandbox, draw } = world;
  const [moment, isTaken] = [draw(40), draw(2)];
  const login = await readLogin();
  let device: Device | undefined;
  const end = await watchRun(world, (nth) => {
    if (!device && nth !== moment) return undefined;
    const isLast = !device;
    device ??= readDevice(login);
    return { action: isLast && isTaken ? 'cut' : 'refuse' };
  });
  if (!device) return end;
  await switchOff();
  sandbox.state.deliveries.loseAll();
  await switchOn(sandbox, device);
  return `app ends at request ${moment} of a run${isTaken ? ', which the office takes' : ''}`;
};

/** A run in which `watch` hears of each request and may answer with a fault. */
async function watchRun(
  world: World,
  watch: (nth: number, path: string) => Fault | undefined,
): Promise<string> {
  const { faults } = world.sandbox;
  const strike = faults.strike.bind(faults);
  let count = 0;
  faults.strike = (method, path) => watch(count++, path) ?? strike(method, path);
  try {
    return await run(world);
  } finally {
    faults.strike = strike;
  }
}

/** The more often a kind stands here, the more often it happens. */
export const runs: Deed[] = [
  (world: World) => run(world),
  (world: World) => run(world),
  (world: World) => run(world, SynchronizationType.Submit),
  badRun,
  badRun,
  badRun,
  badRun,
  runWhileWorking,
  runThatEndsTheApp,
].map(judged);
