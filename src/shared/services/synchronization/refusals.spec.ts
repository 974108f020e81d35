import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { compare, PlayedDay, type Office } from '@/testing/played-day';
import type { Fault } from '../../../../sandbox/faults.ts';

/*
 * The proof that a refused request holds up nothing else: what was refused waits, marked, and goes with the
 * next run, or is given up. It plays the same works as cuts.spec.ts.
 */

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

/** `npm run test:cuts` takes all; otherwise each kind of request is refused once, by one status after another. */
const isWholeSet = process.env['CUTS'] === 'all';
const statuses = [400, 401, 403, 404, 409, 429, 500];

const offices: Record<string, Office> = {
  'a user with all rights': {},
  'a user with few rights': {
    withheldRights: ['JobHistory', 'Component_Update', 'Job_Update', 'Resource', 'JobGroup'],
  },
};

/** Requests that carry what the user did. Whatever else is refused ends the run, and the next one does its work. */
const isSubmit = (kind: string) => /submit|adjuststock|^POST Documents/i.test(kind);

/** Numbers and guids in a path say which record it is about. */
const kindOf = (method: string, path: string) =>
  `${method} ${path
    .split('/')
    .map((part) => (/\d/.test(part) ? '*' : part))
    .join('/')}`;

describe('a run in which a request is refused', () => {
  let day: PlayedDay;

  beforeAll(async () => {
    day = await PlayedDay.play();
  }, 60_000);

  afterAll(() => day.close());

  /** The first request of the kind is refused; what waits afterwards is sent again, or given up. */
  const play = async (office: Office, kind?: string, status?: number, givesUp = false) => {
    const kinds = new Set<string>();
    await day.begin(office);
    day.sandbox.faults.strike = (method, path) => {
      const found = kindOf(method, path);
      const isFirst = !kinds.has(found);
      kinds.add(found);
      return isFirst && found === kind ? { action: 'status', status } : undefined;
    };
    try {
      const failure = await day.run();
      const waiting = await day.readPending();
      day.sandbox.faults.strike = () => undefined;
      const next = givesUp ? undefined : await day.run();
      const last = next ?? (await day.giveUpRefused());
      return { kinds, failure, waiting, last, result: await day.describe() };
    } finally {
      await BaseDatabaseEntity.connection.destroy();
    }
  };

  it.each(Object.keys(offices))(
    'sends all the rest, and then what was refused, of %s',
    async (name) => {
      const office = offices[name];
      const usual = await play(office);
      const failures: string[] = [];
      const judge = async (kind: string, status: number) => {
        const { failure, waiting, last, result } = await play(office, kind, status);
        const faults = compare(result, usual.result);
        if (last) faults.push(`The next run fails: ${last}`);
        if (isSubmit(kind)) {
          if (failure) faults.push(`The run fails: ${failure}`);
          faults.push(...waiting.filter((change) => !change.endsWith('refused')));
          if (waiting.length === 0) faults.push('Nothing is marked.');
          const { last: end, result: left } = await play(office, kind, status, true);
          if (end) faults.push(`The run after giving up fails: ${end}`);
          faults.push(...left.filter((line) => line.endsWith('refused')));
        }
        if (faults.length > 0) failures.push([`${status} for ${kind}`, ...faults].join('\n'));
      };
      // Of the other requests some come late, from the run before: these alone have the same order each time.
      const sample = [...usual.kinds]
        .filter(isSubmit)
        .map((kind, index) => [kind, statuses[index % statuses.length]] as const);
      const all = [...usual.kinds].flatMap((kind) =>
        statuses.map((status) => [kind, status] as const),
      );
      for (const [kind, status] of isWholeSet ? all : sample) await judge(kind, status);
      expect(failures).toEqual([]);
    },
    isWholeSet ? 3_600_000 : 600_000,
  );

  it.each<[string, Fault]>([
    ['is refused', { action: 'status', status: 400 }],
    ['breaks off', { action: 'refuse' }],
  ])('sends all work without pictures when every upload %s', async (_, fault) => {
    await day.begin({});
    day.sandbox.faults.strike = (_method, path) => (path.endsWith('/file') ? fault : undefined);
    try {
      for (let run = 1; run <= 4; run++) await day.run();
      expect(await day.run()).toBeUndefined();
      const waiting = await day.readPending();
      // The office has deleted job 1021.
      const isPicture = (change: string) =>
        /^((Images|JobPicture|Form) of .*|Activated of 1021 .*), refused$/.test(change);
      expect(waiting.filter((change) => !isPicture(change))).toEqual([]);
      expect(waiting).toContain('JobPicture of Crane drips oil, refused');
      await day.discardRefused();
      expect((await day.readPending()).filter((change) => !change.startsWith('Form'))).toEqual([]);
    } finally {
      await BaseDatabaseEntity.connection.destroy();
    }
  });
});
