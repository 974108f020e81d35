import { Injectable, inject } from '@angular/core';
import type { KolvaneFormSignatureEntity } from '../model/kolvane-form-signature.entity';
import { FormFileService } from './form-file.service';
import { SignatureDatabaseService } from './signature-database.service';
import { SignatureFormApiService } from './signature-form-api.service';

const BASE64_MARKER = ';base64,';

/** The drawings in the signature fields of forms. */
@Injectable({ providedIn: 'root' })
export class SignatureService extends FormFileService<KolvaneFormSignatureEntity> {
  protected readonly databaseService = inject(SignatureDatabaseService);
  protected readonly apiService = inject(SignatureFormApiService);

  getSignatureForKolvaneForm(guid: string): Promise<KolvaneFormSignatureEntity | undefined> {
    return this.getByGuid(guid);
  }

  protected override createFormDataFromBase64({
    signatureBase64,
  }: KolvaneFormSignatureEntity): FormData {
    const [, base64 = ''] = (signatureBase64 ?? '').split(BASE64_MARKER);
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
    const body = new FormData();
    body.append('signature', new Blob([bytes], { type: 'image/png' }), 'FormAppSignature.png');
    return body;
  }
}
