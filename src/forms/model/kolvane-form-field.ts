import type { TranslateService } from '@ngx-translate/core';
import type {
  DateFormatTypes,
  DynamicDateType,
  FieldFormFieldsTypeColumnTypes,
} from '@/shared/model/types';
import { tellChanged } from '@/tools/changes';
import { isUnanswered, judgeField } from './field-rules';
import type { FormTemplateTableJSON } from './form-template-table';
import type { KolvaneFormSignatureEntity } from './kolvane-form-signature.entity';

export type FieldType = `${FieldFormFieldsTypeColumnTypes}`;
export type FieldValue = string | number | boolean | null;

/** A picture or signature as the form's content names it. */
export interface Documents {
  Guid?: string | null;
  /** Deleted on the device; the entry stays, so that the server hears of it. */
  Deleted?: boolean | null;
  DocumentWebLink?: string | null;
  UnitGuid?: string | null;
  DocumentNo?: string | null;
  Description?: string | null;
  [key: string]: unknown;
}

/**
 * One field of a form's content: the very object that was read, with all of its keys, also those that
 * this app does not know. Absent and null mean the same.
 */
export interface KolvaneFormField {
  FieldName?: string | null;
  FieldType?: FieldType | null;
  Caption?: string | null;
  /** Pages are the values that occur, not positions. */
  Page?: number | null;
  SortOrder?: number | null;
  Mandatory?: boolean | null;
  Value?: FieldValue;
  /** The field carries a value given on the device. */
  ValueChanged?: boolean | null;

  /** The pictures of a picture field. */
  Documents?: Documents[] | null;
  /** The drawing of a signature field; its guid is also the field's value. */
  Signature?: Documents | null;
  /** The choices: the text is shown, the key is the value. */
  ListOfValues?: { Key: string; Text?: string | null }[] | null;
  FormTemplateTableJSON?: FormTemplateTableJSON | null;

  MeasureUnit?: string | null;
  NumberFormat?: string | null;
  MinNumberValue?: number | null;
  MaxNumberValue?: number | null;
  MinTextLength?: number | null;
  MaxTextLength?: number | null;
  MinDateTime?: string | null;
  MaxDateTime?: string | null;
  DynamicDateType?: `${DynamicDateType}` | null;
  /** In days. */
  DynamicDateOffset?: number | null;
  DateFormat?: `${DateFormatTypes}` | null;

  /** Where the value comes from, when not from the user. */
  Tag?: string | null;
  IsDateTimeTag?: boolean | null;
  CounterNo?: string | null;

  // Known to the app alone; never stored.
  /** Changed by the user since the form was last stored. */
  IsModified?: boolean;
  IsBroken?: boolean;
  /** One message a line. */
  ErrorMessage?: string;
  SignatureObject?: KolvaneFormSignatureEntity | null;

  [key: string]: unknown;
}

export const KolvaneFormField = {
  /** For every change that the user makes. */
  SetModified(value: boolean, field: KolvaneFormField): void {
    field.IsModified = value;
    field.ValueChanged = true;
    tellChanged(field);
  },

  /** Judges the value. Pictures and tables are judged by the wizard, which alone sees them whole. */
  SetErrorMessage(translate: Pick<TranslateService, 'instant'>, field: KolvaneFormField): void {
    field.ErrorMessage = judgeField(field, translate).join('\n');
    const hasValue = field.FieldType !== 'PictureArea' && field.FieldType !== 'Table';
    field.IsBroken = field.ErrorMessage !== '' || (hasValue && isUnanswered(field));
    tellChanged(field);
  },
};
