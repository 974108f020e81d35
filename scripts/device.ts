import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

// `npm run device android` or `npm run device ios` makes the native project or brings it up to date.

const ANDROID_MANIFEST = 'android/app/src/main/AndroidManifest.xml';
const IOS_SETTINGS = 'ios/App/App/Info.plist';

const androidPermissions = [
  'INTERNET',
  'ACCESS_NETWORK_STATE',
  'CAMERA',
  'READ_MEDIA_IMAGES',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
];

const iosReasons = {
  NSCameraUsageDescription: 'Take pictures of the work and scan codes on components.',
  NSPhotoLibraryUsageDescription: 'Add pictures from your library to a job or a form.',
  NSPhotoLibraryAddUsageDescription: 'Keep the pictures that you take in your library.',
  NSLocationWhenInUseUsageDescription: 'Find jobs near you and store where a component stands.',
};

const [platform] = process.argv.slice(2);
if (platform !== 'android' && platform !== 'ios') {
  console.error('Say for which devices: npm run device android, or npm run device ios');
  process.exit(1);
}

run('ng', 'build');
if (!existsSync(platform)) run('cap', 'add', platform);
if (platform === 'android') {
  edit(ANDROID_MANIFEST, allowOnAndroid);
} else {
  edit(IOS_SETTINGS, allowOnIos);
}
run('cap', 'sync', platform);
console.log(`The project in "${platform}" is ready: open it with  npx cap open ${platform}`);

function run(program: string, ...parameters: string[]): void {
  execFileSync(`node_modules/.bin/${program}`, parameters, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
}

function edit(file: string, change: (text: string) => string): void {
  writeFileSync(file, change(readFileSync(file, 'utf8')));
}

/** Installations on a ship's own network are often reached over plain HTTP. */
function allowOnAndroid(manifest: string): string {
  const missing = androidPermissions
    .map((name) => `    <uses-permission android:name="android.permission.${name}" />`)
    .filter((line) => !manifest.includes(line.trim()));
  const withPermissions = manifest.replace('</manifest>', [...missing, '</manifest>'].join('\n'));
  return withPermissions.includes('usesCleartextTraffic')
    ? withPermissions
    : withPermissions.replace(
        '<application',
        '<application\n        android:usesCleartextTraffic="true"',
      );
}

function allowOnIos(settings: string): string {
  const entries = Object.entries(iosReasons)
    .filter(([key]) => !settings.includes(key))
    .map(([key, reason]) => `\t<key>${key}</key>\n\t<string>${reason}</string>\n`);
  if (!settings.includes('NSAppTransportSecurity')) {
    entries.push(
      '\t<key>NSAppTransportSecurity</key>\n\t<dict>\n' +
        '\t\t<key>NSAllowsArbitraryLoads</key>\n\t\t<true/>\n\t</dict>\n',
    );
  }
  return settings.replace(/<\/dict>\s*<\/plist>/, `${entries.join('')}</dict>\n</plist>`);
}
