/*
 * Derives the job histories of a unit from its seed, the job records and the master data. For each
 * job in the seed, historyRecords makes up to three finished histories, spaced backwards from the
 * due date, and puts an open one in front if the job is begun. Both kinds start from emptyHistory
 * and then replace what was booked. The job records must exist first, because histories copy names
 * and documents from them.
 */
import { day } from '../dates.ts';
import { guidOf } from '../ids.ts';
import type {
  ComponentRecord,
  HistoryRecord,
  JobRecord,
  ServerRecord,
  UsedItem,
} from '../records.ts';
import { sampleFormTemplates } from './forms.ts';
import { get, type MasterData } from './master-data.ts';
import { makerFor } from './master-records.ts';
import type { JobSeed, UnitSeed, UsedItemSeed } from './seed.ts';

/** Begun, and nothing is booked on it. */
export function emptyHistory(
  guid: string,
  job: JobRecord,
  component: ComponentRecord | undefined,
  date: string,
): HistoryRecord {
  // The job's number and name are copied in, so a later change of the job doesn't reach the
  // history. Without a component its texts are empty, not null.
  return {
    guid,
    unitGuid: job.unitGuid,
    baseUnitGuid: null,
    deleted: false,
    jobGuid: job.guid,
    status: 'Open',
    remark: null,
    jobTaskRemarks: null,
    doneDate: date,
    nextDate: date,
    activatedDate: date,
    counterReading: 0,
    resources: [],
    responses: [],
    items: [],
    documents: [],
    forms: [],
    linkDate: date,
    jobNo: job.jobNo,
    liveJobNo: job.jobNo,
    liveJobName: job.name,
    liveComponentNo: component?.componentNo ?? '',
    liveComponentName: component?.name ?? '',
    componentNameStructure: component?.componentNameStructure ?? '',
  };
}

const REMARKS = ['Done as planned.', 'In order.', 'Done. Cleaned up afterwards.', 'No remarks.'];
const DAYS_BETWEEN = 91;

/** What was done before: the histories of begun jobs, and finished ones for each job. */
export function historyRecords(
  seed: UnitSeed,
  jobs: JobRecord[],
  master: MasterData,
): HistoryRecord[] {
  // The id parts used below must stay distinct within a unit, as they are all that tells the
  // records apart.
  const { id, base } = makerFor(seed.unitNo);
  const componentByGuid = new Map([...master.components.values()].map((each) => [each.guid, each]));
  const byNo = new Map(jobs.map((job) => [job.jobNo, job]));

  const history = (job: JobRecord, guid: string, date: string) =>
    emptyHistory(guid, job, componentByGuid.get(job.componentGuid), date);
  const hours = (historyGuid: string, no: string, manhour: number, date: string) => {
    const resource = get(master.resources, no, 'resource');
    return {
      ...base(id('jobHistoryResource', historyGuid, no)),
      guidForMainObject: historyGuid,
      guidForReferencedObject: resource.guid,
      resourceNo: no,
      resourceName: String(resource['description']),
      resourceDoneDate: date,
      manhour,
    };
  };
  const usedItem = (historyGuid: string, { no, quantity, fromStock }: UsedItemSeed): UsedItem => {
    const item = get(master.items, no, 'item');
    // Stock is taken from the item's first warehouse, so an item that is used on a history needs
    // at least one.
    const [place] = item.warehouses;
    return {
      ...base(id('jobHistoryItem', historyGuid, no)),
      itemGuid: item.guid,
      itemNo: item.itemNo,
      itemName: item.name,
      warehouseGuid: place.guidForReferencedObject,
      locationNo: place.locationNo,
      locationName: place['locationName'],
      location: place['location'],
      quantity,
      quantityFromStock: fromStock,
    };
  };

  return seed.jobs.flatMap((job, index) => {
    const record = get(byNo, job.no, 'job');
    // The count goes by the job's place in the seed: 2, 3, 0, 1 and then again, so that some jobs
    // have no past. `before` is 0 for the newest.
    const finished = Array.from({ length: (index + 2) % 4 }, (_, before) => {
      const guid = id('finishedHistory', job.no, before);
      // A job due in 10 days was done at day 10 - 91 = -81, and before that at -172.
      const date = day(job.due - DAYS_BETWEEN * (before + 1));
      // The newest history takes the remark that the job record shows as its latest, if the seed
      // has one. Older ones take REMARKS[1] or REMARKS[2], since `before` ends at 2.
      const remark = before === 0 ? (job.latestRemark ?? REMARKS[index % 4]) : REMARKS[before];
      const planned = Object.entries(job.hours ?? {});
      const resources = planned.map(([no, planned]) => hours(guid, no, planned, date));
      // Finished jobs used just what was planned, all of it from stock.
      const items = Object.entries(job.items ?? {}).map(([no, quantity]) =>
        usedItem(guid, { no, quantity, fromStock: quantity }),
      );
      const { documents } = record;
      const forms = formsOf(job, before);
      const done = { status: 'Final' as const, remark, resources, items, documents, forms };
      return { ...history(record, guid, date), ...done };
    });
    if (!job.begun) {
      return finished;
    }
    const { by, hours: worked, remark, used = [] } = job.begun;
    // jobRecords builds jobHistoryGuid from the same parts; if they differ, the job no longer
    // finds its open history.
    const guid = id('jobHistory', job.no);
    // The same number is looked up among the resources for the hours, so whoever began the job
    // must be in both lists.
    const user = get(master.users, by, 'user');
    const response = {
      ...base(id('jobHistoryResponse', job.no)),
      userNo: by,
      userName: user['name'],
      createUserGuid: user.guid,
      createDate: day(-1),
      text: remark,
    };
    // A job begun without a remark has no response at all, rather than an empty one.
    const open: HistoryRecord = {
      ...history(record, guid, day(-1)),
      resources: [hours(guid, by, worked, day(-1))],
      responses: remark ? [response] : [],
      items: used.map((each) => usedItem(guid, each)),
    };
    return [open, ...finished];
  });
}

/** The forms that were filled out with the job, and one that nobody ever began. */
function formsOf({ no: jobNo, forms = [] }: JobSeed, before: number): ServerRecord[] {
  // A template used in two units turns up twice, with the same name, so the map loses nothing.
  const names = new Map(
    sampleFormTemplates().map((each) => [each['formTemplateNo'], each['formTemplateName']]),
  );
  return forms.flatMap(({ template }) => {
    const form = { formTemplateNo: template, formTemplateName: names.get(template) };
    // `before` keeps the forms of repeated runs apart: for template F-30 the newest run ends in
    // -1, the one before it in -2.
    const formNo = `${template}-${jobNo}-${before + 1}`;
    // The unused form has no number, so its guid is made under another word to keep it from
    // clashing with the first.
    return [
      { ...form, guid: guidOf('form', formNo), formNo, formStatus: 'Approved' },
      { ...form, guid: guidOf('unused form', formNo), formNo: null, formStatus: null },
    ];
  });
}
