import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, before, test } from 'node:test';

const stranger = createServer((_request, response) => response.end('Somebody else'));
before(() => once(stranger.listen(0, '127.0.0.1'), 'listening'));
after(() => stranger.close());

for (const variable of ['PORT', 'SANDBOX_PORT']) {
  test(`npm start names no stranger's address when ${variable} is taken`, () => {
    const { port } = stranger.address() as AddressInfo;
    const { status, stdout, stderr } = spawnSync(process.execPath, ['scripts/start.ts'], {
      env: { ...process.env, PORT: '0', [variable]: String(port) },
      encoding: 'utf8',
    });
    assert.deepEqual([status, stdout], [1, '']);
    assert.match(stderr, new RegExp(`Port ${port} is taken.* ${variable}=${port + 1} npm start`));
  });
}
