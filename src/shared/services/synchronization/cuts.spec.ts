import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createDraw } from '@/testing/draw';
import { compare, PlayedDay, type Office } from '@/testing/played-day';
import { followWrites, takeImage } from '@/testing/test-phone';
import type { Fault } from '../../../../sandbox/faults.ts';

/*
 * The proof that an interrupted run loses nothing and books nothing twice, whatever moment it is cut at.
 *
 * It plays what an engineer does in every area: `works` in src/testing/works.ts. An area joins with an entry
 * there: what he does, what he corrects after the first run, and what the office and the phone then hold.
 * Nothing is to be changed here, nor in refusals.spec.ts, which refuses each request of the same run.
 */

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

/**
 * `npm run test:cuts` takes some ten minutes. Otherwise there is a sample, with each submit to the usual office
 * whose answer is lost, and with hours that arrive twice. CUTS=text takes the moments whose names have the text.
 */
const wanted = process.env['CUTS'];
const isWholeSet = wanted === 'all';
/** Of the whole set, several processes take a share each. */
const [share, shares] = (process.env['CUTS_SHARE'] ?? '0/1').split('/').map(Number);
const DECISIVE = new RegExp(
  '^((taken, no answer|taken, answered 500|answered with nothing): .*(appSubmit|file)|' +
    '(taken twice|work corrected meanwhile): .*JobHistories/appSubmit)$',
);
const isInSample = (name: string, index: number, isUsual: boolean) =>
  wanted ? name.includes(wanted) : index % 97 === 0 || (isUsual && DECISIVE.test(name));

interface Interruption {
  fault?: Fault;
  /** The app starts anew, with what it had stored at this moment. */
  closesApp?: boolean;
  /** When the phone wakes up, the server has forgotten who is logged in. */
  endsSessions?: boolean;
  /** The engineer corrects his work now and not after the first run. */
  isCorrection?: boolean;
}

const atRequest: Record<string, Interruption> = {
  'not taken': { fault: { action: 'refuse' } },
  'taken, no answer': { fault: { action: 'cut' } },
  'taken twice': { fault: { action: 'repeat' } },
  'answered 500': { fault: { action: 'status', status: 500 } },
  'taken, answered 500': { fault: { action: 'status', status: 500, taken: true } },
  'answered 401': { fault: { action: 'status', status: 401 } },
  'answered with rubbish': { fault: { action: 'rubbish' } },
  'answered with nothing': { fault: { action: 'empty' } },
  'not taken, app closed': { fault: { action: 'refuse' }, closesApp: true },
  'taken, app closed': { fault: { action: 'cut' }, closesApp: true },
  'not taken, phone asleep': { fault: { action: 'refuse' }, endsSessions: true },
  'taken, phone asleep': { fault: { action: 'cut' }, endsSessions: true },
  'answered, phone asleep': { endsSessions: true },
  'work corrected meanwhile': { isCorrection: true },
};

/** What else can happen ends like one of these: on the device, or in what the server has taken. */
const decisive = ['not taken', 'taken, no answer', 'taken, app closed'];

const USUAL = 'the usual office';
const offices: Record<string, Office> = {
  [USUAL]: {},
  'a server that keeps the guids of the devices': { ownGuids: false },
  'a user who may not look at job histories': { withheldRights: ['JobHistory'] },
  'an older server': { version: '5.15.26' },
  'a server that judges each line by its own flag': { judgesLinesByFlag: true },
  'a server that tells little': { tellsLittle: true },
  'a server that refuses whatever comes for a finished job': { refusesFinished: true },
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
  const kinds = Object.values(atRequest).filter(
    ({ fault, isCorrection }) => fault?.action !== 'repeat' && !isCorrection,
  );
  const draw = createDraw(seed);
  let left = 8;
  return (kind) => {
    if (left === 0 || draw(12) > 0) return undefined;
    left--;
    return kind === 'write' ? { closesApp: true } : kinds[draw(kinds.length)];
  };
}

describe('a run that is interrupted', () => {
  let day: PlayedDay;
  const tally = { good: 0, all: 0 };

  /** The engineer corrects his work after the first run, and tries until another is left alone and ends well. */
  const play = async (office: string, plan: Plan) => {
    const moments = { requests: [] as string[], writes: 0 };
    let closed: Uint8Array | undefined;
    let endsSessions: boolean | undefined;
    let isRunning = false;
    let isLeftAlone = true;
    let correction: Promise<void> | undefined;
    let failure: string | undefined;
    const follow = () =>
      followWrites(() => {
        if (isRunning && !closed && plan('write', ++moments.writes)) closed = takeImage();
      });
    await day.begin(offices[office]);
    follow();
    day.sandbox.faults.strike = (_method, path) => {
      if (closed) return { action: 'refuse' };
      if (!isRunning) return undefined;
      if (endsSessions) day.sandbox.state.sessions.closeAll();
      const interruption = plan('request', moments.requests.push(path));
      if (interruption) isLeftAlone = false;
      endsSessions = interruption?.endsSessions;
      if (interruption?.closesApp) closed = takeImage();
      if (interruption?.isCorrection) correction ??= day.correctWork();
      return interruption?.fault;
    };

    try {
      for (let attempt = 1; attempt < 16; attempt++) {
        isRunning = isLeftAlone = true;
        failure = await day.run();
        isRunning = false;
        const hasEndedWell = isLeftAlone && !closed && failure === undefined;
        if (closed) {
          const image = closed;
          day.sandbox.state.deliveries.loseAll();
          await BaseDatabaseEntity.connection.destroy();
          closed = undefined;
          await day.restart(image);
          follow();
        }
        if (attempt === 1) await (correction ??= day.correctWork());
        else if (hasEndedWell) {
          await day.giveUpRefused();
          return { ...moments, result: await day.describe() };
        }
      }
      throw new Error(`No run ends well any more: ${failure}`);
    } finally {
      await BaseDatabaseEntity.connection.destroy();
    }
  };

  beforeAll(async () => {
    day = await PlayedDay.play();
  }, 60_000);

  afterAll(async () => {
    const kind = isWholeSet
      ? `share ${share + 1} of ${shares}`
      : 'a sample; npm run test:cuts takes all';
    console.log(`${tally.good} of ${tally.all} interrupted runs ended well (${kind}).`);
    await day.close();
  });

  it.each(Object.keys(offices))(
    'ends like one that is not, with %s',
    async (office) => {
      const undisturbed = await play(office, () => undefined);
      const names = office === USUAL ? Object.keys(atRequest) : decisive;
      const plans = [...makePlans(undisturbed, names)];
      const chosen = isWholeSet
        ? plans.filter((_, index) => index % shares === share)
        : plans.filter(([name], index) => isInSample(name, index, office === USUAL));
      const failures: string[] = [];
      for (const [name, plan] of chosen) {
        const differences = await play(office, plan).then(
          ({ result }) => compare(result, undisturbed.result),
          (error: Error) => [error.message],
        );
        if (differences.length === 0) continue;
        failures.push([name, ...differences].join('\n'));
        // The whole set takes long: whoever waits for it can begin to mend.
        if (isWholeSet) console.log(`With ${office}: ${failures.at(-1)}`);
      }
      tally.all += chosen.length;
      tally.good += chosen.length - failures.length;
      expect(failures).toEqual([]);
    },
    wanted ? 3_600_000 : 600_000,
  );
});
