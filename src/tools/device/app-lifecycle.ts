import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

/** The app goes to the background. A page in a browser works on when its tab is hidden. */
export async function onPause(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await App.addListener('pause', handler);
}

/** While nobody listens, Android's back key walks through the web view's own history. */
export async function takeOverBackKey(): Promise<void> {
  if (Capacitor.getPlatform() === 'android') await App.addListener('backButton', () => undefined);
}

/** Android keeps an app in the background; iOS and browsers have no back key that could ask for it. */
export async function leaveApp(): Promise<void> {
  if (Capacitor.getPlatform() === 'android') await App.minimizeApp();
}

/** The app comes back from the background. */
export async function onResume(handler: () => void): Promise<void> {
  if (Capacitor.isNativePlatform()) await App.addListener('resume', handler);
}
