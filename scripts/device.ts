import { existsSync, readFileSync } from 'node:fs';
import config from '../capacitor.config.ts';
import { adaptAndroidProject } from './android-project.ts';
import { adaptIosProject } from './ios-project.ts';
import { runTool } from './run-tool.ts';

// `npm run device android` or `npm run device ios` makes the native project or brings it up to date.
// With `--built` it takes the app as it was built last.

const [platform, isBuilt] = process.argv.slice(2);
if (platform !== 'android' && platform !== 'ios') {
  console.error('Say for which devices: npm run device android, or npm run device ios');
  process.exit(1);
}

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };
/** Stores and devices take an update only under a higher number: 5.15.38 is 51538. */
const build = version.split('.').reduce((number, part) => number * 100 + Number(part), 0);

if (isBuilt !== '--built') await run('ng', 'build');
if (!existsSync(platform)) await run('cap', 'add', platform);
const adapt = platform === 'android' ? adaptAndroidProject : adaptIosProject;
await adapt({ appId: config.appId, version, build });
await run('cap', 'sync', platform);
console.log(`The project in "${platform}" is ready: open it with  npx cap open ${platform}`);

async function run(program: string, ...parameters: string[]): Promise<void> {
  const code = await runTool(program, parameters);
  if (code !== 0) process.exit(code);
}
