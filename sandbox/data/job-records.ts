/*
 * Turns the jobs of a unit's seed into full records, with everything that hangs on them copied in
 * from the master data. jobRecords first builds lookups by number and by component, then makes one
 * record for each job and each of its parts. Links between jobs need no second pass: a guid
 * follows from the job's number, so a record can point to one that isn't made yet. Histories are
 * built afterwards from these records.
 */
import { day } from '../dates.ts';
import type { JobRecord, ServerRecord } from '../records.ts';
import { formTemplateGuid } from './forms.ts';
import { get, type MasterData } from './master-data.ts';
import { makerFor } from './master-records.ts';
import type { DocumentSeed, JobSeed, UnitSeed } from './seed.ts';

export function jobListRecords({ unitNo, jobLists }: UnitSeed): ServerRecord[] {
  const { id, base } = makerFor(unitNo);
  // The first list of the seed is the one chosen on devices, so the order there matters.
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
  // Built from the same function as the unit's own lists, so the lists inside a job carry the same
  // guids as those.
  const lists = new Map(jobListRecords(seed).map((list) => [String(list['name']), list]));
  const procedures = new Map(seed.procedures.map((procedure) => [procedure.no, procedure]));
  const rules = new Map(seed.rules.map((rule) => [rule.no, rule]));
  const itemsOf = new Map<string, string[]>();
  // Gathers the spare parts by the component they belong to. Items that belong to none are skipped
  // and reach a job only if it plans them.
  for (const item of seed.items) {
    if (item.of) {
      itemsOf.set(item.of, [...(itemsOf.get(item.of) ?? []), item.no]);
    }
  }

  // A url makes it a link without a file name. Otherwise it is a file, jpg for a photo and pdf for
  // the rest, and only the latter can be converted. The guid comes from the document's number
  // alone, so the parent is what tells two uses apart.
  const documentLink = (document: DocumentSeed, parentGuid: string) => ({
    ...base(id('document', document.no)),
    parentGuid,
    documentNo: document.no,
    description: document.name,
    type: document.url ? 'Link' : 'File',
    url: document.url ?? null,
    canConvertToPdf: !document.url && !document.photo,
    source: document.source,
    documentGroupNo: 'TECH',
    fileName: document.url ? null : `${document.no}.${document.photo ? 'jpg' : 'pdf'}`,
  });

  // A job's items are those it plans plus the spare parts of its component. expectedItem marks the
  // planned ones, even with a quantity of 0; the others get a quantity of 1. An item may be both.
  // One without a warehouse keeps its line, with null for the place.
  const itemLine = (job: JobSeed, jobGuid: string, no: string) => {
    const item = get(master.items, no, 'item');
    const place = item.warehouses[0];
    return {
      ...base(id('jobItem', job.no, no)),
      jobGuid,
      itemGuid: item.guid,
      warehouseGuid: place?.guidForReferencedObject ?? null,
      quantity: job.items?.[no] ?? 1,
      locationNo: place?.locationNo ?? null,
      locationName: place?.['locationName'] ?? null,
      expectedItem: job.items?.[no] !== undefined,
      componentItem: itemsOf.get(job.on)?.includes(no) ?? false,
      itemNo: item.itemNo,
      itemName: item.name,
    };
  };

  // The job itself is among the result, in the order of the seed. A job without a sequence gets an
  // empty list, so that such jobs aren't taken for one common sequence.
  const sequenceOf = ({ sequence }: JobSeed) =>
    sequence === undefined ? [] : jobs.filter((each) => each.sequence === sequence);

  // `main` is given for parts. It must be the seed object that holds `job`, because the order is
  // found by identity: the first part gets 1.
  const record = (job: JobSeed, main?: JobSeed): JobRecord => {
    const guid = id('job', job.no);
    const responsible = job.responsible && get(master.users, job.responsible, 'user');
    const sequence = sequenceOf(job);
    const place = sequence.indexOf(job);
    // In a sequence of three, the job at place 0 is followed by the one at 1, and the last asks
    // for index 3 and gets undefined, so it has no follower. Without a sequence, place is -1 and
    // `at(0)` of the empty list is undefined too. The index is never negative, so `at` doesn't
    // count from the end.
    const follower = sequence.at(place + 1);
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
      isPartOfJobSequence: sequence.length > 0,
      jobSequenceIsNextJob: place === 0,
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
        // The rules of the group are copied into the job, so the job can be judged without the
        // group's own record.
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
        // Needed twice: the procedure's document hangs on this link and not on the job itself.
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
  // Parts follow their main job directly. This goes one level deep: parts of a part would get no
  // record.
  return jobs.flatMap((job) => [
    record(job),
    ...(job.parts ?? []).map((part) => record(part, job)),
  ]);
}
