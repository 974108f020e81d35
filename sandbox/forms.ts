import { gunzipSync } from 'node:zlib';
import { formResponse } from './data/form-records.ts';
import { type FormContent, packContent } from './data/forms.ts';
import { now } from './dates.ts';
import type { Installation } from './installation.ts';
import type { FormRecord, JobRecord, ServerRecord } from './records.ts';
import { Refusal } from './router.ts';
import { field, isTrue, list, text } from './values.ts';

/** What a form names a picture or signature by; the rest is filled in here, for those who want to see it. */
interface FileReference {
  Guid?: string;
  Deleted?: boolean;
  UnitGuid?: unknown;
  DocumentNo?: unknown;
  Description?: unknown;
}

const referencesOf = (keys: Record<string, unknown>) =>
  [keys['Signature'], ...list(keys, 'Documents')].filter(Boolean) as FileReference[];

/** The content as the clients send it. */
export function unpack(packed: string): FormContent {
  try {
    const content = JSON.parse(gunzipSync(Buffer.from(packed, 'base64')).toString()) as FormContent;
    if (Array.isArray(content.Fields)) {
      return content;
    }
  } catch {
    // Says the same as a content without fields.
  }
  throw new Refusal(400, 'The content of the form cannot be read.');
}

const isStoredDate = (value: unknown) => /^\/Date\(-?\d+\)\/$/.test(String(value));

/** Refuses what no form of this installation can hold, and tells where its files lie. */
function checkContent(installation: Installation, { Fields }: FormContent) {
  for (const { Caption, FieldType, Value, ...keys } of Fields) {
    const isSet = Value !== undefined && Value !== null && Value !== '';
    if (FieldType === 'Number' && isSet && typeof Value !== 'number') {
      throw new Refusal(400, `${Caption}: this is no number.`);
    }
    if (FieldType === 'DateTimePicker' && isSet && !isStoredDate(Value)) {
      throw new Refusal(400, `${Caption}: this is no date.`);
    }
    for (const file of referencesOf(keys)) {
      if (!file.Guid || file.Deleted) continue;
      const document = installation.documents.get(file.Guid);
      if (!document) throw new Refusal(400, `${Caption}: the file ${file.Guid} is not known.`);
      file.UnitGuid = document.unitGuid;
      file.DocumentNo = document['documentNo'];
      file.Description = document['description'];
    }
  }
}

/** Takes a form as often as it comes: its guid tells which one it is. */
export function bookForm(installation: Installation, unitGuid: string, sent: unknown) {
  const guid = text(sent, 'guid');
  const before = installation.forms.get(guid);
  if (isTrue(field(sent, 'deletedInApp'))) {
    installation.forms.remove(guid);
    linkToJob(installation, guid, null);
    return { guid, deleted: true };
  }
  if (text(sent, 'unitGuid') !== unitGuid) {
    throw new Refusal(400, 'The form belongs to another unit than the log-in.');
  }
  const template = installation.formTemplates.find(
    (each) => each.guid === text(sent, 'formTemplateGuid') && each.unitGuid === unitGuid,
  );
  if (!template) {
    throw new Refusal(400, 'There is no template for this form.');
  }
  const content = unpack(text(sent, 'formJSONbase64String'));
  checkContent(installation, content);
  const formNo = before?.kolvaneFormNo ?? nextNumber(installation, String(template.formTemplateNo));
  const { hashCode, kolvaneFormNo } = installation.forms.put({
    guid,
    unitGuid,
    deleted: false,
    status: (text(sent, 'status') || 'Open') as FormRecord['status'],
    formTemplateGuid: template.guid,
    kolvaneFormNo: formNo,
    formNo,
    formJSONbase64String: packContent(content),
    hashCode: (before?.hashCode ?? 0) + 1,
    createUserGuid: text(sent, 'createUserGuid'),
    reportDate: text(sent, 'reportDate'),
    hasBeenRejected: before?.hasBeenRejected ?? false,
    kolvaneFormResponseList: before?.kolvaneFormResponseList ?? [],
    archived: false,
  });
  linkToJob(installation, text(sent, 'jobFormTemplateGuid'), guid);
  return { guid, deleted: false, hashCode, kolvaneFormNo };
}

/** Removed forms keep theirs. */
function nextNumber({ forms }: Installation, templateNo: string): string {
  return `${templateNo}-${String(forms.size + 1).padStart(4, '0')}`;
}

/** The job's place for a form, found by its own guid or by that of the form in it. */
function linkToJob({ jobs }: Installation, guid: string, formGuid: string | null) {
  const isMeant = (link: ServerRecord) => guid === link.guid || guid === link['formGuid'];
  const linksOf = (job: JobRecord) => list(job, 'jobFormTemplates') as ServerRecord[];
  const job = guid && jobs.find((each) => linksOf(each).some(isMeant));
  if (job) {
    const jobFormTemplates = linksOf(job).map((link) =>
      isMeant(link) ? { ...link, formGuid } : link,
    );
    jobs.put({ ...job, jobFormTemplates });
  }
}

/** As if somebody in the office had looked at the form. */
export function decideForm(
  { forms }: Installation,
  formNo: string,
  { status, remark }: { status: 'Approved' | 'Rejected'; remark?: string },
): FormRecord {
  const form = forms.find(({ kolvaneFormNo }) => kolvaneFormNo === formNo);
  if (!form) {
    throw new Refusal(404, `There is no form ${formNo}.`);
  }
  const isRejected = status === 'Rejected';
  const response = remark && formResponse(form.guid, remark, isRejected, { createDate: now() });
  return forms.put({
    ...form,
    status,
    hashCode: form.hashCode + 1,
    hasBeenRejected: form.hasBeenRejected || isRejected,
    kolvaneFormResponseList: [...(response ? [response] : []), ...form.kolvaneFormResponseList],
  });
}

/** What the device lacks or holds in another state, and what does not exist any more. */
export function formsForDevice({ forms }: Installation, request: unknown) {
  const units = new Set(list(request, 'unitGuidList'));
  const held = new Map(
    list(request, 'deviceFormList').map((form) => [text(form, 'guid'), field(form, 'hashCode')]),
  );
  return forms
    .changedSince(0)
    .filter(({ guid, unitGuid, archived, deleted, hashCode }) =>
      deleted ? held.has(guid) : !archived && units.has(unitGuid) && held.get(guid) !== hashCode,
    )
    .map(({ archived: _, ...form }) => form);
}
