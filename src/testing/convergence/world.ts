import type { Sandbox } from '../../../sandbox/server.ts';
import type { Draw } from '../draw';
import type { Ledger } from './ledger';

/** What the user, the office and the network work on. */
export interface World {
  sandbox: Sandbox;
  ledger: Ledger;
  draw: Draw;
  /** Records that come damaged until the office has mended them. */
  repairs: (() => void)[];
  /** What must never happen. */
  faults: string[];
}

/** Answers with what was done, or with nothing when it was not possible. */
export type Deed = (world: World) => Promise<string | undefined>;

/** What happens to one thing: deeds of the user, and of his colleagues in the office. */
export interface Area {
  user: Deed[];
  office: Deed[];
}

export const pick = <T>({ draw }: World, list: readonly T[]): T => list[draw(list.length)];

/** Nobody can work on what the device does not show, and the helpers of the tests fail there. */
export const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );
