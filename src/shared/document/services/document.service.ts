import { ErrorHandler, Injectable, inject } from '@angular/core';
import { LoadingController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import type { JobMSDocumentEntity } from '@/job/Job/model/job-ms-document.entity';
import { JobMSDocumentCacheService } from '@/job/Job/services/job-ms-document-cache.service';
import { ErrorSeverity } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { PlatformService } from '@/shared/services/platform.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { DownloadError, downloadFile } from '@/tools/device/download';
import { describeFileFailure } from '@/tools/device/files';
import { isWebAddress, openInApp } from '@/tools/device/open-address';
import { NoViewerError, viewFile } from '@/tools/device/view-file';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { DocumentLinkBaseEntity } from '../model/document-link-base.entity';
import { DocumentApiService } from './document-api.service';
import { getExtension, getMimeType, PDF } from './document-type';
import { FileService } from './file.service';

/**
 * Opens the documents that the server holds. Callers need not wait: what goes wrong, the user reads
 * here. A second tap, while a document is on its way, opens nothing more.
 */
@Injectable({ providedIn: 'root' })
export class DocumentService {
  private readonly api = inject(DocumentApiService);
  private readonly authentication = inject(AuthenticationService);
  private readonly units = inject(UnitService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly copies = inject(JobMSDocumentCacheService);
  private readonly files = inject(FileService);
  private readonly platform = inject(PlatformService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly overlays = inject(LoadingController);
  private readonly opening = new OneAtATime();

  /** `downloadUrl` is where the file lies, when that is not among the server's documents. */
  openDocument(document: DocumentLinkBaseEntity, downloadUrl?: string): Promise<void> {
    return this.open(async () => {
      if (this.isOffline()) return;
      if (document.type === 'Link') await this.openPage(document);
      else await this.whileWaiting(() => this.openFile(document, downloadUrl));
    });
  }

  /** Whatever the device thinks of its network: the page may lie on the ship. */
  openLink(document: DocumentLinkBaseEntity): Promise<void> {
    return this.open(() => this.openPage(document));
  }

  /** A management system's document of a job. Once opened, it opens without a network for some days. */
  openMSDocument(document: JobMSDocumentEntity, unitGuid?: string | null): Promise<void> {
    return this.open(async () => {
      const copy = await this.copies.findCopy(document);
      if (copy) await viewFile(copy, PDF);
      else if (!this.isOffline()) {
        await this.whileWaiting(() => this.openFileMsDocument(document, unitGuid));
      }
    });
  }

  private async openPage({ url }: DocumentLinkBaseEntity): Promise<void> {
    if (!isWebAddress(url)) throw this.createError('Document.BadLink', { address: url ?? '' });
    await openInApp(url);
  }

  private async openFile(document: DocumentLinkBaseEntity, downloadUrl?: string): Promise<void> {
    const { unitNo } = await this.units.getUnitOrSelected(document.unitGuid);
    const token = await this.authentication.getDocumentlinkToken(unitNo);
    const address = this.addToken(downloadUrl ?? this.api.getUrl(document), token);
    const type = getMimeType(document);
    // The system's own browser shows everything but videos, and keeps no file behind.
    if (this.platform.isIOS() && !type?.startsWith('video/')) return openInApp(address);
    const name = `downloadedFile.${getExtension(document)}`;
    await viewFile(await this.fetchFile(name, address), type);
  }

  private async openFileMsDocument(
    document: JobMSDocumentEntity,
    unitGuid: string | null | undefined,
  ): Promise<void> {
    const unit = unitGuid ? await this.units.getByGuid(unitGuid) : undefined;
    const connection = await this.settings.getDatabaseSettings();
    const answer =
      unit &&
      connection &&
      (await this.authentication.getFileDownloadToken(connection, unit.unitNo));
    const address = this.addToken(
      this.api.getMsDocumentUrl(document, unit?.unitNo),
      answer?.accessToken,
    );
    const file = await this.fetchFile(getFileName(document), address);
    // An iPhone's viewer answers only when it is closed, and by then the system may have ended the app.
    const copy = await this.copies.keepCopy(document, file);
    await viewFile(file, PDF).catch(async (error: unknown) => {
      await this.copies.deleteMSDocumentCache(copy);
      throw error;
    });
  }

  private async fetchFile(name: string, address: string): Promise<string> {
    const file = await this.files.getPathInImageDirectory(name);
    await downloadFile(address, file);
    return file;
  }

  private addToken(address: string, token: string | null | undefined): string {
    if (!token) throw this.createError('Document.NotAllowed');
    return `${address}?authToken=${token}`;
  }

  private isOffline(): boolean {
    if (this.platform.isOnline()) return false;
    const message = this.translate.instant('Document.OfflineDownloadDocument') as string;
    this.alerts.translateTitleAndShow('General.Title', message);
    return true;
  }

  private open(action: () => Promise<void>): Promise<void> {
    return this.opening.run(() => action().catch((error: unknown) => this.explain(error)));
  }

  private async whileWaiting(action: () => Promise<void>): Promise<void> {
    const message = this.translate.instant('General.PleaseWait') as string;
    const overlay = await this.overlays.create({ message });
    await overlay.present();
    try {
      await action();
    } finally {
      await overlay.dismiss();
    }
  }

  private explain(error: unknown): void {
    if (error instanceof DownloadError) {
      this.alerts.showError(this.api.getErrorMessageFromResponse(error));
    } else if (error instanceof BaseError) {
      this.alerts.showError(error.message);
    } else {
      const isKnown = error instanceof NoViewerError;
      const key = isKnown ? 'Document.NoViewer' : `File.${describeFileFailure(error)}`;
      this.alerts.showError(this.translate.instant(key));
      if (!isKnown) this.errorHandler.handleError(error);
    }
  }

  private createError(key: string, values?: Record<string, string>): BaseError {
    return new BaseError(this.translate.instant(key, values), ErrorSeverity.Info);
  }
}

/**
 * Numbers and subjects may hold what means something in a path or an address. The numbers tell documents
 * apart; devices refuse a name that holds a long subject whole.
 */
function getFileName(document: JobMSDocumentEntity): string {
  const { managementSystemDocumentNo, managementSystemDocumentSubject, managementSystemNo } =
    document;
  const [documentNo, subject, systemNo] = [
    managementSystemDocumentNo,
    managementSystemDocumentSubject,
    managementSystemNo,
  ].map((part) => encodeURIComponent((part ?? '').replace(/\s+/g, '-')).replaceAll('%', '~'));
  return `${documentNo}_${subject.slice(0, 80)}_${systemNo}.pdf`;
}
