import { Injectable } from '@angular/core';
import type { KolvaneFormSignatureEntity } from '../model/kolvane-form-signature.entity';
import { FormFileApiService } from './form-file-api.service';

@Injectable({ providedIn: 'root' })
export class SignatureFormApiService extends FormFileApiService<KolvaneFormSignatureEntity> {
  protected readonly apiControllerName = 'FormsSignature';
  protected readonly entityNameKey = 'Form.FormSignature';
  protected readonly documentPrefix = 'FormsAppSignature_';
  /** With the slash, unlike that of the pictures. */
  protected readonly createPath = 'FormsSignature/';
}
