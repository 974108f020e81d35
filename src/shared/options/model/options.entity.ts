import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { HasMany } from '@/shared/model/relations';
import { OptionsImageSettingEntity } from './options-image-setting.entity';

/** What the server prescribes for one unit. */
@Entity({ name: 'options' })
export class OptionsEntity extends EntityBaseModel {
  @BooleanColumn({ default: false })
  jobNameMandatory?: boolean | null;

  @BooleanColumn({ default: false })
  responsibleMandatoryOnJob?: boolean | null;

  @BooleanColumn({ default: false })
  jobGroupMandatory?: boolean | null;

  @BooleanColumn({ default: false })
  resourcesMandatory?: boolean | null;

  @BooleanColumn({ default: false })
  hideUsersAndUserGroupsAsResources?: boolean | null;

  @BooleanColumn({ default: false })
  messageExpectedFaultMandatory?: boolean | null;

  @BooleanColumn({ default: false })
  jobHistoryRemarkMandatory?: boolean | null;

  @BooleanColumn({ default: false })
  resourceMandatoryJobHistory?: boolean | null;

  /** Hours are registered per day. */
  @BooleanColumn({ default: false })
  registerHoursOverDays?: boolean | null;

  /** A new job history starts with the job's planned resources. */
  @BooleanColumn({ default: false })
  transferResourceEstimateFromJobToJobHistory?: boolean | null;

  @BooleanColumn({ default: false })
  jobCopyTextToRemarkOnHistory?: boolean | null;

  @BooleanColumn({ default: true })
  kolvaneAppShowDocuments?: boolean | null = true;

  @BooleanColumn({ default: false })
  kolvaneAppShowJobTemplates?: boolean | null;

  @BooleanColumn({ default: false })
  kolvaneAppShowReportedBy?: boolean | null;

  @BooleanColumn({ default: false })
  kolvaneAppShowRemarks?: boolean | null;

  /** A stock adjustment needs a description. */
  @BooleanColumn({ default: false })
  sparePartTextOnStockAdjustments?: boolean | null;

  @TextColumn({ nullable: false, default: 'DimensionOriginal' })
  defaultImageDimension?: string;

  @NumberColumn({ default: 80 })
  defaultImageQuality?: number | null;

  @BooleanColumn({ default: false })
  warnOnMissingResource?: boolean | null;

  @HasMany('optionsImageSetting', 'option')
  imageSettings?: OptionsImageSettingEntity[];

  /** The first setting for the area holds whole, its gaps included; without one the defaults do. */
  getDefaultImageSettings(imageArea: string): OptionsImageSettingEntity {
    const setting = this.imageSettings?.find((candidate) => candidate.imageArea === imageArea);
    return Object.assign(new OptionsImageSettingEntity(), {
      imageDimension: setting ? setting.imageDimension : this.defaultImageDimension,
      imageQuality: setting ? setting.imageQuality : this.defaultImageQuality,
    });
  }
}
