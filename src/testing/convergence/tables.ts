import { query } from '../test-database';

type Row = Record<string, string | number | null>;
/** The rows of each table by their keys. */
type Tables = Map<string, Map<string, Row>>;

/** Only the device itself knows or needs these. */
const OWN_TABLES = [
  'changeLog', // what was sent stays listed
  'databaseSettings', // the connection
  'jobHistoryPicture', // files of the device
  'jobMSDocumentCache', // files kept offline
  'photo', // files of the device
  'kolvaneFormSignature', // files of the device
  'kolvaneFormResponse', // they stay with a form that the user keeps though the office has deleted it
  'stockAdjustment', // what was sent stays listed
  'stockMovement', // the same
  'changeRequestObject', // what the next run asks for
];
const OWN_COLUMNS = [
  'retrieved', // when a row was stored
  'favorite', // the user's choice on this device
  'submitDate', // when the device sent a form
  'jobFormTemplateGuid', // for the first sending of a form
  'reopenInApp', // only until the form is sent
  'qrCode', // new with an update of the server, whose first run may be that of a user without items
  'inDoubt', // whether an attempt to send it has arrived
  'changed', // set with each sending, and read by nobody
];
/** They stay when the user loses the right to them, and no screen shows them. */
const NEED_RIGHTS = [
  ...['counter', 'counterType', 'item', 'itemLocation', 'itemWarehouse'],
  ...['jobGroup', 'measurement', 'resource', 'warehouse'],
];
/** They stay when the office deletes what they belong to, and nobody sees them then. */
const PARTS: Record<string, [parent: string, column: string]> = {
  itemWarehouse: ['item', 'guidForMainObject'],
  jobTemplateJobGroup: ['jobTemplate', 'jobTemplateGuid'],
  jobTemplateResource: ['jobTemplate', 'jobTemplateGuid'],
};
/** What a waiting change may have put on a record; all else is as on a new device. */
const OF_USER: Record<string, RegExp> = {
  job: /^(jobHistoryGuid|jobSequenceIsNextJob|create.*|(component)?gps.*)$/i,
  jobHistory: /^(status|doneDate|finalizedDate|changed|modified)$/,
};

/** All that the device shows of the selected unit, in one way of writing. */
export async function readTables(): Promise<Tables> {
  const [{ guid: unitGuid }] = await query('SELECT guid FROM unit WHERE MarkedForSynchronization');
  const forms = await query('SELECT guid FROM kolvaneForm WHERE unitGuid <> ?', [unitGuid]);
  const otherForms = forms.map(({ guid }) => guid);
  const isOfUnit = (row: Row) =>
    (!row['unitGuid'] || row['unitGuid'] === unitGuid) &&
    !otherForms.includes(row['kolvaneFormGuid']!);
  const names = await query<{ name: string }>(
    `SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'`,
  );
  const tables: Tables = new Map();
  for (const { name } of names) {
    if (!OWN_TABLES.includes(name)) tables.set(name, await readTable(name, isOfUnit));
  }
  removeOrphans(tables);
  return tables;
}

async function readTable(table: string, isOfUnit: (row: Row) => boolean) {
  const columns = await query<{ name: string; type: string; pk: number }>(
    `PRAGMA table_info("${table}")`,
  );
  const keys = columns.filter(({ pk }) => pk > 0);
  const rows = new Map<string, Row>();
  for (const row of (await query<Row>(`SELECT * FROM "${table}"`)).filter(isOfUnit)) {
    // Names of deleted resources stay, for what was booked on them.
    if (table === 'resource' && row['deleted']) continue;
    // Rows under guids of the device's own.
    if (table === 'showJobsOnMapTemplate') row['guid'] = '';
    if (table === 'optionsImageSetting') row['guid'] = row['imageArea'];
    for (const { name, type } of columns) {
      if (OWN_COLUMNS.includes(name)) delete row[name];
      else row[name] = simplify(row[name], name, type);
    }
    rows.set(keys.map(({ name }) => row[name]).join(' '), row);
  }
  return rows;
}

function simplify(value: Row[string], column: string, type: string): Row[string] {
  if (type === 'boolean') return value ? 1 : 0;
  if (column === 'formJSON') return describeForm(String(value));
  return typeof value === 'string'
    ? value.replace(/^(\d{4}-\d\d-\d\dT[\d:]+)(\.000)?Z$/, '$1')
    : value;
}

function describeForm(content: string): string {
  const { Fields } = JSON.parse(content) as { Fields: { FieldName: string; Value: unknown }[] };
  return Fields.flatMap(({ FieldName, Value }) =>
    Value == null || Value === '' ? [] : `${FieldName}: ${JSON.stringify(Value)}`,
  ).join(', ');
}

function removeOrphans(tables: Tables): void {
  for (const [table, [parent, column]] of Object.entries(PARTS)) {
    const rows = tables.get(table)!;
    for (const [key, row] of rows) {
      if (!tables.get(parent)!.has(String(row[column]))) rows.delete(key);
    }
  }
  for (const row of tables.get('counter')!.values()) {
    if (!tables.get('counterType')!.has(String(row['counterTypeGuid']))) {
      row['counterTypeGuid'] = null;
    }
  }
}

/** What differs, one line for each row. Changes wait for the `touched` records. */
export function compareTables(
  device: Tables,
  fresh: Tables,
  touched: ReadonlySet<unknown> = new Set(),
): string[] {
  // What has arrived without an answer, the office knows by a guid of its own.
  const histories = [...fresh.get('job')!.values()].flatMap(({ guid, jobHistoryGuid }) =>
    jobHistoryGuid && touched.has(guid) ? jobHistoryGuid : [],
  );
  const waiting = new Set([...touched, ...histories]);
  const differences: string[] = [];
  for (const [table, rows] of device) {
    const others = fresh.get(table)!;
    if (others.size === 0 && NEED_RIGHTS.includes(table)) continue;
    for (const key of new Set([...rows.keys(), ...others.keys()])) {
      const [row, other] = [rows.get(key), others.get(key)];
      const isTouched = Object.values({ ...other, ...row }).some((value) => waiting.has(value));
      if (row && other) {
        const ofUser = isTouched ? (OF_USER[table] ?? /./) : undefined;
        const columns = Object.keys(row).filter(
          (column) => row[column] !== other[column] && !ofUser?.test(column),
        );
        const values = columns.map(
          (column) => `${column} ${show(row[column])} (new device: ${show(other[column])})`,
        );
        if (values.length > 0) differences.push(`${table} ${describe(row)}: ${values.join(', ')}`);
      } else if (!isTouched) {
        differences.push(
          `${table} ${row ? 'too much' : 'missing'}: ${describe({ ...other, ...row })}`,
        );
      }
    }
  }
  return differences;
}

const show = (value: unknown) => JSON.stringify(value).slice(0, 80);

function describe(row: Row): string {
  const telling = /no$|name|text|status|manhour|quantity|stock$|value/i;
  const known = Object.entries(row).filter(([column, value]) => value && telling.test(column));
  const values = known.slice(0, 5).map(([column, value]) => `${column} ${show(value)}`);
  return `{${values.join(', ')}, guid ${String(row['guid']).slice(0, 8)}}`;
}
