import { Pipe, type PipeTransform } from '@angular/core';
import { highlight } from './highlight';

/** Bind the result to `innerHTML`: everything in it but the marks is escaped. */
@Pipe({ name: 'highlight' })
export class HighlightPipe implements PipeTransform {
  transform(text: string | null | undefined, search: string | null | undefined): string {
    return highlight(text, search);
  }
}
