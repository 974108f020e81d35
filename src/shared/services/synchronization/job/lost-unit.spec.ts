import { TestBed } from '@angular/core/testing';
import { PLANT_NO, SHIP_NO } from '../../../../../sandbox/data/accounts.ts';
import { Refusal } from '../../../../../sandbox/router.ts';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { prepareOffice, workOffline } from '@/testing/test-engineer';
import { runToEnd, sendRealFiles, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const files = vi.hoisted(() => ({
  getUri: async () => ({ uri: '/DATA' }),
  readFile: async ({ path }: { path: string }) => ({ data: btoa(`picture ${path}`) }),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: files, Directory: {} }));

const chooseUnit = async (chosen: string) => {
  const units = TestBed.inject(UnitService);
  await units.newUpdateUnitsForSynchronization(
    (await units.getUnits()).map((unit) =>
      Object.assign(unit, { MarkedForSynchronization: unit.unitNo === chosen }),
    ),
  );
};

it.each([
  { unit: 'the user has lost', failure: undefined, reason: /^You no longer have access/ },
  { unit: 'does not answer', failure: 503, reason: /^Service Unavailable/ },
])('keeps work for a unit that $unit, goes on with another, and sends it later', async (fault) => {
  await sendRealFiles();
  const sandbox = await startTestServer({ version: '5.15.32' });
  try {
    prepareOffice(sandbox.state);
    await setUpPhone();
    await workOffline(sandbox.state);
    const changeLog = TestBed.inject(ChangeLogService);
    const done = await changeLog.getPendingChangesCount();
    const [account] = sandbox.state.accounts;

    const { sessions } = sandbox.state;
    const open = sessions.open.bind(sessions);
    if (fault.failure) {
      sessions.open = (whom, unit, ...rest) => {
        if (unit?.unitNo === SHIP_NO) throw new Refusal(fault.failure);
        return open(whom, unit, ...rest);
      };
    } else account.unitNos = [PLANT_NO];
    await chooseUnit(PLANT_NO);
    sandbox.requests.clear();
    expect(await runToEnd(sandbox)).toBeUndefined();
    const refused = (await changeLog.getPendingChanges()).filter((change) => change.hasSyncErrors);
    expect(refused).toHaveLength(done);
    for (const { refusal } of refused) expect(refusal).toMatch(fault.reason);
    const sent = sandbox.requests.all().filter(({ path }) => path !== 'Auth');
    expect(sent.filter(({ status }) => status !== 200)).toEqual([]);
    expect(sandbox.requests.all().filter(({ path }) => /submit/i.test(path))).toEqual([]);

    account.unitNos = [PLANT_NO, SHIP_NO];
    sessions.open = open;
    await synchronize();
    expect(await changeLog.getPendingChangesCount()).toBe(0);
  } finally {
    vi.unstubAllGlobals();
    await stopTestServer(sandbox);
  }
});
