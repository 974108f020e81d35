import { TestBed } from '@angular/core/testing';
import type { Fault } from '../../../../sandbox/faults.ts';
import type { Installation, InstallationSettings } from '../../../../sandbox/installation.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { correctWork, findJob, JOBS, prepareOffice, workOffline } from '@/testing/test-engineer';
import {
  becomeQuiet,
  followWrites,
  sendRealFiles,
  setUpPhone,
  synchronize,
  takeImage,
} from '@/testing/test-phone';
import { startTestDevice, startTestServer } from '@/testing/test-server';

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

/** `npm run test:cuts` takes minutes. Otherwise there is a sample, with each submit whose answer is lost, or that the network repeats. */
const isWholeSet = process.env['CUTS'] === 'all';
const isInSample = (name: string, index: number) =>
  index % 61 === 0 || /^taken(, no answer| twice).*(appSubmit|file)$/.test(name);

interface Interruption {
  fault?: Fault;
  /** The app starts anew, with what it had stored at this moment. */
  closesApp?: boolean;
  /** When the phone wakes up, the server has forgotten who is logged in. */
  endsSessions?: boolean;
}

const atRequest: Record<string, Interruption> = {
  'not taken': { fault: { action: 'refuse' } },
  'taken, no answer': { fault: { action: 'cut' } },
  'taken twice': { fault: { action: 'repeat' } },
  'answered 500': { fault: { action: 'status', status: 500 } },
  'answered 401': { fault: { action: 'status', status: 401 } },
  'answered with rubbish': { fault: { action: 'rubbish' } },
  'not taken, app closed': { fault: { action: 'refuse' }, closesApp: true },
  'taken, app closed': { fault: { action: 'cut' }, closesApp: true },
  'not taken, phone asleep': { fault: { action: 'refuse' }, endsSessions: true },
  'taken, phone asleep': { fault: { action: 'cut' }, endsSessions: true },
  'answered, phone asleep': { endsSessions: true },
};

/** What else can happen ends like one of these: on the device, or in what the server has taken. */
const decisive = ['not taken', 'taken, no answer', 'taken, app closed'];

const USUAL = 'the usual office';
const offices: Record<string, Partial<InstallationSettings> & { withheldRight?: string }> = {
  [USUAL]: {},
  'a server that gives new jobs its own guids': { newGuidsForJobs: true },
  'a user who may not look at job histories': { withheldRight: 'JobHistory' },
  'an older server': { version: '5.15.26' },
};

/** What happens at the n-th request, or after the n-th change of the database. */
type Plan = (kind: 'request' | 'write', nth: number) => Interruption | undefined;

/** A plan for each moment of a run, and some for a day on which everything goes wrong. */
function makePlans(
  { requests, writes }: { requests: string[]; writes: number },
  names: string[],
): Map<string, Plan> {
  const plans = new Map<string, Plan>();
  const at = (kind: string, moment: number, interruption: Interruption): Plan => {
    return (now, nth) => (now === kind && nth === moment ? interruption : undefined);
  };
  for (const name of names) {
    requests.forEach((path, index) => {
      plans.set(`${name}: ${index + 1}. ${path}`, at('request', index + 1, atRequest[name]));
    });
  }
  for (let nth = 1; nth <= writes; nth++) {
    plans.set(`app closed after change ${nth}`, at('write', nth, { closesApp: true }));
  }
  for (let day = 1; day <= 100; day++) plans.set(`bad day ${day}`, planBadDay(day));
  return plans;
}

function planBadDay(seed: number): Plan {
  // A user who may not look at job histories never learns that one arrived twice.
  const kinds = Object.values(atRequest).filter(({ fault }) => fault?.action !== 'repeat');
  let state = seed;
  const draw = (sides: number) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
  let left = 8;
  return (kind) => {
    if (left === 0 || draw(12) > 0) return undefined;
    left--;
    return kind === 'write' ? { closesApp: true } : kinds[draw(kinds.length)];
  };
}

/**
 * What the installation has of the engineer's work. Guids of single lines, documents and their numbers
 * are given by chance. A document whose number never arrived stays empty: nobody can know of it.
 */
function describeState(state: Installation): string[] {
  const fileOf = (documentNo: unknown) =>
    new TextDecoder().decode(state.files.get(String(documentNo))?.bytes);
  const lines: Record<string, (line: Record<string, unknown>) => unknown> = {
    resources: ({ resourceNo, manhour, manHours }) => `${resourceNo}: ${manhour ?? manHours} h`,
    items: ({ itemGuid, quantity }) => `${quantity} of ${itemGuid}`,
    responses: ({ text }) => text,
    documents: ({ documentNo }) => fileOf(documentNo) || documentNo,
  };
  const shorten = (key: string, value: unknown) =>
    lines[key] && Array.isArray(value) ? value.map(lines[key]).sort() : value;
  const { jobs, jobHistories, components, items } = state;
  const records: object[][] = [jobs.all(), jobHistories.all(), components.all(), items.all()];
  return [
    ...records.flat().map((record) => JSON.stringify(record, shorten)),
    ...[...state.files.keys()].map(fileOf),
  ].sort();
}

