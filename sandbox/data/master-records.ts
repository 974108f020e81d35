/*
 * Turns the seed of one unit into the flat records of its master data. Nested components and
 * locations are walked from the top, so a parent stands before its parts and hands down its guid.
 * Links are mostly not looked up but computed again from the same kind and numbers, so these must
 * agree between the functions. Two calls depend on earlier results: resources are built from the
 * user records, and job templates from the job group and resource records.
 */
import { guidOf } from '../ids.ts';
import type {
  ComponentRecord,
  ItemLocationRecord,
  ItemRecord,
  ServerRecord,
  WarehouseRecord,
} from '../records.ts';
import { type Account, unitGuid, userGuid } from './accounts.ts';
import type { ComponentSeed, ItemSeed, LocationSeed, UnitSeed } from './seed.ts';

/** Guids and base fields of one unit's records. */
export function makerFor(unitNo: string) {
  const unit = unitGuid(unitNo);
  return {
    unit,
    // The unit number goes into every guid, so two units may use the same numbers. The kind keeps,
    // say, an item and a component with equal numbers apart.
    id: (kind: string, ...numbers: (string | number)[]) => guidOf(unitNo, kind, ...numbers),
    base: (guid: string) => ({ guid, unitGuid: unit, baseUnitGuid: null, deleted: false }),
  };
}

export function componentRecords({ unitNo, components }: UnitSeed): ComponentRecord[] {
  const { id, base } = makerFor(unitNo);
  const records: ComponentRecord[] = [];
  const add = (seed: ComponentSeed, parent?: ComponentRecord, above?: [number, number]) => {
    // A part without a position of its own takes the nearest one above it. In the plant, A10-B1
    // gets that of A by way of A10, while A30 keeps its own. With none anywhere above, both
    // coordinates become null.
    const position = seed.at ?? above;
    const record: ComponentRecord = {
      ...base(id('component', seed.no)),
      componentNo: seed.no,
      name: seed.name,
      componentNoStructure: parent ? `${parent.componentNoStructure}/${seed.no}` : seed.no,
      componentNameStructure: parent ? `${parent.componentNameStructure}/${seed.name}` : seed.name,
      parentGuid: parent?.guid ?? null,
      documentGroupNo: 'TECH',
      qrCode: seed.qr ?? null,
      componentTypeNo: seed.type ?? null,
      gpsLatitude: position?.[0] ?? null,
      gpsLongitude: position?.[1] ?? null,
      latestHistoryGuid: null,
      componentBarricaded: seed.barricaded ?? null,
    };
    records.push(record);
    // The finished record is passed down because the parts extend its structure paths, as in
    // "A/A10/A10-B1", and need its guid as their parent.
    seed.parts?.forEach((part) => add(part, record, position));
  };
  components.forEach((component) => add(component));
  return records;
}

/**
 * Joins the accounts that may enter this unit with the seed's users. An account with several units
 * gets a record in each of them. Nothing removes duplicates, so a user number belongs in one of
 * the two lists only.
 */
export function userRecords(seed: UnitSeed, accounts: Account[]): ServerRecord[] {
  const { base } = makerFor(seed.unitNo);
  const withAccount = accounts
    .filter((account) => account.unitNos.includes(seed.unitNo))
    .map(({ userNo, name, login }) => ({ no: userNo, name, login, inactive: false }));
  // Only entries made from accounts carry a login; the seed's users get null.
  return [...withAccount, ...seed.users].map(({ no, name, inactive = false, ...rest }) => ({
    ...base(userGuid(no, seed.unitNo)),
    userNo: no,
    name,
    login: 'login' in rest ? rest.login : null,
    unitNo: seed.unitNo,
    inactive,
  }));
}

/** Every active user is a resource as well, under the same guid. */
export function resourceRecords(seed: UnitSeed, users: ServerRecord[]): ServerRecord[] {
  const { id, base } = makerFor(seed.unitNo);
  // The user's guid is reused instead of making one of kind 'resource', so a reference to the
  // person fits both records. Inactive users are left out.
  const people = users
    .filter((user) => user['inactive'] === false)
    .map((user) => ({
      ...base(user.guid),
      resourceNo: user['userNo'],
      description: user['name'],
      remarks: null,
      isUser: true,
      isUserGroup: false,
    }));
  const others = seed.resources.map(({ no, name, remarks = null, isGroup = false }) => ({
    ...base(id('resource', no)),
    resourceNo: no,
    description: name,
    remarks,
    isUser: false,
    isUserGroup: isGroup,
  }));
  return [...people, ...others];
}

export function jobGroupRecords({ unitNo, jobGroups }: UnitSeed): ServerRecord[] {
  const { id, base } = makerFor(unitNo);
  // Whether a remark is required depends on the days being given at all, not on their size: 5
  // gives true with a grace period of 5, 0 gives true with 0, and leaving them out gives false
  // with 0.
  return jobGroups.map(({ no, name, remarkAfterDays, needsItems = false, hidden = false }) => ({
    ...base(id('jobGroup', no)),
    jobGroupNo: no,
    name,
    requireRemark: remarkAfterDays !== undefined,
    gracePeriod: remarkAfterDays ?? 0,
    itemUsageMandatoryOnJobHistory: needsItems,
    doNotShowInApp: hidden,
  }));
}

