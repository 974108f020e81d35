/** The change waits to be sent. Written so, the index finds it however many were sent before. */
export const isPending = `changeLog.synced IN (0, 'false')`;

type Reference = 'objectGuid' | 'primaryReferenceGuid';

/** The records of which the server must still hear, by the column that names them. */
export function selectPending(column: Reference, condition = 'TRUE'): string {
  return `SELECT ${column} FROM changeLog WHERE ${isPending} AND ${condition}`;
}
