import type { TranslateService } from '@ngx-translate/core';
import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo, HasMany } from '@/shared/model/relations';
import { FormStatus } from '@/shared/model/types';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { getNewDateToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { matchesSearch } from '@/tools/record-texts';
import { isTrue } from '@/tools/values';
import type { FormTemplateEntity } from './form-template.entity';
import type { KolvaneFormResponseEntity } from './kolvane-form-response.entity';
import type { PhotoEntity } from './photo.entity';

/** A filled-in form. */
@Entity({ name: 'kolvaneForm' })
export class KolvaneFormEntity extends EntityBaseModel {
  @TextColumn()
  status?: FormStatus | null;

  /** Submitted on the device and not yet answered by the server. */
  @BooleanColumn({ default: false })
  forceSubmitted?: boolean | null;

  @TextColumn()
  formJSON?: string | null;

  @TextColumn()
  formTemplateGuid?: string | null;

  /** The form has changes for the server; NULL once the server has taken them. */
  @BooleanColumn({ default: false })
  changedOnIpad?: boolean | null;

  @TextColumn()
  createUserGuid?: string | null;

  /** Absent until the server has numbered the form. */
  @TextColumn()
  kolvaneFormNo?: string | null;

  @NumberColumn()
  hashCode?: number | null;

  /** Deleted on the device; the server does not know yet. */
  @BooleanColumn({ default: false })
  deletedInApp?: boolean | null;

  @BooleanColumn()
  reopenInApp?: boolean | null;

  @BooleanColumn()
  hasBeenRejected?: boolean | null;

  @TextColumn()
  submitDate?: string | null;

  @TextColumn()
  reportDate?: string | null;

  /** Made on the device and not yet saved by the wizard. */
  @BooleanColumn()
  draft?: boolean | null;

  @TextColumn()
  formtemplateUnitGuid?: string | null;

  @TextColumn()
  jobFormTemplateGuid?: string | null;

  /** Why the server did not take it, in words for the user. Only the list of changes shows it. */
  @TextColumn({ select: false })
  refusal?: string | null;

  /** It was sent, and no answer came: the server may have it. Never sent itself. */
  @BooleanColumn({ select: false })
  inDoubt?: boolean | null;

  @BelongsTo(
    'formTemplate',
    { formTemplateGuid: 'guid', formtemplateUnitGuid: 'unitGuid' },
    { eager: true },
  )
  deviceFormTemplate?: FormTemplateEntity | null;

  @BelongsTo('unit', 'unitGuid', { eager: true })
  unitEntity?: UnitEntity | null;

  @HasMany('kolvaneFormResponse', 'kolvaneForm', { eager: true })
  kolvaneFormResponseList?: KolvaneFormResponseEntity[];

  @HasMany('photo', 'kolvaneForm', { eager: true })
  photos?: PhotoEntity[];

  /** The packed content, which takes the place of `formJSON` on the way to and from the server. */
  formJSONbase64String?: string | null;
  /** Fetched from the server for viewing alone. */
  onlineForm?: boolean;

  /** Starts with the template's layout. A template that lacks what a form needs makes none. */
  static generateNew(
    template: FormTemplateEntity | null | undefined,
    createUserGuid: string,
  ): KolvaneFormEntity | null {
    if (!template?.guid || !template.unitGuid || !template.formLayoutJSON) return null;
    return Object.assign(new KolvaneFormEntity(), {
      guid: newGuid(),
      deviceFormTemplate: template,
      formTemplateGuid: template.guid,
      formtemplateUnitGuid: template.unitGuid,
      unitGuid: template.unitGuid,
      formJSON: template.formLayoutJSON,
      status: FormStatus.Open,
      photos: [],
      createUserGuid,
      reportDate: getNewDateToday().format(),
      forceSubmitted: false,
    });
  }

  get lockedForEdit(): boolean {
    return this.status === FormStatus.Approved || this.status === FormStatus.AwaitingApproval;
  }

  get noName(): string {
    return this.deviceFormTemplate?.noName ?? '';
  }

  get unitNoName(): string {
    return this.unitEntity?.noName ?? '';
  }

  getStatusAsStringTranslated(translate: Pick<TranslateService, 'instant'>): string {
    const status = isTrue(this.forceSubmitted) ? 'Submitted' : this.status;
    return status && (status === 'Submitted' || status in FormStatus)
      ? translate.instant(`Enum.FormStatus.${status}`)
      : '';
  }

  matches(filter: { search?: string | null; translate: TranslateService }): boolean {
    return this.matchesSearch(filter.search, filter.translate);
  }

  matchesSearch(search: string | null | undefined, translate: TranslateService): boolean {
    const status = this.getStatusAsStringTranslated(translate);
    return matchesSearch(search, this.noName, this.kolvaneFormNo, this.unitNoName, status);
  }
}

/** What the lists read of a form. The content may be long: it is read when the form is opened. */
export const FORM_ROW = {
  kolvaneForm: [
    'guid',
    'status',
    'reportDate',
    'submitDate',
    'kolvaneFormNo',
    'forceSubmitted',
    'hasBeenRejected',
    'deletedInApp',
    'refusal',
  ],
  formTemplate: ['guid', 'unitGuid', 'formTemplateNo', 'formTemplateName'],
  unit: ['guid', 'unitNo', 'name'],
} as const;

/** A form on a list. */
export type FormRow = Pick<
  KolvaneFormEntity,
  | (typeof FORM_ROW.kolvaneForm)[number]
  | 'getStatusAsStringTranslated'
  | 'lockedForEdit'
  | 'noName'
  | 'unitNoName'
>;
