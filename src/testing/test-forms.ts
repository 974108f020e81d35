/*
 * Lets a test fill in, sign and save a form without the wizard's screens. An instance pairs the
 * stored form with the object deserialized from it, and puts itself in the form service as the
 * wizard component, so the service works on what the test has changed. Edits stay in memory until
 * the form is saved or submitted. The services come from the TestBed, and the helper for a single
 * field also needs an open database.
 */
import { TestBed } from '@angular/core/testing';
import type { KolvaneFormField } from '@/forms/model/kolvane-form-field';
import { KolvaneFormObject } from '@/forms/model/kolvane-form-object';
import { KolvaneFormSignatureEntity } from '@/forms/model/kolvane-form-signature.entity';
import type { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { KolvaneFormField as Field } from '@/forms/model/kolvane-form-field';
import { PhotoEntity } from '@/forms/model/photo.entity';
import { FormTemplateService } from '@/forms/services/form-template.service';
import { FormService } from '@/forms/services/form.service';
import { WizardSaveType } from '@/shared/model/types';
import { query } from './test-database';

/** A form in the hands of the user, as the wizard hands it to the services. */
export class OpenForm {
  hasBeenSaved = false;

  /**
   * Instances come from `make` or `open` only, so the form and the form object always stem from
   * the same record.
   */
  private constructor(
    readonly form: KolvaneFormEntity,
    readonly formObject: KolvaneFormObject,
  ) {}

  static async make(templateNo: string, jobFormTemplateGuid?: string): Promise<OpenForm> {
    const templates = await TestBed.inject(FormTemplateService).getFormTemplates();
    const template = templates.find(({ formTemplateNo }) => formTemplateNo === templateNo)!;
    const form = await TestBed.inject(FormService).createNewForm(template, jobFormTemplateGuid);
    // The new form is read again by its guid, so a created form and an existing one take the same
    // path.
    return OpenForm.open(form!.guid);
  }

  static async open(guid: string): Promise<OpenForm> {
    const forms = TestBed.inject(FormService);
    const form = (await forms.getForm({ guid }))!;
    const open = new OpenForm(form, KolvaneFormObject.deserialize(form)!);
    // The unit is taken from the form's record, whatever the deserialized JSON holds for it.
    open.formObject.UnitGuid = form.unitGuid;
    forms.setCurrentForm(form);
    // The assignment is also the return value: the caller and the service hold the same instance,
    // until another form is opened.
    return (forms.formWizardComponent = open);
  }

  /**
   * An unknown name gives undefined in spite of the type; `fill` and `sign` then throw when they
   * assign to it.
   */
  field(name: string): KolvaneFormField {
    return this.formObject.Fields.find(({ FieldName }) => FieldName === name)!;
  }

  fill(values: Record<string, KolvaneFormField['Value']>): this {
    for (const [name, Value] of Object.entries(values)) {
      // The value is assigned first, in place, and the same field object is then flagged as
      // modified.
      Field.SetModified(true, Object.assign(this.field(name), { Value }));
    }
    return this;
  }

  /**
   * The photo goes into the form's list, which is created if there is none, while the field is
   * only flagged and keeps its value. The name "gauge" becomes the path "DATA/gauge.jpg".
   */
  takePicture(fieldName: string, fileName: string): PhotoEntity {
    const photo = PhotoEntity.initializeNewPhoto(`DATA/${fileName}.jpg`, this.form, fieldName);
    (this.form.photos ??= []).push(photo);
    Field.SetModified(true, this.field(fieldName));
    return photo;
  }

  /**
   * One guid ties the field's value, its signature reference and the signature entity together.
   * The image is just the encoded text "signature " plus the guid, so each guid gives different
   * content; `btoa` throws on characters beyond Latin-1.
   */
  sign(fieldName: string, guid: string): this {
    const field = this.field(fieldName);
    const SignatureObject = Object.assign(new KolvaneFormSignatureEntity(), {
      guid,
      parentGuid: this.form.guid,
      kolvaneFormGuid: this.form.guid,
      signatureBase64: `data:image/png;base64,${btoa(`signature ${guid}`)}`,
      fieldname: fieldName,
      deleted: false,
      uploaded: false,
    });
    Object.assign(field, {
      Value: guid,
      Signature: { Guid: guid, Deleted: false },
      SignatureObject,
    });
    Field.SetModified(true, field);
    return this;
  }

  save(): Promise<true> {
    return this.store(WizardSaveType.SaveForm);
  }

  submit(): Promise<true> {
    return this.store(WizardSaveType.SaveSubmit);
  }

  private store(type: WizardSaveType): Promise<true> {
    const forms = TestBed.inject(FormService);
    // Another form may have been opened since, so this one registers again before the service
    // saves.
    forms.formWizardComponent = this;
    return forms.saveChanges(type);
  }
}

/** Stores a form of one field and opens it in the wizard, from where the page for the field opens. */
export async function openFormFor(given: KolvaneFormField): Promise<KolvaneFormField> {
  // The field travels through JSON, so the one returned is a new object and changes to `given` no
  // longer reach it. Values that JSON drops, such as undefined, are lost on the way.
  await query(
    `INSERT INTO kolvaneForm (guid, unitGuid, status, forceSubmitted, changedOnIpad, formJSON)
      VALUES ('f', 'u', 'Open', 0, 0, ?)`,
    [JSON.stringify({ Fields: [given] })],
  );
  const { formObject } = await OpenForm.open('f');
  const [field] = formObject.Fields;
  TestBed.inject(FormService).setKolvaneFormField(field);
  return field;
}
