import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { isUnanswered } from '@/errors/http-error';

/** Why the server's data are not there. Only who gets no answer is to look after the connection. */
@Pipe({ name: 'notFetched' })
export class NotFetchedPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(failure: Error): string {
    return isUnanswered(failure)
      ? (this.translate.instant('JobHistory.NotReached') as string)
      : failure.message;
  }
}
