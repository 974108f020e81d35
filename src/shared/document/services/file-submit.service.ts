import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { HttpError, isAnsweredWith, isRefusedByServer, isTurnedDown } from '@/errors/http-error';
import { FailedRuns } from '@/shared/changeLog/services/failed-runs';
import { SubmitService, type Refuse } from '@/shared/changeLog/services/submit.service';
import { ErrorSeverity } from '@/shared/model/types';
import { FileService } from './file.service';

/** A file that the server does not have yet. */
export interface FileToSubmit {
  guid: string;
  /** Its stored path. */
  fileLocation?: string | null;
  /** The server's document that waits for the file. */
  documentNo?: string | null;
  unit?: { unitNo?: string | null } | null;
}

/**
 * Once an upload has broken, and its document waits for the file, an area's files go when all else has gone:
 * one that breaks in every run must not keep the work behind it from going.
 */
export function areDelayed(files: readonly FileToSubmit[]): boolean {
  return files.some(({ documentNo }) => !!documentNo);
}

/** Where an area's files go. */
export interface FileDestination<F extends FileToSubmit> {
  createDocument(file: F): Promise<{ documentNo?: string | null } | null>;
  /** Stores the number with the file's record, so that another attempt fills the same document. */
  keepDocumentNo(file: F, documentNo: string | null): Promise<void>;
  /** Sends the content to the file's document, and stores what follows from the answer. */
  send(file: F, content: FormData): Promise<unknown>;
  /** Where the content is not a file of the device. */
  load?(file: F): Promise<FormData> | FormData;
  /** Reports a file that does not go, where the change log knows it by another record, or not at all. */
  refuse?: Refuse<F>;
}

/** Sends files: first the server makes a document, then it takes the content. */
@Injectable({ providedIn: 'root' })
export class FileSubmitService {
  private readonly submitter = inject(SubmitService);
  private readonly files = inject(FileService);
  private readonly failedRuns = inject(FailedRuns);
  private readonly translate = inject(TranslateService);

  /** One that is missing or refused is marked and reported at the run's end, and the others still go. */
  submitFiles<F extends FileToSubmit>(
    files: readonly F[],
    destination: FileDestination<F>,
  ): Promise<void> {
    return this.submitter.submitEach(
      files,
      (file) => this.submit(file, destination),
      destination.refuse,
    );
  }

  /** An upload that breaks now counts as refused: it does not end the run. */
  submitDelayedFiles<F extends FileToSubmit>(
    files: readonly F[],
    destination: FileDestination<F>,
  ): Promise<void> {
    const send = async (file: F, content: FormData) => {
      try {
        await destination.send(file, content);
      } catch (error) {
        if (!(error instanceof HttpError) || isRefusedByServer(error)) throw error;
        throw new BaseError(error.message, ErrorSeverity.Warning);
      }
    };
    return this.submitFiles(files, { ...destination, send });
  }

  private async submit<F extends FileToSubmit>(file: F, destination: FileDestination<F>) {
    this.submitter.requireUnit(file.unit);
    const content = await (destination.load?.(file) ?? this.loadContent(file));
    if (!file.documentNo) {
      const document = await destination.createDocument(file);
      const documentNo = document?.documentNo;
      if (!documentNo) {
        throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Warning);
      }
      await this.keepDocumentNo(file, documentNo, destination);
    }
    try {
      await destination.send(file, content);
    } catch (error) {
      if (await this.needsAnotherDocument(file, error)) {
        await this.keepDocumentNo(file, null, destination);
      }
      throw error;
    }
  }

  /**
   * A document that the server refuses to fill may be of no use. An expired log-in says nothing about it, nor does a
   * file that is too large, and a server that has failed once may have taken the file.
   */
  private async needsAnotherDocument({ guid }: FileToSubmit, error: unknown): Promise<boolean> {
    const isUseless = isAnsweredWith(error, 500)
      ? (await this.failedRuns.count('fill', guid)) > 1
      : isTurnedDown(error) && !isAnsweredWith(error, 401, 413, 429);
    // The server keeps each document that was made: where another does not help, it is the file.
    return isUseless && (await this.failedRuns.count('document', guid)) === 1;
  }

  private async keepDocumentNo<F extends FileToSubmit>(
    file: F,
    documentNo: string | null,
    destination: FileDestination<F>,
  ): Promise<void> {
    await destination.keepDocumentNo(file, documentNo);
    file.documentNo = documentNo;
  }

  private async loadContent({ fileLocation }: FileToSubmit): Promise<FormData> {
    await this.files.whenReady();
    return this.files.loadFileBlob(this.files.getFullPathForImage(fileLocation ?? ''));
  }
}
