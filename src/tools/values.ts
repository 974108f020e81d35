export function isNullOrUndefined(value: unknown): value is null | undefined {
  return value === null || value === undefined;
}

/** A text of blanks and the number 0 are values: only absent, null and '' are empty. */
export function isNullOrEmpty(value: unknown): value is null | undefined | '' {
  return isNullOrUndefined(value) || value === '';
}

/** SQLite rows hold booleans as 1 and 0, and as texts where a column's default is one. */
export function isTrue(value: unknown): boolean {
  return value === true || value === 'true' || value === 1;
}

export function isEmpty(list: ArrayLike<unknown> | null | undefined): boolean {
  return !list?.length;
}

/** Groups keep the order in which their keys first appear. */
export function groupBy<T, K extends keyof T>(list: readonly T[], property: K): Map<T[K], T[]> {
  const groups = new Map<T[K], T[]>();
  for (const item of list) {
    const group = groups.get(item[property]);
    if (group) group.push(item);
    else groups.set(item[property], [item]);
  }
  return groups;
}
