import { plan, shrink } from '@/testing/convergence/plan';
import { playRound } from '@/testing/convergence/round';
import { sendRealFiles } from '@/testing/test-phone';
import type { InstallationSettings } from '../../../../sandbox/installation.ts';

/*
 * The proof that every device comes to the same end. When nothing waits it holds what a new one holds, and
 * the office has each piece of work once; while a refused change waits, all but that change is as on a new one.
 *
 * What happens on the way is drawn at random from src/testing/convergence/areas. SEEDS=17 plays that round,
 * SEEDS=100-200 those; SHRINK=1 leaves out all steps without which a round still fails. OFFICE='{"version":"5.15.31"}'
 * chooses the server, FAULTS=late,cut what goes wrong with requests.
 */

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

const wanted = process.env['SEEDS'] ?? (process.env['CUTS'] === 'all' ? '1-100' : '1-5');
const [first, last = first] = wanted.split('-').map(Number);
const seeds = Array.from({ length: last - first + 1 }, (_, index) => first + index);

const offices: Partial<InstallationSettings>[] = [
  {},
  { version: '5.15.26' },
  { ownGuids: false },
  {},
  { judgesLinesByFlag: true },
  { tellsLittle: true },
  { version: '5.15.31' },
  { refusesFinished: true },
  {},
  { datesAsMilliseconds: true },
];

const chosen = process.env['OFFICE'];

/** Without the amounts and names that differ from round to round. */
const kindOf = (fault: string) => fault.replace(/["{(].*|[\d.]+/g, '');

describe('a device to which anything happens', () => {
  beforeAll(async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    await sendRealFiles();
  });

  it.each(seeds)(
    'ends like a new one (%i)',
    async (seed) => {
      const office: Partial<InstallationSettings> = chosen
        ? JSON.parse(chosen)
        : offices[seed % offices.length];
      const steps = plan(seed);
      let round = await playRound(office, steps);
      if (process.env['SHRINK'] && round.faults.length > 0) {
        const kinds = round.faults.map(kindOf);
        await shrink(steps, async (fewer) => {
          const shorter = await playRound(office, fewer);
          const isSame = shorter.faults.some((fault) => kinds.includes(kindOf(fault)));
          if (isSame) round = shorter;
          return isSame;
        });
      }
      expect(round.faults, round.story.join('\n')).toEqual([]);
    },
    1_200_000,
  );
});
