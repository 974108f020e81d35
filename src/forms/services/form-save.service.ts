import { Injectable, inject } from '@angular/core';
import { FormStatus } from '@/shared/model/types';
import type { SqlStatement } from '@/tools/database/sql';
import type { KolvaneFormObject } from '../model/kolvane-form-object';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { type EditedColumns, FormDatabaseService } from './form-database.service';
import { PhotoDatabaseService } from './photo-database.service';
import { SignatureDatabaseService } from './signature-database.service';

/** Stores what the user does to a form: all of it at once, or nothing, and then the form is as it was. */
@Injectable({ providedIn: 'root' })
export class FormSaveService {
  private readonly forms = inject(FormDatabaseService);
  private readonly photos = inject(PhotoDatabaseService);
  private readonly signatures = inject(SignatureDatabaseService);

  hasChanges({ photos = [] }: KolvaneFormEntity, content: KolvaneFormObject): boolean {
    return content.Fields.some((field) => field.IsModified) || photos.some(({ dirty }) => dirty);
  }

  async save(form: KolvaneFormEntity, content: KolvaneFormObject, submits: boolean): Promise<void> {
    const columns: EditedColumns = {
      formJSON: content.serialize(form),
      changedOnIpad: true,
      draft: false,
      ...(submits && { status: getSubmittedStatus(form), forceSubmitted: true }),
    };
    const files = [...this.storeSignatures(form, content), ...this.storePhotos(form)];
    // What the user changes while this is written is not part of it.
    const modified = content.Fields.filter((field) => field.IsModified);
    const dirty = (form.photos ?? []).filter((photo) => photo.dirty);
    const mark = (isNew: boolean) => {
      for (const field of modified) field.IsModified = isNew;
      for (const photo of dirty) photo.dirty = isNew;
    };
    mark(false);
    try {
      await this.forms.updateColumns(form.guid, columns, files);
    } catch (error) {
      mark(true);
      throw error;
    }
    Object.assign(form, columns);
  }

  async ReopenForm(form: KolvaneFormEntity): Promise<void> {
    const columns = {
      status: FormStatus.Open,
      forceSubmitted: false,
      changedOnIpad: true,
      ...(form.status === FormStatus.Rejected && { reopenInApp: true }),
    };
    await this.forms.updateColumns(form.guid, columns);
    Object.assign(form, columns);
  }

  /** Drawings that the content does not name any more go. */
  private storeSignatures(form: KolvaneFormEntity, content: KolvaneFormObject): SqlStatement[] {
    const fields = content.Fields.filter(({ FieldType }) => FieldType === 'Signature');
    const drawn = fields.flatMap(({ SignatureObject }) => SignatureObject ?? []);
    for (const signature of drawn) signature.unitGuid = content.UnitGuid ?? form.unitGuid;
    const named = fields.flatMap(({ Signature }) => Signature?.Guid ?? []);
    const others = `guid NOT IN (${named.map(() => '?').join(', ')})`;
    return [
      ...this.signatures.upsertStatements(drawn),
      {
        sql: `DELETE FROM kolvaneFormSignature WHERE kolvaneFormGuid = ? AND ${others}`,
        rows: [[form.guid, ...named]],
      },
    ];
  }

  /** The server need not hear of a picture that was taken and deleted before it got there. */
  private storePhotos({ guid: formGuid, photos = [] }: KolvaneFormEntity): SqlStatement[] {
    const changed = photos.filter(({ dirty, isLink }) => dirty && !isLink);
    const isGone = (photo: (typeof changed)[number]) => photo.markDeleted && photo.isUnknown;
    // Only what is marked as not uploaded is ever sent.
    for (const photo of changed) photo.uploaded ??= false;
    return [
      ...this.photos.upsertStatements(changed.filter((photo) => !isGone(photo))),
      {
        sql: 'DELETE FROM photo WHERE guid = ?',
        rows: changed.filter(isGone).map(({ guid }) => [guid]),
      },
      // The server may have given a picture a guid of its own since the form was opened.
      {
        sql: `UPDATE kolvaneForm SET formJSON = replace(formJSON, ?, ifnull(
          (SELECT json_quote(guid) FROM photo WHERE kolvaneFormGuid = kolvaneForm.guid AND fileLocation = ?), ?))
          WHERE guid = ?`,
        rows: photos
          .filter((photo) => photo.isUnknown && !photo.dirty)
          .map(({ guid, fileLocation = null }) => [
            `"${guid}"`,
            fileLocation,
            `"${guid}"`,
            formGuid,
          ]),
      },
    ];
  }
}

/** Where the template is not on the device, nobody here knows that the form needs no approval. */
function getSubmittedStatus({ deviceFormTemplate: template }: KolvaneFormEntity): FormStatus {
  const isApproved = !!template && !template.requiresApproval;
  return isApproved ? FormStatus.Approved : FormStatus.AwaitingApproval;
}
