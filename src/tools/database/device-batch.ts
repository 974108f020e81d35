import type { QueryRunner } from 'typeorm';
import type { SqlStatement, SqlValue } from './sql';

interface DeviceRunner extends QueryRunner {
  connect(): Promise<import('@capacitor-community/sqlite').SQLiteDBConnection>;
}

interface DeviceStatement {
  statement: string;
  values: SqlValue[];
  /** How many rows it stores. */
  rows: number;
}

/** So many characters of rows go into one statement ... */
const ROWS_TEXT = 500_000;
/** ... and so many of statements into one message: a phone holds each of them several times. */
const MESSAGE_TEXT = 2_000_000;

/** Runs the statements in one transaction, which takes one crossing of the bridge unless they are many. */
export async function runOnDevice(
  runner: QueryRunner,
  statements: readonly SqlStatement[],
  tell?: (done: number) => void,
) {
  const messages = inMessages(statements);
  const first = messages.next();
  if (first.done) return;
  const database = await (runner as DeviceRunner).connect();
  let next = messages.next();
  if (next.done) {
    await database.executeSet(first.value, true);
    return;
  }
  await database.beginTransaction();
  try {
    await database.executeSet(first.value, false);
    let done = countRows(first.value);
    for (; !next.done; next = messages.next()) {
      tell?.(done);
      await database.executeSet(next.value, false);
      done += countRows(next.value);
    }
    await database.commitTransaction();
  } catch (error) {
    // A full device has ended the transaction by itself: its reason must not be lost behind that.
    await database.rollbackTransaction().catch(() => undefined);
    throw error;
  }
}

function* inMessages(statements: readonly SqlStatement[]): Generator<DeviceStatement[], void> {
  let message: DeviceStatement[] = [];
  let length = 0;
  for (const each of statements) {
    for (const part of forDevice(each)) {
      const size = part.statement.length + textLength(part.values);
      if (message.length > 0 && length + size > MESSAGE_TEXT) {
        yield message;
        message = [];
        length = 0;
      }
      message.push(part);
      length += size;
    }
  }
  if (message.length > 0) yield message;
}

/** The rows of an insert cross the bridge as JSON texts, which the engine reads by itself. */
export function* forDevice({ sql, rows = [[]] }: SqlStatement): Generator<DeviceStatement, void> {
  const placeholders = /VALUES (\([?, ]+\))/.exec(sql);
  if (!placeholders || rows.length < 2) {
    for (const values of rows) yield { statement: sql, values, rows: 1 };
    return;
  }
  const columns = rows[0].map((_, index) => `value ->> ${index}`).join(', ');
  const statement = sql.replace(placeholders[0], `SELECT ${columns} FROM json_each(?) WHERE true`);
  let texts: string[] = [];
  let length = 0;
  for (const row of rows) {
    const text = JSON.stringify(row);
    texts.push(text);
    length += text.length;
    if (length < ROWS_TEXT) continue;
    yield { statement, values: [`[${texts.join()}]`], rows: texts.length };
    texts = [];
    length = 0;
  }
  if (texts.length > 0) yield { statement, values: [`[${texts.join()}]`], rows: texts.length };
}

function countRows(message: DeviceStatement[]): number {
  return message.reduce((sum, { rows }) => sum + rows, 0);
}

function textLength(values: SqlValue[]): number {
  return values.reduce<number>((sum, value) => sum + String(value).length, 0);
}
