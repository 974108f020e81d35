/*
 * Checks that two log-ins sent together over one slow link wait for its latency side by side but
 * share its capacity, by comparing the time taken with the bytes counted.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Link } from './link.ts';
import { startSandbox } from './server.ts';

test('answers share a slow link, and each request takes its time', async () => {
  const sandbox = await startSandbox();
  const ask = () =>
    fetch(`${sandbox.url}/Auth`, {
      method: 'POST',
      body: JSON.stringify({ login: 'karlsen', password: 'nordlys' }),
    }).then((answer) => answer.json());
  // This request runs before the link exists, so the count of two below leaves it out.
  const expected = Object.keys(await ask());
  const link = new Link(200, 8);
  sandbox.faults.link = link;
  const start = performance.now();
  const answers = await Promise.all([ask(), ask()]);
  const milliseconds = performance.now() - start;
  await sandbox.close();
  assert.deepEqual(answers.map(Object.keys), [expected, expected]);
  assert.equal(link.requests, 2);
  // Eight kilobits take a byte in a millisecond.
  assert.ok(milliseconds >= 200 + link.bytes - 20, `${link.bytes} bytes in ${milliseconds} ms`);
});
