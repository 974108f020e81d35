import type { Type } from '@angular/core';
import type { LicenseEntity } from '@/shared/license/model/license.entity';
import { isVersionAtLeast } from '@/tools/versions';

/** A class and the first server version that it serves. */
export type Variant<T> = [from: string, type: Type<T>];

/** `variants` stand newest first; the oldest servers, and an unknown one, get `base`. */
export function newestVariant<T>(
  license: LicenseEntity | undefined,
  variants: readonly Variant<T>[],
  base: Type<T>,
): Type<T> {
  const reached = variants.find(([from]) => isVersionAtLeast(license?.kolvaneVersion, from));
  return reached?.[1] ?? base;
}
