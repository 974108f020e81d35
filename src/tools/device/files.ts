import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';

/** The names that the texts of file errors carry. */
export type FileFailure = 'NOT_FOUND_ERR' | 'SECURITY_ERR' | 'QUOTA_EXCEEDED_ERR' | 'UNKNOWN_ERR';

/** The user has refused the app its storage: old Android devices ask for it. */
const REFUSED = ['OS-PLUG-FILE-0007', 'OS-PLUG-FLTR-0006'];
/** Workaround (@capacitor/filesystem 8.1): it has no code for a full device. Without this, nobody reads of it. */
const NO_ROOM = /ENOSPC|no space left|out of space|quota/i;

/** The folder in which the app keeps its files, as an address of the device's file system. */
export async function findFileDirectory(): Promise<string> {
  const directories: Record<string, Directory> = {
    android: Directory.External,
    ios: Directory.Documents,
  };
  const directory = directories[Capacitor.getPlatform()] ?? Directory.Data;
  return (await Filesystem.getUri({ directory, path: '' })).uri;
}

export async function readFile(path: string): Promise<Blob> {
  const { data } = await Filesystem.readFile({ path });
  if (typeof data !== 'string') return data;
  return new Blob([Uint8Array.from(atob(data), (character) => character.charCodeAt(0))]);
}

/** The source is a path, or what a browser calls a file that the user has chosen. */
export async function copyFile(from: string, to: string): Promise<void> {
  if (!from.startsWith('blob:')) await Filesystem.copy({ from, to });
  else await Filesystem.writeFile({ path: to, data: await (await fetch(from)).blob() });
}

/** The source is gone then. */
export function moveFile(from: string, to: string): Promise<void> {
  return Filesystem.rename({ from, to });
}

/**
 * The same by paths from the folder of the app's data. Workaround (@capacitor/filesystem 8.1): up to Android 12 it
 * takes an address for shared storage. Without this, the user is asked, and may refuse.
 */
export function moveOwnFile(from: string, to: string): Promise<void> {
  return Filesystem.rename({ from, to, directory: Directory.Data });
}

/** The names of the files and folders that stand directly in a folder. */
export async function listFolder(path: string): Promise<string[]> {
  const { files } = await Filesystem.readdir({ path });
  return files.map(({ name }) => name);
}

export async function fileExists(path: string): Promise<boolean> {
  try {
    await Filesystem.stat({ path });
    return true;
  } catch {
    return false;
  }
}

export function removeFile(path: string): Promise<void> {
  return Filesystem.deleteFile({ path });
}

export function describeFileFailure(error: unknown): FileFailure {
  const { code, message } = (error ?? {}) as { code?: string; message?: string };
  if (code === 'OS-PLUG-FILE-0008' || message === 'File does not exist.') return 'NOT_FOUND_ERR';
  if (REFUSED.includes(code ?? '')) return 'SECURITY_ERR';
  return NO_ROOM.test(message ?? '') ? 'QUOTA_EXCEEDED_ERR' : 'UNKNOWN_ERR';
}

/** An address from which the screen can load a file. A browser's files must first be read for that. */
export function findDisplayAddress(path: string): string | Promise<string> {
  if (Capacitor.isNativePlatform()) return Capacitor.convertFileSrc(path);
  if (/^(?:blob|data|https?):/.test(path)) return path;
  return readFile(path).then((file) => URL.createObjectURL(file));
}

/** For an address of the above that nobody shows any more: a browser keeps the file in memory until then. */
export function releaseDisplayAddress(address: string): void {
  if (address.startsWith('blob:')) URL.revokeObjectURL(address);
}
