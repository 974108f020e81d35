/*
 * Turns the layouts into form content and into the template records that units use. contentOf
 * numbers the fields and adds what is known of the counters; packContent makes JSON, gzip and
 * base64 of it, for templates here and for filled-in forms in form-records.ts. Guids are derived
 * from numbers, so other records can point to a template without looking it up.
 */
import { gzipSync } from 'node:zlib';
import { guidOf } from '../ids.ts';
import type { ServerRecord } from '../records.ts';
import { PLANT_NO, ROLES, SHIP_NO, unitGuid } from './accounts.ts';
import { contentDay, type Field } from './form-fields.ts';
import { layouts } from './form-layouts.ts';
import { shipCounters } from './ship-readings.ts';

/** What clients and the installation pack a form's content into. */
export const packContent = (content: unknown) =>
  gzipSync(JSON.stringify(content)).toString('base64');

export interface FormContent {
  Fields: Field[];
  [key: string]: unknown;
}

/** The empty form, with what the installation knows of the counters that it asks for. */
export function contentOf(templateNo: string): FormContent {
  // Fields are copied, so the shared layouts stay untouched. Both numbers start at 1, and
  // SortOrder starts over on each page.
  const Fields: Field[] = layouts[templateNo].flatMap((page, index) =>
    page.map((field, place) => ({ ...field, Page: index + 1, SortOrder: place + 1 })),
  );
  // A reading and its date name the same counter, and the set folds them: F-11 has four such
  // fields and asks for two counters. Fields without a counter add nothing.
  const asked = new Set(Fields.flatMap((field) => field['CounterNo'] ?? []));
  // The order is that of shipCounters, not of the form. A counter without a maximum gets 0.
  const CounterFormInfos = shipCounters
    .filter(({ no }) => asked.has(no))
    .map(({ no, reading, daysAgo = 1, max }) => ({
      CounterNo: no,
      LastReadingValue: reading,
      LastReadingDate: contentDay(-daysAgo),
      CounterMax: max ?? 0,
    }));
  // Spreading `false` adds nothing, so a form that asks for no counter lacks the key altogether.
  return { Fields, ...(asked.size > 0 && { CounterFormInfos }) };
}

export const formTemplateGuid = (templateNo: string) => guidOf('formTemplate', templateNo);
const activityGroupGuid = (no: string) => guidOf('activityGroup', no);

export function sampleActivityGroups(): ServerRecord[] {
  const group = (activityGroupNo: string, name: string) => ({
    guid: activityGroupGuid(activityGroupNo),
    unitGuid: null,
    deleted: false,
    activityGroupNo,
    name,
  });
  return [
    group('1', 'Permits'),
    group('2', 'Inspections'),
    group('3', 'Reports'),
    group('4', 'Measurement sheets'),
  ];
}

/** A template may be used in several units: one record for each, all with the same guid. */
export interface FormTemplateRecord extends ServerRecord {
  unitGuid: string;
  hashCode: number;
  doNotShowInApp: boolean;
}

export function sampleFormTemplates(): FormTemplateRecord[] {
  // `values` comes last and overrides the defaults, such as the empty help text.
  const template = (unitNo: string, no: string, name: string, group: string, values = {}) => ({
    guid: formTemplateGuid(no),
    unitGuid: unitGuid(unitNo),
    deleted: false,
    locked: true,
    formTemplateNo: no,
    formTemplateName: name,
    formLayoutJSON: packContent(contentOf(no)),
    hashCode: 1,
    helpDescription: '',
    formTemplateConfidentialityList: '',
    doNotShowInApp: false,
    activityGroupGuid: activityGroupGuid(group),
    requiresApproval: false,
    ...values,
  });
  const permit = { requiresApproval: true, helpDescription: 'One permit for each space and day.' };
  // The list names roles by guid, not by name.
  const forChiefs = { formTemplateConfidentialityList: ROLES.chiefEngineer.guid };
  const hotWork = {
    ...permit,
    helpDescription: 'Keep the permit at the place of the work. It ends with the watch.',
  };
  // Three templates for the ship and four for each of two units make 11 records. The last eight
  // share four guids, so a guid alone doesn't identify a record here; it takes the unit as well.
  return [
    template(SHIP_NO, 'F-11', 'Check before departure', '2'),
    template(SHIP_NO, 'F-12', 'Crankshaft deflection', '4', { requiresApproval: true }),
    template(SHIP_NO, 'F-13', 'Annual survey of the hull', '2', { requiresApproval: true }),
    ...[SHIP_NO, PLANT_NO].flatMap((unitNo) => [
      template(unitNo, 'F-10', 'Hot-work permit', '1', hotWork),
      template(unitNo, 'F-20', 'Entry into an enclosed space', '1', permit),
      template(unitNo, 'F-30', 'Inspection record', '2'),
      template(unitNo, 'F-40', 'Incident report', '3', forChiefs),
    ]),
  ];
}
