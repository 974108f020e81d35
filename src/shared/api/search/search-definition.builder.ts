import type { ForDeviceRequest } from '../request/for-device-request';
import { SearchDefinition, type SearchCriteria } from './search-definition';

export class SearchDefinitionBuilder {
  private readonly definition = new SearchDefinition();

  criteria(criteria: readonly SearchCriteria[] = []) {
    this.definition.criteria.push(...criteria);
    return this;
  }

  SearchByList(field: string, values: SearchCriteria['values']) {
    return this.criteria([{ values, field, operator: 'In' }]);
  }

  SearchByForDeviceRequest(request: ForDeviceRequest) {
    this.definition.forDeviceRequest = request;
    return this;
  }

  column(name: string) {
    return this.columns([name]);
  }

  columns(names: readonly string[]) {
    this.definition.columns.push(...names);
    return this;
  }

  includeSubObjects(include: boolean) {
    this.definition.includeSubObjects = include;
    return this;
  }

  orderBy(field: string, direction: string) {
    this.definition.sorting.push({ field, direction });
    return this;
  }

  Create() {
    return this.definition;
  }
}
