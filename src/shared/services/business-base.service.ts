import { inject } from '@angular/core';
import { NotStoredError } from '@/errors/not-stored-error';
import type { ApiBaseService } from '@/shared/api/api-base.service';
import type { AppRequest } from '@/shared/api/request/app-request';
import type { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import type { SearchDefinition } from '@/shared/api/search/search-definition';
import { UnitDatabaseService } from '@/shared/unit/services/unit-database.service';
import { where, type SqlCondition, type SqlStatement } from '@/tools/database/sql';
import { EventTopic } from '@/tools/event-topics';
import type { FoundRows } from '@/tools/found-rows';
import type { BaseDatabaseEntity } from './base-database-entity.service';
import { DamageReport } from './damage-report';
import { EventsService } from './events.service';

type StoredRecord = object & { guid?: string };

/** The one place for an area's records that live on the device only. */
export abstract class LocalBusinessService<
  Row extends StoredRecord,
  Table extends BaseDatabaseEntity<Row> = BaseDatabaseEntity<Row>,
> {
  protected abstract readonly databaseService: Table;

  /** The last search made through this service; search screens open with it. */
  lastSearchValue?: string;
  lastSearchWasQr = false;

  constructor() {
    // It would hide the records from the next user.
    inject(EventsService).subscribe(EventTopic.UserChanged, () => {
      this.lastSearchValue = undefined;
      this.lastSearchWasQr = false;
    });
  }

  /** For the other services of the same area; screens and other areas ask this service. */
  databaseServiceExposed(): Table {
    return this.databaseService;
  }

  getAll(): Promise<Row[]> {
    return this.databaseService.getAll();
  }

  /** A search screen lists a few records at once, and waits for a search among many. */
  getCountForUnit(unitGuid: string): Promise<number> {
    return this.databaseService.getCountForUnit(unitGuid);
  }

  getByGuid(guid: string): Promise<Row | undefined> {
    return this.databaseService.getByGuid(guid);
  }

  getByGuidComplete(guid: string): Promise<Row | undefined> {
    return this.databaseService.getByGuidComplete(guid);
  }

  updateOrInsertEntity(record: Row): Promise<Row> {
    return this.databaseService.updateOrInsertEntity(record);
  }

  updateOrInsertEntities(records: readonly Row[]): Promise<readonly Row[]> {
    return this.databaseService.updateOrInsertEntities(records);
  }

  searchLike(text: string, condition?: SqlCondition, qrSearch = false): Promise<Row[]> {
    this.lastSearchValue = text;
    this.lastSearchWasQr = qrSearch;
    return this.databaseService.searchLike(text, condition, qrSearch);
  }

  /** Like `searchLike`, for a list that can be long: it reads the records that come into view. */
  find(
    text: string,
    condition?: SqlCondition,
    qrSearch = false,
    atMost?: number,
  ): Promise<FoundRows<Row>> {
    this.lastSearchValue = text;
    this.lastSearchWasQr = qrSearch;
    return this.databaseService.find(text, condition, qrSearch, atMost);
  }

  searchInUnit(text: string, unitGuid: string, qrSearch = false): Promise<Row[]> {
    return this.searchLike(text, this.isOfUnit(unitGuid), qrSearch);
  }

  findInUnit(
    text: string,
    unitGuid: string,
    qrSearch = false,
    atMost?: number,
  ): Promise<FoundRows<Row>> {
    return this.find(text, this.isOfUnit(unitGuid), qrSearch, atMost);
  }

  deleteEntity(record: Row): Promise<void> {
    return this.databaseService.deleteEntity(record);
  }

  deleteByGuid(guid: string): Promise<void> {
    return this.databaseService.batch([this.databaseService.deleteStatement(guid)]);
  }

  cleanupDataMarkedForDeletion(): Promise<void> {
    return this.databaseService.cleanupDataMarkedForDeletion();
  }

  protected isOfUnit(unitGuid: string): SqlCondition {
    return where(`${this.databaseService.dbTableName}.unitGuid = :unitGuid`, { unitGuid });
  }
}

/** The one place for an area's records: on the device, and fetched from the server. */
export abstract class BusinessBaseService<
  Row extends StoredRecord,
  Table extends BaseDatabaseEntity<Row> = BaseDatabaseEntity<Row>,
> extends LocalBusinessService<Row, Table> {
  protected abstract readonly apiService: ApiBaseService<Row>;
  private readonly unitTable = inject(UnitDatabaseService);
  protected readonly damage = inject(DamageReport);

  /** Among the records of the selected unit. */
  async findOfUnit(text: string, qrSearch = false): Promise<FoundRows<Row>> {
    const { guid: unitGuid = null } = await this.unitTable.getSelectedUnit();
    const ofUnit = where(`${this.databaseService.dbTableName}.unitGuid = :unitGuid`, { unitGuid });
    return this.find(text, ofUnit, qrSearch);
  }

  search(definition: SearchDefinition, unitNo?: string | null): Promise<Row[]> {
    return this.apiService.search(definition, unitNo);
  }

  /**
   * Fetches, stores and then confirms the selected unit's rows. They replace the stored ones when the
   * device asks for everything: with `forceDelete` it always does. `onFetched` hears of the rows before they
   * are stored.
   */
  async searchAndConfirmForUnit(
    request: ForDeviceRequest,
    includeSubObjects = false,
    forceDelete = false,
    onFetched?: (rows: Row[]) => void | Promise<void>,
  ): Promise<Row[]> {
    const { guid, unitNo } = await this.unitTable.getSelectedUnit();
    request.fullSynchronization ||= forceDelete;
    return this.apiService.searchAndConfirm(request, includeSubObjects, unitNo, async (rows) => {
      await onFetched?.(rows);
      const replaces = request.fullSynchronization && guid;
      const old = replaces ? this.databaseService.deleteForUnitStatements(guid) : [];
      return this.storeReadable(rows, old);
    });
  }

  /** How many rows `searchAndConfirmForUnit` would fetch. */
  async countNewsForUnit(request: ForDeviceRequest): Promise<number> {
    const { unitNo } = await this.unitTable.getSelectedUnit();
    return this.apiService.countNews(request, unitNo);
  }

  /** Like `searchAndConfirmForUnit`, for records that belong to no unit. */
  searchAndConfirm(
    request: ForDeviceRequest,
    unitNo?: string | null,
    onFetched?: (rows: Row[]) => void | Promise<void>,
  ): Promise<Row[]> {
    return this.apiService.searchAndConfirm(request, false, unitNo, async (rows) => {
      await onFetched?.(rows);
      const old = request.fullSynchronization ? this.databaseService.deleteAllStatements() : [];
      return this.storeReadable(rows, old);
    });
  }

  /** Asks a controller's `appRequest` for what concerns the units that the device works on. */
  async receiveData<Answer = Row[]>(): Promise<Answer> {
    const request = await this.generateAppRequest();
    return this.apiService.postAppRequest(await this.addDeviceDataToRequest(request));
  }

  async generateAppRequest(): Promise<AppRequest> {
    const units = await this.unitTable.getUnitsMarkedForSync();
    return { unitGuidList: units.map((unit) => unit.guid) };
  }

  /** Areas that tell the server what the device already holds override this. */
  protected addDeviceDataToRequest(request: AppRequest): Promise<AppRequest> {
    return Promise.resolve(request);
  }

  /** One damaged record keeps none of the others away. */
  protected async storeReadable(rows: Row[], removeOld: SqlStatement[]): Promise<void> {
    try {
      await this.storeReceived(rows, removeOld);
    } catch (error) {
      if (error instanceof NotStoredError) throw error;
      const kind = this.apiService.translatedEntityName;
      const readable = this.damage.readEach(rows, kind, (row) => {
        this.databaseService.upsertStatements([row]);
        return row;
      });
      if (readable.length === rows.length) throw error;
      // An answer that cannot be read at all takes the place of nothing.
      if (readable.length > 0) await this.storeReceived(readable, removeOld);
    }
  }

  /** Old rows go in the same stroke in which the new ones come: a failure leaves the old ones. */
  protected storeReceived(rows: Row[], removeOld: SqlStatement[]): Promise<void> {
    return this.databaseService.batch([
      ...removeOld,
      ...this.databaseService.upsertStatements(rows),
    ]);
  }
}
