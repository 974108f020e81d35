import { Injectable, inject } from '@angular/core';
import { ItemService } from '@/job/item/services/item.service';
import type { ChangeLogEntity, ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { groupBy } from '@/tools/values';
import type { StockAdjustmentEntity } from '../model/stock-adjustment.entity';
import type { StockMovementEntity } from '../model/stock-movement.entity';
import { StockAdjustmentApiService } from './stock-adjustment-api.service';
import { StockAdjustmentDatabaseService } from './stock-adjustment-database.service';
import { StockMovementApiService } from './stock-movement-api.service';
import { StockMovementDatabaseService } from './stock-movement-database.service';

const ADJUSTMENTS: ChangeType[] = ['WriteStockDown', 'StockTake', 'WriteStockUp'];

interface StockChange {
  /** Of the adjustment or movement. */
  guid: string;
  isAdjustment: boolean;
  itemGuid?: string | null;
  /** By which the units know the items that they send each other. */
  itemNo?: string | null;
  send: () => Promise<unknown>;
}

/**
 * Sends what was done to the stock, each under its own unit, whichever is selected. The changes of an item go
 * in the order in which they were made: a count is right at that moment only. Behind one that the server
 * refuses, the later ones wait.
 */
@Injectable({ providedIn: 'root' })
export class StockSubmitService {
  private readonly adjustments = inject(StockAdjustmentDatabaseService);
  private readonly adjustmentApi = inject(StockAdjustmentApiService);
  private readonly movements = inject(StockMovementDatabaseService);
  private readonly movementApi = inject(StockMovementApiService);
  private readonly items = inject(ItemService);
  private readonly units = inject(UnitService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly submits = inject(SubmitService);

  /** What was moved before an adjustment goes with it. */
  submitStockAdjustment(): Promise<void> {
    return this.submit((queue) => queue.findLastIndex(({ isAdjustment }) => isAdjustment) + 1);
  }

  /** An adjustment that is left has been refused, or waits behind what was: its item's turn is over. */
  submitStockMovements(): Promise<void> {
    return this.submit((queue) =>
      queue.some(({ isAdjustment }) => isAdjustment) ? 0 : queue.length,
    );
  }

  private async submit(countDue: (queue: readonly StockChange[]) => number): Promise<void> {
    for (const queue of groupBy(await this.getPending(), 'itemNo').values()) {
      const due = queue.slice(0, countDue(queue));
      const isDone = await this.submits.submitInOrder(
        due,
        ({ send }) => send(),
        (change, reason) => this.refuse(change, reason),
      );
      if (isDone) continue;
      for (const { guid } of queue.slice(due.length)) await this.changeLog.markWaiting(guid);
    }
  }

  /** The oldest first. */
  private async getPending(): Promise<StockChange[]> {
    const changes = await this.changeLog.getPending([...ADJUSTMENTS, 'StockMovement']);
    const adjustments = groupBy(await this.adjustments.getAllPending(), 'guid');
    const movements = groupBy(await this.movements.getStockMovementsToSubmit(), 'guid');
    return changes.flatMap((change): StockChange[] => {
      const { objectGuid: guid, primaryReferenceGuid: itemGuid, displayName } = change;
      const [adjustment] = adjustments.get(guid) ?? [];
      const [movement] = movements.get(guid) ?? [];
      if (adjustment) {
        const send = () => this.sendAdjustment(adjustment, change);
        return [{ guid, isAdjustment: true, itemGuid, itemNo: adjustment.itemNo, send }];
      }
      const send = () => this.sendMovement(movement, change);
      return movement ? [{ guid, isAdjustment: false, itemGuid, itemNo: displayName, send }] : [];
    });
  }

  private async sendAdjustment(adjustment: StockAdjustmentEntity, change: ChangeLogEntity) {
    // The office may have deleted the item; other units have items of the same number.
    const item = await this.items.getByGuid(change.primaryReferenceGuid ?? '');
    const unit = await this.units.getUnitOrSelected(item?.unitGuid ?? change.unitGuid);
    const unitNo = this.submits.requireUnit(unit);
    await this.changeLog.markOnTheirWay([change]);
    await this.adjustmentApi.adjustStock(adjustment, unitNo);
    await this.adjustments.batch(this.changeLog.sentStatements([change]));
  }

  private async sendMovement(movement: StockMovementEntity, change: ChangeLogEntity) {
    const unit = await this.units.getUnitOrSelected(movement.originUnitGuid);
    const unitNo = this.submits.requireUnit(unit);
    await this.changeLog.markOnTheirWay([change]);
    await this.movementApi.moveStock(movement, unitNo);
    await this.movements.batch(this.changeLog.sentStatements([change]));
  }

  /**
   * This attempt, or an earlier one, may have arrived all the same. Then the stock that the server tells holds it
   * already, and what waits counts twice here, until the next run asks for the item once more.
   */
  private async refuse({ guid, itemGuid }: StockChange, reason: string) {
    const [change] = await this.changeLog.getPendingOf(guid);
    if (change?.syncLock) await this.changeLog.askAnew(itemGuid);
    await this.changeLog.markRefused(guid, reason);
  }
}
