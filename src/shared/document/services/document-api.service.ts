import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { DownloadError } from '@/tools/device/download';
import type { DocumentLinkBaseEntity } from '../model/document-link-base.entity';

/** Where the documents lie on the server, and what it means when they do not come. */
@Injectable({ providedIn: 'root' })
export class DocumentApiService extends ApiBaseService<DocumentLinkBaseEntity> {
  protected readonly apiControllerName = 'Documents';
  protected readonly entityNameKey = 'Document.Document';
  protected readonly searchColumnsForEntity = [];

  getUrl({ documentNo, canConvertToPdf }: DocumentLinkBaseEntity): string {
    return this.buildUrl('Documents', documentNo, canConvertToPdf ? 'pdf' : 'file');
  }

  getMsDocumentUrl(document: ManagementSystemDocument, unitNo: string | null | undefined): string {
    const { managementSystemNo, managementSystemDocumentNo } = document;
    return this.buildUrl(
      'ManagementSystemBrowser',
      managementSystemNo,
      unitNo,
      managementSystemDocumentNo,
      'pdf',
    );
  }

  /** What the user reads when a download fails: the server's own words, if it has any. */
  getErrorMessageFromResponse({ status, body }: DownloadError): string {
    const serverText = readServerText(body);
    if (serverText) return serverText;
    return this.translate(status === undefined ? 'Document.NotReached' : getStatusText(status));
  }

  private buildUrl(...segments: (string | null | undefined)[]): string {
    return this.apiService.buildUrl(
      segments.map((segment) => encodeURIComponent(segment ?? '')).join('/'),
    );
  }
}

interface ManagementSystemDocument {
  managementSystemNo?: string | null;
  managementSystemDocumentNo?: string | null;
}

function getStatusText(status: number): string {
  switch (status) {
    case 401:
      return 'Document.Expired';
    case 403:
      return 'General.Forbidden';
    case 404:
      return 'File.NOT_FOUND_ERR';
    default:
      return 'Settings.ServerError';
  }
}

function readServerText(body: string | undefined): string | undefined {
  try {
    const { errors } = JSON.parse(body ?? '') as { errors?: { text?: string }[] };
    return errors?.[0]?.text;
  } catch {
    // A page of the web server, or nothing: the status has to do.
    return undefined;
  }
}
