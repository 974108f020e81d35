import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { UnitService } from '@/shared/unit/services/unit.service';
import { query } from '../test-database';
import { runToEnd } from '../test-phone';
import { install, readLogin, switchOff, switchOn } from './device';
import { compareTables, readTables } from './tables';
import { pick, type Deed } from './world';

/** What differs on another device that the same user sets up, before he goes on with this one. */
export async function compareWithNewDevice(
  sandbox: Sandbox,
  touched?: ReadonlySet<unknown>,
): Promise<string[]> {
  const { unitNo } = await TestBed.inject(UnitService).getSelectedUnit();
  const login = await readLogin();
  const tables = await readTables();
  const device = await switchOff();
  await install(sandbox, unitNo!, login);
  const differences = compareTables(tables, await readTables(), touched);
  await switchOff();
  await switchOn(sandbox, device);
  return differences;
}

const SUBMITS = [
  ...['Jobs/appSubmit', 'JobHistories/appSubmit', 'Components/appSubmit', 'Documents'],
  ...['Forms/appSubmit', 'Items/*adjust*', 'Counters/appSubmit', 'Measurements/appSubmit'],
];

/** While refused changes wait, all but them is as on a new device. */
export const compareMeanwhile: Deed = async (world) => {
  const { sandbox, repairs, faults } = world;
  const path = pick(world, SUBMITS);
  sandbox.faults.clear();
  sandbox.faults.add({ action: 'status', status: 400, path, times: 0 });
  const failure = await runToEnd(sandbox);
  sandbox.faults.clear();
  // A new device lacks damaged records, of which this one still has the last good state.
  if (failure !== undefined || repairs.length > 0) return undefined;
  const touched = await readTouched();
  const differences = await compareWithNewDevice(sandbox, touched);
  faults.push(...differences.map((each) => `meanwhile ${each}`));
  return `compared while ${path} is refused: changes to ${touched.size} records wait`;
};

/** The records that waiting changes are about, with those that hang on them. */
async function readTouched(): Promise<Set<unknown>> {
  const rows = await query(
    `WITH waiting AS (SELECT * FROM changeLog WHERE synced = 0),
      named AS (SELECT objectGuid AS guid FROM waiting UNION SELECT primaryReferenceGuid FROM waiting
        UNION SELECT secondaryReferenceGuid FROM waiting),
      ofJobs AS (SELECT * FROM job WHERE guid IN named OR jobHistoryGuid IN named)
    SELECT guid FROM named
      UNION SELECT guid FROM ofJobs UNION SELECT jobHistoryGuid FROM ofJobs UNION SELECT mainJobGuid FROM ofJobs
      UNION SELECT guid FROM jobProcedure WHERE jobGuid IN (SELECT guid FROM ofJobs)
      UNION SELECT guid FROM kolvaneForm WHERE changedOnIpad = 1 OR deletedInApp = 1`,
  );
  return new Set(rows.map(({ guid }) => guid).filter(Boolean));
}
