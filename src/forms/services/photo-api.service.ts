import { Injectable } from '@angular/core';
import type { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import type { PhotoEntity } from '../model/photo.entity';
import { FormFileApiService } from './form-file-api.service';

@Injectable({ providedIn: 'root' })
export class PhotoApiService extends FormFileApiService<PhotoEntity> {
  protected readonly apiControllerName = 'FormDocuments';
  protected readonly entityNameKey = 'Photo.Photo';
  protected readonly documentPrefix = 'FormsAppPhoto_';
  protected readonly createPath = 'FormDocuments';

  override getUrl(document: Pick<DocumentLinkBaseEntity, 'documentNo' | 'canConvertToPdf'>) {
    const part = document.canConvertToPdf ? 'pdf' : 'file';
    return this.apiService.buildUrl(this.getPath(document.documentNo, part));
  }
}
