import { signal, type WritableSignal } from '@angular/core';

/**
 * Contents that many screens share, such as a form's, are changed in place, and signals cannot see
 * that: who changes a thing says so, and who shows it follows it.
 */
const revisions = new WeakMap<object, WritableSignal<number>>();

/** Whatever is worked out from the thing is worked out again after each change. */
export function follow<T extends object>(thing: T): T {
  revisionOf(thing)();
  return thing;
}

export function tellChanged(thing: object): void {
  revisionOf(thing).update((revision) => revision + 1);
}

function revisionOf(thing: object): WritableSignal<number> {
  let revision = revisions.get(thing);
  if (!revision) revisions.set(thing, (revision = signal(0)));
  return revision;
}
