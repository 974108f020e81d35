/**
 * Sample data as a planner would write them down: numbers refer to each other within a unit.
 * The records that clients get are made from them in the files beside this one.
 */
export interface ComponentSeed {
  no: string;
  name: string;
  type?: string;
  at?: [latitude: number, longitude: number];
  qr?: string;
  /** Colour of the tape around it. */
  barricaded?: number;
  parts?: ComponentSeed[];
}

export interface JobSeed {
  no: string;
  name: string;
  /** Number of the component. */
  on: string;
  text: string;
  /** Days from today; negative for an overdue job. */
  due: number;
  lists: string[];
  groups?: string[];
  /** Planned hours by resource number. */
  hours?: Record<string, number>;
  responsible?: string;
  procedures?: string[];
  faults?: string[];
  /** Expected quantities by item number. */
  items?: Record<string, number>;
  /** Documents of the management system by their number. */
  rules?: string[];
  documents?: DocumentSeed[];
  forms?: { template: string; before?: 'activation' | 'completion' }[];
  /** Sub-jobs, in their order. */
  parts?: JobSeed[];
  /** Jobs with the same name here are done one after the other, as they stand in the list. */
  sequence?: string;
  /** Position of the work, when it is not that of the component. */
  at?: [latitude: number, longitude: number];
  /** Somebody has already begun. */
  begun?: { by: string; hours: number; remark?: string; used?: UsedItemSeed[] };
  latestRemark?: string;
}

export interface UsedItemSeed {
  no: string;
  quantity: number;
  /** The rest was bought for the job. */
  fromStock: number;
}

export interface DocumentSeed {
  no: string;
  name: string;
  source: 'Job' | 'Component' | 'SafetyProcedure' | 'Options';
  /** A page in the web instead of a file. */
  url?: string;
  /** A picture, not a paper. */
  photo?: boolean;
}

export interface ItemSeed {
  no: string;
  name: string;
  unit: string;
  supplierNo?: string;
  tracked?: boolean;
  expires?: boolean;
  /** Component that the item belongs to. */
  of?: string;
  /** Stock by place: "WAREHOUSE" or "WAREHOUSE/LOCATION". */
  stock: Record<string, number>;
}

export interface LocationSeed {
  no: string;
  name: string;
  /** Locations within it. */
  parts?: LocationSeed[];
}

export interface CounterTypeSeed {
  no: string;
  name: string;
  unit?: string;
  maxPerDay?: number;
  /** Acceptable percentage above the average. */
  deviation?: number;
  trendDays?: number;
}

export interface CounterSeed {
  no: string;
  name: string;
  type: string;
  reading?: number;
  /** 1 when left out. */
  daysAgo?: number;
  remark?: string;
  perDay?: number;
  max?: number;
  /** Goes on from 0 once it has reached its maximum. */
  restarts?: boolean;
}

export interface MeasurementSeed {
  no: string;
  name: string;
  unit: string;
  /** How the period of a reading is written. */
  format?: string;
  periodMandatory?: boolean;
  reading?: number;
  period?: string;
  /** 1 when left out. */
  daysAgo?: number;
  remark?: string;
}

export interface UnitSeed {
  unitNo: string;
  components: ComponentSeed[];
  jobLists: string[];
  jobGroups: {
    no: string;
    name: string;
    remarkAfterDays?: number;
    needsItems?: boolean;
    hidden?: boolean;
  }[];
  users: { no: string; name: string; inactive?: boolean }[];
  /** Besides the users. */
  resources: { no: string; name: string; isGroup?: boolean; remarks?: string }[];
  expectedFaults: { no: string; name: string }[];
  procedures: { no: string; name: string; text: string; document?: string }[];
  rules: { no: string; subject: string }[];
  warehouses: { no: string; name: string; locations: LocationSeed[] }[];
  items: ItemSeed[];
  counterTypes: CounterTypeSeed[];
  counters: CounterSeed[];
  measurements: MeasurementSeed[];
  jobs: JobSeed[];
  jobTemplates: {
    no: string;
    name: string;
    jobName: string;
    jobText: string;
    types: string[];
    groups: string[];
    resources: string[];
  }[];
}
