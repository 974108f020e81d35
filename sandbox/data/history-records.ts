import { day } from '../dates.ts';
import type { ComponentRecord, HistoryRecord, JobRecord } from '../records.ts';
import { get, type MasterData } from './master-data.ts';
import { makerFor } from './master-records.ts';
import type { UnitSeed } from './seed.ts';

/** Begun, and nothing is booked on it. */
export function emptyHistory(
  guid: string,
  job: JobRecord,
  component: ComponentRecord | undefined,
  date: string,
): HistoryRecord {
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

  return seed.jobs.flatMap((job, index) => {
    const record = get(byNo, job.no, 'job');
    const finished = Array.from({ length: index % 4 }, (_, before) => {
      const guid = id('finishedHistory', job.no, before);
      const date = day(job.due - DAYS_BETWEEN * (before + 1));
      const remark = before === 0 ? (job.latestRemark ?? REMARKS[index % 4]) : REMARKS[before];
      const planned = Object.entries(job.hours ?? {});
      const resources = planned.map(([no, planned]) => hours(guid, no, planned, date));
      return { ...history(record, guid, date), status: 'Final' as const, remark, resources };
    });
    if (!job.begun) {
      return finished;
    }
    const { by, hours: worked, remark } = job.begun;
    const guid = id('jobHistory', job.no);
    const user = get(master.users, by, 'user');
    const response = {
      ...base(id('jobHistoryResponse', job.no)),
      userNo: by,
      userName: user['name'],
      createUserGuid: user.guid,
      createDate: day(-1),
      text: remark,
    };
    const open: HistoryRecord = {
      ...history(record, guid, day(-1)),
      resources: [hours(guid, by, worked, day(-1))],
      responses: remark ? [response] : [],
    };
    return [open, ...finished];
  });
}
