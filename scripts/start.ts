import { once } from 'node:events';
import { connect } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { startSandbox } from '../sandbox/server.ts';
import { runTool } from './run-tool.ts';

const appPort = await findPort('PORT', 4200);
const sandboxPort = await findPort('SANDBOX_PORT', 8100);
const sandbox = await startSandbox({ port: sandboxPort });

const open = process.stdout.isTTY && !process.env.CI ? ['--open'] : [];
const app = runTool('ng', ['serve', '--port', String(appPort), ...open]);
void tellWhenReady(`http://localhost:${appPort}`);
process.exit(await app);

/** Who answers there already would be taken for the app, or for the installation. */
async function findPort(variable: string, usual: number): Promise<number> {
  const port = Number(process.env[variable] ?? usual);
  const somebody = connect(port, 'localhost');
  const isFree = await once(somebody, 'connect').then(
    () => false,
    () => true,
  );
  somebody.destroy();
  if (isFree) return port;
  console.error(`Port ${port} is taken. Choose another: ${variable}=${port + 1} npm start`);
  process.exit(1);
}

/** The first build takes a while, and writes much: what the reader needs comes last. */
async function tellWhenReady(address: string): Promise<void> {
  while (!(await fetch(address).catch(() => undefined))) await wait(500);
  const [{ login, password }] = sandbox.state.accounts;
  console.log(`
  The app        ${address}
  Server address localhost:${sandboxPort}   a sample installation
  Login          ${login}
  Password       ${password}
`);
}
