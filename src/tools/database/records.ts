import { CounterHistoryEntity } from '@/counters/model/counter-history.entity';
import { CounterTypeEntity } from '@/counters/model/counter-type.entity';
import { CounterEntity } from '@/counters/model/counter.entity';
import { ActivityGroupEntity } from '@/forms/model/activity-group.entity';
import { FormTemplateEntity } from '@/forms/model/form-template.entity';
import { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { KolvaneFormResponseEntity } from '@/forms/model/kolvane-form-response.entity';
import { KolvaneFormSignatureEntity } from '@/forms/model/kolvane-form-signature.entity';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { PhotoEntity } from '@/forms/model/photo.entity';
import { ComponentEntity } from '@/job/component/model/component.entity';
import { ExpectedFaultEntity } from '@/job/expectedFault/model/expected-fault.entity';
import { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import { ItemEntity } from '@/job/item/model/item.entity';
import { JobDocumentLinkEntity } from '@/job/Job/model/job-document-link.entity';
import { JobExpectedFaultEntity } from '@/job/Job/model/job-expected-fault.entity';
import { JobItemEntity } from '@/job/Job/model/job-item.entity';
import { JobJobGroupEntity } from '@/job/Job/model/job-job-group.entity';
import { JobListEntity } from '@/job/Job/model/job-list.entity';
import { JobMSDocumentCacheEntity } from '@/job/Job/model/job-ms-document-cache.entity';
import { JobMSDocumentEntity } from '@/job/Job/model/job-ms-document.entity';
import { JobProcedureDocumentLinkEntity } from '@/job/Job/model/job-procedure-document-link.entity';
import { JobProcedureEntity } from '@/job/Job/model/job-procedure.entity';
import { JobResourceEntity } from '@/job/Job/model/job-resource.entity';
import { JobEntity } from '@/job/Job/model/job.entity';
import { ShowJobsOnMapTemplateEntity } from '@/job/Job/model/show-jobs-on-map-template.entity';
import { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobTemplateJobGroupEntity } from '@/job/jobTemplate/model/job-template-job-group.entity';
import { JobTemplateResourceEntity } from '@/job/jobTemplate/model/job-template-resource.entity';
import { JobTemplateEntity } from '@/job/jobTemplate/model/job-template.entity';
import { ResourceEntity } from '@/job/resource/model/resource.entity';
import { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { MeasurementHistoryEntity } from '@/measurements/model/measurement-history.entity';
import { MeasurementEntity } from '@/measurements/model/measurement.entity';
import { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangeRequestObject } from '@/shared/changeLog/model/change-request-object.entity';
import { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { OptionsImageSettingEntity } from '@/shared/options/model/options-image-setting.entity';
import { OptionsEntity } from '@/shared/options/model/options.entity';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UserEntity } from '@/shared/user/model/user.entity';
import { ItemLocationEntity } from '@/stock/model/item-location.entity';
import { StockAdjustmentEntity } from '@/stock/model/stock-adjustment.entity';
import { StockMovementEntity } from '@/stock/model/stock-movement.entity';

/** The record of every table, in the order in which the developer page lists the tables. */
export const EntityDatabaseObject = [
  DatabaseSettingsEntity,
  ActivityGroupEntity,
  UserEntity,
  FormTemplateEntity,
  UnitEntity,
  KolvaneFormEntity,
  KolvaneFormResponseEntity,
  KolvaneFormSignatureEntity,
  PhotoEntity,
  ItemEntity,
  ResourceEntity,
  WarehouseEntity,
  ItemWarehouseEntity,
  ComponentEntity,
  JobListEntity,
  JobEntity,
  JobGroupEntity,
  JobHistoryEntity,
  OptionsEntity,
  JobFormTemplateEntity,
  JobProcedureEntity,
  JobProcedureDocumentLinkEntity,
  JobDocumentLinkEntity,
  LicenseEntity,
  JobHistoryResourceEntity,
  JobHistoryResponseEntity,
  JobHistoryItemEntity,
  ChangeLogEntity,
  JobHistoryPictureEntity,
  JobResourceEntity,
  JobJobGroupEntity,
  MeasurementEntity,
  MeasurementHistoryEntity,
  JobExpectedFaultEntity,
  ExpectedFaultEntity,
  JobItemEntity,
  CounterEntity,
  CounterHistoryEntity,
  CounterTypeEntity,
  JobTemplateEntity,
  JobTemplateResourceEntity,
  JobTemplateJobGroupEntity,
  ShowJobsOnMapTemplateEntity,
  ItemLocationEntity,
  StockAdjustmentEntity,
  StockMovementEntity,
  JobMSDocumentEntity,
  JobMSDocumentCacheEntity,
  OptionsImageSettingEntity,
  ChangeRequestObject,
];
