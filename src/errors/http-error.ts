import { ErrorSeverity } from '@/shared/model/types';
import { BaseError } from './base-error';

const SECRET_QUERY_VALUE = /([?&][^=&]*token=)[^&]*/gi;

/** A failed request to the server. Its details reach crash reports, so they tell its address and nothing of what it carried. */
export class HttpError extends BaseError {
  statusCode?: number;

  constructor(message: string, url: string) {
    const address = url.replace(SECRET_QUERY_VALUE, '$1***');
    super(message, ErrorSeverity.Error, `ApiURL: "${address}"`);
  }
}

/** The server answered well, but the answer tells that it did not take what was sent. */
export class RefusalError extends HttpError {}

/** The server answered well, but not whether it took what was sent: nobody knows. */
export class UnclearAnswerError extends HttpError {}

/** The connection broke, or the answer did not come in time: nobody knows what has arrived. */
export function isUnanswered(error: unknown): boolean {
  if (error instanceof RefusalError || error instanceof UnclearAnswerError) return false;
  return error instanceof HttpError && !error.statusCode;
}

/** Whether the server itself answered so: a broken connection says nothing about what it has taken. */
export function isAnsweredWith(error: unknown, ...statusCodes: number[]): boolean {
  return error instanceof HttpError && statusCodes.includes(error.statusCode ?? 0);
}

/** The server has looked at what was sent and did not take it. */
export function isTurnedDown(error: unknown): boolean {
  const { statusCode = 0 } = error instanceof HttpError ? error : {};
  return (
    error instanceof RefusalError || (statusCode >= 400 && statusCode < 500 && statusCode !== 408)
  );
}

/**
 * The server turned the request down, or did not say that it took it: then it may have taken it all the same.
 */
export function isRefusedByServer(error: unknown): boolean {
  return isTurnedDown(error) || isAnsweredWith(error, 500) || error instanceof UnclearAnswerError;
}
