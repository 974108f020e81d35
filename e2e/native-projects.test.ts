import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { after, before, describe, test } from 'node:test';
import { promisify } from 'node:util';

const run = promisify(execFile);
const { dependencies, version } = JSON.parse(readFileSync('package.json', 'utf8')) as {
  dependencies: Record<string, string>;
  version: string;
};

/** The command works where it is called: here in a copy, so that nobody's own projects change. */
describe('the native projects', () => {
  let folder: string;
  const made = (file: string) => readFileSync(join(folder, file), 'utf8');
  const makeProject = (platform: string) =>
    run(process.execPath, ['scripts/device.ts', platform, '--built'], { cwd: folder });

  before(() => {
    folder = mkdtempSync(join(tmpdir(), 'native-projects-'));
    const files = [
      'package.json',
      'capacitor.config.ts',
      'dist',
      'native',
      'scripts',
      'src/assets/i18n',
    ];
    for (const name of files) cpSync(name, join(folder, name), { recursive: true });
    symlinkSync(resolve('node_modules'), join(folder, 'node_modules'));
  });
  after(() => rmSync(folder, { recursive: true, force: true }));

  test('Android: permissions, the app’s own part, all plugins, the version', async () => {
    await makeProject('android');
    await makeProject('android');
    const manifest = made('android/app/src/main/AndroidManifest.xml');
    for (const name of ['INTERNET', 'CAMERA', 'ACCESS_FINE_LOCATION']) {
      assert.equal(manifest.split(`android.permission.${name}"`).length, 2, name);
    }
    assert.match(manifest, /usesCleartextTraffic="true"/);
    assert.match(manifest, /allowBackup="false"/);
    const activity = made('android/app/src/main/java/com/kolvane/fieldclient/MainActivity.java');
    assert.match(activity, /registerPlugin\(ServerCallsPlugin\.class\)/);
    const plugins = made('android/capacitor.settings.gradle');
    for (const name of nativePlugins('android')) assert.ok(plugins.includes(`/${name}/`), name);
    assert.match(made('android/variables.gradle'), /minSdkVersion = 26/);
    assert.match(made('android/app/build.gradle'), new RegExp(`versionName "${version}"`));
  });

  test('iOS: the reasons that the system shows, all plugins, the version', async () => {
    await makeProject('ios');
    await makeProject('ios');
    const settings = made('ios/App/App/Info.plist');
    const reasons = ['Camera', 'PhotoLibrary', 'PhotoLibraryAdd', 'LocationWhenInUse'];
    for (const name of reasons) {
      const reason = new RegExp(`<key>NS${name}UsageDescription</key>\\s*<string>[^<]{20,}`, 'g');
      assert.equal(settings.match(reason)?.length, 1, name);
    }
    assert.match(settings, /<key>CFBundleLocalizations<\/key>\s*<array>.*<string>el<\/string>/);
    const code = made('ios/App/App/SceneDelegate.swift');
    assert.equal(code.split('class MainViewController: CAPBridgeViewController').length, 2);
    assert.match(code, /rootViewController = MainViewController\(\)/);
    const plugins = made('ios/App/CapApp-SPM/Package.swift');
    for (const name of nativePlugins('ios')) assert.ok(plugins.includes(`/${name}"`), name);
    assert.match(made('ios/App/App.xcodeproj/project.pbxproj'), new RegExp(`= ${version};`));
  });
});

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
