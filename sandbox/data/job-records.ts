import { day } from '../dates.ts';
import type {
  ComponentRecord,
  HistoryRecord,
  ItemRecord,
  JobRecord,
  ServerRecord,
} from '../records.ts';
import { formTemplateGuid } from './forms.ts';
import { makerFor } from './master-records.ts';
import type { DocumentSeed, JobSeed, UnitSeed } from './seed.ts';

/** The unit's master data, by the numbers that planners use. */
export interface MasterData {
  components: ReadonlyMap<string, ComponentRecord>;
  users: ReadonlyMap<string, ServerRecord>;
  resources: ReadonlyMap<string, ServerRecord>;
  jobGroups: ReadonlyMap<string, ServerRecord>;
  expectedFaults: ReadonlyMap<string, ServerRecord>;
  items: ReadonlyMap<string, ItemRecord>;
}

function get<T>(records: ReadonlyMap<string, T>, no: string, what: string): T {
  const record = records.get(no);
  if (!record) {
    throw new Error(`The sample data name ${what} ${no}, which does not exist.`);
  }
  return record;
}

export function jobListRecords({ unitNo, jobLists }: UnitSeed): ServerRecord[] {
  const { id, base } = makerFor(unitNo);
  return jobLists.map((name, index) => ({
    ...base(id('jobList', name)),
    name,
    defaultSearch: false,
    defaultOnDevice: index === 0,
  }));
}

