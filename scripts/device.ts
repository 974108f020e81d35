import { cpSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { languages } from './languages.ts';
import { runTool } from './run-tool.ts';

// `npm run device android` or `npm run device ios` makes the native project or brings it up to date.
// With `--built` it takes the app as it was built last.

const ANDROID = 'android/app/src/main';
const IOS = 'ios/App';
/** Android 8: the scanner needs it. */
const OLDEST_ANDROID = 26;

const androidPermissions = [
  'INTERNET',
  'ACCESS_NETWORK_STATE',
  'CAMERA',
  'READ_MEDIA_IMAGES',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
];

const androidSettings = {
  // Installations on a ship's own network are often reached over plain HTTP.
  usesCleartextTraffic: 'true',
  // A second device that took over unsent work would send it once more.
  allowBackup: 'false',
  dataExtractionRules: '@xml/data_extraction_rules',
};

const iosReasons = {
  NSCameraUsageDescription: 'Take pictures of the work and scan codes on components.',
  NSPhotoLibraryUsageDescription: 'Add pictures from your library to a job or a form.',
  NSPhotoLibraryAddUsageDescription: 'Keep the pictures that you take in your library.',
  NSLocationWhenInUseUsageDescription: 'Find jobs near you and store where a component stands.',
};

const iosSettings = {
  // As on Android: plain HTTP.
  NSAppTransportSecurity: '<dict>\n\t\t<key>NSAllowsArbitraryLoads</key>\n\t\t<true/>\n\t</dict>',
  // The system's own parts, such as the camera and the keyboard's bar, speak the app's language then.
  CFBundleLocalizations: `<array>${languages.map((code) => `<string>${code}</string>`).join('')}</array>`,
};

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
if (platform === 'android') {
  cpSync('native/android', `${ANDROID}/java/com/kolvane/fieldclient`, { recursive: true });
  edit(`${ANDROID}/AndroidManifest.xml`, describeAndroidApp);
  writeFileSync(`${ANDROID}/res/xml/data_extraction_rules.xml`, nothingLeavesTheDevice());
  edit('android/variables.gradle', (text) =>
    text.replace(/minSdkVersion = \d+/, `minSdkVersion = ${OLDEST_ANDROID}`),
  );
  edit('android/app/build.gradle', (text) =>
    text
      .replace(/versionCode .*/, `versionCode ${build}`)
      .replace(/versionName .*/, `versionName "${version}"`),
  );
} else {
  edit(`${IOS}/App/Info.plist`, describeIosApp);
  edit(`${IOS}/App/SceneDelegate.swift`, useMainViewController);
  edit(`${IOS}/App.xcodeproj/project.pbxproj`, (text) =>
    text
      .replace(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`)
      .replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`),
  );
}
await run('cap', 'sync', platform);
console.log(`The project in "${platform}" is ready: open it with  npx cap open ${platform}`);

async function run(program: string, ...parameters: string[]): Promise<void> {
  const code = await runTool(program, parameters);
  if (code !== 0) process.exit(code);
}

function edit(file: string, change: (text: string) => string): void {
  writeFileSync(file, change(readFileSync(file, 'utf8')));
}

function describeAndroidApp(manifest: string): string {
  const permissions = androidPermissions
    .map((name) => `    <uses-permission android:name="android.permission.${name}" />`)
    .filter((line) => !manifest.includes(line.trim()));
  const settings = Object.entries(androidSettings);
  const others = settings.reduce(
    (text, [name]) => text.replace(new RegExp(`\\s+android:${name}="[^"]*"`), ''),
    manifest,
  );
  const lines = settings.map(([name, value]) => `\n        android:${name}="${value}"`);
  return others
    .replace('<application', `<application${lines.join('')}`)
    .replace('</manifest>', [...permissions, '</manifest>'].join('\n'));
}

function nothingLeavesTheDevice(): string {
  const excluded = ['root', 'database', 'sharedpref', 'external']
    .map((domain) => `<exclude domain="${domain}" />`)
    .join('');
  return `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>${excluded}</cloud-backup>
    <device-transfer>${excluded}</device-transfer>
</data-extraction-rules>
`;
}

/** It stands in this file, since one of its own would have to be listed all over the project. */
function useMainViewController(delegate: string): string {
  const controller = readFileSync('native/ios/MainViewController.swift', 'utf8');
  const [before] = delegate.split(controller.split('\n', 1)[0]);
  return `${before.replace('= CAPBridgeViewController()', '= MainViewController()').trimEnd()}\n\n${controller}`;
}

function describeIosApp(settings: string): string {
  const reasons = Object.entries(iosReasons).map(([key, text]) => [
    key,
    `<string>${text}</string>`,
  ]);
  const entries = [...reasons, ...Object.entries(iosSettings)]
    .filter(([key]) => !settings.includes(key))
    .map(([key, value]) => `\t<key>${key}</key>\n\t${value}\n`);
  return settings.replace(/<\/dict>\s*<\/plist>/, `${entries.join('')}</dict>\n</plist>`);
}
