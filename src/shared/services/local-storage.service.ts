import { Injectable, inject } from '@angular/core';
import { type OverviewFilterType, type SideMenuPage } from '@/shared/model/types';
import { KeyValueStore } from '@/tools/device/key-value-store';
import { newGuid } from '@/tools/guid';
import type { PictureTarget } from './picture-target';
import { isNullOrEmpty } from '@/tools/values';

/**
 * The device's identity, preferences and flags. They live apart from the local database, so clearing
 * that leaves them in place. A write can be left unawaited: a later read still sees it.
 */
@Injectable({ providedIn: 'root' })
export class LocalStorageService {
  /** Set by a migration whose new columns only a full synchronization can fill. */
  static setFullSyncAfterUpgrade = false;

  private readonly store = inject(KeyValueStore);
  private isFullSyncAskedAnew = false;

  /** Makes sure of the device id; false when the store failed. */
  async initialize(): Promise<boolean> {
    try {
      await this.ensureDeviceHasDeviceId();
      return true;
    } catch {
      return false;
    }
  }

  /**
   * A backup brings these settings to another device, but not the database. It must not answer to the name of
   * the former one either: what the server has told the one, it does not tell the other.
   */
  async startOnNewDevice(): Promise<void> {
    await this.setOpenBefore(false);
    await this.setFullSyncNextTime(true);
    await this.store.set('deviceId', newGuid());
  }

  getDeviceId(): Promise<string | undefined> {
    return this.store.get('deviceId');
  }

  getOpenBefore(): Promise<boolean | undefined> {
    return this.store.get('openBefore');
  }

  setOpenBefore(value = true): Promise<void> {
    return this.store.set('openBefore', value);
  }

  /** A device that has never synchronized asks for everything. */
  async getFullSyncNextTime(): Promise<boolean> {
    return (await this.store.get<boolean>('fullSyncNextTime')) ?? true;
  }

  setFullSyncNextTime(enabled: boolean): Promise<void> {
    this.isFullSyncAskedAnew = enabled;
    return this.store.set('fullSyncNextTime', enabled);
  }

  /**
   * Whether the run that begins fetches everything. It fetches one unit, and what the user may read of it: the
   * others are due when they are selected. What is asked for from now on is for the next one.
   */
  async beginFullSync(...parts: string[]): Promise<boolean> {
    this.isFullSyncAskedAnew = false;
    const fresh = await this.getFreshParts();
    const isStale = fresh && !parts.every((part) => fresh.includes(part));
    return isStale || this.getFullSyncNextTime();
  }

  /** That run has fetched what was due of these. */
  async resetFullSync(...parts: string[]): Promise<void> {
    const others = (await this.getFullSyncNextTime()) ? [] : await this.getFreshParts();
    await this.store.set('freshUnits', [...new Set([...(others ?? []), ...parts])]);
    if (!this.isFullSyncAskedAnew) await this.setFullSyncNextTime(false);
  }

  /** Those that were fetched since everything was asked for; no value until a run has ended well. */
  private getFreshParts(): Promise<string[] | undefined> {
    return this.store.get('freshUnits');
  }

  getPictureTarget(): Promise<PictureTarget | undefined> {
    return this.store.get('pictureTarget');
  }

  setPictureTarget(target: PictureTarget | null): Promise<void> {
    return this.store.set('pictureTarget', target);
  }

  getLastLocationPath(): Promise<string | undefined> {
    return this.store.get('lastLocationPath');
  }

  setLastLocationPath(path: string): Promise<void> {
    return this.store.set('lastLocationPath', path);
  }

  getLastFilter(): Promise<OverviewFilterType | undefined> {
    return this.store.get('lastFilter');
  }

  setLastFilter(filter: OverviewFilterType | null): Promise<void> {
    return this.store.set('lastFilter', filter);
  }

  getSideMenuPage(): Promise<SideMenuPage | undefined> {
    return this.store.get('SideMenuPage');
  }

  setSideMenuPage(page: SideMenuPage): Promise<void> {
    return this.store.set('SideMenuPage', page);
  }

  getLastJobListChecksum(): Promise<string | undefined> {
    return this.store.get('lastJobListChecksum');
  }

  setLastJobListChecksum(checksum: string | null | undefined): Promise<void> {
    return this.store.set('lastJobListChecksum', checksum);
  }

  getCallToSyncAction(): Promise<boolean | undefined> {
    return this.store.get('callToSyncAction');
  }

  setCallToSyncAction(show: boolean): Promise<void> {
    return this.store.set('callToSyncAction', show);
  }

  /** Whether `/api` follows the server address; no value while that is not yet determined. */
  getUsePelmoraAPI(): Promise<boolean | undefined> {
    return this.store.get('usePelmoraAPI');
  }

  setUsePelmoraAPI(value: boolean | null | undefined): Promise<void> {
    return this.store.set('usePelmoraAPI', value);
  }

  /** The server whose records the device still holds, once the connection leads to another one. */
  getFormerServer(): Promise<string | undefined> {
    return this.store.get('formerServer');
  }

  setFormerServer(address: string | null): Promise<void> {
    return this.store.set('formerServer', address);
  }

  /** In how many runs something has failed, by what it was. */
  async getFailedRuns(): Promise<Record<string, number>> {
    return (await this.store.get<Record<string, number>>('failedRuns')) ?? {};
  }

  setFailedRuns(runs: Record<string, number>): Promise<void> {
    return this.store.set('failedRuns', runs);
  }

  getDistanceSliderValue(): Promise<number | undefined> {
    return this.store.get('distanceSliderValue');
  }

  setDistanceSliderValue(kilometres: number): Promise<void> {
    return this.store.set('distanceSliderValue', kilometres);
  }

  getLastStockListSelected(): Promise<'stocks' | 'favorite' | undefined> {
    return this.store.get('lastStockListSelected');
  }

  setLastStockListSelected(view: 'stocks' | 'favorite'): Promise<void> {
    return this.store.set('lastStockListSelected', view);
  }

  async getStockFavorite(): Promise<string[]> {
    return (await this.store.get<string[]>('stockFavorite')) ?? [];
  }

  setStockFavorite(itemLocationGuids: string[]): Promise<void> {
    return this.store.set('stockFavorite', itemLocationGuids);
  }

  getUserRights(): Promise<string[] | undefined> {
    return this.store.get('UserRights');
  }

  SetUserRights(rights: string[] | null): Promise<void> {
    return this.store.set('UserRights', rights);
  }

  private async ensureDeviceHasDeviceId(): Promise<void> {
    if (isNullOrEmpty(await this.getDeviceId())) await this.store.set('deviceId', newGuid());
  }
}
