import { isNullOrEmpty } from './values';

type RecordText = string | null | undefined;

/** The display name of a record that always has a number: "P-100 - Pump", or "P-100" without a name. */
export function noName(number: RecordText, name: RecordText): string {
  return isNullOrEmpty(name) ? (number ?? '') : `${number ?? ''} - ${name}`;
}

/** Whether one of the texts holds the search text, in any letter case. An empty search finds all. */
export function matchesSearch(search: RecordText, ...texts: RecordText[]): boolean {
  if (isNullOrEmpty(search)) return true;
  return texts.some((text) => text?.toLowerCase().includes(search.toLowerCase()));
}
