/*
 * Keeps the components on the device and finds them by typed or scanned text. The list of hits and
 * their count share one condition, so that both speak of the same rows. Records from the server
 * pass through upsertStatements, which puts moves that are still pending back on top of them.
 */
import { Injectable } from '@angular/core';
import { isPending, selectPending } from '@/shared/changeLog/services/pending-statements';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import {
  allOf,
  anyOf,
  statement,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { hasCode, isSameText } from '@/tools/database/text-search';
import { ComponentEntity } from '../model/component.entity';

@Injectable({ providedIn: 'root' })
export class ComponentDatabaseService extends BaseDatabaseEntity<ComponentEntity> {
  readonly dbTableName = 'component';
  readonly newAble = ComponentEntity;

  /**
   * What the server tells of a component does not move back one whose new position it has not taken yet: the
   * next new job would take the old one there.
   */
  override upsertStatements(components: readonly ComponentEntity[]): SqlStatement[] {
    const statements = super.upsertStatements(components);
    const isMove = `changeType = 'ComponentGPSCoordinate'`;
    // The newest pending move wins, by the highest rowid in the change log. The outer WHERE
    // matters: for a component without such a move the inner SELECT gives no row, and its position
    // would become NULL.
    const keepMoves = `UPDATE component SET (gpsLatitude, gpsLongitude) = (
        SELECT componentGPSLatitude, componentGPSLongitude
          FROM changeLog JOIN job ON job.guid = primaryReferenceGuid
          WHERE objectGuid = component.guid AND ${isMove} AND ${isPending}
          ORDER BY changeLog.rowid DESC LIMIT 1)
      WHERE guid IN (${selectPending('objectGuid', isMove)})`;
    // The restoring statement has to come last, as it overwrites the coordinates that the upserts
    // have just written. Where there is nothing to upsert, it is left out as well.
    return statements.length > 0 ? [...statements, statement(keepMoves)] : [];
  }

  protected override selectHits(text: string, condition?: SqlCondition, isQr = false) {
    const found = this.getSearchCondition(text, condition, isQr);
    return this.selectFullyPopulatedData(found).orderBy('component.componentNo');
  }

  /** The number of components that `searchLike` finds. */
  async searchLikeCount(text: string, condition?: SqlCondition, isQr = false): Promise<number> {
    const found = this.selectFullyPopulatedData(this.getSearchCondition(text, condition, isQr));
    // Workaround (typeorm 1.1): `getCount` looks for doubles among the keys. Without this, a search takes longer.
    const counted = await found.select('COUNT(*)', 'count').getRawOne<{ count: number }>();
    return Number(counted!.count);
  }

  /**
   * Builds the statement without running it, so the caller can put it in a batch with others.
   * Missing coordinates are stored as NULL; a missing guid changes no row, since in SQL nothing
   * equals NULL.
   */
  positionStatement(
    guid: string | null | undefined,
    gpsLatitude: number | null | undefined,
    gpsLongitude: number | null | undefined,
  ): SqlStatement {
    const sql = 'UPDATE component SET gpsLatitude = ?, gpsLongitude = ? WHERE guid = ?';
    return statement(sql, gpsLatitude ?? null, gpsLongitude ?? null, guid ?? null);
  }

  /**
   * The guid is not among these columns, because matchesText compares it separately and as a
   * whole.
   */
  protected override getSearchColumns() {
    return ['componentNo', 'name', 'componentNoStructure', 'componentNameStructure', 'qrCode'];
  }

  private getSearchCondition(text: string, condition: SqlCondition | undefined, isQr: boolean) {
    return allOf(condition, isQr ? this.hasCode(text) : this.matchesText(text));
  }

  /**
   * A code is the component's number or QR code, or "cp" followed by its guid or number, as in
   * "cpC2" for C2.
   */
  private hasCode(code: string): SqlCondition {
    const columns = ['component.componentNo', 'component.qrCode'];
    return hasCode(code, columns, 'cp', ['component.guid', 'component.componentNo']);
  }

  /**
   * A guid matches whatever else the component lacks, so "p-3" finds P-3 although it has no
   * number. If the text yields no words, the list shows the components that have a number.
   */
  private matchesText(text: string): SqlCondition {
    const words = this.getSearchLikeExpression(text ?? '');
    return anyOf(
      where(isSameText('component.guid', 'text'), { text }),
      words.sql ? words : where('component.componentNo IS NOT NULL'),
    );
  }
}
