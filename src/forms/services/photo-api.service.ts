import { Injectable } from '@angular/core';
import type { PhotoEntity } from '../model/photo.entity';
import { FormFileApiService } from './form-file-api.service';

@Injectable({ providedIn: 'root' })
export class PhotoApiService extends FormFileApiService<PhotoEntity> {
  protected readonly apiControllerName = 'FormDocuments';
  protected readonly entityNameKey = 'Photo.Photo';
  protected readonly documentPrefix = 'FormsAppPhoto_';
  protected readonly createPath = 'FormDocuments';
}
