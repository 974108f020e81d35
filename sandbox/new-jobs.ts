/*
 * Takes in jobs that devices send, and either creates a job or moves a known one. submitJob tells
 * the two apart by guid and create status and demands the matching right; createJob then checks
 * unit and component, builds the record and stores it. A history sent along is booked only after
 * that, and the job is read again so that the answer shows it as it stands after the booking.
 */
import { bookHistory } from './booking.ts';
import type { Installation } from './installation.ts';
import type { JobRecord, ServerRecord } from './records.ts';
import { Refusal } from './router.ts';
import type { Session } from './sessions.ts';
import { field, list, pick, text } from './values.ts';

const LIST_FOR_NEW_JOBS = 'Reported from the app';
/** Create status of a job whose device does not know yet that it has arrived. */
const NEW = 2;

const WRITTEN_ON_DEVICE = [
  'text',
  'nextDate',
  'reportedBy',
  'remarks',
  'gpsLatitude',
  'gpsLongitude',
  'responsibleUserGuid',
  'responsibleUserNo',
  'responsibleUserName',
  'jobTemplateGuid',
  'jobTemplateNo',
  'jobTemplateName',
];

function demand(session: Session, right: string) {
  if (!session.account.rights.includes(right)) {
    throw new Refusal(403);
  }
}

/**
 * A job from a device: one that it made, or one from here whose position has changed. A job that
 * comes again, because the device never got the answer, is recognised and stays one job.
 */
export function submitJob(installation: Installation, session: Session, sent: unknown): JobRecord {
  const guid = text(sent, 'guid');
  if (!guid) {
    throw new Refusal(400, 'The job has no guid.');
  }
  const ownGuid = installation.ownGuid(guid);
  // A job from here is found by the guid as sent, one made on a device by the guid derived from
  // it.
  const known = installation.jobs.get(guid) ?? installation.jobs.get(ownGuid);
  // A device-made job that still comes with create status 2 is built anew under the same guid;
  // with another status only its position is updated.
  const isNew = !known || (known['madeOnDevice'] === true && field(sent, 'createStatus') === NEW);
  demand(session, isNew ? 'Job_CreateRunOnceJob' : 'Job_Update');
  if (isNew) {
    return createJob(installation, session, sent, ownGuid, known);
  }
  // A coordinate that is missing or not a number becomes null and replaces the stored one.
  const position = {
    gpsLatitude: number(sent, 'gpsLatitude'),
    gpsLongitude: number(sent, 'gpsLongitude'),
  };
  return installation.jobs.put({ ...known, ...position });
}

/**
 * With three device-made jobs counted, the next one is N4.
 */
const nextNumber = (installation: Installation) =>
  `N${installation.jobs.all((each) => each['madeOnDevice'] === true).length + 1}`;

function number(value: unknown, name: string): number | null {
  const found = field(value, name);
  return typeof found === 'number' ? found : null;
}

function createJob(
  installation: Installation,
  session: Session,
  sent: unknown,
  guid: string,
  before: JobRecord | undefined,
): JobRecord {
  const unit = installation.units.get(text(sent, 'unitGuid'));
  if (!unit || !session.account.unitNos.includes(unit.unitNo)) {
    throw new Refusal(403);
  }
  // An unknown component gives undefined here, so it is refused just like one of another unit.
  const component = installation.components.get(text(sent, 'componentGuid'));
  if (component?.unitGuid !== unit.guid) {
    throw new Refusal(400, 'The job needs a component of its unit.');
  }
  // The fields after the spread win over what the device sent. The derived guids are the same each
  // time, so a repeated job keeps the guids of its lines.
  const parts = (name: string): ServerRecord[] =>
    list(sent, name).map((part) => ({
      ...(part as ServerRecord),
      guid: installation.ownGuid(text(part, 'guid')),
      jobGuid: guid,
      createdOnClient: false,
    }));
  const jobLists = installation.jobLists.all(
    (each) => each.unitGuid === unit.guid && each['name'] === LIST_FOR_NEW_JOBS,
  );
  // What a repeated job must not lose comes from the record before it: its number, its history and
  // whether it is finished.
  const job: JobRecord = {
    guid,
    unitGuid: unit.guid,
    baseUnitGuid: null,
    deleted: false,
    madeOnDevice: true,
    jobNo: before?.jobNo ?? nextNumber(installation),
    name: text(sent, 'name'),
    componentGuid: component.guid,
    ...pick(sent, WRITTEN_ON_DEVICE),
    latestJobHistoryRemark: null,
    isMainJob: false,
    mainJobGuid: null,
    isPartOfJobSequence: false,
    jobSequenceIsNextJob: false,
    jobSequenceNextJobGuid: null,
    jobHistoryGuid: before?.jobHistoryGuid ?? null,
    jobLists,
    resources: parts('resources'),
    jobGroups: parts('jobGroups'),
    expectedFaults: parts('expectedFaults'),
    items: parts('items'),
    documents: picturesOf(installation, sent, guid),
    jobProcedures: [],
    managementSystemDocuments: [],
    jobFormTemplates: [],
    finished: before?.finished ?? false,
  };
  installation.jobs.put(job);
  const history = field(sent, 'jobHistory');
  // A history without a guid is not booked. The job guid set here replaces the one that the device
  // wrote.
  if (text(history, 'guid')) {
    bookHistory(installation, { ...Object(history), jobGuid: guid, createdOnClient: true });
  }
  return installation.jobs.get(guid) ?? job;
}

/** They were uploaded as documents before their job came. */
function picturesOf(installation: Installation, sent: unknown, jobGuid: string): ServerRecord[] {
  // Documents are matched by number and copied into the job, so the stored ones keep their parent;
  // a number without a document is left out.
  const numbers = list(sent, 'documents').map((picture) => text(picture, 'documentNo'));
  return installation.documents
    .all((document) => numbers.includes(String(document['documentNo'])))
    .map((document) => ({ ...document, parentGuid: jobGuid, source: 'Job' }));
}
