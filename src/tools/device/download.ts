import { Capacitor } from '@capacitor/core';
import { FileTransfer } from '@capacitor/file-transfer';
import { Filesystem } from '@capacitor/filesystem';
import { describeFileFailure, moveFile, removeFile } from './files';

/** What the server answered instead of the file; without a status it did not answer at all. */
export class DownloadError extends Error {
  constructor(
    readonly status?: number,
    readonly body?: string,
  ) {
    // The address stays out of it: it may carry a token, and errors end in logs.
    super('The file could not be fetched.');
  }
}

/** Stores the file of an address under a path. The one that lies there goes once the new one is complete. */
export async function downloadFile(address: string, path: string): Promise<void> {
  if (!Capacitor.isNativePlatform()) return downloadInBrowser(address, path);
  const arriving = `${path}.part`;
  await removeFile(arriving).catch(() => undefined);
  try {
    await FileTransfer.downloadFile({ url: address, path: arriving });
  } catch (error) {
    // What has arrived of it takes room that the user's own work may need.
    await removeFile(arriving).catch(() => undefined);
    if (describeFileFailure(error) !== 'UNKNOWN_ERR') throw error;
    const { httpStatus, body } = (error as { data?: Answer }).data ?? (error as Answer);
    throw new DownloadError(httpStatus ?? undefined, body ?? undefined);
  }
  await removeFile(path).catch(() => undefined);
  await moveFile(arriving, path);
}

interface Answer {
  httpStatus?: number | null;
  body?: string | null;
}

async function downloadInBrowser(address: string, path: string): Promise<void> {
  const answer = await fetch(address).catch(() => undefined);
  if (!answer?.ok) throw new DownloadError(answer?.status, await answer?.text());
  await Filesystem.writeFile({ path, data: await answer.blob() });
}
