import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { allOf, where, type SqlCondition } from '@/tools/database/sql';
import { isSameText } from '@/tools/database/text-search';
import { isNullOrEmpty } from '@/tools/values';
import { ItemLocationEntity } from '../model/item-location.entity';

/** Some servers write it where a location has no other above it. */
const NO_GUID = '00000000-0000-0000-0000-000000000000';

const isDirectlyIn = `
  itemLocation.warehouseGuid = :container
    AND ifnull(itemLocation.parentLocationGuid, '${NO_GUID}') IN ('', '${NO_GUID}')
  OR itemLocation.parentLocationGuid = :container`;

/** A circle of parents ends it: UNION takes no location twice. */
const isAnywhereIn = `
  itemLocation.guid IN (
    WITH RECURSIVE within(guid) AS (
      SELECT place.guid FROM itemLocation place
        WHERE place.warehouseGuid = :container OR place.parentLocationGuid = :container
      UNION
      SELECT place.guid FROM itemLocation place JOIN within ON place.parentLocationGuid = within.guid
    )
    SELECT guid FROM within)`;

@Injectable({ providedIn: 'root' })
export class ItemLocationDatabaseService extends BaseDatabaseEntity<ItemLocationEntity> {
  readonly dbTableName = 'itemLocation';
  readonly newAble = ItemLocationEntity;

  /**
   * What lies directly in a warehouse or location; a search looks at all that lies anywhere in it, or
   * everywhere when there is no container.
   */
  getItemLocationForWarehouse(
    container: string | null | undefined,
    text?: string | null,
    isQr = false,
  ): Promise<ItemLocationEntity[]> {
    const isIn = isNullOrEmpty(text) ? isDirectlyIn : isAnywhereIn;
    return this.fetch(
      allOf(container ? where(isIn, { container }) : undefined, this.matches(text, isQr)),
      'itemLocation.itemLocationNo',
    );
  }

  getItemLocationFavorites(
    text: string | null | undefined,
    guids: readonly string[],
    isQr = false,
  ): Promise<ItemLocationEntity[]> {
    const isFavorite = where('itemLocation.guid IN (SELECT value FROM json_each(:guids))', {
      guids: JSON.stringify(guids),
    });
    return this.fetch(allOf(isFavorite, this.matches(text, isQr)), 'itemLocation.itemLocationNo');
  }

  protected override getSearchColumns() {
    return ['itemLocationNo', 'name'];
  }

  /** The label of a location reads "lo" and its guid. */
  private matches(text: string | null | undefined, isQr: boolean): SqlCondition | undefined {
    if (isNullOrEmpty(text)) return undefined;
    return isQr && text.startsWith('lo')
      ? where(isSameText('itemLocation.guid', 'guid'), { guid: text.slice(2) })
      : this.getSearchLikeExpression(text);
  }
}
