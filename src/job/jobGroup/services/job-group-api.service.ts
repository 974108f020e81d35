import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import {
  columnsOfServer,
  serverHas,
  type VersionedColumns,
} from '@/shared/api/search/versioned-columns';
import type { JobGroupEntity } from '../model/job-group.entity';

const HIDDEN_SINCE = '5.15.19';

const COLUMNS: VersionedColumns = [
  ['', ['JobGroupNo', 'Name']],
  ['5.15.17', ['GracePeriod', 'RequireRemark']],
  [HIDDEN_SINCE, ['DoNotShowInApp']],
  // Servers of the 5.15 line up to this number do not know the column.
  ['5.15.226', ['ItemUsageMandatoryOnJobHistory']],
];

@Injectable({ providedIn: 'root' })
export class JobGroupApiService extends ApiBaseService<JobGroupEntity> {
  protected readonly apiControllerName = 'JobGroups';
  protected readonly entityNameKey = 'JobGroup.JobGroup';

  protected get searchColumnsForEntity() {
    return columnsOfServer(COLUMNS);
  }

  protected override deviceSearch(request: ForDeviceRequest, includeSubObjects: boolean) {
    const search = super.deviceSearch(request, includeSubObjects);
    return serverHas(HIDDEN_SINCE)
      ? search.criteria([{ field: 'DoNotShowInApp', operator: 'Equals', values: [false] }])
      : search;
  }
}
