/** A record as the installation holds it and writes it to clients. */
export interface ServerRecord {
  guid: string;
  unitGuid?: string | null;
  baseUnitGuid?: string | null;
  deleted?: boolean;
  [field: string]: unknown;
}

export interface UnitRecord extends ServerRecord {
  unitNo: string;
  name: string;
  convertedToMultipleJobGroups: boolean;
}

export interface ComponentRecord extends ServerRecord {
  componentNo: string;
  name: string;
  componentNoStructure: string;
  componentNameStructure: string;
  parentGuid: string | null;
  gpsLatitude: number | null;
  gpsLongitude: number | null;
  latestHistoryGuid: string | null;
}

/** Stock of an item at one place; `guidForReferencedObject` is the warehouse. */
export interface StockLine extends ServerRecord {
  guidForReferencedObject: string;
  stock: number;
  locationNo: string | null;
}

export interface ItemLocationRecord extends ServerRecord {
  itemLocationNo: string;
  name: string;
  parentLocationGuid: string | null;
  warehouseGuid: string;
}

export interface WarehouseRecord extends ServerRecord {
  warehouseNo: string;
  name: string;
}

export interface CounterTypeRecord extends ServerRecord {
  counterTypeNo: string;
  trendDays: number | null;
}

interface LatestReading {
  latestReading: number | null;
  latestReadingDate: string | null;
  latestReadingRemark: string | null;
}

export interface CounterRecord extends ServerRecord, LatestReading {
  counterNo: string;
  counterTypeNo: string;
  maxValue: number | null;
  averageChangePerDay: number | null;
  restarts: boolean;
}

export interface MeasurementRecord extends ServerRecord, LatestReading {
  measurementNo: string;
  measurementTypeFormat: string | null;
  measurementTypeReadingPeriodMandatory: boolean;
  latestReadingPeriod: string | null;
}

export interface ItemRecord extends ServerRecord {
  itemNo: string;
  name: string;
  warehouses: StockLine[];
}

/** What belongs to a component or to a job history is kept there, and put into the job when it is sent. */
export interface JobRecord extends ServerRecord {
  jobNo: string;
  name: string;
  componentGuid: string;
  mainJobGuid: string | null;
  isPartOfJobSequence: boolean;
  jobSequenceIsNextJob: boolean;
  jobSequenceNextJobGuid: string | null;
  jobHistoryGuid: string | null;
  jobLists: ServerRecord[];
  items: ServerRecord[];
  documents: ServerRecord[];
  /** Done: it is on nobody's list any more. */
  finished: boolean;
}

export interface HoursLine extends ServerRecord {
  resourceNo: string;
  resourceName: string;
  manhour: number;
}

export interface UsedItem extends ServerRecord {
  itemGuid: string;
  warehouseGuid: string | null;
  locationNo: string | null;
  quantity: number;
}

export interface HistoryRecord extends ServerRecord {
  jobGuid: string;
  status: 'Open' | 'Final';
  remark: string | null;
  doneDate: string;
  resources: HoursLine[];
  responses: ServerRecord[];
  items: UsedItem[];
  documents: ServerRecord[];
  forms: ServerRecord[];
  /** As the viewer of finished job histories asks for them. */
  linkDate: string;
  jobNo: string;
  liveJobNo: string;
  liveJobName: string;
  liveComponentNo: string;
  liveComponentName: string;
  componentNameStructure: string;
}

/** A filled-in form; its content is packed. */
export interface FormRecord extends ServerRecord {
  unitGuid: string;
  status: 'Open' | 'AwaitingApproval' | 'Approved' | 'Rejected';
  formTemplateGuid: string;
  kolvaneFormNo: string;
  formJSONbase64String: string;
  /** Another one after each change: devices tell by it which version they hold. */
  hashCode: number;
  createUserGuid: string;
  reportDate: string;
  hasBeenRejected: boolean;
  kolvaneFormResponseList: ServerRecord[];
  /** Of a job long done: only who asks for it gets it. */
  archived: boolean;
}
