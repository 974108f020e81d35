import { getBooleanWhereClause } from '@/tools/database/sql';

/** The change waits to be sent. */
export const isPending = getBooleanWhereClause(false, 'changeLog.synced');

type Reference = 'objectGuid' | 'primaryReferenceGuid';

/** The records of which the server must still hear, by the column that names them. */
export function selectPending(column: Reference, condition = 'TRUE'): string {
  return `SELECT ${column} FROM changeLog WHERE ${isPending} AND ${condition}`;
}
