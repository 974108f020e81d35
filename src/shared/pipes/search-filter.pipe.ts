import { Pipe, type PipeTransform } from '@angular/core';

/** A record knows best whether it matches a filter. */
export interface Filterable<Filter> {
  matches(filter: Filter): boolean;
}

/** The records that match. They change in place, so the list is filtered on every refresh. */
@Pipe({ name: 'searchFilter', pure: false })
export class SearchFilterPipe implements PipeTransform {
  transform<Filter, Row extends Filterable<Filter>>(
    list: readonly Row[] | null | undefined,
    filter: Filter | null | undefined,
  ): readonly Row[] | null | undefined {
    return filter ? list?.filter((row) => row.matches(filter)) : list;
  }
}
