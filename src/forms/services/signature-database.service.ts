import { Injectable } from '@angular/core';
import { KolvaneFormSignatureEntity } from '../model/kolvane-form-signature.entity';
import { FormFileDatabaseService } from './form-file-database.service';

@Injectable({ providedIn: 'root' })
export class SignatureDatabaseService extends FormFileDatabaseService<KolvaneFormSignatureEntity> {
  readonly dbTableName = 'kolvaneFormSignature';
  readonly newAble = KolvaneFormSignatureEntity;
}
