import type { ForDeviceRequest } from '../request/for-device-request';

export interface SearchCriteria {
  values: (string | number | boolean)[];
  field: string;
  operator: 'Equals' | 'In';
}

interface OrderBy {
  field: string;
  direction: string;
}

/** The body of a controller's searches. The keys go out in this order. */
export class SearchDefinition {
  distinct = false;
  includeSubObjects = false;
  columns: string[] = [];
  criteria: SearchCriteria[] = [];
  sorting: OrderBy[] = [];
  forDeviceRequest?: ForDeviceRequest;
}
