export type SqlValue = string | number | null;

/** One text, prepared once and run for each row of values; without rows it runs once. */
export interface SqlStatement {
  sql: string;
  rows?: SqlValue[][];
}

/** A condition travels with the values that its named placeholders stand for. */
export interface SqlCondition {
  sql: string;
  values: Record<string, unknown>;
}

export function statement(sql: string, ...values: SqlValue[]): SqlStatement {
  return values.length > 0 ? { sql, rows: [values] } : { sql };
}

/** `where('job.guid = :guid', { guid })` */
export function where(sql: string, values: Record<string, unknown> = {}): SqlCondition {
  return { sql, values };
}

/** For a batch, which binds values by their places and not by their names. */
export function deleteWhere(table: string, { sql, values }: SqlCondition): SqlStatement {
  const row = Array.from(sql.matchAll(/:(\w+)/g), ([, name]) => values[name] as SqlValue);
  return statement(`DELETE FROM "${table}" WHERE ${sql.replace(/:\w+/g, '?')}`, ...row);
}

/** What a query reads of each table: `{ job: ['guid', 'name'] }`. */
export function columnsOf(tables: Readonly<Record<string, readonly string[]>>): string[] {
  return Object.entries(tables).flatMap(([table, names]) =>
    names.map((name) => `${table}.${name}`),
  );
}

/** One bound value, however many there are to choose from: a statement binds only so many. */
export function isOneOf(column: string, guids: readonly string[]): SqlCondition {
  return where(`${column} IN (SELECT value FROM json_each(:guids))`, {
    guids: JSON.stringify(guids),
  });
}

/** Every given condition must hold; absent and empty ones count for nothing. */
export function allOf(...conditions: (SqlCondition | undefined)[]): SqlCondition {
  return join(conditions, ' AND ');
}

/** At least one of the given conditions must hold. */
export function anyOf(...conditions: (SqlCondition | undefined)[]): SqlCondition {
  return join(conditions, ' OR ');
}

function join(conditions: (SqlCondition | undefined)[], operator: string): SqlCondition {
  const present = conditions.filter((condition) => !!condition?.sql) as SqlCondition[];
  const values: Record<string, unknown> = {};
  for (const [name, value] of present.flatMap((condition) => Object.entries(condition.values))) {
    if (name in values && values[name] !== value) {
      throw new Error(`Two joined conditions use the placeholder "${name}" for different values.`);
    }
    values[name] = value;
  }
  return { sql: present.map((condition) => `(${condition.sql})`).join(operator), values };
}

/** A boolean column may hold 1, 0, 'true', 'false' or NULL, which counts as false. */
export function getBooleanWhereClause(value: boolean, column: string): string {
  return value
    ? `(${column} = 'true' OR ${column} = 1)`
    : `(${column} = 'false' OR ${column} = 0 OR ${column} IS NULL)`;
}
