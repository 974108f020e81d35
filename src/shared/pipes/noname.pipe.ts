import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { isNullOrEmpty } from '@/tools/values';

type Shown = string | number | null | undefined;

/** Number and name of a record as one text, without a lonely dash when either is missing. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'noname' })
export class NoNamePipe implements PipeTransform {
  transform(no: Shown, name: Shown = ''): string | number {
    if (isNullOrEmpty(name)) return no ?? '';
    if (isNullOrEmpty(no)) return name;
    return `${no === ' ' ? '' : no} - ${name}`;
  }
}
