import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { DocumentService } from '@/shared/document/services/document.service';
import {
  FileSubmitService,
  areDelayed,
  type FileDestination,
} from '@/shared/document/services/file-submit.service';
import { ErrorSeverity } from '@/shared/model/types';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { ToastService } from '@/shared/services/toast.service';
import type { Documents } from '../model/kolvane-form-field';
import type { FormFileApiService } from './form-file-api.service';
import type { FormFile, FormFileDatabaseService } from './form-file-database.service';
import { FormRefusals } from './form-refusals';

/** The base of what the pictures and the signatures of forms have in common: they travel ahead of their form. */
export abstract class FormFileService<Row extends object & FormFile> extends BusinessBaseService<
  Row,
  FormFileDatabaseService<Row>
> {
  protected abstract override readonly apiService: FormFileApiService<Row>;
  private readonly submitter = inject(FileSubmitService);
  private readonly documents = inject(DocumentService);
  private readonly refusals = inject(FormRefusals);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);

  /** Sends what the server lacks, of one form or of all. */
  async submit(kolvaneFormGuid?: string): Promise<void> {
    const files = await this.databaseService.getFilesToSubmit(kolvaneFormGuid);
    if (!kolvaneFormGuid && areDelayed(files)) return;
    await this.submitter.submitFiles(files, this.describeDestination());
  }

  async getDelayedFiles(): Promise<Row[]> {
    const files = await this.databaseService.getFilesToSubmit();
    return areDelayed(files) ? files : [];
  }

  submitDelayedFiles(files: readonly Row[]): Promise<void> {
    return this.submitter.submitDelayedFiles(files, this.describeDestination());
  }

  /** `reference` is what the form's content says of a file that the server holds. */
  async openDocument(
    { UnitGuid: unitGuid, DocumentNo: documentNo, Description: description }: Documents = {},
    fileName?: string,
  ): Promise<void> {
    if (!unitGuid || !documentNo) return this.toasts.translateAndShow('Photo.PhotoNotAvailable');
    const link = { unitGuid, documentNo, description, fileName, type: 'File' };
    const document = Object.assign(new DocumentLinkBaseEntity(), link);
    await this.documents.openDocument(document, this.apiService.getUrl(document));
  }

  /** Where the content is not a file of the device. */
  protected createFormDataFromBase64?(file: Row): FormData;

  private describeDestination(): FileDestination<Row> {
    return {
      createDocument: ({ unit }) => this.apiService.CreateDocument(unit?.unitNo),
      keepDocumentNo: ({ guid }, documentNo) =>
        this.databaseService.keepDocumentNo(guid, documentNo),
      send: (file, content) => this.send(file, content),
      load: this.createFormDataFromBase64?.bind(this),
      refuse: ({ kolvaneFormGuid }, reason) => this.refusals.add(kolvaneFormGuid, reason),
    };
  }

  private async send(file: Row, content: FormData): Promise<void> {
    const { documentNo, unit } = file;
    const document = await this.apiService.sendFile(content, unit?.unitNo, documentNo ?? '');
    if (!document?.guid) {
      throw new BaseError(this.translate.instant('Settings.ServerError'), ErrorSeverity.Warning);
    }
    await this.databaseService.markAsUploaded(file, document.guid);
  }
}
