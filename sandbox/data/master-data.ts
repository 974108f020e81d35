import type { ComponentRecord, ItemRecord, ServerRecord } from '../records.ts';

/** The unit's master data, by the numbers that planners use. */
export interface MasterData {
  components: ReadonlyMap<string, ComponentRecord>;
  users: ReadonlyMap<string, ServerRecord>;
  resources: ReadonlyMap<string, ServerRecord>;
  jobGroups: ReadonlyMap<string, ServerRecord>;
  expectedFaults: ReadonlyMap<string, ServerRecord>;
  items: ReadonlyMap<string, ItemRecord>;
}

/** A mistake in the sample data shows at the start, not on a device. */
export function get<T>(records: ReadonlyMap<string, T>, no: string, what: string): T {
  const record = records.get(no);
  if (!record) {
    throw new Error(`The sample data name ${what} ${no}, which does not exist.`);
  }
  return record;
}
