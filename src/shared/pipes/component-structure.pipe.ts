/*
 * Shortens a component path in a template; null, undefined or '' gives '', and without `maxChars`
 * the limit is 80.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { shortenComponentStructure } from './component-structure';

@Pipe({ name: 'componentstructure' })
export class FormatComponentStructurePipe implements PipeTransform {
  transform(value: string | null | undefined, maxChars?: number): string {
    return value ? shortenComponentStructure(value, maxChars) : '';
  }
}
