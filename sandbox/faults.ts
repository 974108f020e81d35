import { setTimeout as wait } from 'node:timers/promises';
import type { Link } from './link.ts';
import { FileAnswer, Refusal } from './router.ts';

/** What goes wrong with a request, and which request it is. */
export interface Fault {
  /**
   * refuse: the connection breaks before the installation has taken the request.
   * cut: the request is taken, the connection breaks before the answer.
   * delay: the answer comes `milliseconds` later.
   * status: answered with `status` and `body`; not taken, unless `taken` says so.
   * rubbish: taken, but the answer is no JSON.
   * empty: taken, but nothing has come of the answer.
   * late: the connection breaks, and the request is taken when `bringLate` lets it arrive.
   * repeat: taken twice. The device's network sends a request again by itself when a used connection breaks.
   */
  action: 'refuse' | 'cut' | 'delay' | 'status' | 'rubbish' | 'empty' | 'late' | 'repeat';
  method?: string;
  /** Path below the API root without its query, "*" standing for any text: "Jobs/*". Letter case is ignored. */
  path?: string;
  /** Only the n-th of the matching requests since the fault was set, counted from 1. */
  nth?: number;
  /** How often the fault strikes; 1 when left out, 0 for every time. */
  times?: number;
  milliseconds?: number;
  status?: number;
  taken?: boolean;
  body?: unknown;
}

interface ArmedFault {
  fault: Fault;
  seen: number;
  struck: number;
}

function matchesPath(pattern: string | undefined, path: string): boolean {
  if (pattern === undefined) {
    return true;
  }
  const parts = pattern.split('*').map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^/?${parts.join('.*')}$`, 'i').test(path);
}

export class Faults {
  /** All requests go through it. */
  link?: Link;
  /** The devices have given these requests up, and the network still carries them. */
  readonly underWay: (() => Promise<unknown>)[] = [];
  private armed: ArmedFault[] = [];

  add(fault: Fault) {
    this.armed.push({ fault, seen: 0, struck: 0 });
  }

  clear() {
    this.link = undefined;
    this.armed = [];
  }

  /** Lets them arrive, in the order in which they were sent. Nobody hears the answers. */
  async bringLate(): Promise<void> {
    for (const arrive of this.underWay.splice(0)) await arrive().catch(() => undefined);
  }

  /** The fault that strikes this request; every matching fault counts it. */
  strike(method: string, path: string): Fault | undefined {
    let striking: Fault | undefined;
    for (const armed of this.armed) {
      const { fault } = armed;
      const matches =
        (fault.method === undefined || fault.method.toUpperCase() === method) &&
        matchesPath(fault.path, path);
      if (!matches) {
        continue;
      }
      armed.seen++;
      const times = fault.times ?? 1;
      const due = fault.nth === undefined || armed.seen === fault.nth;
      if (!striking && due && (times === 0 || armed.struck < times)) {
        armed.struck++;
        striking = fault;
      }
    }
    return striking;
  }
}

/** Stands for an answer that never comes. */
export const BROKEN = Symbol('broken');

/** The answer of `go`, as far as the fault lets it through. */
export async function withFault(
  fault: Fault | undefined,
  go: () => Promise<unknown>,
  underWay: (typeof go)[],
): Promise<unknown> {
  switch (fault?.action) {
    case 'refuse':
      return BROKEN;
    case 'status':
      if (fault.taken) await go().catch(() => undefined);
      throw new Refusal(fault.status ?? 500, undefined, fault.body);
    case 'cut':
      await go().catch(() => undefined);
      return BROKEN;
    case 'rubbish':
      await go();
      return new FileAnswer(Buffer.from('<html><body>Gateway'), 'text/html');
    case 'empty':
      await go();
      return null;
    case 'late':
      underWay.push(go);
      return BROKEN;
    case 'repeat':
      await go();
      return go();
    case 'delay':
      await wait(fault.milliseconds ?? 1000);
      return go();
    default:
      return go();
  }
}
