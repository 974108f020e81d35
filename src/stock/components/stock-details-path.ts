interface Place {
  objectGuid: string;
  warehouseGuid?: string | null;
  itemLocationGuid: string | null;
}

/** The path of the page for an item at a place; "null" stands for no location. */
export function stockDetailsPath({ objectGuid, warehouseGuid, itemLocationGuid }: Place): string {
  return `StockDetails/${objectGuid}/${warehouseGuid}/${itemLocationGuid}`;
}
