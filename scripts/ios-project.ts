import { cpSync, readFileSync, writeFileSync } from 'node:fs';
import { drawPictures } from './app-pictures.ts';
import { languages, textFolder } from './languages.ts';
import { edit, type Release } from './native-project.ts';

const APP = 'ios/App/App';
/** The first whose web view runs the app: see index.html. Older devices keep the version that they have. */
const OLDEST_IOS = '17.4';

/** What the user reads when the system asks for his permission. */
const reasons = {
  NSCameraUsageDescription: 'Permission.Camera',
  NSPhotoLibraryUsageDescription: 'Permission.PhotoLibrary',
  NSPhotoLibraryAddUsageDescription: 'Permission.PhotoLibraryAdd',
  NSLocationWhenInUseUsageDescription: 'Permission.Location',
  // Nobody is asked for this, but the store wants a reason where a library could ask.
  NSLocationAlwaysAndWhenInUseUsageDescription: 'Permission.Location',
  NSLocalNetworkUsageDescription: 'Permission.LocalNetwork',
};

const settings = {
  // As on Android: plain HTTP.
  NSAppTransportSecurity: '<dict>\n\t\t<key>NSAllowsArbitraryLoads</key>\n\t\t<true/>\n\t</dict>',
  // The system's own parts, such as the camera and the keyboard's bar, speak the app's language then.
  CFBundleLocalizations: `<array>${languages.map((code) => `<string>${code}</string>`).join('')}</array>`,
};

/** Files that go into the app, and Xcode's word for their kind. */
const resources = {
  'PrivacyInfo.xcprivacy': 'text.xml',
  'InfoPlist.xcstrings': 'text.json.xcstrings',
};

export async function adaptIosProject({ appId, version, build }: Release): Promise<void> {
  edit(`${APP}/Info.plist`, describeApp);
  writeFileSync(`${APP}/InfoPlist.xcstrings`, translateReasons());
  cpSync('native/ios/PrivacyInfo.xcprivacy', `${APP}/PrivacyInfo.xcprivacy`);
  edit(`${APP}/SceneDelegate.swift`, useMainViewController);
  const regions = [...languages, 'Base'].map((name) => `\t\t\t\t${name},\n`).join('');
  edit('ios/App/App.xcodeproj/project.pbxproj', (text) =>
    Object.entries(resources)
      .reduce(addResource, text)
      .replace(/(knownRegions = \(\n)[^)]*/, `$1${regions}\t\t\t`)
      .replace(/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${OLDEST_IOS};`)
      .replace(/PRODUCT_BUNDLE_IDENTIFIER = .*;/g, `PRODUCT_BUNDLE_IDENTIFIER = ${appId};`)
      .replace(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`)
      .replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`),
  );
  await drawPictures(`${APP}/Assets.xcassets`);
}

function describeApp(text: string): string {
  const given = [
    ...Object.entries(settings),
    ...Object.entries(reasons).map(([name, key]) => [name, `<string>${read('en', key)}</string>`]),
  ];
  const others = given.reduce(
    (rest, [name]) =>
      rest.replace(new RegExp(`\t<key>${name}</key>\n(\t.*\n)+?(?=\t<key>|</dict>)`), ''),
    text,
  );
  const entries = given.map(([name, value]) => `\t<key>${name}</key>\n\t${value}\n`);
  return others.replace(/<\/dict>\s*<\/plist>/, `${entries.join('')}</dict>\n</plist>`);
}

function translateReasons(): string {
  const translate = (key: string) => ({
    extractionState: 'manual',
    localizations: Object.fromEntries(
      languages.map((language) => [
        language,
        { stringUnit: { state: 'translated', value: read(language, key) } },
      ]),
    ),
  });
  const strings = Object.entries(reasons).map(([name, key]) => [name, translate(key)]);
  const catalog = { sourceLanguage: 'en', strings: Object.fromEntries(strings), version: '1.0' };
  return `${JSON.stringify(catalog, null, 2)}\n`;
}

function read(language: string, key: string): string {
  const texts = JSON.parse(readFileSync(`${textFolder}/${language}.json`, 'utf8')) as Record<
    string,
    Record<string, string>
  >;
  const [section, name] = key.split('.');
  return texts[section][name];
}

/** The project lists each file four times: as a file, in its folder, as a part of the app, and among the app's parts. */
function addResource(project: string, [name, kind]: string[], index: number): string {
  if (project.includes(name)) return project;
  const id = (number: number) => `0A11${String(2 * index + number).padStart(20, '0')}`;
  const file = `${id(1)} /* ${name} */`;
  const part = `${id(2)} /* ${name} in Resources */`;
  return project
    .replace('/* End PBXBuildFile', `\t\t${part} = {isa = PBXBuildFile; fileRef = ${file}; };\n$&`)
    .replace(
      '/* End PBXFileReference',
      `\t\t${file} = {isa = PBXFileReference; lastKnownFileType = ${kind}; path = ${name}; sourceTree = "<group>"; };\n$&`,
    )
    .replace(/(\t+)\S+ \/\* Info.plist \*\/,\n/, `$&$1${file},\n`)
    .replace(/(\t+)\S+ \/\* config.xml in Resources \*\/,\n/, `$&$1${part},\n`);
}

/** It stands in this file, since one of its own would have to be listed all over the project. */
function useMainViewController(delegate: string): string {
  const controller = readFileSync('native/ios/MainViewController.swift', 'utf8');
  const [before] = delegate.split(controller.split('\n', 1)[0]);
  return `${before.replace('= CAPBridgeViewController()', '= MainViewController()').trimEnd()}\n\n${controller}`;
}
