import { QueryFailedError } from 'typeorm';

/** TypeORM names its errors by their classes, which a production build shortens. */
export function toErrorText(error: unknown): string {
  return error instanceof QueryFailedError ? `QueryFailedError: ${error.message}` : String(error);
}
