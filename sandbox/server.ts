import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { answerControl } from './control.ts';
import type { SeedSize } from './data/large.ts';
import { dateAsMilliseconds } from './dates.ts';
import { BROKEN, Faults, withFault } from './faults.ts';
import { CORS, readBody, send } from './http.ts';
import { Installation, type InstallationSettings } from './installation.ts';
import { loggable, type LoggedRequest, RequestLog } from './request-log.ts';
import { type Call, findRoute, Refusal } from './router.ts';
import { routes } from './routes/index.ts';
import { reaches } from './values.ts';

/** Whether "/api" in front of the paths may, must or must not stand. */
type ApiPrefix = 'optional' | 'required' | 'none';

export interface SandboxOptions extends Partial<InstallationSettings> {
  /** 0, or nothing, for any free port. */
  port?: number;
  host?: string;
  apiPrefix?: ApiPrefix;
  /** More data than the sample has, for measurements. */
  seed?: SeedSize;
}

export interface Sandbox {
  /** Address to type into the app. */
  url: string;
  port: number;
  /** What the installation holds now; replaced by `reset`. */
  state: Installation;
  readonly requests: RequestLog;
  readonly faults: Faults;
  apiPrefix: ApiPrefix;
  /** Puts the sample data back and forgets devices, tokens, requests and faults. */
  reset(): void;
  close(): Promise<void>;
}

/** Older installations let everybody read everything. */
const RIGHTS_SINCE = '5.15.27';

/** Lets the installation take the request, if it may. */
function take(
  sandbox: Sandbox,
  request: IncomingMessage,
  url: URL,
  entry: LoggedRequest,
  body: unknown,
): unknown {
  if (sandbox.apiPrefix === (entry.apiPrefix ? 'none' : 'required')) {
    throw new Refusal(404);
  }
  const { state } = sandbox;
  const [path] = entry.path.split('?');
  const found = findRoute(routes, request.method ?? '', path);
  const header = request.headers.authorization?.replace(/^Bearer /, '');
  const session = state.sessions.find(url.searchParams.get('authToken') ?? header ?? '');
  entry.login = session?.account.login;
  entry.unitNo = session?.unit?.unitNo;
  if (!session && url.searchParams.has('authToken')) {
    throw new Refusal(401, 'The permission to open this document has expired. Open it once more.');
  }
  if (!session && !found?.route.anonymous) {
    throw new Refusal(401, 'Log in first: the token is missing, unknown or too old.');
  }
  if (!found || !reaches(state.settings.version, found.route.since ?? '0')) {
    throw new Refusal(404);
  }
  const { right } = found.route;
  const rightsCount = reaches(state.settings.version, RIGHTS_SINCE);
  if (right && rightsCount && !right.some((each) => session?.account.rights.includes(each))) {
    throw new Refusal(403);
  }
  const call = {
    installation: state,
    session,
    root: `http://${request.headers.host}${entry.apiPrefix ? '/api' : ''}`,
    params: found.params,
    query: url.searchParams,
    body,
  };
  return found.route.handle(call as Call);
}

function logEntry(sandbox: Sandbox, request: IncomingMessage, url: URL): LoggedRequest {
  const apiPrefix = /^\/api(\/|$)/i.test(url.pathname);
  const { headers } = request;
  return sandbox.requests.add({
    method: request.method ?? '',
    path: url.pathname.slice(apiPrefix ? 5 : 1) + url.search.replace(/(authToken=)[^&]+/, '$1***'),
    apiPrefix,
    headers: {
      contentType: headers['content-type'],
      clientId: headers['x-clientid'] as string | undefined,
      customHeader: headers['custom-header'] as string | undefined,
    },
    authorized: headers.authorization !== undefined,
  });
}

async function answer(sandbox: Sandbox, request: IncomingMessage, response: ServerResponse) {
  const url = new URL(`http://sandbox${request.url}`);
  if (request.method === 'OPTIONS') {
    response.writeHead(204, CORS).end();
    return;
  }
  const isControl = url.pathname.startsWith('/sandbox');
  const link = isControl ? undefined : sandbox.faults.link;
  await link?.bring(Number(request.headers['content-length'] ?? 0));
  const entry = isControl ? undefined : logEntry(sandbox, request, url);
  let status = 200;
  let result: unknown;
  try {
    if (entry) {
      const fault = sandbox.faults.strike(entry.method, entry.path.split('?')[0]);
      entry.fault = fault?.action;
      // An answer that comes before the whole body was read would look like a broken connection.
      const body = fault?.action === 'refuse' ? undefined : await readBody(request);
      entry.body = loggable(body);
      const go = async () => take(sandbox, request, url, entry, body);
      result = await withFault(fault, go, sandbox.faults.underWay);
    } else {
      result = answerControl(sandbox, request.method ?? '', url, await readBody(request));
    }
  } catch (error) {
    if (!(error instanceof Refusal)) {
      console.error(error);
    }
    status = error instanceof Refusal ? error.status : 500;
    result = error instanceof Refusal ? error.body : { errors: [{ text: String(error) }] };
  }
  if (result === BROKEN) {
    request.socket.destroy();
    return;
  }
  if (entry) {
    entry.status = status;
  }
  const { datesAsMilliseconds } = sandbox.state.settings;
  const replacer = entry && datesAsMilliseconds ? dateAsMilliseconds : undefined;
  await send(response, status, result, replacer, link);
}

export async function startSandbox(options: SandboxOptions = {}): Promise<Sandbox> {
  const { port = 0, host = '127.0.0.1', apiPrefix = 'optional', seed, ...settings } = options;
  const server = createServer((request, response) => {
    // Clients repeat a request by themselves when a used connection breaks: none is used twice.
    response.setHeader('connection', 'close');
    answer(sandbox, request, response).catch((error: unknown) => {
      console.error(error);
      request.socket.destroy();
    });
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, host, resolve);
  });
  const address = server.address() as AddressInfo;
  const sandbox: Sandbox = {
    url: `http://${host === '0.0.0.0' ? 'localhost' : host}:${address.port}`,
    port: address.port,
    state: new Installation(settings, seed),
    requests: new RequestLog(),
    faults: new Faults(),
    apiPrefix,
    reset() {
      sandbox.state = new Installation(sandbox.state.settings, sandbox.state.size);
      sandbox.requests.clear();
      sandbox.faults.clear();
    },
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
  return sandbox;
}
