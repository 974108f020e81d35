import { Injectable, inject } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';

/** What the server lets the logged-in user do. Without a list the user may do nothing. */
@Injectable({ providedIn: 'root' })
export class UserRightService {
  private readonly storage = inject(LocalStorageService);
  private userRights: readonly string[] = [];

  constructor() {
    BaseDatabaseEntity.connectionEventEmitter.subscribe(() => void this.updateUserRights());
  }

  async setUserRights(rights: string[] | null): Promise<void> {
    await this.storage.SetUserRights(rights);
    await this.updateUserRights();
  }

  async updateUserRights(): Promise<void> {
    this.userRights = (await this.storage.getUserRights()) ?? [];
  }

  hasUserRight(right: string): boolean {
    return this.userRights.includes(right);
  }

  haveCounterUserRights(): boolean {
    return (
      this.hasAll('Counter', 'CounterType') &&
      (this.hasUserRight('Counter_Update') || this.hasUserRight('AllowEnterCounterValue'))
    );
  }

  haveStockUserRights(): boolean {
    return this.hasUserRight('SparePartWarehouseTransaction');
  }

  haveMeasurementUserRights(): boolean {
    return this.hasAll('Measure', 'Measure_Update');
  }

  haveCreateRunOnceJobUserRights(): boolean {
    return this.hasUserRight('Job_CreateRunOnceJob');
  }

  haveCreateRunOnceJobUpdate(): boolean {
    return this.hasUserRight('Job_Update');
  }

  haveUpdateKolvaneFormUserRights(): boolean {
    return this.hasUserRight('Form_Update');
  }

  haveItemUserRights(): boolean {
    return this.hasUserRight('SparePart');
  }

  haveResourceUserRights(): boolean {
    return this.hasUserRight('Resource');
  }

  haveJobGroupUserRights(): boolean {
    return this.hasUserRight('JobGroup');
  }

  haveJobHistoryUserRights(): boolean {
    return this.hasUserRight('JobHistory');
  }

  haveCompoentViewRights(): boolean {
    return this.hasUserRight('Component');
  }

  haveCompoentUpdateRights(): boolean {
    return this.hasUserRight('Component_Update');
  }

  /** What a run fetches only for whoever has the right to it. */
  listReadableAreas(): string[] {
    const areas = {
      stock: this.haveStockUserRights(),
      items: this.haveItemUserRights(),
      resources: this.haveResourceUserRights(),
      jobGroups: this.haveJobGroupUserRights(),
      measurements: this.haveMeasurementUserRights(),
      counters: this.haveCounterUserRights(),
    };
    return Object.entries(areas).flatMap(([area, isReadable]) => (isReadable ? [area] : []));
  }

  private hasAll(...rights: string[]): boolean {
    return rights.every((right) => this.hasUserRight(right));
  }
}
