import { Injectable } from '@angular/core';
import { PhotoEntity } from '../model/photo.entity';
import { FormFileDatabaseService } from './form-file-database.service';

@Injectable({ providedIn: 'root' })
export class PhotoDatabaseService extends FormFileDatabaseService<PhotoEntity> {
  readonly dbTableName = 'photo';
  readonly newAble = PhotoEntity;
}
