import { FileOpener } from '@capacitor-community/file-opener';
import { Capacitor } from '@capacitor/core';
import { readFile } from './files';

/** The device has no app for files of this kind. */
export class NoViewerError extends Error {}

const NO_APP = ['8', '10'];
/** What else a browser might show, a web page for example, would run as a part of this app. */
const SHOWN_BY_BROWSERS = /^(application\/pdf|image\/(?!svg)|video\/)/;
const A_MINUTE = 60_000;

/** Hands a file to the device's own viewer. Without a type its extension decides. */
export async function viewFile(path: string, contentType?: string): Promise<void> {
  if (!Capacitor.isNativePlatform()) {
    showInBrowser(new Blob([await readFile(path)], { type: contentType }), path);
    return;
  }
  try {
    await FileOpener.open({ filePath: path, contentType });
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string };
    throw NO_APP.includes(code ?? '') ? new NoViewerError(message, { cause: error }) : error;
  }
}

function showInBrowser(file: Blob, path: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  if (SHOWN_BY_BROWSERS.test(file.type)) link.target = '_blank';
  else link.download = path.slice(path.lastIndexOf('/') + 1);
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), A_MINUTE);
}
