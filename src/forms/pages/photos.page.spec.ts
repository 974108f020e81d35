import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ModalController, PopoverController } from '@ionic/angular';
import { DocumentService } from '@/shared/document/services/document.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { CameraService } from '@/shared/services/camera.service';
import { ToastService } from '@/shared/services/toast.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { PhotoEditorComponent } from '../components/photos/photo-editor.component';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import { KolvaneFormObject } from '../model/kolvane-form-object';
import { FormService } from '../services/form.service';
import { PhotosPage } from './photos.page';

const LINKS = [
  { Guid: 'link', UnitGuid: 'u', DocumentNo: 'D1' },
  { Guid: 'lost', UnitGuid: 'u' },
];
const FIELDS: KolvaneFormField[] = [
  { FieldName: 'before', FieldType: 'PictureArea', Documents: [{ Guid: 'sent' }, { Guid: 'new' }] },
  { FieldName: 'after', FieldType: 'PictureArea', Documents: LINKS },
];

describe('PhotosPage', () => {
  let fixture: ComponentFixture<PhotosPage>;
  let editor: ComponentFixture<PhotoEditorComponent>;
  let isClosed: boolean;

  const create = async <T>(component: new () => T, inputs: object) => {
    const created = TestBed.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) {
      created.componentRef.setInput(name, value);
    }
    await created.whenStable();
    return created;
  };
  const modals = {
    create: async ({ componentProps }: { componentProps: object }) => {
      editor = await create(PhotoEditorComponent, componentProps);
      return { present: async () => undefined };
    },
    dismiss: async () => void (isClosed = true),
  };
  const popovers = {
    create: async () => ({
      present: async () => undefined,
      onDidDismiss: async () => ({ data: 'deleted' }),
    }),
  };
  const open = async (fieldName: string) => {
    const forms = TestBed.inject(FormService);
    const form = (await forms.getForm({ guid: 'f' }))!;
    const formObject = KolvaneFormObject.deserialize(form)!;
    forms.formWizardComponent = { form, formObject, hasBeenSaved: false };
    forms.setKolvaneFormField(formObject.Fields.find(({ FieldName }) => FieldName === fieldName)!);
    fixture = await create(PhotosPage, { id: 'f', IsReadOnly: 'false' });
  };
  const count = () => fixture.nativeElement.querySelector('ion-badge').textContent;
  const tap = async (selector: string, from: ComponentFixture<unknown> = fixture) => {
    const buttons = from.nativeElement.querySelectorAll(selector);
    buttons[buttons.length - 1].click();
    await from.whenStable();
    await fixture.whenStable();
  };
  const stored = () =>
    query('SELECT guid, fieldName, fileLocation FROM photo WHERE markDeleted IS NOT 1 ORDER BY 1');

  beforeEach(async () => {
    isClosed = false;
    await createTestApp(
      { provide: ModalController, useValue: modals },
      { provide: PopoverController, useValue: popovers },
    );
    await query(
      `INSERT INTO kolvaneForm (guid, unitGuid, status, forceSubmitted, formJSON)
        VALUES ('f', 'u', 'Open', 0, ?)`,
      [JSON.stringify({ Fields: FIELDS })],
    );
    await query(`INSERT INTO photo (guid, fieldName, kolvaneFormGuid, fileLocation, uploaded)
      VALUES ('new', 'before', 'f', 'a', 0), ('sent', 'before', 'f', 'b', 1)`);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('takes a photo into its own field and stores it at once', async () => {
    const camera = TestBed.inject(CameraService);
    vi.spyOn(camera, 'takeNewPicture').mockResolvedValue('DATA/c.jpg');
    await open('before');
    expect(count()).toBe('2');
    await tap('ion-footer ion-button');
    await vi.waitFor(async () => expect(await stored()).toHaveLength(3));
    expect(count()).toBe('3');
    expect(await stored()).toContainEqual(
      expect.objectContaining({ fieldName: 'before', fileLocation: 'DATA/c.jpg' }),
    );
    await open('after');
    expect(count()).toBe('2');
  });

  it('keeps a photo that is ready only after the user has gone back to the form', async () => {
    let ready!: (path: string) => void;
    const picture = new Promise<string>((resolve) => (ready = resolve));
    vi.spyOn(TestBed.inject(CameraService), 'takeNewPicture').mockReturnValue(picture);
    await open('before');
    await tap('ion-footer ion-button');
    fixture.destroy();
    ready('DATA/c.jpg');
    await vi.waitFor(async () => {
      await TestBed.inject(FormService).saveMeanwhile();
      expect(await stored()).toContainEqual(
        expect.objectContaining({ fieldName: 'before', fileLocation: 'DATA/c.jpg' }),
      );
    });
  });

  it('deletes the photo on screen, and closes after the last', async () => {
    await open('before');
    await tap('picture-gallery button');
    for (const left of ['1', '0']) {
      expect(isClosed).toBe(false);
      await tap('ion-header ion-button', editor);
      await vi.waitFor(() => expect(count()).toBe(left));
    }
    expect(isClosed).toBe(true);
    await TestBed.inject(FormService).saveMeanwhile();
    expect(await query('SELECT guid, markDeleted, deleted FROM photo')).toEqual([
      { guid: 'sent', markDeleted: 1, deleted: null },
    ]);
  });

  it('opens what the server has in place of a photo, if it says where', async () => {
    const document = vi.spyOn(TestBed.inject(DocumentService), 'openDocument').mockResolvedValue();
    const toast = vi.spyOn(TestBed.inject(ToastService), 'translateAndShow').mockResolvedValue();
    await open('after');
    await tap('picture-gallery button');
    for (const button of editor.nativeElement.querySelectorAll('.slide button')) button.click();
    expect(document.mock.calls).toMatchObject([
      [{ documentNo: 'D1', type: 'File' }, expect.stringContaining('FormDocuments/D1/file')],
    ]);
    expect(toast).toHaveBeenCalledExactlyOnceWith('Photo.PhotoNotAvailable');
  });
});
