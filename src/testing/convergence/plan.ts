import { createDraw } from '../draw';
import { areas } from './areas';
import { handleRefusedChange } from './changes';
import { compareMeanwhile } from './comparison';
import { lateArrival, recovery, runs, trouble } from './runs';
import type { Deed } from './world';

export interface Step {
  deed: Deed;
  /** What is drawn in it, so that it stays the same when others are left out. */
  seed: number;
}

/** Some days, each with its work and a run in the end. */
export function plan(seed: number): Step[] {
  const draw = createDraw(seed);
  const pick = <T>(list: readonly T[]) => list[draw(list.length)];
  const all = Object.values(areas);
  // Deeds of few areas get in each other's way more often, and most work is done on jobs.
  const chosen = [pick([...all, areas.registrations, areas.registrations]), pick(all)];
  const chooseWork = () => {
    const kind = draw(6) ? 'user' : 'office';
    const wanted = chosen.flatMap((area) => area[kind]);
    return pick(wanted.length > 0 && draw(5) ? wanted : all.flatMap((area) => area[kind]));
  };
  const days = Array.from({ length: 2 + draw(5) }, () => [
    ...Array.from({ length: 1 + draw(6) }, chooseWork),
    ...(draw(3) ? [] : [recovery]),
    ...Array.from({ length: draw(3) }, () => trouble),
    ...(draw(2) ? [] : [lateArrival]),
    pick(runs),
    ...(draw(2) ? [] : [handleRefusedChange]),
    ...(draw(4) ? [] : [compareMeanwhile]),
  ]);
  return days.flat().map((deed) => ({ deed, seed: draw(1_000_000) }));
}

/** Leaves out one part after another, and ever smaller ones, unless the rest does not fail any more. */
export async function shrink(
  steps: Step[],
  stillFails: (steps: Step[]) => Promise<boolean>,
): Promise<void> {
  let needed = steps;
  for (let size = Math.ceil(steps.length / 2); size >= 1; size = Math.floor(size / 2)) {
    for (let start = needed.length - size; start >= 0; start -= size) {
      const fewer = needed.toSpliced(start, size);
      if (await stillFails(fewer)) needed = fewer;
    }
  }
}
