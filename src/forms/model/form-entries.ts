import { isNullOrEmpty, isTrue } from '@/tools/values';
import type { KolvaneFormField } from './kolvane-form-field';
import { parseContent } from './kolvane-form-object';

/** Whether two contents of a form hold the same, whatever else the server has written into its own. */
export function haveSameEntries(
  one: string | null | undefined,
  other: string | null | undefined,
): boolean {
  return listEntries(one) === listEntries(other);
}

function listEntries(formJSON: string | null | undefined): string {
  const { Fields = [] } = parseContent(formJSON) ?? {};
  return JSON.stringify(Fields.map(readEntry).sort());
}

function readEntry(field: KolvaneFormField | null): string {
  const { FieldName, Value, FormTemplateTableJSON, Documents } = field ?? {};
  const files = (Documents ?? []).filter(({ Deleted }) => !isTrue(Deleted));
  return JSON.stringify([
    FieldName,
    isNullOrEmpty(Value) ? null : Value,
    FormTemplateTableJSON?.Rows ?? null,
    files.map(({ Guid }) => Guid).sort(),
  ]);
}
