import { Pipe, type PipeTransform } from '@angular/core';

/** The fields that stand on one page of a form. */
@Pipe({ name: 'page' })
export class PagePipe implements PipeTransform {
  transform<Field extends { Page?: number | null }>(
    fields: readonly Field[] | null | undefined,
    page: number | undefined,
  ): Field[] {
    return fields?.filter(({ Page }) => Page === page) ?? [];
  }
}
