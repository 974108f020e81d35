import type { CounterFormInfo } from '@/counters/services/counter-reader.service';
import { getDate, parseIS8601DateToJSON } from '@/tools/date-helpers';
import { NumberHelper, parseNumber } from '@/tools/number-helper';
import { castAll } from '@/tools/object-creator';
import { isNullOrEmpty, isTrue } from '@/tools/values';
import type { Documents, FieldValue, KolvaneFormField } from './kolvane-form-field';
import type { KolvaneFormEntity } from './kolvane-form.entity';
import { PhotoEntity } from './photo.entity';

/** What the app notes down in the content for itself. */
export const PropertiesToExcludeInSerialize: ReadonlySet<string> = new Set([
  'IsBroken',
  'IsModified',
  'ErrorMessage',
  'KolvaneFormResponseList',
  'SignatureObject',
]);

const PLACEHOLDER = './assets/images/PlaceholderPicture_withoutText.svg';

type FormContent = Pick<KolvaneFormEntity, 'formJSON' | 'photos'>;

/**
 * The content of a form while it is edited: dates as ISO 8601 texts, lines ended by LF alone, the fields
 * in the order of the wizard. It is the tree that was read, with every key that the server put in. What
 * nobody changed is stored as it came.
 */
export class KolvaneFormObject {
  declare Fields: KolvaneFormField[];
  declare UnitGuid?: string | null;
  declare CounterFormInfos?: CounterFormInfo[] | null;
  [key: string]: unknown;

  /** The values that could be written differently from how they came. */
  readonly #received = new Map<KolvaneFormField, { stored: FieldValue; edited: FieldValue }>();

  /** Also puts the form's pictures in line with its content. Nothing where the form has no content. */
  static deserialize(form: FormContent): KolvaneFormObject | null {
    const content = isNullOrEmpty(form.formJSON) ? null : (JSON.parse(form.formJSON) as object);
    if (!content) return null;
    const object = castAll(KolvaneFormObject, content);
    object.Fields = (object.Fields ?? []).filter((field) => !!field);
    for (const field of object.Fields) {
      createPhotoList(form, field);
      object.open(field);
    }
    object.sortFields();
    return object;
  }

  /** The content as it is stored and sent, with the form's pictures. The object itself stays as it is. */
  serialize({ photos }: Pick<KolvaneFormEntity, 'photos'>): string {
    const Fields = this.Fields.map((field) => this.store(field, photos));
    return JSON.stringify({ ...this, Fields }, stringifyReplacer);
  }

  sortFields(): void {
    this.Fields.sort(compare);
  }

  /** Fields in which the user typed what the server cannot read as a number. */
  getLostNumbers(): KolvaneFormField[] {
    return this.Fields.filter(isLostNumber);
  }

  private open(field: KolvaneFormField): void {
    const stored = field.Value;
    if (typeof stored !== 'string' || stored === '') return;
    const edited = toEditedValue(field.FieldType, stored);
    field.Value = edited;
    // Some installations write dates as ISO texts, which the server need not take back.
    if (field.FieldType === 'InputTextM' || stored.startsWith('/Date')) {
      this.#received.set(field, { stored, edited });
    }
  }

  private store(field: KolvaneFormField, photos: PhotoEntity[] | undefined): KolvaneFormField {
    const stored = { ...field };
    if (field.FieldType === 'PictureArea' && photos) {
      stored.Documents = listDocuments(field, photos);
    }
    if (field.Value) stored.Value = this.toStoredValue(field);
    if (!isNullOrEmpty(stored.Value)) stored.ValueChanged = true;
    return stored;
  }

  private toStoredValue(field: KolvaneFormField): FieldValue | undefined {
    const received = this.#received.get(field);
    if (received && received.edited === field.Value) return received.stored;
    return toStoredValue(field);
  }
}

/** By page, then by place on the page. What lacks either stands last: equal to all, it would mix up the others. */
export function compare(a: KolvaneFormField, b: KolvaneFormField): number {
  const last = Number.MAX_VALUE;
  return (a.Page ?? last) - (b.Page ?? last) || (a.SortOrder ?? last) - (b.SortOrder ?? last);
}

