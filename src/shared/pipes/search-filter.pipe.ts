import { Pipe, type PipeTransform } from '@angular/core';

/** A record knows best whether it matches a filter. */
interface Filterable<Filter> {
  matches(filter: Filter): boolean;
}

/** The records that match. A filter changes in place, so the list is filtered on every refresh. */
@Pipe({ name: 'searchFilter', pure: false })
export class SearchFilterPipe implements PipeTransform {
  transform<Filter, Row extends Filterable<Filter>, List extends readonly Row[] | null | undefined>(
    list: List,
    filter: Filter | null | undefined,
  ): List | Row[] {
    return filter && list?.length ? list.filter((row) => row.matches(filter)) : list;
  }
}
