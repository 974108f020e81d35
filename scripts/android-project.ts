import { cpSync, rmSync, writeFileSync } from 'node:fs';
import { drawPictures, groundColour, stroke } from './app-pictures.ts';
import { edit, type Release } from './native-project.ts';

const MAIN = 'android/app/src/main';
/** Of the app's own classes, whatever its id is. */
const PACKAGE = 'com.kolvane.fieldclient';
/** Android 8: the scanner needs it. */
const OLDEST_ANDROID = 26;

const permissions = [
  'INTERNET',
  'ACCESS_NETWORK_STATE',
  'CAMERA',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
];
/** Workaround (@capacitor/filesystem 8.1, file-transfer 2.0): they want both up to Android 12, or keep no document. */
const formerPermissions = ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'];

/** The stores would hide the app from devices that lack what it may use. */
const dispensable = ['camera', 'camera.autofocus', 'location', 'location.gps'];

/** The app takes these over by itself: the system would start it anew, also while it stores something. */
const textSettings = ['fontScale', 'fontWeightAdjustment'];

const settings = {
  // Large pictures cross the bridge as texts.
  largeHeap: 'true',
  // Installations on a ship's own network are often reached over plain HTTP.
  usesCleartextTraffic: 'true',
  // A second device that took over unsent work would send it once more.
  allowBackup: 'false',
  dataExtractionRules: '@xml/data_extraction_rules',
};

const splashScreen = {
  windowSplashScreenBackground: '@color/ic_launcher_background',
  windowSplashScreenAnimatedIcon: '@drawable/ic_launcher_foreground',
};

export async function adaptAndroidProject({ appId, version, build }: Release): Promise<void> {
  const folderOf = (name: string) => `${MAIN}/java/${name.replaceAll('.', '/')}`;
  // A new project has its first class there.
  rmSync(`${folderOf(appId)}/MainActivity.java`, { force: true });
  cpSync('native/android', folderOf(PACKAGE), { recursive: true });
  edit(`${MAIN}/AndroidManifest.xml`, describeApp);
  writeFileSync(`${MAIN}/res/xml/data_extraction_rules.xml`, nothingLeavesTheDevice());
  edit('android/variables.gradle', (text) =>
    text.replace(/minSdkVersion = \d+/, `minSdkVersion = ${OLDEST_ANDROID}`),
  );
  edit('android/app/build.gradle', (text) =>
    text
      .replace(/namespace = .*/, `namespace = "${PACKAGE}"`)
      .replace(/applicationId .*/, `applicationId "${appId}"`)
      .replace(/versionCode .*/, `versionCode ${build}`)
      .replace(/versionName .*/, `versionName "${version}"`),
  );
  edit(`${MAIN}/res/values/strings.xml`, (text) =>
    text.replace(/("(?:package_name|custom_url_scheme)">)[^<]*/g, `$1${appId}`),
  );
  await drawPictures(`${MAIN}/res`);
  writeFileSync(`${MAIN}/res/drawable-v24/ic_launcher_foreground.xml`, drawMark());
  edit(`${MAIN}/res/values/ic_launcher_background.xml`, (text) =>
    text.replace(/#\w+/, groundColour),
  );
  edit(`${MAIN}/res/values/styles.xml`, (text) =>
    text.replace(
      /(parent="Theme.SplashScreen">)[^]*?( *<item name="android:background")/,
      (_, start: string, end: string) =>
        [start, ...Object.entries(splashScreen).map(toItem), end].join('\n'),
    ),
  );
}

function describeApp(manifest: string): string {
  const lines = [
    ...permissions.map((name) => toPermission(name)),
    ...formerPermissions.map((name) => toPermission(name, ' android:maxSdkVersion="32"')),
    ...dispensable.map(
      (name) =>
        `    <uses-feature android:name="android.hardware.${name}" android:required="false" />`,
    ),
  ];
  const others = Object.keys(settings).reduce(
    (text, name) => text.replace(new RegExp(`\\s+android:${name}="[^"]*"`), ''),
    manifest.replace(/ *<uses-(permission|feature).*\n/g, ''),
  );
  const given = Object.entries(settings).map(
    ([name, value]) => `\n        android:${name}="${value}"`,
  );
  return others
    .replace(/(?<=configChanges=")[^"]*/, (changes) =>
      [...new Set([...changes.split('|'), ...textSettings])].join('|'),
    )
    .replace('<application', `<application${given.join('')}`)
    .replace('</manifest>', [...lines, '</manifest>'].join('\n'));
}

function toPermission(name: string, limit = ''): string {
  return `    <uses-permission android:name="android.permission.${name}"${limit} />`;
}

function toItem([name, value]: string[]): string {
  return `        <item name="${name}">${value}</item>`;
}

/** As a drawing, since the splash screen shows it larger than any icon. */
function drawMark(): string {
  return `<?xml version="1.0" encoding="utf-8"?>
<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="108dp"
    android:height="108dp"
    android:viewportWidth="96"
    android:viewportHeight="96">
    <group android:translateX="16" android:translateY="16">
        <path
            android:pathData="${stroke.path}"
            android:strokeColor="${stroke.colour}"
            android:strokeWidth="${stroke.width}"
            android:strokeLineCap="round"
            android:strokeLineJoin="round" />
    </group>
</vector>
`;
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