/** The content for the server. What was typed for a number and is none stays on the device, to be mended. */
export function withoutLostNumbers<T extends string | null | undefined>(formJSON: T): T {
  const content = parseContent(formJSON);
  const lost = content?.Fields.filter(isLostNumber) ?? [];
  if (lost.length === 0) return formJSON;
  for (const field of lost) field.Value = null;
  return JSON.stringify(content) as T;
}

export function stringifyReplacer(key: string, value: unknown): unknown {
  return PropertiesToExcludeInSerialize.has(key) ? undefined : value;
}

/** Nothing where it makes no sense: such a form can still be deleted. */
export function parseContent(formJSON: string | null | undefined) {
  try {
    const content = JSON.parse(formJSON || 'null') as {
      Fields: (KolvaneFormField | null)[];
    } | null;
    return content && { ...content, Fields: content.Fields.filter((field) => !!field) };
  } catch {
    return null;
  }
}

function toEditedValue(type: KolvaneFormField['FieldType'], text: string): string {
  switch (type) {
    case 'DateTimePicker': {
      const date = getDate(text);
      return date.isValid() ? date.format('YYYY-MM-DDTHH:mm:ss[Z]') : text;
    }
    case 'InputTextM':
      return text.replaceAll('\r\n', '\n');
    default:
      return text;
  }
}

function isLostNumber({ FieldType, Value }: KolvaneFormField): boolean {
  return FieldType === 'Number' && !!Value && readNumber(Value) === undefined;
}

function readNumber(value: FieldValue | undefined): number | undefined {
  const number = parseNumber(value as string | number);
  return number !== undefined && number <= NumberHelper.MAX_NUMBER ? number : undefined;
}

function toStoredValue({ FieldType, Value }: KolvaneFormField): FieldValue | undefined {
  switch (FieldType) {
    case 'Number':
      return readNumber(Value) ?? Value;
    case 'DateTimePicker':
      return getDate(Value as string).isValid() ? parseIS8601DateToJSON(Value as string) : Value;
    case 'InputTextM':
      return String(Value).replace(/\r?\n/g, '\r\n');
    default:
      return Value;
  }
}

/**
 * Afterwards the form has just those pictures for the field that its content names. A picture without a
 * file on the device is a link. What the content calls deleted is deleted, whoever did it.
 */
function createPhotoList(form: FormContent, field: KolvaneFormField): void {
  const { Documents: documents, FieldName: fieldName } = field;
  if (field.FieldType !== 'PictureArea' || !documents) return;
  const photos = (form.photos ??= []);
  for (const document of documents) {
    let photo = photos.find(({ guid }) => guid === document.Guid);
    if (!photo) photos.push((photo = createLink(document, fieldName)));
    if (isTrue(document.Deleted)) photo.markDeleted = true;
  }
  form.photos = photos.filter(
    (photo) => photo.fieldName !== fieldName || documents.some(({ Guid }) => Guid === photo.guid),
  );
}

function createLink(document: Documents, fieldName: string | null | undefined): PhotoEntity {
  return Object.assign(new PhotoEntity(), {
    guid: document.Guid ?? undefined,
    fieldName,
    isLink: true,
    documentWebLink: document.DocumentWebLink ?? undefined,
    fileLocation: PLACEHOLDER,
  });
}

/**
 * The server hears of new pictures by new entries, and of deleted ones by their marks; not of those that
 * were deleted before it knew them.
 */
function listDocuments(field: KolvaneFormField, photos: PhotoEntity[]): Documents[] {
  const own = photos.filter(({ fieldName }) => fieldName === field.FieldName);
  const deleted = own.filter(({ markDeleted }) => markDeleted);
  const hasGuid = (photo: PhotoEntity, { Guid }: Documents) => photo.guid === Guid;
  const documents = (field.Documents ?? [])
    .filter((document) => !deleted.some((photo) => hasGuid(photo, document) && photo.isUnknown))
    .map((document) =>
      deleted.some((photo) => hasGuid(photo, document)) ? { ...document, Deleted: true } : document,
    );
  const added = own.filter(
    (photo) => !photo.markDeleted && !documents.some((document) => hasGuid(photo, document)),
  );
  return [...documents, ...added.map(({ guid }) => ({ Deleted: false, Guid: guid }))];
}
