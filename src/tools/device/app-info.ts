import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

export interface AppInfo {
  name: string;
  version: string;
}

/** Only an installed app has a name and a version; a page in a browser has none. */
export async function readAppInfo(): Promise<Partial<AppInfo>> {
  return Capacitor.isNativePlatform() ? App.getInfo() : {};
}
