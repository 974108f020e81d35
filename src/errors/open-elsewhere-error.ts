import { ErrorSeverity } from '@/shared/model/types';
import { BaseError } from './base-error';

/** Two pages of a browser with the same database would each overwrite what the other has stored. */
export class OpenElsewhereError extends BaseError {
  constructor() {
    super('The app is open in another page of this browser.', ErrorSeverity.Warning);
  }
}
