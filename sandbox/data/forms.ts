import { gzipSync } from 'node:zlib';
import { guidOf } from '../ids.ts';
import type { ServerRecord } from '../records.ts';
import { PLANT_NO, ROLES, SHIP_NO, unitGuid } from './accounts.ts';

type Field = Record<string, unknown> & { FieldName: string; FieldType: string; Caption: string };

const yesNo = (name: string, caption: string): Field => ({
  FieldName: name,
  FieldType: 'Dropdown',
  Caption: caption,
  Mandatory: true,
  ListOfValues: [
    { Key: 'Y', Text: 'Yes' },
    { Key: 'N', Text: 'No' },
    { Key: 'X', Text: 'Not relevant' },
  ],
});

const heading = (name: string, caption: string): Field => ({
  FieldName: name,
  FieldType: 'SectionHeader',
  Caption: caption,
});

/** One list a page. */
const layouts: Record<string, Field[][]> = {
  'F-20': [
    [
      heading('H1', 'Before entry'),
      { FieldName: 'Place', FieldType: 'InputText', Caption: 'Space to enter', Mandatory: true },
      yesNo('Ventilated', 'Has the space been ventilated?'),
      {
        FieldName: 'Oxygen',
        FieldType: 'Number',
        Caption: 'Oxygen',
        MeasureUnit: '%',
        NumberFormat: '00.0',
        MinNumberValue: 20.8,
        MaxNumberValue: 21,
        Mandatory: true,
      },
      { FieldName: 'Watch', FieldType: 'Checkbox', Caption: 'A watch stands at the entrance' },
    ],
    [
      heading('H2', 'Permit'),
      { FieldName: 'Until', FieldType: 'DateTimePicker', Caption: 'Valid until', Mandatory: true },
      {
        FieldName: 'Sign',
        FieldType: 'Signature',
        Caption: 'Responsible officer',
        Mandatory: true,
      },
    ],
  ],
  'F-30': [
    [
      heading('H1', 'Condition found'),
      { FieldName: 'Job', FieldType: 'StaticText', Caption: 'Job', Tag: 'JobNo' },
      yesNo('Tight', 'Free of leaks?'),
      { FieldName: 'Remark', FieldType: 'InputTextM', Caption: 'Findings', MaxTextLength: 2000 },
      { FieldName: 'Pictures', FieldType: 'PictureArea', Caption: 'Pictures' },
    ],
  ],
  'F-40': [
    [
      { FieldName: 'What', FieldType: 'InputTextM', Caption: 'What happened?', Mandatory: true },
      { FieldName: 'When', FieldType: 'DateTimePicker', Caption: 'When?', Mandatory: true },
    ],
  ],
};

function layout(templateNo: string): string {
  const pages = layouts[templateNo];
  const fields = pages.flatMap((page, index) =>
    page.map((field, place) => ({ ...field, Page: index + 1, SortOrder: place + 1 })),
  );
  return gzipSync(JSON.stringify({ Fields: fields })).toString('base64');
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
  return [group('1', 'Permits'), group('2', 'Inspections'), group('3', 'Reports')];
}

/** A template may be used in several units: one record for each, all with the same guid. */
export interface FormTemplateRecord extends ServerRecord {
  unitGuid: string;
  hashCode: number;
  doNotShowInApp: boolean;
}

export function sampleFormTemplates(): FormTemplateRecord[] {
  const template = (unitNo: string, no: string, name: string, group: string, values = {}) => ({
    guid: formTemplateGuid(no),
    unitGuid: unitGuid(unitNo),
    deleted: false,
    locked: true,
    formTemplateNo: no,
    formTemplateName: name,
    formLayoutJSON: layout(no),
    hashCode: 1,
    helpDescription: '',
    formTemplateConfidentialityList: '',
    doNotShowInApp: false,
    activityGroupGuid: activityGroupGuid(group),
    requiresApproval: false,
    ...values,
  });
  const permit = { requiresApproval: true, helpDescription: 'One permit for each space and day.' };
  const forChiefs = { formTemplateConfidentialityList: ROLES.chiefEngineer.guid };
  return [SHIP_NO, PLANT_NO].flatMap((unitNo) => [
    template(unitNo, 'F-20', 'Entry into an enclosed space', '1', permit),
    template(unitNo, 'F-30', 'Inspection record', '2'),
    template(unitNo, 'F-40', 'Incident report', '3', forChiefs),
  ]);
}
