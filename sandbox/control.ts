import type { Fault } from './faults.ts';
import { decideForm } from './forms.ts';
import type { ServerRecord } from './records.ts';
import { Refusal } from './router.ts';
import type { Sandbox, SandboxOptions } from './server.ts';
import { field, text } from './values.ts';

/**
 * Steers the sandbox from outside, for tests in a browser:
 * GET /sandbox; POST /sandbox/reset; POST /sandbox/settings, /sandbox/accounts/LOGIN;
 * POST /sandbox/forms/NUMBER ({ status, remark }: as if the office had decided on it);
 * GET /sandbox/state/COLLECTION; POST /sandbox/state/COLLECTION (one record);
 * GET, DELETE /sandbox/requests; POST, DELETE /sandbox/faults; POST /sandbox/log-out.
 */
export function answerControl(sandbox: Sandbox, method: string, url: URL, body: unknown): unknown {
  const [subject, name] = url.pathname.split('/').slice(2).map(decodeURIComponent);
  const { state } = sandbox;
  switch (`${method} ${subject ?? ''}`) {
    case 'GET ':
      return { ...state.settings, apiPrefix: sandbox.apiPrefix, collections: state.sizes() };
    case 'POST reset':
      sandbox.reset();
      return undefined;
    case 'POST settings':
      return changeSettings(sandbox, body);
    case 'POST accounts':
      return changeAccount(sandbox, name, body);
    case 'POST forms':
      return decideForm(state, name, body as Parameters<typeof decideForm>[2]);
    case 'GET state':
      return state.collection(name).all();
    case 'POST state':
      return changeRecord(sandbox, name, body);
    case 'GET requests':
      return sandbox.requests.all();
    case 'DELETE requests':
      sandbox.requests.clear();
      return undefined;
    case 'POST faults':
      for (const fault of Array.isArray(body) ? body : [body]) {
        sandbox.faults.add(fault as Fault);
      }
      return undefined;
    case 'DELETE faults':
      sandbox.faults.clear();
      return undefined;
    case 'POST log-out':
      state.sessions.closeAll();
      return undefined;
    default:
      throw new Refusal(404, `There is no ${method} ${url.pathname} here.`);
  }
}

function changeSettings(sandbox: Sandbox, body: unknown) {
  const { apiPrefix, ...settings } = Object(body) as SandboxOptions;
  sandbox.apiPrefix = apiPrefix ?? sandbox.apiPrefix;
  Object.assign(sandbox.state.settings, settings);
  return sandbox.state.settings;
}

function changeAccount({ state }: Sandbox, login: string, body: unknown) {
  const account = state.accounts.find((each) => each.login === login);
  if (!account) {
    throw new Refusal(404, `Nobody logs in as ${login}.`);
  }
  return Object.assign(account, body);
}

/** As if the office had changed the record: fields that are left out keep their value. */
function changeRecord({ state }: Sandbox, name: string, body: unknown) {
  const collection = state.collection(name);
  const guid = text(body, 'guid');
  if (!guid) {
    throw new Refusal(400, 'The record needs its guid.');
  }
  if (field(body, 'deleted') === true) {
    collection.remove(guid);
    return undefined;
  }
  return collection.put({ ...collection.get(guid), ...(body as ServerRecord) });
}
