import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { describeFileFailure } from '@/tools/device/files';

/** A failed request as API clients judge it: what to tell the user, and the server's status when it answered. */
export interface RequestFailure {
  message: string;
  status?: number;
}

interface ErrorBody {
  errors?: { text?: string }[];
  brokenRules?: { description?: string }[];
}

const UNREACHABLE = 'Invalid Server address';
/** What Angular writes for a status without a text: HTTP/2, the devices' own HTTP and our posts have none. */
const NO_STATUS_TEXT = 'Unknown Error';

export function describeFailure(
  failure: unknown,
  translate: (key: string) => string,
): RequestFailure {
  const withConsolation = (message: string) => `${message}\r\n${translate('General.NoAnswer')}`;
  if (!(failure instanceof HttpErrorResponse)) {
    const timedOut = failure instanceof Error && failure.name === 'TimeoutError';
    if (!timedOut) return { message: String(failure) };
    return { message: withConsolation(translate('General.TimeoutError')) };
  }
  const { status } = failure;
  if (status === 0) {
    // Android keeps long answers in files.
    const hasNoRoom = describeFileFailure(failure.error) === 'QUOTA_EXCEEDED_ERR';
    const message = hasNoRoom ? translate('General.NotStored') : withConsolation(UNREACHABLE);
    return { message, status };
  }
  // A page that is no JSON comes from something else than the installation, a hotspot's log-in page for example.
  if (status < 300 || status === 404) {
    return { message: UNREACHABLE, status };
  }
  if (status === 403) return { message: translate('General.Forbidden'), status };
  if (status === 500) return { message: translate('Settings.ServerError'), status };
  return { message: describeAnswer(failure, translate), status };
}

function describeAnswer(failure: HttpErrorResponse, translate: (key: string) => string) {
  const serverText = readMessages(failure.error);
  if (!serverText) {
    const { status, statusText } = failure;
    if (statusText !== NO_STATUS_TEXT) return statusText;
    // BadRequest reads "Bad Request".
    const name = HttpStatusCode[status] as string | undefined;
    return name?.replace(/(?<=[a-z])(?=[A-Z])/g, ' ') ?? translate('Settings.ServerError');
  }
  if (failure.status === 400 && serverText.includes('Invalid credentials')) {
    const wrongLogin = translate('Synchronization.UsernameOrPasswordError');
    return `${wrongLogin}\r\nServer error: ${serverText}`;
  }
  return serverText;
}

/** What the server has against a record: also an answer that reports no failure may say so. */
export function readMessages(body: unknown): string {
  const { errors, brokenRules } = (body ?? {}) as ErrorBody;
  return [
    ...listOf(errors).map((error) => error.text),
    ...listOf(brokenRules).map((rule) => rule.description),
  ]
    .filter(Boolean)
    .join('\r\n');
}

function listOf<T>(value: T[] | undefined): T[] {
  return Array.isArray(value) ? value : [];
}
