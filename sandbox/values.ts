/** What came in a request is anybody's guess: read it through these. */
export function field(value: unknown, name: string): unknown {
  return typeof value === 'object' && value !== null
    ? (value as Record<string, unknown>)[name]
    : undefined;
}

export function text(value: unknown, name: string): string {
  const found = field(value, name);
  return typeof found === 'string' ? found : '';
}

export function list(value: unknown, name: string): unknown[] {
  const found = field(value, name);
  return Array.isArray(found) ? found : [];
}

export const isTrue = (value: unknown) => value === true || value === 1 || value === 'true';

/** Only these fields; what is missing is null, as in a record. */
export function pick(value: unknown, names: string[]): Record<string, unknown> {
  return Object.fromEntries(names.map((name) => [name, field(value, name) ?? null]));
}

/** Dotted versions, part by part as whole numbers; a missing part counts as 0. */
export function reaches(version: string, threshold: string): boolean {
  const parts = version.split('.').map(Number);
  const wanted = threshold.split('.').map(Number);
  for (let index = 0; index < Math.max(parts.length, wanted.length); index++) {
    const difference = (parts[index] ?? 0) - (wanted[index] ?? 0);
    if (difference !== 0) {
      return difference > 0;
    }
  }
  return true;
}
