import { Pipe, type PipeTransform } from '@angular/core';

/** The members of a numbered enumeration, as choices. */
@Pipe({ name: 'keys' })
export class KeysPipe implements PipeTransform {
  transform(enumeration: object): { key: string; value: string }[] {
    // An enumeration also leads from each name back to its number. Numbers come first, in order.
    return Object.entries(enumeration)
      .filter(([key]) => /^\d+$/.test(key))
      .map(([key, value]) => ({ key, value: String(value) }));
  }
}
