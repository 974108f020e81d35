import { ErrorSeverity } from '@/shared/model/types';
import { toServerJson } from '@/tools/date-helpers';
import { BaseError } from './base-error';

const SECRET_KEY = /password|login|token/i;
const SECRET_QUERY_VALUE = /([?&][^=&]*token=)[^&]*/gi;

/** A failed request to the server. Its details reach crash reports, so they hold nothing that opens an account. */
export class HttpError extends BaseError {
  statusCode?: number;

  constructor(message: string, url: string, body?: unknown) {
    super(message, ErrorSeverity.Error, describeRequest(url, body));
  }
}

/** Whether the server itself answered so: a broken connection says nothing about what it has taken. */
export function isAnsweredWith(error: unknown, ...statusCodes: number[]): boolean {
  return error instanceof HttpError && statusCodes.includes(error.statusCode ?? 0);
}

/** What else is answered comes from something on the way, or asks to try again later. */
const NOT_THE_SERVERS_WORD = [408, 502, 503, 504];

/** Whether the server has looked at what was sent and did not take it. */
export function isRefusedByServer(error: unknown): boolean {
  const { statusCode = 0 } = error instanceof HttpError ? error : {};
  return statusCode >= 400 && !NOT_THE_SERVERS_WORD.includes(statusCode);
}

function describeRequest(url: string, body: unknown) {
  const address = url.replace(SECRET_QUERY_VALUE, '$1***');
  return `ApiURL: "${address}" - Http body: ${describeBody(body)}`;
}

function describeBody(body: unknown) {
  if (body == null) return '';
  if (body instanceof FormData) return 'form data';
  return JSON.stringify(JSON.parse(toServerJson(body)), (key, value: unknown) =>
    SECRET_KEY.test(key) ? undefined : value,
  );
}
