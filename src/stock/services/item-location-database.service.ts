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
   * What lies directly in a warehouse, or in a location when its guid is given; a search looks at all that
   * lies anywhere in it, or everywhere without one.
   */
  getItemLocationForWarehouse(
    warehouseGuid: string | null | undefined,
    searchString?: string | null,
    qrSearch = false,
  ): Promise<ItemLocationEntity[]> {
    const isIn = isNullOrEmpty(searchString) ? isDirectlyIn : isAnywhereIn;
    return this.fetch(
      allOf(
        warehouseGuid ? where(isIn, { container: warehouseGuid }) : undefined,
        this.matches(searchString, qrSearch),
      ),
      'itemLocation.itemLocationNo',
    );
  }

  getItemLocationFavorites(
    searchString: string | null | undefined,
    itemLocationGuids: readonly string[],
    qrSearch = false,
  ): Promise<ItemLocationEntity[]> {
    const isFavorite = where('itemLocation.guid IN (SELECT value FROM json_each(:guids))', {
      guids: JSON.stringify(itemLocationGuids),
    });
    return this.fetch(
      allOf(isFavorite, this.matches(searchString, qrSearch)),
      'itemLocation.itemLocationNo',
    );
  }

  protected override getSearchColumns() {
    return ['itemLocationNo', 'name'];
  }

  /** The label of a location reads "lo" and its guid. */
  private matches(
    searchString: string | null | undefined,
    qrSearch: boolean,
  ): SqlCondition | undefined {
    if (isNullOrEmpty(searchString)) return undefined;
    return qrSearch && searchString.startsWith('lo')
      ? where(isSameText('itemLocation.guid', 'guid'), { guid: searchString.slice(2) })
      : this.getSearchLikeExpression(searchString);
  }
}
