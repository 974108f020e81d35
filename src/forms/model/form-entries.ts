import { isNullOrEmpty, isTrue } from '@/tools/values';
import type { FormTemplateTableRow } from './form-template-table';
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
    isBlank(Value) ? null : Value,
    (FormTemplateTableJSON?.Rows ?? []).map(readCells),
    files.map(({ Guid }) => Guid).sort(),
  ]);
}

/** The server writes them in an order of its own, and need not keep empty ones. */
function readCells(row: FormTemplateTableRow | null): [name: string, value: unknown][] {
  return Object.entries(row ?? {})
    .filter(([, value]) => !isBlank(value))
    .sort();
}

/** A box that nobody has ticked says nothing either. */
function isBlank(value: unknown): boolean {
  return isNullOrEmpty(value) || value === false;
}
