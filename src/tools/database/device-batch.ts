import type { QueryRunner } from 'typeorm';
import type { SqlStatement, SqlValue } from './sql';

interface DeviceRunner extends QueryRunner {
  connect(): Promise<import('@capacitor-community/sqlite').SQLiteDBConnection>;
}

interface DeviceStatement {
  statement: string;
  values: SqlValue[];
}

/** How many rows something stores. */
interface Counted {
  rows: number;
}

/** @capacitor-community/sqlite refuses statements that say anything else, hence the count beside them. */
interface Message extends Counted {
  set: DeviceStatement[];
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
    await database.executeSet(first.value.set, true);
    return;
  }
  await database.beginTransaction();
  try {
    await database.executeSet(first.value.set, false);
    let done = first.value.rows;
    for (; !next.done; next = messages.next()) {
      tell?.(done);
      await database.executeSet(next.value.set, false);
      done += next.value.rows;
    }
    await database.commitTransaction();
  } catch (error) {
    // A full device has ended the transaction by itself: its reason must not be lost behind that.
    await database.rollbackTransaction().catch(() => undefined);
    throw error;
  }
}

function* inMessages(statements: readonly SqlStatement[]): Generator<Message, void> {
  let message: Message = { set: [], rows: 0 };
  let length = 0;
  for (const each of statements) {
    for (const { statement, values, rows } of forDevice(each)) {
      const size = statement.length + textLength(values);
      if (message.set.length > 0 && length + size > MESSAGE_TEXT) {
        yield message;
        message = { set: [], rows: 0 };
        length = 0;
      }
      message.set.push({ statement, values });
      message.rows += rows;
      length += size;
    }
  }
  if (message.set.length > 0) yield message;
}

/** Many rows cross the bridge as JSON texts, which SQLite reads by itself. */
export function* forDevice({
  sql,
  rows = [[]],
}: SqlStatement): Generator<DeviceStatement & Counted, void> {
  const statement = rows.length > 1 && forManyRows(sql, rows[0].length);
  if (!statement) {
    for (const values of rows) yield { statement: sql, values, rows: 1 };
    return;
  }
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

/**
 * Inserts, and what is done to the rows with certain keys. Workaround (@capacitor-community/sqlite 8.1): before each
 * DELETE it looks through all tables. Without this, many take long.
 */
function forManyRows(sql: string, length: number): string | undefined {
  const placeholders = /VALUES \([?, ]+\)/.exec(sql);
  if (placeholders) {
    const columns = Array.from({ length }, (_, index) => `value ->> ${index}`).join(', ');
    return sql.replace(placeholders[0], `SELECT ${columns} FROM json_each(?) WHERE true`);
  }
  const [, start] = /^([^?]* WHERE \w+) = \?$/.exec(sql) ?? [];
  return start && `${start} IN (SELECT value ->> 0 FROM json_each(?))`;
}

function textLength(values: SqlValue[]): number {
  return values.reduce<number>((sum, value) => sum + String(value).length, 0);
}