/** What the engineer sees of it afterwards. */
async function describeDevice(): Promise<string[]> {
  const tables = {
    job: 'guid, jobHistoryGuid, createStatus, gpsLatitude, componentGPSLatitude',
    jobHistory: 'guid, status, createdOnClient',
    jobHistoryResource: 'jobHistoryGuid, manhour, apiManhour, createdOnClient',
    jobHistoryItem: 'jobHistoryGuid, quantity, apiQuantity, createdOnClient',
    jobHistoryResponse: 'jobHistoryGuid, text',
    jobHistoryPicture: 'jobHistoryGuid, fileLocation, uploaded',
  };
  const rows = Object.entries(tables).map(async ([table, columns]) => {
    const found = await BaseDatabaseEntity.connection.query(`SELECT ${columns} FROM ${table}`);
    return (found as object[]).map((row) => `${table} ${JSON.stringify(row)}`);
  });
  return (await Promise.all(rows)).flat().sort();
}

describe('a run that is interrupted', () => {
  let sandbox: Sandbox;
  let atWork: Uint8Array;
  const tally = { good: 0, all: 0 };

  const setUpOffice = (name: string) => {
    const { withheldRight, ...settings } = offices[name];
    Object.assign(sandbox.state.settings, { version: '5.15.32', newGuidsForJobs: false }, settings);
    sandbox.reset();
    const [account] = sandbox.state.accounts;
    account.rights = account.rights.filter((right) => right !== withheldRight);
    prepareOffice(sandbox.state);
  };

  const giveUpLostWork = async () => {
    const changes = TestBed.inject(ChangesService);
    for (const { changeDescription, changeObject } of await changes.getUnsyncedChanges()) {
      if (changeDescription.startsWith(JOBS.gone)) await changes.discard(changeObject!);
    }
  };

  /**
   * The engineer tries until a run ends well. After the first that does not, which there always is, he
   * corrects his work; what the server refuses he gives up.
   */
  const play = async (office: string, plan: Plan) => {
    setUpOffice(office);
    sandbox.state.jobs.remove(findJob(sandbox.state, JOBS.gone).guid);
    const moments = { requests: [] as string[], writes: 0 };
    let closed: Uint8Array | undefined;
    let endsSessions: boolean | undefined;
    let isRunning = false;
    const start = async (image: Uint8Array) => {
      await startTestDevice(sandbox, image);
      followWrites(() => {
        if (isRunning && !closed && plan('write', ++moments.writes)) closed = takeImage();
      });
    };
    sandbox.faults.strike = (_method, path) => {
      if (closed) return { action: 'refuse' };
      if (endsSessions) sandbox.state.sessions.closeAll();
      const interruption = plan('request', moments.requests.push(path));
      endsSessions = interruption?.endsSessions;
      if (interruption?.closesApp) closed = takeImage();
      return interruption?.fault;
    };

    await start(atWork);
    try {
      for (let attempt = 1; attempt < 16; attempt++) {
        isRunning = true;
        const failure = await synchronize().then(
          () => undefined,
          (error: { message?: string }) => error.message ?? '',
        );
        await becomeQuiet(sandbox);
        isRunning = false;
        if (!closed && failure === undefined) {
          const pending = await TestBed.inject(ChangeLogService).getPendingChangesCount();
          const result = [...describeState(sandbox.state), ...(await describeDevice())];
          return { ...moments, result: [`${pending} pending`, ...result] };
        }
        if (closed) {
          const image = closed;
          await BaseDatabaseEntity.connection.destroy();
          closed = undefined;
          await start(image);
        }
        if (attempt === 1) await correctWork(sandbox.state);
        if (failure?.includes('does not exist any more')) await giveUpLostWork();
      }
      throw new Error('No run ends well any more.');
    } finally {
      await BaseDatabaseEntity.connection.destroy();
    }
  };

  beforeAll(async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await sendRealFiles();
    sandbox = await startTestServer();
    setUpOffice(USUAL);
    await setUpPhone();
    await workOffline(sandbox.state);
    atWork = takeImage();
    await BaseDatabaseEntity.connection.destroy();
  }, 60_000);

  afterAll(async () => {
    const kind = isWholeSet ? 'all' : 'a sample; npm run test:cuts takes all';
    console.log(`${tally.good} of ${tally.all} interrupted runs ended well (${kind}).`);
    await sandbox.close();
  });

  it.each(Object.keys(offices))(
    'ends like one that is not, with %s',
    async (office) => {
      const undisturbed = await play(office, () => undefined);
      const names = office === USUAL ? Object.keys(atRequest) : decisive;
      const plans = [...makePlans(undisturbed, names)];
      const chosen = isWholeSet ? plans : plans.filter(([name], index) => isInSample(name, index));
      const failures: string[] = [];
      for (const [name, plan] of chosen) {
        const { result } = await play(office, plan).catch((error: Error) => ({
          result: [error.message],
        }));
        if (result.join('\n') === undisturbed.result.join('\n')) continue;
        const more = result.filter((line) => !undisturbed.result.includes(line));
        const less = undisturbed.result.filter((line) => !result.includes(line));
        failures.push([name, ...more, 'in place of', ...less].join('\n'));
      }
      tally.all += chosen.length;
      tally.good += chosen.length - failures.length;
      expect(failures).toEqual([]);
    },
    isWholeSet ? 3_600_000 : 120_000,
  );
});
