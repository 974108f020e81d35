/*
 * Serves the master data of a unit, mostly through search routes that one helper builds from a
 * controller name, a collection and the version or rights needed. Components can also be fetched
 * singly and changed. A change stores the position first and then, if a main component is named,
 * moves the component together with everything beneath it. Each component keeps its full path as
 * text, which is why a move has to rewrite the whole branch.
 */
import type { ComponentRecord } from '../records.ts';
import { type Call, Refusal, type Route, unitOf } from '../router.ts';
import { search, searchRecords, type SearchOptions } from '../search.ts';
import { text } from '../values.ts';

/** The unit's records of one kind, as devices fetch them in a run. */
function download(
  controller: string,
  collection: string,
  options: Pick<SearchOptions, 'subObjects' | 'columnsSince'> = {},
  route: Pick<Route, 'since' | 'right'> = {},
): Route {
  // The type of route admits only since and right, so the spread cannot replace the method or
  // path. Below, unitGuid stands last so that the search stays within the unit of the log-in.
  return {
    method: 'POST',
    path: `${controller}/search`,
    ...route,
    handle: (call) =>
      search(call, call.installation.collection(collection), {
        ...options,
        unitGuid: unitOf(call).guid,
      }),
  };
}

/**
 * A component number is looked up within the unit of the log-in only; the same number in another
 * unit does not count. Both the component to change and its new main component are found this way,
 * so a move cannot cross units.
 */
function componentOfUnit(call: Call, componentNo: string): ComponentRecord {
  const unit = unitOf(call);
  const component = call.installation.components.find(
    (each) => each.unitGuid === unit.guid && each.componentNo === componentNo,
  );
  if (!component) {
    throw new Refusal(400, `There is no component ${componentNo} in unit ${unit.unitNo}.`);
  }
  return component;
}

/** A component with a new position or under another main component. */
function submitComponent(call: Call): ComponentRecord {
  const { components } = call.installation;
  const component = componentOfUnit(call, text(call.body, 'componentNo'));
  const parentNo = text(call.body, 'parentComponentNo');
  const { gpsLatitude, gpsLongitude } = Object(call.body) as ComponentRecord;
  // A position missing from the body clears the stored one. The test is for null and undefined, so
  // a latitude of 0 is kept.
  const moved = components.put({
    ...component,
    gpsLatitude: gpsLatitude ?? null,
    gpsLongitude: gpsLongitude ?? null,
  });
  // The move gets the record just stored, not the one read before: it writes a copy of what it is
  // given, and the older record would bring the old position back.
  return parentNo ? move(call, moved, componentOfUnit(call, parentNo)) : moved;
}

function move(call: Call, component: ComponentRecord, parent: ComponentRecord): ComponentRecord {
  const { components } = call.installation;
  // Climbs from the new parent to the top. If B lies beneath A and A is to go under B, the second
  // step meets A and refuses. Without this the recursion below would never end.
  for (let above: ComponentRecord | undefined = parent; above;) {
    if (above.guid === component.guid) {
      throw new Refusal(400, 'A component cannot lie beneath itself.');
    }
    above = components.get(above.parentGuid);
  }
  // The paths grow from those of the parent, so the parent must have its final path already. A
  // parent path "1/2" and the number "7" give "1/2/7".
  const moved = components.put({
    ...component,
    parentGuid: parent.guid,
    componentNoStructure: `${parent.componentNoStructure}/${component.componentNo}`,
    componentNameStructure: `${parent.componentNameStructure}/${component.name}`,
  });
  // The parts still point to this component by guid, but their paths are outdated. Each is moved
  // under the new record, which carries the new path, and does the same for its own parts until
  // none are left.
  for (const part of components.all((each) => each.parentGuid === component.guid)) {
    move(call, part, moved);
  }
  return moved;
}

const STOCK_OR_ITEMS = ['SparePartWarehouseTransaction', 'SparePart'];

export const masterDataRoutes: Route[] = [
  download('Resources', 'resources', {}, { right: ['Resource'] }),
  download(
    'JobGroups',
    'jobGroups',
    {
      columnsSince: {
        gracePeriod: '5.15.17',
        requireRemark: '5.15.17',
        doNotShowInApp: '5.15.19',
        itemUsageMandatoryOnJobHistory: '5.15.226',
      },
    },
    { right: ['JobGroup'] },
  ),
  download('ExpectedFaults', 'expectedFaults', {}, { since: '5.15.11' }),
  download('Components', 'components', {
    columnsSince: {
      documentGroupNo: '5.15.11',
      qrCode: '5.15.18',
      componentTypeNo: '5.15.18',
      gpsLatitude: '5.15.22',
      gpsLongitude: '5.15.22',
      latestHistoryGuid: '5.15.29',
    },
  }),
  {
    method: 'GET',
    path: 'Components/:componentNo',
    handle: (call) => componentOfUnit(call, call.params['componentNo']),
  },
  {
    method: 'POST',
    path: 'Components/appSubmit',
    right: ['Component_Update'],
    handle: submitComponent,
  },
  download(
    'JobTemplates',
    'jobTemplates',
    { subObjects: ['jobGroups', 'resources'] },
    { since: '5.15.18' },
  ),
  download(
    'Items',
    'items',
    {
      subObjects: ['warehouses'],
      columnsSince: {
        standardSupplierItemNo: '5.15.23',
        trackExpiry: '5.15.23',
        trackedItem: '5.15.23',
        qrCode: '5.15.28',
      },
    },
    { right: STOCK_OR_ITEMS },
  ),
  {
    method: 'POST',
    path: 'Items/searchCount',
    right: STOCK_OR_ITEMS,
    handle: (call) =>
      searchRecords(call, call.installation.collection('items'), { unitGuid: unitOf(call).guid })
        .length,
  },
  download('Warehouses', 'warehouses', {}, { right: STOCK_OR_ITEMS }),
  {
    method: 'POST',
    path: 'Warehouses/appRequest',
    since: '5.15.23',
    right: STOCK_OR_ITEMS,
    // Of all units that the device names.
    handle: (call) => search(call, call.installation.collection('warehouses')),
  },
  download(
    'ItemLocations',
    'itemLocations',
    {},
    { since: '5.15.23', right: ['SparePartWarehouseTransaction'] },
  ),
  download('Measurements', 'measurements', {}, { since: '5.15.11', right: ['Measure'] }),
  download('CounterTypes', 'counterTypes', {}, { since: '5.15.12', right: ['CounterType'] }),
  download('Counters', 'counters', {}, { since: '5.15.12', right: ['Counter'] }),
];
