import { Printer } from '@capgo/capacitor-printer';
import { Capacitor } from '@capacitor/core';

const PDF = 'application/pdf';
const WINDOW_SIZE = 500;

export function canPrint(): boolean {
  return Capacitor.isNativePlatform() && Capacitor.isPluginAvailable('Printer');
}

/** Fails when nothing could be printed, but not when the user decides against it. */
export function printPdf(base64: string, name: string): Promise<void> {
  return Printer.printBase64({ name, data: base64, mimeType: PDF });
}

/** For browsers: a window of its own, in the middle of the screen. False when the browser refuses it. */
export function showPdfWindow(base64: string): boolean {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  const address = URL.createObjectURL(new Blob([bytes], { type: PDF }));
  const left = Math.max(0, (screen.width - WINDOW_SIZE) / 2);
  const top = Math.max(0, (screen.height - WINDOW_SIZE) / 2);
  const place = `width=${WINDOW_SIZE},height=${WINDOW_SIZE},left=${left},top=${top}`;
  return window.open(address, '_blank', `popup,resizable,scrollbars,${place}`) !== null;
}
