/*
 * Reaches the server's records of components. Searches ask for the columns that columnsOfServer
 * picks from the versioned list, and updateComponent submits one whole record under an optional
 * unit number, through calls inherited from the API base.
 */
import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { columnsOfServer, type VersionedColumns } from '@/shared/api/search/versioned-columns';
import type { ComponentEntity } from '../model/component.entity';

const COLUMNS: VersionedColumns = [
  ['', ['ComponentNo', 'Name', 'ComponentNoStructure', 'ComponentNameStructure']],
  ['5.15.11', ['DocumentGroupNo']],
  ['5.15.18', ['QRCode', 'ComponentTypeNo']],
  ['5.15.22', ['GPSLatitude', 'GPSLongitude']],
  ['5.15.29', ['latestHistoryGuid']],
];

@Injectable({ providedIn: 'root' })
export class ComponentApiService extends ApiBaseService<ComponentEntity> {
  protected readonly apiControllerName = 'Components';
  protected readonly entityNameKey = 'Component.Component';

  /**
   * A getter works the list out again at each read, so it is not fixed when the service is
   * constructed.
   */
  protected get searchColumnsForEntity() {
    return columnsOfServer(COLUMNS);
  }

  /** Answers the component as the server holds it after the change. */
  updateComponent(
    component: ComponentEntity,
    unitNoScope?: string | null,
  ): Promise<ComponentEntity> {
    return this.submitRecord('Components/appSubmit', component, unitNoScope);
  }
}
