import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { ErrorSeverity } from '@/shared/model/types';
import {
  copyFile,
  describeFileFailure,
  fileExists,
  findFileDirectory,
  findDisplayAddress,
  listFolder,
  moveFile,
  readFile,
  releaseDisplayAddress,
  removeFile,
  type FileFailure,
} from '@/tools/device/files';
import { newGuid } from '@/tools/guid';
import { shrinkPicture } from '@/tools/shrink-picture';

/** A file could not be used; `reason` tells a missing one from the rest. */
export class FileError extends BaseError {
  constructor(
    message: string,
    readonly reason: FileFailure,
    details?: string,
  ) {
    super(message, ErrorSeverity.Error, details);
  }
}

/**
 * The app's files. Tables record a file by its stored path, the last two folders and the name: the
 * folders above them may change with an update of the app.
 */
@Injectable({ providedIn: 'root' })
export class FileService {
  /** A stored path carries this many folders of the image directory. */
  private static readonly indexSplitValue = 2;
  static readonly UUIDRegEx = /\{?[\da-f]{8}-(?:[\da-f]{4}-){3}[\da-f]{12}\}?/gi;

  private readonly translate = inject(TranslateService);
  private directory?: string;
  /** Without a file system there is no folder. */
  private readonly search = findFileDirectory().then(
    (directory) => void (this.directory = withoutTrailingSlashes(directory)),
    () => undefined,
  );

  /** Until the folder is known, a stored path leads nowhere, and a new one would be wrong for ever. */
  whenReady(): Promise<void> {
    return this.search;
  }

  imageDirectory(): string | undefined {
    return this.directory;
  }

  /** iOS names the app's folder by a UUID that an update may change. */
  imageDirectoryUUID(): string | undefined {
    return this.directory?.match(FileService.UUIDRegEx)?.[0];
  }

  /** The stored path of a file in the image directory. */
  getFileNameForSave(filePath: string): string {
    return `${this.splitDirectory().stored}/${getFileName(filePath)}`;
  }

  /** The full location of a stored path. */
  getFullPathForImage(storedPath: string): string {
    return this.splitDirectory().above + storedPath;
  }

  async getPathInImageDirectory(name: string): Promise<string> {
    await this.whenReady();
    return `${this.directory}/${name}`;
  }

  /** Copies a file under a new name and answers where the copy lies. */
  async copyFileToImageDirectory(filePath: string): Promise<string> {
    const name = newGuid().replaceAll('-', '') + getFileExtension(filePath);
    const copy = await this.getPathInImageDirectory(name);
    // Android's camera leaves its pictures in the app's own folder, where nobody else would remove them.
    const isLeftThere = filePath.startsWith(`${this.directory}/`);
    await this.attempt((isLeftThere ? moveFile : copyFile)(filePath, copy));
    return copy;
  }

  /**
   * The address under which a screen can load the picture of a stored path. Whoever asked for it
   * gives it back to `releaseDisplayAddress`.
   */
  async openPicture(storedPath: string, small = false): Promise<string> {
    await this.whenReady();
    const found = findDisplayAddress(this.getFullPathForImage(storedPath));
    const address = await this.attempt(Promise.resolve(found));
    if (!small) return address;
    try {
      return await shrinkPicture(address);
    } finally {
      releaseDisplayAddress(address);
    }
  }

  /** The file as the body of an upload. */
  async loadFileBlob(filePath: string): Promise<FormData> {
    const name = getFileName(filePath);
    const content = await this.attempt(readFile(filePath));
    const body = new FormData();
    body.append(name, new Blob([content], { type: 'image/jpeg' }), name);
    return body;
  }

  /** Pictures, downloaded documents and whatever else stands in the image directory. */
  async getAllMSDocuments(): Promise<string[]> {
    await this.whenReady();
    return this.attempt(listFolder(this.directory ?? ''));
  }

  exists(filePath: string): Promise<boolean> {
    return fileExists(filePath);
  }

  deleteFile(filePath: string): Promise<void> {
    return this.attempt(removeFile(filePath));
  }

  private splitDirectory() {
    const folders = (this.directory ?? '').split('/');
    const stored = folders.slice(-FileService.indexSplitValue).join('/');
    return { stored, above: (this.directory ?? '').slice(0, -stored.length || undefined) };
  }

  private async attempt<T>(work: Promise<T>): Promise<T> {
    try {
      return await work;
    } catch (error) {
      throw this.fileErrorParser(error);
    }
  }

  private fileErrorParser(err: unknown): FileError {
    const reason = describeFileFailure(err);
    return new FileError(this.translate.instant(`File.${reason}`), reason, String(err));
  }
}

/** The name in a path or address. */
function getFileName(filePath: string): string {
  return filePath.slice(Math.max(filePath.lastIndexOf('/'), filePath.lastIndexOf('\\')) + 1);
}

/** With its dot; what has none is taken for a picture. */
function getFileExtension(filePath: string): string {
  return filePath.match(/\.[\da-z]+(?=[?#]|$)/i)?.[0] ?? '.jpg';
}

function withoutTrailingSlashes(location: string): string {
  return location.replace(/(?!^)\/+$/, '');
}
