import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

const KNOWN = ['Open', 'Final'];

/** The user's word for how far a job history is; nothing for a state that this app does not know. */
@Pipe({ name: 'jobHistoryStatus' })
export class JobHistoryStatusPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(status: string | null | undefined): string {
    return KNOWN.includes(status ?? '')
      ? (this.translate.instant(`Enum.JobHistoryStatus.${status}`) as string)
      : '';
  }
}
