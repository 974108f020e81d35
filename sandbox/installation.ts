import { ChangeClock, Collection } from './collection.ts';
import { type Account, sampleAccounts, sampleUnits } from './data/accounts.ts';
import {
  type FormTemplateRecord,
  sampleActivityGroups,
  sampleFormTemplates,
} from './data/forms.ts';
import { formsOfHistories, sampleForms } from './data/form-records.ts';
import { historyRecords } from './data/history-records.ts';
import { jobListRecords, jobRecords } from './data/job-records.ts';
import { enlarge, type SeedSize } from './data/large.ts';
import type { MasterData } from './data/master-data.ts';
import {
  componentRecords,
  expectedFaultRecords,
  itemLocationRecords,
  itemRecords,
  jobGroupRecords,
  jobTemplateRecords,
  resourceRecords,
  userRecords,
  warehouseRecords,
} from './data/master-records.ts';
import { type OptionsRecord, sampleOfficeOptions, sampleOptions } from './data/options.ts';
import { plant } from './data/plant.ts';
import { counterRecords, counterTypeRecords, measurementRecords } from './data/reading-records.ts';
import type { UnitSeed } from './data/seed.ts';
import { ship } from './data/ship.ts';
import { Deliveries } from './deliveries.ts';
import { guidOf } from './ids.ts';
import type {
  ComponentRecord,
  FormRecord,
  HistoryRecord,
  ItemRecord,
  JobRecord,
  ServerRecord,
  UnitRecord,
} from './records.ts';
import { Sessions } from './sessions.ts';

export interface InstallationSettings {
  version: string;
  fleetManagement: boolean;
  fleetManagementRole: string;
  sparePartLocation: boolean;
  pelmoraForms: boolean;
  /** The oldest app that the installation still talks to. */
  requiredAppVersion: string;
  /** Dates go out as "/Date(milliseconds)/". */
  datesAsMilliseconds: boolean;
  /** What a device made gets a guid of the installation's own: jobs, job histories and their lines. */
  ownGuids: boolean;
  /** Of a line marked as the installation's own, the amount is added, also where its history comes whole. */
  judgesLinesByFlag: boolean;
  /**
   * The viewer knows finished job histories only, and does not name the guids of their lines. Devices hear
   * the amounts once, and not again as the last known ones.
   */
  tellsLittle: boolean;
  /** A finished job takes nothing more, not even what it has already. */
  refusesFinished: boolean;
}

const DEFAULT_SETTINGS: InstallationSettings = {
  version: '5.15.32',
  fleetManagement: true,
  fleetManagementRole: 'Fleet',
  sparePartLocation: true,
  pelmoraForms: false,
  requiredAppVersion: '5.15.0',
  datesAsMilliseconds: false,
  ownGuids: true,
  judgesLinesByFlag: false,
  tellsLittle: false,
  refusesFinished: false,
};

/** A picture or document file that came from a device. */
interface StoredFile {
  bytes: Uint8Array;
  contentType: string;
}

const byField = <T extends ServerRecord>(records: T[], field: string) =>
  new Map(records.map((record) => [String(record[field]), record]));

/** All that the installation knows. */
export class Installation {
  settings: InstallationSettings;
  readonly size: SeedSize;
  readonly sessions = new Sessions();
  readonly deliveries = new Deliveries();
  readonly files = new Map<string, StoredFile>();
  /** The numbers of the sample documents that are pictures. */
  readonly photos = new Set(
    [...ship.jobs, ...plant.jobs]
      .flatMap(({ documents = [] }) => documents)
      .flatMap(({ no, photo }) => (photo ? no : [])),
  );
  readonly accounts: Account[] = sampleAccounts();
  readonly formTemplates: FormTemplateRecord[] = sampleFormTemplates();
  officeOptions: OptionsRecord = sampleOfficeOptions();

  private readonly clock = new ChangeClock();
  private readonly collections = new Map<string, Collection>();

  readonly units = this.collection<UnitRecord>('units');
  readonly users = this.collection('users');
  readonly options = this.collection<OptionsRecord>('options');
  readonly components = this.collection<ComponentRecord>('components');
  readonly items = this.collection<ItemRecord>('items');
  readonly jobLists = this.collection('jobLists');
  readonly jobs = this.collection<JobRecord>('jobs');
  readonly jobHistories = this.collection<HistoryRecord>('jobHistories');
  readonly forms = this.collection<FormRecord>('forms');
  readonly documents = this.collection('documents');

  constructor(settings: Partial<InstallationSettings> = {}, size: SeedSize = {}) {
    this.settings = { ...DEFAULT_SETTINGS, ...settings };
    this.size = size;
    this.units.putAll(sampleUnits());
    this.options.putAll(sampleOptions());
    this.collection('activityGroups').putAll(sampleActivityGroups());
    this.fill(enlarge(ship, size));
    this.fill(plant);
    this.forms.putAll(sampleForms(size.forms));
    this.forms.putAll(formsOfHistories(this.jobHistories.all()));
  }

  /** Kinds that are only downloaded are reached by their name. */
  collection<T extends ServerRecord = ServerRecord>(name: string): Collection<T> {
    let found = this.collections.get(name);
    if (!found) {
      found = new Collection(name, this.clock);
      this.collections.set(name, found);
    }
    return found as unknown as Collection<T>;
  }

  /** The guid here of what a device made. It stays the same, so what comes again is recognised. */
  ownGuid(guid: string): string {
    return this.settings.ownGuids ? guidOf('made on a device', guid) : guid;
  }

  sizes(): Record<string, number> {
    return Object.fromEntries([...this.collections].map(([name, { size }]) => [name, size]));
  }

  private fill(seed: UnitSeed) {
    const users = userRecords(seed, this.accounts);
    const resources = resourceRecords(seed, users);
    const jobGroups = jobGroupRecords(seed);
    const expectedFaults = expectedFaultRecords(seed);
    const components = componentRecords(seed);
    const items = itemRecords(seed);
    const master: MasterData = {
      components: byField(components, 'componentNo'),
      users: byField(users, 'userNo'),
      resources: byField(resources, 'resourceNo'),
      jobGroups: byField(jobGroups, 'jobGroupNo'),
      expectedFaults: byField(expectedFaults, 'expectedFaultNo'),
      items: byField(items, 'itemNo'),
    };
    const jobs = jobRecords(seed, master);
    this.users.putAll(users);
    this.components.putAll(components);
    this.items.putAll(items);
    this.jobLists.putAll(jobListRecords(seed));
    this.jobs.putAll(jobs);
    this.jobHistories.putAll(historyRecords(seed, jobs, master));
    this.collection('resources').putAll(resources);
    this.collection('jobGroups').putAll(jobGroups);
    this.collection('expectedFaults').putAll(expectedFaults);
    this.collection('warehouses').putAll(warehouseRecords(seed));
    this.collection('itemLocations').putAll(itemLocationRecords(seed));
    this.collection('counterTypes').putAll(counterTypeRecords(seed));
    this.collection('counters').putAll(counterRecords(seed));
    this.collection('measurements').putAll(measurementRecords(seed));
    this.collection('jobTemplates').putAll(jobTemplateRecords(seed, jobGroups, resources));
  }
}
