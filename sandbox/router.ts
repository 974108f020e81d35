import type { Installation } from './installation.ts';
import type { UnitRecord } from './records.ts';
import type { Session } from './sessions.ts';

/** One request, as the handlers of the areas see it. */
export interface Call {
  installation: Installation;
  /** Who asks; absent only for the few paths that need no log-in. */
  session: Session;
  /** Address of the API root as the client used it, for links in answers. */
  root: string;
  params: Record<string, string>;
  query: URLSearchParams;
  body: unknown;
}

export interface Route {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** Segments below the API root; one that begins with ":" takes any value. */
  path: string;
  anonymous?: boolean;
  /** The first version that has it; older ones answer 404. */
  since?: string;
  /** One of these rights is needed, from the version on that asks for them. */
  right?: string[];
  handle: (call: Call) => unknown;
}

/** An answer with another status than 200, in the form of the installation's errors. */
export class Refusal extends Error {
  readonly status: number;
  readonly body: unknown;

  constructor(status: number, text?: string, body?: unknown) {
    super(text ?? `Status ${status}`);
    this.status = status;
    this.body = body ?? (text ? { errors: [{ text }] } : undefined);
  }
}

/** An answer that is a file and no JSON. */
export class FileAnswer {
  readonly bytes: Uint8Array;
  readonly contentType: string;

  constructor(bytes: Uint8Array, contentType: string) {
    this.bytes = bytes;
    this.contentType = contentType;
  }
}

/** The segments stay encoded until here, so that a number such as "4-90/12" remains one segment. */
function match(route: Route, segments: string[]): Record<string, string> | undefined {
  const pattern = route.path.split('/');
  if (pattern.length !== segments.length) {
    return undefined;
  }
  const params: Record<string, string> = {};
  for (const [index, part] of pattern.entries()) {
    const segment = decodeURIComponent(segments[index]);
    if (part.startsWith(':')) {
      params[part.slice(1)] = segment;
    } else if (part.toLowerCase() !== segment.toLowerCase()) {
      return undefined;
    }
  }
  return params;
}

export function findRoute(routes: Route[], method: string, path: string) {
  const segments = path.split('/').filter((segment) => segment !== '');
  for (const route of routes) {
    const params = route.method === method ? match(route, segments) : undefined;
    if (params) {
      return { route, params };
    }
  }
  return undefined;
}

/** The unit whose data a request reads or writes. */
export function unitOf({ session }: Call): UnitRecord {
  if (!session.unit) {
    throw new Refusal(400, 'This request needs the token of a log-in with a unit number.');
  }
  return session.unit;
}
