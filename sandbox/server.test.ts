/*
 * Runs the sandbox as a real server and talks to it over HTTP as a device would, while looking
 * into its state directly to change records or check results. One server serves all tests; before
 * each its state is reset and two tokens are fetched, one without a unit and one for the ship. The
 * helpers fetch jobs and changed records, and the faults make chosen requests fail so that
 * repeated sending can be tested.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { type Sandbox, startSandbox } from './server.ts';

const SHIP = 'M/T 07';
const DEVICE = 'device-1';

let sandbox: Sandbox;
/**
 * Token of a log-in without unit, used for new jobs; the one below belongs to the ship and opens
 * unit data.
 */
let general: string;
let ship: string;

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- answers are read as a client would
type Row = Record<string, any>;

async function call(method: string, path: string, token?: string, body?: unknown) {
  const headers = { 'content-type': 'application/json', authorization: `Bearer ${token ?? ''}` };
  const text = body === undefined ? undefined : JSON.stringify(body);
  // A cut or refused connection makes fetch reject, which the tests catch with assert.rejects; an
  // error status comes back as an ordinary answer.
  const response = await fetch(`${sandbox.url}/${path}`, { method, headers, body: text });
  const answer = await response.text();
  // Some routes answer with an empty body, which JSON.parse would not take; it is passed on as it
  // is.
  return { status: response.status, answer: answer && JSON.parse(answer) };
}

async function logIn(unitNo?: string) {
  // JSON.stringify leaves out an undefined unitNo, so calling this without an argument logs in
  // without a unit.
  const account = { login: 'karlsen', password: 'nordlys', unitNo };
  return (await call('POST', 'Auth', undefined, account)).answer.accessToken as string;
}

const download = async (
  controller: string,
  columns: string[],
  { full = false, confirm = true, criteria = [] as unknown[] } = {},
): Promise<Row[]> => {
  // Each download gets a request id of its own. The confirmation sends the same object, as it
  // names the delivery by that id.
  const forDeviceRequest = {
    appType: 128,
    requestIdGuid: crypto.randomUUID(),
    deviceGuid: DEVICE,
    fullSynchronization: full,
  };
  const body = { columns: ['guid', 'deleted', ...columns], criteria, forDeviceRequest };
  const { answer } = await call('POST', `${controller}/search?pageSize=0`, ship, body);
  // Leaving out the confirmation plays a device that lost the answer: the next download must bring
  // the same records again.
  if (confirm) {
    await call('POST', 'Device/confirm', ship, forDeviceRequest);
  }
  return answer;
};

const jobs = async (): Promise<Row[]> => (await call('POST', 'Jobs/appRequest', ship)).answer;
/**
 * Undefined once the job has left the to-do list, which the tests use to see that it is finished.
 */
const job = async (jobNo: string) => (await jobs()).find((each) => each['jobNo'] === jobNo);

before(async () => {
  sandbox = await startSandbox();
});
after(() => sandbox.close());
beforeEach(async () => {
  // The reset comes before the log-ins, so that both tokens belong to the fresh state.
  sandbox.reset();
  general = await logIn();
  ship = await logIn(SHIP);
});

test('every request needs a token, and unit data that of a unit', async () => {
  assert.equal((await call('GET', 'Auth', 'made-up')).status, 401);
  // The prefix "api" and the letter case of the path make no difference.
  assert.equal((await call('GET', 'api/auth', general)).status, 200);
  // The token is valid but names no unit, hence 400 and not 401.
  assert.equal((await call('POST', 'Jobs/appRequest', general)).status, 400);
  sandbox.state.sessions.closeAll();
  assert.equal((await call('POST', 'Jobs/appRequest', ship)).status, 401);
});

test('a device gets what changed since the delivery that it confirmed', async () => {
  const names = ['Name'];
  // The first delivery stays unconfirmed, so the second brings just as many records although it
  // does not ask for a full one. Once that is confirmed, the third is empty.
  const all = await download('Components', names, { full: true, confirm: false });
  assert.equal((await download('Components', names)).length, all.length);
  assert.deepEqual(await download('Components', names), []);

  // Three records for three reasons to be sent again: one is changed, one removed, and one
  // reported by the device as discarded.
  const [changed, removed, discarded] = all.map((row) => row['guid'] as string);
  sandbox.state.components.change(changed, { name: 'New name' });
  sandbox.state.components.remove(removed);
  const body = { deviceGuid: DEVICE, objectGuids: [discarded] };
  await call('POST', 'IosDataSync/ResetObjectIosDataSync', ship, body);
  const news = await download('Components', names);
  // Compared as maps, so the order of delivery does not matter.
  assert.deepEqual(
    new Map(news.map((row) => [row['guid'], row['deleted']])),
    new Map([
      [changed, false],
      [removed, true],
      [discarded, false],
    ]),
  );
  assert.deepEqual(await download('Components', names), []);
});

test('a record that no longer meets the criteria is removed from the device', async () => {
  const criteria = [{ field: 'DoNotShowInApp', operator: 'Equals', values: [false] }];
  const [group] = await download('JobGroups', ['Name'], { criteria });
  // The device already holds the group. The change takes it out of the criteria, so it must arrive
  // once more, marked as deleted, or the device would keep it forever.
  sandbox.state.collection('jobGroups').change(group['guid'], { doNotShowInApp: true });
  const news = await download('JobGroups', ['Name'], { criteria });
  assert.deepEqual(news, [{ ...group, deleted: true }]);
});

