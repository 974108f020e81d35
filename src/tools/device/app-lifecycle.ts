import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** The app goes to the background. A page in a browser works on when its tab is hidden. */
export async function onPause(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await App.addListener('pause', handler);
}

/** The app comes back from the background. */
export async function onResume(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await App.addListener('resume', handler);
}
