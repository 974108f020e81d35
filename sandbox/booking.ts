import { emptyHistory } from './data/history-records.ts';
import { now } from './dates.ts';
import type { Installation } from './installation.ts';
import type { HistoryRecord, HoursLine, JobRecord, ServerRecord, UsedItem } from './records.ts';
import { Refusal } from './router.ts';
import { changeStock } from './stock.ts';
import { field, isTrue, list, pick, text } from './values.ts';

/**
 * What a device sends about one job history.
 *
 * A history that the device made comes whole: its lines are known by their guids, so the same
 * history may come any number of times. Of a history that the device got from here come only the
 * changes: hours and quantities are differences and are added each time they come. Only a line
 * that was made on the device and is sent again is recognised by its guid and replaced.
 */
export function bookHistory(installation: Installation, sent: unknown): HistoryRecord {
  const job = installation.jobs.get(text(sent, 'jobGuid'));
  const madeOnDevice = isTrue(field(sent, 'createdOnClient'));
  const history = findHistory(installation, job, sent, madeOnDevice);

  const isWhole = madeOnDevice && !installation.settings.judgesLinesByFlag;
  const sentLines = (name: string, booked: ServerRecord[]) =>
    list(sent, name).map((line) => underOurGuid(installation, line, booked));
  const hours = sentLines('resources', history.resources);
  const resources = bookLines(history.resources, hours, 'manhour', isWhole);
  const items = bookLines(history.items, sentLines('items', history.items), 'quantity', isWhole);
  moveStock(installation, history.items, items as UsedItem[]);
  const isFinal = text(sent, 'status') === 'Final';
  const doneDate = text(sent, 'doneDate') || now();
  const booked = installation.jobHistories.put({
    ...history,
    remark: text(sent, 'remark') || history.remark,
    ...(isFinal && { status: 'Final', doneDate, linkDate: doneDate }),
    resources: resources as HoursLine[],
    items: items as UsedItem[],
    responses: bookResponses(history.responses, sentLines('responses', history.responses)),
    documents: bookPictures(installation, history, list(sent, 'jobHistoryPictures')),
  });
  if (job) {
    putJob(installation, job, booked);
  }
  return booked;
}

function findHistory(
  installation: Installation,
  job: JobRecord | undefined,
  sent: unknown,
  madeOnDevice: boolean,
): HistoryRecord {
  const { jobHistories } = installation;
  const guid = text(sent, 'guid');
  const known = jobHistories.get(guid) ?? jobHistories.get(installation.ownGuid(guid));
  if (known) {
    return known;
  }
  if (!job) {
    throw new Refusal(400, 'The job of this job history does not exist any more.');
  }
  if (!madeOnDevice) {
    throw new Refusal(400, 'This job history does not exist any more.');
  }
  // Somebody else may have begun the same job meanwhile: both work on in one history.
  return jobHistories.get(job.jobHistoryGuid) ?? beginHistory(installation, job, sent);
}

function beginHistory(installation: Installation, job: JobRecord, sent: unknown): HistoryRecord {
  const component = installation.components.get(job.componentGuid);
  const date = text(sent, 'doneDate') || now();
  return {
    ...emptyHistory(installation.ownGuid(text(sent, 'guid')), job, component, date),
    jobTaskRemarks: text(sent, 'jobTaskRemarks') || null,
    nextDate: text(sent, 'nextDate') || date,
    activatedDate: text(sent, 'activatedDate') || date,
  };
}

/** A device names a line as it got it from here, or as it made it itself. */
function underOurGuid(
  installation: Installation,
  line: unknown,
  booked: ServerRecord[],
): ServerRecord {
  const guid = text(line, 'guid');
  const isKnown = booked.some((each) => each.guid === guid);
  return { ...Object(line), guid: isKnown ? guid : installation.ownGuid(guid) };
}

/** What the device keeps for itself stays there. */
function ownFields(line: unknown, names: string[]): ServerRecord {
  return { guid: text(line, 'guid'), deleted: false, ...pick(line, ['unitGuid', ...names]) };
}

const LINE_FIELDS = {
  manhour: ['guidForReferencedObject', 'resourceNo', 'resourceName', 'resourceDoneDate'],
  quantity: [
    'itemGuid',
    'warehouseGuid',
    'itemNo',
    'itemName',
    'locationNo',
    'locationName',
    'location',
    'estimatedQuantity',
    'quantityFromStock',
  ],
};

function bookLines(
  booked: ServerRecord[],
  sent: unknown[],
  amount: 'manhour' | 'quantity',
  whole: boolean,
): ServerRecord[] {
  const lines = new Map(booked.map((line) => [line.guid, line]));
  for (const line of sent) {
    const guid = text(line, 'guid');
    if (isTrue(field(line, 'deleted'))) {
      lines.delete(guid);
      continue;
    }
    const before = lines.get(guid);
    const isDifference = before && !whole && !isTrue(field(line, 'createdOnClient'));
    const value = Number(field(line, amount) ?? 0);
    const sum = isDifference ? Number(before[amount]) + value : value;
    const fields = ownFields(line, LINE_FIELDS[amount]);
    lines.set(guid, { ...fields, [amount]: Number(sum.toFixed(9)) });
  }
  return [...lines.values()];
}

function bookResponses(booked: ServerRecord[], sent: unknown[]): ServerRecord[] {
  const responses = new Map(booked.map((response) => [response.guid, response]));
  for (const response of sent) {
    const guid = text(response, 'guid');
    if (isTrue(field(response, 'deleted'))) {
      responses.delete(guid);
    } else {
      const names = ['userNo', 'userName', 'createDate', 'createUserGuid', 'text'];
      responses.set(guid, ownFields(response, names));
    }
  }
  return [...responses.values()];
}

/** A picture was uploaded as a document before; here it joins its history. */
function bookPictures(installation: Installation, history: HistoryRecord, sent: unknown[]) {
  const documents = new Map(history.documents.map((document) => [document.guid, document]));
  for (const picture of sent) {
    const documentNo = text(picture, 'documentNo');
    const document = installation.documents.find((each) => each['documentNo'] === documentNo);
    if (document) {
      documents.set(document.guid, document);
    }
  }
  return [...documents.values()];
}

function moveStock(installation: Installation, before: UsedItem[], after: UsedItem[]) {
  const taken = new Map<string, number>();
  const count = (lines: UsedItem[], sign: number) => {
    for (const { itemGuid, warehouseGuid, locationNo, quantity } of lines) {
      const place = JSON.stringify([itemGuid, warehouseGuid, locationNo ?? null]);
      taken.set(place, (taken.get(place) ?? 0) + sign * quantity);
    }
  };
  count(after, 1);
  count(before, -1);
  for (const [place, quantity] of taken) {
    const [itemGuid, warehouseGuid, locationNo] = JSON.parse(place) as string[];
    if (quantity !== 0) {
      const place = { guidForReferencedObject: warehouseGuid, locationNo };
      changeStock(installation, itemGuid, place, (stock) => stock - quantity);
    }
  }
}

/** A finished job leaves the lists, and the next one of its sequence may begin. */
function putJob(installation: Installation, job: JobRecord, history: HistoryRecord) {
  const finished = history.status === 'Final';
  installation.jobs.put({ ...job, jobHistoryGuid: history.guid, finished });
  if (finished && !job.finished) {
    installation.components.change(job.componentGuid, { latestHistoryGuid: history.guid });
    const next = installation.jobs.get(job.jobSequenceNextJobGuid);
    if (next) {
      installation.jobs.put({ ...next, jobSequenceIsNextJob: true });
    }
  }
}
