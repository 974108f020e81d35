import { startSandbox } from '../sandbox/server.ts';
import { runTool } from './run-tool.ts';

const appPort = Number(process.env.PORT ?? 4200);
const sandboxPort = Number(process.env.SANDBOX_PORT ?? 8100);

const sandbox = await startSandbox({ port: sandboxPort }).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${sandboxPort} is taken. Choose another: SANDBOX_PORT=8101 npm start`);
  process.exit(1);
});

const [account] = sandbox.state.accounts;
console.log(`
  The app        http://localhost:${appPort}   (ready when the build below has finished)
  Server address localhost:${sandboxPort}   a sample installation; switch HTTPS off
  Login          ${account.login}
  Password       ${account.password}
`);

const open = process.stdout.isTTY && !process.env.CI ? ['--open'] : [];
process.exit(await runTool('ng', ['serve', '--port', String(appPort), ...open]));
