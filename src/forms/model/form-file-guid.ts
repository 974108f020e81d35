import { parseContent } from './kolvane-form-object';

/**
 * The server has given a picture or signature a guid of its own: the stored content names it from now on.
 * Everything else in it stays as it is.
 */
export function replaceFileGuid(
  formJSON: string | null | undefined,
  fieldName: string | null | undefined,
  guid: string,
  newGuid: string,
): string | null {
  const content = parseContent(formJSON);
  const field = content?.Fields.find(({ FieldName }) => FieldName === fieldName);
  if (!field) return formJSON ?? null;
  if (field.Value === guid) field.Value = newGuid;
  for (const document of [field.Signature, ...(field.Documents ?? [])]) {
    if (document?.Guid === guid) document.Guid = newGuid;
  }
  return JSON.stringify(content);
}
