/*
 * Starts a sandbox server with the port, host and version from the command line or their defaults,
 * then prints its address and the sample accounts to log in with.
 */
import { parseArgs } from 'node:util';
import { startSandbox } from './server.ts';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8100' },
    host: { type: 'string', default: '127.0.0.1' },
    version: { type: 'string', default: '5.15.32' },
  },
});

const sandbox = await startSandbox({
  port: Number(values.port),
  host: values.host,
  version: values.version,
});

console.log(`Sandbox installation ${values.version} on ${sandbox.url}`);
for (const { name, login, password, unitNos } of sandbox.state.accounts) {
  console.log(`  ${name}: login ${login}, password ${password} (${unitNos.join(', ')})`);
}
