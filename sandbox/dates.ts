/**
 * The installation keeps wall-clock times as texts that end in "Z", as its clients do:
 * no time zone is ever applied to them.
 */
const pad = (value: number, length = 2) => String(value).padStart(length, '0');

/** Midnight of a day, counted from today; negative for the past. */
export function day(fromToday: number): string {
  const date = new Date();
  date.setDate(date.getDate() + fromToday);
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}T00:00:00.000Z`;
}

export function now(): string {
  const date = new Date();
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map((part) => pad(part));
  return `${day(0).slice(0, 11)}${time.join(':')}.${pad(date.getMilliseconds(), 3)}Z`;
}

/** The other form in which installations write a date: "/Date(milliseconds)/". */
export function dateAsMilliseconds(_key: string, value: unknown): unknown {
  return typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(value)
    ? `/Date(${Date.parse(value)})/`
    : value;
}
