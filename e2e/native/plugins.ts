import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import type { Platform } from './bridge.ts';
import { PluginError, toPath } from './outside.ts';

type Options = Record<string, never>;
type Method = (options: Options) => unknown;
export type Plugins = Record<string, Record<string, Method>>;

const nothing = () => undefined;

/**
 * The other plugins, with the methods that the app calls. What the device keeps lies in `folder`, and the
 * app's files in `data`.
 */
export function createPlugins(folder: string, data: string, platform: Platform): Plugins {
  const files = join(data, 'Documents');
  mkdirSync(files, { recursive: true });

  const preferences = kept(join(folder, 'preferences.json'));
  const secrets = kept(join(folder, 'secrets.json'));

  return {
    App: {
      getInfo: () => ({ name: 'Kolvane', id: 'app', build: '1', version: '5.15.38' }),
      exitApp: nothing,
      minimizeApp: nothing,
    },
    // Somebody holds the main engine's label in front of the camera.
    CapacitorBarcodeScanner: { scanBarcode: () => ({ ScanResult: 'NS-601', format: 0 }) },
    // An iPhone's bridge passes on what the page logs.
    Console: { log: nothing },
    Device: {
      getInfo: () => ({
        model: 'Played phone',
        operatingSystem: 'android',
        osVersion: '15',
        platform: 'android',
        manufacturer: 'Nobody',
        isVirtual: false,
        webViewVersion: '150.0.0.0',
      }),
    },
    Filesystem: {
      getUri: ({ path }) => ({ uri: `file://${join(files, path)}` }),
      readFile: ({ path }) => ({ data: readFileSync(existing(path)).toString('base64') }),
      writeFile: ({ path, data }) => {
        const file = join(files, toPath(path).replace(files, ''));
        writeFileSync(file, Buffer.from(data, 'base64'));
        return { uri: `file://${file}` };
      },
      copy: ({ from, to }) => copyFileSync(existing(from), toPath(to)),
      rename: ({ from, to, directory }) =>
        directory
          ? renameSync(join(files, from), join(files, to))
          : renameSync(existing(from), toPath(to)),
      stat: ({ path }) => ({ uri: `file://${existing(path)}` }),
      readdir: ({ path }) => ({ files: readdirSync(existing(path)).map((name) => ({ name })) }),
      deleteFile: ({ path }) => rmSync(existing(path)),
    },
    Geolocation: {
      getCurrentPosition: ({ enableHighAccuracy, timeout }) => {
        if (!enableHighAccuracy)
          return { coords: { latitude: 57.06, longitude: 9.9, accuracy: 2000 } };
        // An iPhone takes that long for its best answer.
        if (platform === 'ios' && timeout <= 10_000) throw new PluginError('It took too long.');
        return { coords: { latitude: 57.0488, longitude: 9.9217, accuracy: 12 } };
      },
    },
    KeepAwake: {
      isSupported: () => ({ isSupported: true }),
      keepAwake: nothing,
      allowSleep: nothing,
    },
    Preferences: {
      get: ({ key }) => ({ value: preferences.get(key) ?? null }),
      set: ({ key, value }) => preferences.set(key, value),
    },
    ScreenOrientation: { lock: nothing },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => secrets.set(prefixedKey, data),
    },
    SplashScreen: { hide: nothing },
    StatusBar: { setStyle: nothing },
    SystemBars: { setStyle: nothing },
    TextZoom: { getPreferred: () => ({ value: 1 }), set: nothing },
  };
}

/** Small texts that outlive the process. */
function kept(file: string) {
  const texts = new Map<string, string>(
    existsSync(file) ? Object.entries(JSON.parse(readFileSync(file, 'utf8'))) : [],
  );
  const set = (key: string, text: string) => {
    texts.set(key, text);
    writeFileSync(file, JSON.stringify(Object.fromEntries(texts)));
  };
  return { get: (key: string) => texts.get(key), set };
}

function existing(address: string): string {
  const file = toPath(address);
  if (existsSync(file)) return file;
  throw new PluginError(`'${address}' does not exist.`, 'OS-PLUG-FILE-0008');
}
