import { ErrorSeverity } from '@/shared/model/types';
import { BaseError } from './base-error';

/** The user has several units, and nobody has said yet on which of them he works. */
export class NoUnitError extends BaseError {
  constructor(message: string) {
    super(message, ErrorSeverity.Info);
  }
}
