import { setTimeout as wait } from 'node:timers/promises';
import { startSandbox } from '../sandbox/server.ts';
import { runTool } from './run-tool.ts';

const appPort = Number(process.env.PORT ?? 4200);
const sandboxPort = Number(process.env.SANDBOX_PORT ?? 8100);

const sandbox = await startSandbox({ port: sandboxPort }).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${sandboxPort} is taken. Choose another: SANDBOX_PORT=8101 npm start`);
  process.exit(1);
});

const open = process.stdout.isTTY && !process.env.CI ? ['--open'] : [];
const app = runTool('ng', ['serve', '--port', String(appPort), ...open]);
void tellWhenReady(`http://localhost:${appPort}`);
process.exit(await app);

/** The first build takes a while, and writes much: what the reader needs comes last. */
async function tellWhenReady(address: string): Promise<void> {
  while (!(await fetch(address).catch(() => undefined))) await wait(500);
  const [{ login, password }] = sandbox.state.accounts;
  console.log(`
  The app        ${address}
  Server address localhost:${sandboxPort}   a sample installation; switch HTTPS off
  Login          ${login}
  Password       ${password}
`);
}
