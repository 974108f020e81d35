import { ErrorSeverity } from '@/shared/model/types';

/** An error of the app's own making. Only those of severity `Error` are sent as crash reports. */
export class BaseError extends Error {
  constructor(
    message: string,
    readonly severity: ErrorSeverity,
    readonly details?: string,
  ) {
    super(message);
    this.name = 'BaseError';
  }
}