export function expectedFaultRecords({ unitNo, expectedFaults }: UnitSeed): ServerRecord[] {
  const { id, base } = makerFor(unitNo);
  return expectedFaults.map(({ no, name }) => ({
    ...base(id('expectedFault', no)),
    expectedFaultNo: no,
    name,
  }));
}

/**
 * Item locations and stock lines compute the same 'warehouse' guid to point here, so a change to
 * its ingredients must be made in all three places.
 */
export function warehouseRecords({ unitNo, warehouses }: UnitSeed): WarehouseRecord[] {
  const { id, base } = makerFor(unitNo);
  return warehouses.map(({ no, name }) => ({
    ...base(id('warehouse', no)),
    warehouseNo: no,
    name,
  }));
}

export function itemLocationRecords({ unitNo, warehouses }: UnitSeed): ItemLocationRecord[] {
  const { id, base } = makerFor(unitNo);
  return warehouses.flatMap((warehouse) => {
    const records: ItemLocationRecord[] = [];
    const add = ({ no, name, parts }: LocationSeed, parent?: ItemLocationRecord) => {
      const record = {
        // Two warehouses may use the same numbers.
        ...base(id('itemLocation', warehouse.no, no)),
        itemLocationNo: no,
        name,
        parentLocationGuid: parent?.guid ?? null,
        parentLocationNo: parent?.itemLocationNo ?? null,
        parentLocationName: parent?.name ?? null,
        warehouseGuid: id('warehouse', warehouse.no),
        warehouseNo: warehouse.no,
        warehouseName: warehouse.name,
      };
      records.push(record);
      parts?.forEach((part) => add(part, record));
    };
    warehouse.locations.forEach((location) => add(location));
    return records;
  });
}

export function itemRecords({ unitNo, items, warehouses }: UnitSeed): ItemRecord[] {
  const { id, base } = makerFor(unitNo);
  // Flattens the tree so that nested locations are found as well. Each is keyed by warehouse and
  // its own number, without the locations in between.
  const locations = (all: LocationSeed[]): LocationSeed[] =>
    all.flatMap((location) => [location, ...locations(location.parts ?? [])]);
  const locationNames = new Map(
    warehouses.flatMap((warehouse) =>
      locations(warehouse.locations).map(({ no, name }) => [`${warehouse.no}/${no}`, name]),
    ),
  );
  // One line for each place in the item's stock. 'C/C-1' splits into warehouse C and location C-1,
  // named through the map above; 'V4' has no slash, so its location number and name are null. The
  // first place is the standard warehouse, which makes the order of the keys in the seed matter.
  // JavaScript lists whole-number keys before others, whatever order they are written in.
  const stockLines = (item: ItemSeed) =>
    Object.entries(item.stock).map(([place, stock], index) => {
      const [warehouseNo, locationNo = null] = place.split('/');
      const locationName = locationNames.get(place) ?? null;
      // The place is part of the guid, since an item may lie in several locations of one
      // warehouse.
      return {
        ...base(id('stock', item.no, place)),
        guidForMainObject: id('item', item.no),
        guidForReferencedObject: id('warehouse', warehouseNo),
        standardWarehouse: index === 0,
        stock,
        locationNo,
        locationName,
        location: locationName,
      };
    });
  return items.map((item) => ({
    ...base(id('item', item.no)),
    itemNo: item.no,
    name: item.name,
    measureUnitNo: item.unit,
    measureUnitName: item.unit,
    standardSupplierItemNo: item.supplierNo ?? null,
    trackExpiry: item.expires ?? false,
    trackedItem: item.tracked ?? false,
    qrCode: `IT-${item.no}`,
    warehouses: stockLines(item),
  }));
}

export function jobTemplateRecords(
  { unitNo, jobTemplates }: UnitSeed,
  jobGroups: ServerRecord[],
  resources: ServerRecord[],
): ServerRecord[] {
  const { id, base } = makerFor(unitNo);
  return jobTemplates.map((template) => {
    const guid = id('jobTemplate', template.no);
    // A number that matches no record does not stop the build: the link is still made, with a null
    // guid and a null name.
    const link = (kind: string, no: string, referenced: ServerRecord | undefined) => ({
      ...base(id('jobTemplate', template.no, kind, no)),
      templateNo: template.no,
      templateName: template.name,
      jobTemplateGuid: guid,
      guidForReferencedObject: referenced?.guid ?? null,
    });
    return {
      ...base(guid),
      templateNo: template.no,
      templateName: template.name,
      jobName: template.jobName,
      jobText: template.jobText,
      componentTypeNos: template.types.join(','),
      jobGroups: template.groups.map((no) => {
        const group = jobGroups.find((each) => each['jobGroupNo'] === no);
        const names = { jobGroupNo: no, jobGroupName: group?.['name'] ?? null };
        return { ...link('jobGroup', no, group), ...names };
      }),
      resources: template.resources.map((no) => {
        // Active users are among these records too, so a template may name a user number as well
        // as a seed resource.
        const resource = resources.find((each) => each['resourceNo'] === no);
        const names = { resourceNo: no, resourceName: resource?.['description'] ?? null };
        return { ...link('resource', no, resource), ...names };
      }),
    };
  });
}
