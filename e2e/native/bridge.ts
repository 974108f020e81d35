import { readFileSync } from 'node:fs';

export type Platform = 'android' | 'ios';

export const ORIGIN = 'https://localhost';

/** Both systems have the same script: by these it knows which one it talks to. */
const systems = {
  android: `
    window.androidBridge = { postMessage: toNativeSide };
    window.CapacitorHttpAndroidInterface = { isEnabled: () => true };
    window.CapacitorCookiesAndroidInterface = { isEnabled: () => false };`,
  ios: `
    const bridge = { postMessage: (call) => toNativeSide(JSON.stringify(call)) };
    window.webkit = { messageHandlers: { bridge } };
    window.CapacitorNativeConfig = { httpEnabled: true, cookiesEnabled: false };`,
};
const SCRIPT = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js';

/** What the native side puts into each page before the app's own scripts. It hears of calls by `toNative`. */
export function writeBridge(platform: Platform, plugins: Record<string, string[]>): string {
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      ...methods.map((method) => ({ name: method, rtype: 'promise' })),
      { name: 'addListener' },
      { name: 'removeListener' },
    ],
  }));
  return `
    const toNativeSide = (text) =>
      toNative(text).then((answer) => answer && Capacitor.fromNative(JSON.parse(answer)));
    ${systems[platform]}
    window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} };
    window.WEBVIEW_SERVER_URL = '${ORIGIN}';
    ${readFileSync(SCRIPT, 'utf8')}
    window.Capacitor.PluginHeaders = ${JSON.stringify(headers)};`;
}