test('a history made on the device is booked once, however often it comes', async () => {
  const { guid: jobGuid, unitGuid } = (await job('1003'))!;
  const item = sandbox.state.items.find((each) => each.itemNo === '4-90/31')!;
  // Read before booking, so that the later check can compare with the original stock.
  const stock = item.warehouses[0].stock;
  const history = {
    guid: 'history-1',
    jobGuid,
    unitGuid,
    createdOnClient: true,
    status: 'Open',
    resources: [{ guid: 'line-1', resourceNo: 'E-01', manhour: 2.5, createdOnClient: true }],
    responses: [{ guid: 'remark-1', text: 'Nozzles replaced', deleted: false }],
    items: [
      {
        guid: 'item-1',
        itemGuid: item.guid,
        warehouseGuid: item.warehouses[0].guidForReferencedObject,
        quantity: 4,
      },
    ],
  };
  // The device sees a broken connection and sends the same history again. A single remark and a
  // stock lower by 4, not by 8, show that it was booked once.
  sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
  await assert.rejects(call('POST', 'JobHistories/appSubmit', ship, history));
  await call('POST', 'JobHistories/appSubmit', ship, history);

  const received = (await job('1003'))!['jobHistory'];
  // The history now counts as the server's own, although the device created it.
  assert.equal(received.createdOnClient, false);
  assert.deepEqual(
    received.resources.map((line: Row) => [line['manhour'], line['apiManhour']]),
    [[2.5, 2.5]],
  );
  assert.equal(received.responses.length, 1);
  assert.equal(sandbox.state.items.get(item.guid)!.warehouses[0].stock, stock - 4);

  // Sent under the device's guid again, now as final: the job leaves the list, while the history
  // stays and is found under the guid that the server reported.
  await call('POST', 'JobHistories/appSubmit', ship, { ...history, status: 'Final' });
  assert.equal(await job('1003'), undefined);
  assert.equal(sandbox.state.jobHistories.get(received.guid)!.status, 'Final');
});

test('hours of a history from here come as differences', async () => {
  const { guid: jobGuid, jobHistory } = (await job('1030'))!;
  const [line] = jobHistory.resources;
  // The known line carries a change, not a total: 3 hours and -0.5 would give 2.5. The new line
  // from the device brings its 2 hours in full.
  const resources = [
    { ...line, manhour: -0.5 },
    { guid: 'line-2', resourceNo: 'E-01', manhour: 2, createdOnClient: true },
  ];
  await call('POST', 'JobHistories/appSubmit', ship, { ...jobHistory, jobGuid, resources });
  const after = (await job('1030'))!['jobHistory'];
  assert.deepEqual(
    after.resources.map((each: Row) => each['manhour']),
    [line.manhour - 0.5, 2],
  );
});

test('a job from a device stays one job when it comes again', async () => {
  // Runs once with the guid of the device kept and once with the installation giving its own. In
  // the second case the server must still recognise the job by the guid that was sent.
  for (const ownGuids of [false, true]) {
    Object.assign(sandbox.state.settings, { ownGuids });
    const before = await jobs();
    const guid = `job-${ownGuids}`;
    const { unitGuid, componentGuid } = before[0];
    const sent = { guid, unitGuid, componentGuid, name: 'Oil on the floor', createStatus: 2 };
    const first = await call('POST', 'Jobs/appSubmit', general, sent);
    const again = { ...sent, name: 'Oil under the pump' };
    const second = await call('POST', 'Jobs/appSubmit', general, again);
    // Both answers name the same job. The list grows by one, not two, and the name sent last wins.
    assert.deepEqual(first, second);
    assert.equal(first.answer.jobGuid === guid, !ownGuids);
    const after = await jobs();
    assert.equal(after.length, before.length + 1);
    assert.equal(after.at(-1)!['name'], again.name);
  }
});

test('finishing a job of a sequence lets the next one begin', async () => {
  const { guid: jobGuid, unitGuid } = (await job('1040'))!;
  const history = { guid: 'history-2', jobGuid, unitGuid, createdOnClient: true, status: 'Final' };
  // Job 1041 has to wait while 1040 is open; the final history of 1040 alone changes that.
  assert.equal((await job('1041'))!['jobSequenceIsNextJob'], false);
  await call('POST', 'JobHistories/appSubmit', ship, history);
  assert.equal((await job('1041'))!['jobSequenceIsNextJob'], true);
});

test('faults strike the request that they name', async () => {
  // The first request passes and the second is refused. The other fault waits for its path and
  // strikes once, so the second call for the license succeeds again.
  sandbox.faults.add({ action: 'refuse', nth: 2 });
  sandbox.faults.add({ action: 'status', status: 500, path: 'License' });
  assert.equal((await call('GET', 'Auth', general)).status, 200);
  await assert.rejects(call('GET', 'Auth', general));
  assert.equal((await call('GET', 'license')).status, 500);
  assert.equal((await call('GET', 'license')).status, 200);
});

test('a late request counts from when it arrives', async () => {
  const before = await jobs();
  const { unitGuid, componentGuid } = before[0];
  const sent = { guid: 'late', unitGuid, componentGuid, name: 'Oil on the floor', createStatus: 2 };
  // The device believes that the request failed, and the job is not there yet. Only bringLate lets
  // it arrive, and the list then grows by one.
  sandbox.faults.add({ action: 'late', path: 'Jobs/appSubmit' });
  await assert.rejects(call('POST', 'Jobs/appSubmit', general, sent));
  assert.equal((await jobs()).length, before.length);
  await sandbox.faults.bringLate();
  assert.equal((await jobs()).length, before.length + 1);
});
