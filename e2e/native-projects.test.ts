import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  cpSync,
  globSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { after, before, describe, test } from 'node:test';
import { promisify } from 'node:util';
import { languages } from '../scripts/languages.ts';

const run = promisify(execFile);
const { dependencies, version } = JSON.parse(readFileSync('package.json', 'utf8')) as {
  dependencies: Record<string, string>;
  version: string;
};

/** That of an earlier release. */
const ID = 'ship.office.jobs';

/** The command works where it is called: here in a copy, so that nobody's own projects change. */
describe('the native projects', () => {
  let folder: string;
  const made = (file: string) => readFileSync(join(folder, file), 'utf8');
  const make = async (platform: string, appId: string) => {
    const config = made('capacitor.config.ts').replace(/appId: '.*'/, `appId: '${appId}'`);
    writeFileSync(join(folder, 'capacitor.config.ts'), config);
    await run(process.execPath, ['scripts/device.ts', platform, '--built'], { cwd: folder });
    const files = globSync(`${platform}/**`, { cwd: folder, withFileTypes: true });
    return files
      .filter((file) => file.isFile())
      .map(({ parentPath, name }) => join(parentPath, name))
      .map((file) => `${file} ${createHash('md5').update(readFileSync(file)).digest('hex')}`);
  };
  /** Brought up to date, a project is as if it had just been made, also when the app's id has changed. */
  const makeProject = async (platform: string) => {
    await make(platform, 'com.kolvane.fieldclient');
    const renamed = await make(platform, ID);
    rmSync(join(folder, platform), { recursive: true });
    assert.deepEqual(await make(platform, ID), renamed);
  };

  before(() => {
    folder = mkdtempSync(join(tmpdir(), 'native-projects-'));
    const files = [
      'package.json',
      'capacitor.config.ts',
      'dist',
      'native',
      'scripts',
      'src/assets',
    ];
    for (const name of files) cpSync(name, join(folder, name), { recursive: true });
    symlinkSync(resolve('node_modules'), join(folder, 'node_modules'));
  });
  after(() => rmSync(folder, { recursive: true, force: true }));

  test('Android: permissions, the app’s own part, all plugins, the version', async () => {
    await makeProject('android');
    const manifest = made('android/app/src/main/AndroidManifest.xml');
    for (const name of ['INTERNET', 'CAMERA', 'ACCESS_FINE_LOCATION']) {
      assert.equal(manifest.split(`android.permission.${name}"`).length, 2, name);
    }
    for (const name of ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE']) {
      assert.ok(manifest.includes(`permission.${name}" android:maxSdkVersion="32"`), name);
    }
    assert.doesNotMatch(manifest, /READ_MEDIA/);
    assert.match(manifest, /usesCleartextTraffic="true"/);
    assert.match(manifest, /allowBackup="false"/);
    assert.match(manifest, /hardware\.camera" android:required="false"/);
    assert.match(manifest, /configChanges="[^"]*\|fontScale\b/);
    const gradle = made('android/app/build.gradle');
    const [, namespace] = /namespace = "(.*)"/.exec(gradle)!;
    const [activity, ...others] = globSync('android/app/src/main/java/**/MainActivity.java', {
      cwd: folder,
    });
    assert.deepEqual(others, []);
    assert.ok(activity.endsWith(`java/${namespace.replaceAll('.', '/')}/MainActivity.java`));
    assert.match(made(activity), new RegExp(`^package ${namespace};`));
    assert.match(made(activity), /registerPlugin\(ServerCallsPlugin\.class\)/);
    assert.match(gradle, new RegExp(`applicationId "${ID}"`));
    const plugins = made('android/capacitor.settings.gradle');
    for (const name of nativePlugins('android')) assert.ok(plugins.includes(`/${name}/`), name);
    assert.match(made('android/variables.gradle'), /minSdkVersion = 26/);
    assert.match(gradle, new RegExp(`versionName "${version}"`));
    const resources = 'android/app/src/main/res';
    assert.match(made(`${resources}/values/styles.xml`), /windowSplashScreenAnimatedIcon/);
    assert.match(made(`${resources}/values/ic_launcher_background.xml`), /#003154/);
    for (const file of globSync('android/app/src/main/**/*.xml', { cwd: folder })) {
      checkMarkup(made(file));
    }
  });

  test('iOS: the reasons that the system shows, all plugins, the version', async () => {
    await makeProject('ios');
    const settings = made('ios/App/App/Info.plist');
    const { strings } = JSON.parse(made('ios/App/App/InfoPlist.xcstrings')) as {
      strings: Record<string, { localizations: object }>;
    };
    const reasons = [
      'Camera',
      'PhotoLibrary',
      'PhotoLibraryAdd',
      'LocationWhenInUse',
      'LocationAlwaysAndWhenInUse',
      'LocalNetwork',
    ];
    for (const name of reasons.map((each) => `NS${each}UsageDescription`)) {
      const reason = new RegExp(`<key>${name}</key>\\s*<string>[^<]{20,}`, 'g');
      assert.equal(settings.match(reason)?.length, 1, name);
      assert.deepEqual(Object.keys(strings[name].localizations), languages, name);
    }
    assert.match(settings, /<key>CFBundleLocalizations<\/key>\s*<array>.*<string>el<\/string>/);
    const code = made('ios/App/App/SceneDelegate.swift');
    assert.equal(code.split('class MainViewController: CAPBridgeViewController').length, 2);
    assert.match(code, /rootViewController = MainViewController\(\)/);
    const plugins = made('ios/App/CapApp-SPM/Package.swift');
    for (const name of nativePlugins('ios')) assert.ok(plugins.includes(`/${name}"`), name);
    for (const file of globSync('ios/App/App/**/*.{plist,xcprivacy,storyboard}', { cwd: folder })) {
      checkMarkup(made(file));
    }
    const project = made('ios/App/App.xcodeproj/project.pbxproj');
    assert.match(project, new RegExp(`MARKETING_VERSION = ${version};`));
    assert.match(project, new RegExp(`PRODUCT_BUNDLE_IDENTIFIER = ${ID};`));
    assert.deepEqual(
      [...new Set(project.match(/IPHONEOS_DEPLOYMENT_TARGET = .*/g))],
      ['IPHONEOS_DEPLOYMENT_TARGET = 17.4;'],
    );
    checkXcodeProject(project);
    for (const name of ['PrivacyInfo.xcprivacy', 'InfoPlist.xcstrings']) {
      assert.match(project, new RegExp(`files = \\([^)]*${name} in Resources`));
    }
    // The store takes no icon that could be transparent.
    const icon = readFileSync(
      join(folder, 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png'),
    );
    assert.equal(icon[25], RGB);
  });
});

/** What a PNG file says of its colours. */
const RGB = 2;

function checkMarkup(text: string): void {
  const open: string[] = [];
  for (const [, slash, name, rest] of text.matchAll(/<(\/?)([\w.:-]+)([^<>]*)>/g)) {
    if (slash) assert.equal(open.pop(), name, text);
    else if (!rest.endsWith('/')) open.push(name);
  }
  assert.deepEqual(open, [], text);
}

/** Each object has one definition, and nothing speaks of one that there is not. */
function checkXcodeProject(project: string): void {
  const ids = new Set(project.match(/\b[\dA-F]{24}\b/g));
  for (const id of ids) {
    assert.equal(project.match(new RegExp(`^\t\t${id} .*= \\{`, 'gm'))?.length, 1, id);
  }
  for (const [open, close] of ['{}', '()']) {
    assert.equal(project.split(open).length, project.split(close).length);
  }
}

/** The packages that bring native code along. */
function nativePlugins(platform: string): string[] {
  return Object.keys(dependencies).filter((name) => {
    const file = join('node_modules', name, 'package.json');
    const { capacitor } = JSON.parse(readFileSync(file, 'utf8')) as {
      capacitor?: Record<string, unknown>;
    };
    return capacitor?.[platform];
  });
}
