import { Pipe, type PipeTransform } from '@angular/core';
import { toDateText } from '@/tools/date-helpers';

/** Before `date`, for what no date column has read: that one fails for a text that it cannot read, and the screen with it. */
@Pipe({ name: 'dateText' })
export class DateTextPipe implements PipeTransform {
  transform(text: string | null | undefined): string | null | undefined {
    return toDateText(text);
  }
}
