import { Injectable, inject } from '@angular/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { ComponentEntity } from '../model/component.entity';
import { ComponentApiService } from './component-api.service';
import { ComponentDatabaseService } from './component-database.service';

@Injectable({ providedIn: 'root' })
export class ComponentService extends BusinessBaseService<ComponentEntity> {
  protected readonly databaseService = inject(ComponentDatabaseService);
  protected readonly apiService = inject(ComponentApiService);
  private readonly units = inject(UnitService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly submitter = inject(SubmitService);

  /** Whether the last search was submitted, and not just typed; the search screen keeps it here. */
  searchSubmit?: boolean;

  /** The number of components that `searchInUnit` finds. It is not remembered as a search. */
  searchLikeCount(text: string, unitGuid: string, qrSearch = false): Promise<number> {
    return this.databaseService.searchLikeCount(text, this.isOfUnit(unitGuid), qrSearch);
  }

  /** The one component of the unit that has the scanned code; several are as good as none. */
  async findByCode(code: string, unitGuid: string): Promise<ComponentEntity | undefined> {
    const found = await this.searchInUnit(code, unitGuid, true);
    return found.length === 1 ? found[0] : undefined;
  }

  /** The component as the server holds it. */
  getByID(componentNo: string, unitNoScope?: string | null): Promise<ComponentEntity> {
    return this.apiService.requireByID(componentNo, unitNoScope);
  }

  /**
   * Only the coordinates go to the server; the rest of its record stays as it is there. A new job brings
   * them along also where nobody has moved the component, and not every user may change one.
   */
  async updateGpsComponent(changed: ComponentEntity): Promise<ComponentEntity> {
    const unitNo = this.submitter.requireUnit(await this.units.getUnitOrSelected(changed.unitGuid));
    const pending = await this.changeLog.getPendingOf(changed.guid);
    const component = await this.getByID(changed.componentNo ?? '', unitNo);
    const { gpsLatitude, gpsLongitude } = changed;
    const isThere =
      component.gpsLatitude === gpsLatitude && component.gpsLongitude === gpsLongitude;
    const moved = { ...component, gpsLatitude, gpsLongitude };
    const answer = isThere ? component : await this.apiService.updateComponent(moved, unitNo);
    const moves = pending.filter(({ changeType }) => changeType === 'ComponentGPSCoordinate');
    await this.databaseService.batch(this.changeLog.sentStatements(moves));
    return answer;
  }

  /** What the server says of the component now. The device keeps which job was done on it last. */
  async confirm(component: ComponentEntity): Promise<ComponentEntity> {
    const { unitNo } = await this.units.getUnitOrSelected(component.unitGuid);
    const current = await this.getByID(component.componentNo ?? '', unitNo);
    const { latestHistoryGuid } = current;
    await this.updateOrInsertEntity(Object.assign(component, { latestHistoryGuid }));
    return current;
  }

  /** Puts the component under another one, on the server first. Without a parent the server decides. */
  async moveComponent(component: ComponentEntity, parent?: ComponentEntity): Promise<void> {
    const { unitNo } = await this.units.getUnitOrSelected(component.unitGuid);
    // What others have changed meanwhile stays.
    const current = await this.getByID(component.componentNo ?? '', unitNo);
    const parentComponentNo = parent?.componentNo ?? undefined;
    const moved = await this.apiService.updateComponent({ ...current, parentComponentNo }, unitNo);
    const { componentNameStructure, componentNoStructure, latestHistoryGuid } = moved;
    const answer = { componentNameStructure, componentNoStructure, latestHistoryGuid };
    await this.updateOrInsertEntity(Object.assign(component, answer));
  }
}
