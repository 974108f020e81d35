/*
 * Makes filled-in forms: a few current ones for the ship, and archived ones that belong to
 * finished jobs. Both kinds go through formRecord, which takes the empty content from forms.ts,
 * has fillIn answer it and packs it again. Guids are derived from form numbers and nothing is
 * stored here, so records made elsewhere from the same number point to the same form.
 */
import { day } from '../dates.ts';
import { guidOf } from '../ids.ts';
import type { FormRecord, HistoryRecord, ServerRecord } from '../records.ts';
import { SHIP_NO, unitGuid, userGuid } from './accounts.ts';
import { contentDate, type Field } from './form-fields.ts';
import { contentOf, formTemplateGuid, packContent } from './forms.ts';

type Answers = Record<string, unknown>;

/** What somebody in a hurry would write. */
const usualAnswers: Record<string, (field: Field) => unknown> = {
  InputText: () => 'Engine room',
  InputTextM: () => 'Nothing to report.',
  // `??` lets a limit of 0 count. The result lies on a limit if there is one, so it is accepted
  // without an answer of its own.
  Number: ({ MinNumberValue, MaxNumberValue }) => MinNumberValue ?? MaxNumberValue ?? 8,
  DateTimePicker: () => contentDate(day(-1)),
  Checkbox: () => true,
  ListOfValues: ({ ListOfValues }) => (ListOfValues as { Key: string }[])[0].Key,
  Dropdown: ({ ListOfValues }) => (ListOfValues as { Key: string }[])[0].Key,
};

/**
 * Answers go by field name, and names that the form doesn't have are ignored. The template number
 * must be a key of `layouts`.
 */
function fillIn(templateNo: string, answers: Answers): string {
  const content = contentOf(templateNo);
  const Fields = content.Fields.map((field) => {
    // Because of `??`, false, 0 and an empty text count as answers, while null and undefined give
    // way to the usual one. Types without a usual answer, such as Table and Signature, end up
    // undefined.
    const Value = answers[field.FieldName] ?? usualAnswers[field.FieldType]?.(field);
    return Value === undefined ? field : { ...field, Value, ValueChanged: true };
  });
  return packContent({ ...content, Fields });
}

/**
 * `values` is spread last and wins over all defaults. The guid comes from `formNo` alone, so each
 * form needs a number of its own.
 */
function formRecord(templateNo: string, formNo: string, values: Partial<FormRecord>): FormRecord {
  return {
    guid: guidOf('form', formNo),
    unitGuid: unitGuid(SHIP_NO),
    deleted: false,
    status: 'Approved',
    formTemplateGuid: formTemplateGuid(templateNo),
    kolvaneFormNo: formNo,
    formNo,
    formJSONbase64String: fillIn(templateNo, {}),
    hashCode: 1,
    createUserGuid: userGuid('E-01', SHIP_NO),
    reportDate: day(-1),
    hasBeenRejected: false,
    kolvaneFormResponseList: [],
    archived: false,
    ...values,
  };
}

/** What somebody in the office wrote when he approved or rejected a form. */
export function formResponse(
  kolvaneFormGuid: string,
  text: string,
  isRejectResponseLog: boolean,
  { createDate, createUserNo = 'T-90' }: { createDate: string; createUserNo?: string },
): ServerRecord {
  // The same text on the same form and date gives the same guid, whoever wrote it.
  const guid = guidOf('formResponse', kolvaneFormGuid, createDate, text);
  return { guid, kolvaneFormGuid, text, isRejectResponseLog, createDate, createUserNo };
}

/** The forms on which the chief engineer of the ship works. `more` of them come on top. */
export function sampleForms(more = 0): FormRecord[] {
  // Shared by the form and its remarks, whose kolvaneFormGuid has to equal the guid that
  // formRecord derives from this number.
  const check = 'F-11-0002';
  const remarks: [text: string, rejects: boolean, daysAgo: number][] = [
    ['The draught aft cannot be right. Read it again, please.', true, 2],
    ['Thank you for the soundings.', false, 3],
  ];
  // Extra forms count from 100000, clear of F-10-0001, and their dates start over after 300 forms.
  return [
    formRecord('F-10', 'F-10-0001', {
      reportDate: day(-12),
      formJSONbase64String: fillIn('F-10', {
        Place: 'Workshop, port side',
        Work: 'Weld a new bracket\nfor the cooling water pipe',
      }),
    }),
    formRecord('F-11', check, {
      status: 'Rejected',
      hasBeenRejected: true,
      reportDate: day(-4),
      formJSONbase64String: fillIn('F-11', {
        Port: 'Πειραιάς',
        DraughtFore: 7.45,
        DraughtAft: 1.2,
      }),
      kolvaneFormResponseList: remarks.map(([text, rejects, daysAgo]) =>
        formResponse(guidOf('form', check), text, rejects, { createDate: day(-daysAgo) }),
      ),
    }),
    formRecord('F-12', 'F-12-0003', { status: 'AwaitingApproval' }),
    ...Array.from({ length: more }, (_, index) =>
      formRecord('F-10', `F-10-${index + 100_000}`, { reportDate: day(-(index % 300)) }),
    ),
  ];
}

/** The forms that were filled in with jobs of former years. */
export function formsOfHistories(histories: readonly HistoryRecord[]): FormRecord[] {
  // Entries without a number are forms that nobody began, so they get no record. The guid matches
  // the one that formsOf in history-records.ts gave the entry, as both derive it from the number.
  return histories.flatMap(({ forms, unitGuid, linkDate }) =>
    forms
      .filter(({ formNo }) => formNo)
      .map(({ formTemplateNo, formNo }) =>
        formRecord(String(formTemplateNo), String(formNo), {
          unitGuid: String(unitGuid),
          reportDate: linkDate,
          archived: true,
        }),
      ),
  );
}
