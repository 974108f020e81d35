import { Browser } from '@capacitor/browser';

/** Addresses come with records too: one that names a script or a file of the device is never opened. */
export function isWebAddress(address: string | null | undefined): address is string {
  return /^https?:\/\//i.test(address ?? '');
}

/** Opens a page above the app; in a browser it is a new tab. */
export function openInApp(address: string): Promise<void> {
  return Browser.open({ url: address });
}

/** Hands the address to the system: its browser, or the app that knows addresses of this kind. */
export function openInSystem(address: string): void {
  window.open(address, '_blank', 'noopener');
}