export function jobRecords(seed: UnitSeed, master: MasterData): JobRecord[] {
  const { unitNo, jobs } = seed;
  const { id, base } = makerFor(unitNo);
  const lists = new Map(jobListRecords(seed).map((list) => [String(list['name']), list]));
  const procedures = new Map(seed.procedures.map((procedure) => [procedure.no, procedure]));
  const rules = new Map(seed.rules.map((rule) => [rule.no, rule]));
  const itemsOf = new Map<string, string[]>();
  for (const item of seed.items) {
    if (item.of) {
      itemsOf.set(item.of, [...(itemsOf.get(item.of) ?? []), item.no]);
    }
  }
  const firstOfSequence = new Set<string>();

  const documentLink = (document: DocumentSeed, parentGuid: string) => ({
    ...base(id('document', document.no)),
    parentGuid,
    documentNo: document.no,
    description: document.name,
    type: document.url ? 'Link' : 'File',
    url: document.url ?? null,
    canConvertToPdf: !document.url,
    source: document.source,
    documentGroupNo: 'TECH',
    fileName: document.url ? null : `${document.no}.pdf`,
  });

  const itemLine = (job: JobSeed, jobGuid: string, no: string) => {
    const item = get(master.items, no, 'item');
    const place = item.warehouses[0];
    return {
      ...base(id('jobItem', job.no, no)),
      jobGuid,
      itemGuid: item.guid,
      warehouseGuid: place?.guidForReferencedObject ?? null,
      quantity: job.items?.[no] ?? 0,
      locationNo: place?.locationNo ?? null,
      locationName: place?.['locationName'] ?? null,
      expectedItem: job.items?.[no] !== undefined,
      componentItem: itemsOf.get(job.on)?.includes(no) ?? false,
      itemNo: item.itemNo,
      itemName: item.name,
    };
  };

  const next = (job: JobSeed) =>
    jobs.slice(jobs.indexOf(job) + 1).find((later) => later.sequence === job.sequence);

  const record = (job: JobSeed, main?: JobSeed): JobRecord => {
    const guid = id('job', job.no);
    const responsible = job.responsible && get(master.users, job.responsible, 'user');
    const sequence = job.sequence;
    const isFirst = sequence !== undefined && !firstOfSequence.has(sequence);
    if (sequence !== undefined) {
      firstOfSequence.add(sequence);
    }
    const follower = sequence === undefined ? undefined : next(job);
    return {
      ...base(guid),
      jobNo: job.no,
      name: job.name,
      text: job.text,
      latestJobHistoryRemark: job.latestRemark ?? null,
      nextDate: day(job.due),
      componentGuid: get(master.components, job.on, 'component').guid,
      responsibleUserGuid: responsible ? responsible.guid : null,
      responsibleUserNo: responsible ? responsible['userNo'] : null,
      responsibleUserName: responsible ? responsible['name'] : null,
      jobHistoryGuid: job.begun ? id('jobHistory', job.no) : null,
      isMainJob: job.parts !== undefined,
      jobOrder: main?.parts ? main.parts.indexOf(job) + 1 : null,
      mainJobGuid: main ? id('job', main.no) : null,
      isPartOfJobSequence: sequence !== undefined,
      jobSequenceIsNextJob: isFirst,
      jobSequenceNextJobGuid: follower ? id('job', follower.no) : null,
      gpsLatitude: job.at?.[0] ?? null,
      gpsLongitude: job.at?.[1] ?? null,
      jobLists: job.lists.map((name) => get(lists, name, 'job list')),
      resources: Object.entries(job.hours ?? {}).map(([no, manHours]) => {
        const resource = get(master.resources, no, 'resource');
        return {
          ...base(id('jobResource', job.no, no)),
          resourceNo: no,
          resourceName: resource['description'],
          manHours,
          jobGuid: guid,
          resourceGuid: resource.guid,
          isUser: resource['isUser'],
        };
      }),
      jobGroups: (job.groups ?? []).map((no) => {
        const group = get(master.jobGroups, no, 'job group');
        return {
          ...base(id('jobJobGroup', job.no, no)),
          jobGroupNo: no,
          jobGroupName: group['name'],
          jobGuid: guid,
          jobGroupGuid: group.guid,
          itemUsageMandatoryOnJobHistory: group['itemUsageMandatoryOnJobHistory'],
          requireRemark: group['requireRemark'],
          gracePeriod: group['gracePeriod'],
        };
      }),
      items: [...new Set([...Object.keys(job.items ?? {}), ...(itemsOf.get(job.on) ?? [])])].map(
        (no) => itemLine(job, guid, no),
      ),
      jobProcedures: (job.procedures ?? []).map((no) => {
        const { name, text, document } = get(procedures, no, 'procedure');
        const procedureGuid = id('jobProcedure', job.no, no);
        const source = 'SafetyProcedure' as const;
        return {
          ...base(procedureGuid),
          procedureNo: no,
          procedureName: name,
          procedureText: text,
          jobGuid: guid,
          documents: document ? [documentLink({ no: document, name, source }, procedureGuid)] : [],
        };
      }),
      expectedFaults: (job.faults ?? []).map((no) => ({
        ...base(id('jobExpectedFault', job.no, no)),
        jobGuid: guid,
        expectedFaultNo: no,
        name: get(master.expectedFaults, no, 'expected fault')['name'],
      })),
      documents: (job.documents ?? []).map((document) => documentLink(document, guid)),
      managementSystemDocuments: (job.rules ?? []).map((no) => ({
        ...base(id('jobRule', job.no, no)),
        managementSystemDocumentSubject: get(rules, no, 'rule').subject,
        managementSystemDocumentNo: no,
        managementSystemNo: no.split('-')[0],
        managementSystemTitle: 'Management system',
        updateDate: day(-200),
        jobGuid: guid,
      })),
      jobFormTemplates: (job.forms ?? []).map(({ template, before }) => ({
        ...base(id('jobFormTemplate', job.no, template)),
        guidForMainObject: guid,
        guidForReferencedObject: formTemplateGuid(template),
        formGuid: null,
        activation: before === 'activation',
        completion: before === 'completion',
      })),
      finished: false,
    };
  };
  return jobs.flatMap((job) => [
    record(job),
    ...(job.parts ?? []).map((part) => record(part, job)),
  ]);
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

  const history = (job: JobRecord, guid: string, date: string): HistoryRecord => {
    const component = componentByGuid.get(job.componentGuid);
    return {
      ...base(guid),
      jobGuid: job.guid,
      status: 'Final',
      remark: null,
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
  };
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
      return { ...history(record, guid, date), remark, resources };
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
      status: 'Open',
      resources: [hours(guid, by, worked, day(-1))],
      responses: remark ? [response] : [],
    };
    return [open, ...finished];
  });
}
