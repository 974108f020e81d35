import { Injectable, inject } from '@angular/core';
import type { PhotoEntity } from '../model/photo.entity';
import { FormFileService } from './form-file.service';
import { PhotoApiService } from './photo-api.service';
import { PhotoDatabaseService } from './photo-database.service';

/** The pictures in the picture fields of forms. */
@Injectable({ providedIn: 'root' })
export class PhotoService extends FormFileService<PhotoEntity> {
  protected readonly databaseService = inject(PhotoDatabaseService);
  protected readonly apiService = inject(PhotoApiService);
}
