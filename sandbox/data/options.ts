/*
 * Builds the settings records, one for each of the two units and one for the office. All go
 * through the same helper, which lays the owner's own values over the shared defaults and adds two
 * image settings that point back to the record. The owner's name goes into the guids, and the
 * office record belongs to no unit.
 */
import { guidOf } from '../ids.ts';
import type { ServerRecord } from '../records.ts';
import { PLANT_NO, SHIP_NO, unitGuid } from './accounts.ts';

export interface OptionsRecord extends ServerRecord {
  imageSettings: ServerRecord[];
}

/** What both units leave as the installation comes. */
const DEFAULTS = {
  deleted: false,
  jobNameMandatory: true,
  responsibleMandatoryOnJob: false,
  jobGroupMandatory: false,
  resourcesMandatory: false,
  hideUsersAndUserGroupsAsResources: false,
  messageExpectedFaultMandatory: false,
  jobHistoryRemarkMandatory: false,
  resourceMandatoryJobHistory: false,
  registerHoursOverDays: false,
  transferResourceEstimateFromJobToJobHistory: false,
  jobCopyTextToRemarkOnHistory: false,
  kolvaneAppShowDocuments: true,
  kolvaneAppShowJobTemplates: false,
  kolvaneAppShowReportedBy: false,
  kolvaneAppShowRemarks: false,
  sparePartTextOnStockAdjustments: false,
  defaultImageDimension: 'DimensionOriginal',
  defaultImageQuality: 80,
  warnOnMissingResource: false,
};

/**
 * The owner must differ between records, as it is what tells their guids apart. The keys of
 * `values` are not checked by the compiler, so a misspelt one would add a new field and leave the
 * default in force.
 */
function options(owner: string, unit: string | null, values: Record<string, unknown>) {
  const guid = guidOf('options', owner);
  const imageSetting = (imageArea: string, imageDimension: string, imageQuality: number) => ({
    guid: guidOf('imageSetting', owner, imageArea),
    unitGuid: unit,
    deleted: false,
    imageArea,
    imageDimension,
    imageQuality,
    optionsGuid: guid,
  });
  // Later spreads win: `values` replaces defaults, and the guid, unit and image settings come last
  // so that `values` cannot replace them.
  return {
    ...DEFAULTS,
    ...values,
    guid,
    unitGuid: unit,
    imageSettings: [
      imageSetting('Job', 'Dimension1280x960', 75),
      imageSetting('JobHistory', 'Dimension1024x768', 70),
    ],
  };
}

export function sampleOptions(): OptionsRecord[] {
  return [
    options(SHIP_NO, unitGuid(SHIP_NO), {
      resourceMandatoryJobHistory: true,
      kolvaneAppShowJobTemplates: true,
      kolvaneAppShowReportedBy: true,
      kolvaneAppShowRemarks: true,
      warnOnMissingResource: true,
    }),
    options(PLANT_NO, unitGuid(PLANT_NO), {
      jobHistoryRemarkMandatory: true,
      registerHoursOverDays: true,
      transferResourceEstimateFromJobToJobHistory: true,
      sparePartTextOnStockAdjustments: true,
    }),
  ];
}

/** The office's word in a fleet installation. */
export function sampleOfficeOptions(): OptionsRecord {
  return options('office', null, {
    kolvaneAppShowDocuments: true,
    kolvaneAppShowJobTemplates: true,
    kolvaneAppShowRemarks: true,
    defaultImageDimension: 'Dimension1536x1152',
    defaultImageQuality: 85,
  });
}
