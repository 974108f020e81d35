/*
 * Tops a seed up with generated records until the asked counts are reached; kinds that already
 * have enough stay as they are. New components come first, then items, because the generated jobs
 * point at both by number. Every value is worked out from a running index, with no randomness, so
 * equal input gives equal output. The result is a new object in which generated records follow the
 * seed's own, and the given seed is not changed.
 */
import type { ComponentSeed, CounterSeed, ItemSeed, JobSeed, UnitSeed } from './seed.ts';

/** How many records of a kind the first unit holds at least. */
export interface SeedSize {
  components?: number;
  /** Each item lies in three places. */
  items?: number;
  jobs?: number;
  counters?: number;
  /** Filled-in forms of the chief engineer, besides the usual ones. */
  forms?: number;
}

const KINDS = ['Valve', 'Pump', 'Motor', 'Fan', 'Sensor', 'Breaker', 'Filter', 'Cooler'];
const TASKS = ['Check', 'Clean', 'Lubricate', 'Replace', 'Test', 'Measure', 'Adjust', 'Inspect'];
const PARTS_IN_SYSTEM = 24;

const number = (prefix: string, index: number) => `${prefix}${String(index).padStart(6, '0')}`;

function count(components: ComponentSeed[]): number {
  return components.reduce((sum, { parts = [] }) => sum + 1 + count(parts), 0);
}

/**
 * Each run of 25 numbers is one system and its 24 parts, and systems count towards `missing`. With
 * 26 missing, index 0 opens System 1, 1 to 24 fill it, and 25 opens System 2, still empty. Zero or
 * less gives an empty list.
 */
function moreComponents(missing: number): ComponentSeed[] {
  const systems: ComponentSeed[] = [];
  let current: ComponentSeed[] = [];
  for (let index = 0; index < missing; index++) {
    const no = number('C', index);
    if (index % (PARTS_IN_SYSTEM + 1) === 0) {
      current = [];
      systems.push({ no, name: `System ${systems.length + 1}`, parts: current });
    } else {
      const kind = KINDS[index % KINDS.length];
      current.push({ no, name: `${kind} ${index}`, type: kind.toUpperCase(), qr: `Q${no}` });
    }
  }
  return systems;
}

/** Fills a unit up, with the same proportions however much is asked for. */
export function enlarge(seed: UnitSeed, size: SeedSize): UnitSeed {
  const components = moreComponents((size.components ?? 0) - count(seed.components));
  const flat = components.flatMap((system) => system.parts ?? []);
  const [main, second] = seed.warehouses;
  // The first warehouse needs at least one location and a second warehouse must exist, as every
  // generated item has stock in all three places.
  const shelves = main.locations.map(({ no }) => `${main.no}/${no}`);
  const items = Array.from(
    { length: Math.max(0, (size.items ?? 0) - seed.items.length) },
    (_, index): ItemSeed => ({
      no: number('I', index),
      name: `${KINDS[index % KINDS.length]} part ${index}`,
      unit: 'pcs',
      stock: {
        [main.no]: index % 50,
        [shelves[index % shelves.length]]: 1 + (index % 7),
        [second.no]: index % 3,
      },
    }),
  );
  const counters = Array.from(
    { length: Math.max(0, (size.counters ?? 0) - seed.counters.length) },
    (_, index): CounterSeed => ({
      no: number('H', index),
      name: `${KINDS[index % KINDS.length]} ${index}, hours`,
      type: seed.counterTypes[0].no,
      reading: index * 3,
      perDay: index % 24,
    }),
  );
  // Sub-jobs count too, but only one level down.
  const jobCount = seed.jobs.reduce((sum, { parts = [] }) => sum + 1 + parts.length, 0);
  const resources = [...seed.users.filter((user) => !user.inactive), ...seed.resources];
  const jobs = Array.from(
    { length: Math.max(0, (size.jobs ?? 0) - jobCount) },
    (_, index): JobSeed => {
      // Steps of 7 scatter neighbouring jobs: with 24 parts, jobs 0 to 4 go to parts 0, 7, 14, 21
      // and 4. Without generated parts the modulus is 1, the lookup finds nothing, and the seed's
      // first component steps in.
      const component = flat[(index * 7) % Math.max(1, flat.length)] ?? seed.components[0];
      const item = items[(index * 3) % Math.max(1, items.length)] ?? seed.items[0];
      return {
        no: number('J', index),
        name: `${TASKS[index % TASKS.length]} ${component.name.toLowerCase()}`,
        on: component.no,
        text: 'Do it as the procedure says, and write down what you found.',
        due: (index % 120) - 20,
        lists: [seed.jobLists[index % seed.jobLists.length]],
        groups: [seed.jobGroups[index % 3].no],
        hours: { [resources[index % resources.length].no]: 1 + (index % 6) / 2 },
        procedures: [seed.procedures[index % seed.procedures.length].no],
        faults: [seed.expectedFaults[index % seed.expectedFaults.length].no],
        items: { [item.no]: 1 + (index % 3) },
      };
    },
  );
  return {
    ...seed,
    components: [...seed.components, ...components],
    items: [...seed.items, ...items],
    counters: [...seed.counters, ...counters],
    jobs: [...seed.jobs, ...jobs],
  };
}
