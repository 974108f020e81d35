import { TestBed } from '@angular/core/testing';
import { bookHistory } from '../../sandbox/booking.ts';
import type { Installation } from '../../sandbox/installation.ts';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { JobService } from '@/job/Job/services/job.service';
import type { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobHistoryItemService } from '@/job/JobHistory/services/job-history-item.service';
import { JobHistoryResourceService } from '@/job/JobHistory/services/job-history-resource.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ItemService } from '@/job/item/services/item.service';

/** Jobs of the sample data on which the engineer of the tests works, by their number. */
export const JOBS = {
  /** Nobody has touched it: the whole registration is made on the device. */
  fresh: '1003',
  /** A colleague has begun; the engineer goes on with it. */
  begun: '1030',
  /** A colleague has begun; the engineer corrects what is booked and finalizes it. */
  almostDone: '1032',
  moved: '1020',
  onMovedComponent: '1004',
  /** Deleted in the office while the engineer works on it. */
  gone: '1021',
  /** A colleague begins it as well: the office keeps one registration for both. */
  shared: '1022',
};

const DAY = '2026-01-06T00:00:00.000Z';

export function findJob(state: Installation, jobNo: string) {
  return state.jobs.find((job) => job.jobNo === jobNo)!;
}

/** Its records keep the guids by which the tests know them. */
function bookInOffice(state: Installation, history: object): void {
  const { settings } = state;
  state.settings = { ...settings, ownGuids: false };
  bookHistory(state, history);
  state.settings = settings;
}

/** What a colleague did before the engineer's first run. */
export function prepareOffice(state: Installation): void {
  for (const jobNo of [JOBS.begun, JOBS.almostDone]) {
    const { guid: jobGuid, unitGuid, jobHistoryGuid } = findJob(state, jobNo);
    const [item] = state.items.all(
      (each) => each.unitGuid === unitGuid && each.warehouses.length > 0,
    );
    const [{ guidForReferencedObject: warehouseGuid, locationNo }] = item.warehouses;
    const line = (name: string) => ({ guid: `${name} on ${jobNo}`, unitGuid });
    bookInOffice(state, {
      guid: jobHistoryGuid ?? `history of ${jobNo}`,
      unitGuid,
      jobGuid,
      createdOnClient: true,
      doneDate: DAY,
      resources: [
        { ...line('hours'), manhour: 4, resourceNo: 'E-04' },
        { ...line('wrong hours'), manhour: 1, resourceNo: 'E-03' },
      ],
      // Not all of it came from the warehouse.
      items: [
        {
          ...line('items'),
          itemGuid: item.guid,
          warehouseGuid,
          locationNo,
          quantity: 2,
          quantityFromStock: 1.5,
        },
      ],
    });
  }
}

/** What happens in the office while the engineer is without a network. */
export function workMeanwhile(state: Installation): void {
  state.jobs.remove(findJob(state, JOBS.gone).guid);
  const { guid: jobGuid, unitGuid } = findJob(state, JOBS.shared);
  bookInOffice(state, {
    guid: 'history of a colleague',
    unitGuid,
    jobGuid,
    createdOnClient: true,
    doneDate: DAY,
    activatedDate: DAY,
    nextDate: DAY,
    resources: [{ guid: 'hours of a colleague', unitGuid, manhour: 3, resourceNo: 'E-04' }],
  });
}

/** A day without a network. Everything goes through the services behind the screens. */
export async function workOffline(state: Installation): Promise<void> {
  const jobs = TestBed.inject(JobService);
  const read = async (jobNo: string) => (await jobs.getByGuid(findJob(state, jobNo).guid))!;
  const start = async (jobNo: string) => {
    await jobs.activate(await read(jobNo));
    return (await read(jobNo)).jobHistory!;
  };

  await addHours(await start(JOBS.gone), 7);

  const fresh = await start(JOBS.fresh);
  await addHours(fresh, 2.5);
  await writeRemark(fresh, 'Nozzles replaced.');
  await useItem(fresh, 3);
  await takePicture(fresh, 'nozzle');
  await jobs.finalizeJob(await read(JOBS.fresh), new Date());

  const shared = await start(JOBS.shared);
  await addHours(shared, 1.5);
  await takePicture(shared, 'gauge');
  await jobs.finalizeJob(await read(JOBS.shared), new Date());

  const begun = (await read(JOBS.begun)).jobHistory!;
  await changeHours(begun, 'hours on 1030', { manhour: 5.25 });
  await addHours(begun, 2);
  await changeItem(listUsedItem(begun).at(-1)!, 5, begun);
  await writeRemark(begun, 'O-rings replaced.');
  await takePicture(begun, 'bowl');

  const almostDone = (await read(JOBS.almostDone)).jobHistory!;
  await changeHours(almostDone, 'hours on 1032', { manhour: 4.5 });
  await changeHours(almostDone, 'wrong hours on 1032', { deleted: true });
  await changeItem(almostDone.items![0], 1);
  await jobs.finalizeJob(await read(JOBS.almostDone), new Date());

  const position = { gpsLatitude: 55.47, gpsLongitude: 8.42 };
  await jobs.updateJobGPSCoordinates(Object.assign(await read(JOBS.moved), position));
  const componentPosition = { componentGPSLatitude: 55.48, componentGPSLongitude: 8.43 };
  await jobs.updateComponentGPSCoordinates(
    Object.assign(await read(JOBS.onMovedComponent), componentPosition),
  );
}

/** After a run that failed: the server may have taken what is corrected here, or not. */
export async function correctWork(state: Installation): Promise<void> {
  const { guid } = findJob(state, JOBS.begun);
  const begun = (await TestBed.inject(JobService).getByGuid(guid))!.jobHistory!;
  const own = begun.resources!.find(({ manhour }) => manhour === 2)!;
  await changeHours(begun, 'hours on 1030', { manhour: 4 });
  await changeHours(begun, own.guid, { deleted: true });
  await addHours(begun, 1);
  const [notFromStock, fromStock] = listUsedItem(begun);
  await changeItem(fromStock, 2, begun);
  await TestBed.inject(JobHistoryItemService).deleteJobHistoryItem(begun, notFromStock, false);
  await writeRemark(begun, 'O-rings and gasket replaced.');
}

export async function addHours(history: JobHistoryEntity, manhour: number): Promise<void> {
  const hours =
    await TestBed.inject(JobHistoryService).createJobHistoryResourceForCurrentUser(history);
  await TestBed.inject(JobHistoryResourceService).storeWithChange(
    Object.assign(hours, { manhour, resourceDoneDate: DAY }),
  );
}

export async function changeHours(
  { resources }: JobHistoryEntity,
  guid: string,
  change: { manhour?: number; deleted?: boolean },
): Promise<void> {
  const hours = resources!.find((each) => each.guid === guid)!;
  await TestBed.inject(JobHistoryResourceService).storeWithChange(Object.assign(hours, change));
}

export async function writeRemark(history: JobHistoryEntity, text: string): Promise<void> {
  const remark = await TestBed.inject(JobHistoryService).getLatestResponsesForCurrentUser(history);
  await TestBed.inject(JobChangeLogService).createChangeLogForResponses(
    Object.assign(remark, { text }),
  );
}

/** The places that the one item came from, as the screen shows them. */
export function listUsedItem(history: JobHistoryEntity): JobHistoryItemEntity[] {
  return TestBed.inject(JobHistoryItemService).getItemUsage(history)[0].usageList;
}

/** A quantity may be the text that was typed. */
export async function useItem(history: JobHistoryEntity, quantity: unknown): Promise<void> {
  const [item] = await TestBed.inject(ItemService).getAll();
  const usages = TestBed.inject(JobHistoryItemService);
  const [{ usageList }] = await usages.buildItemUsageSearchList(history, [item]);
  await changeItem(usageList.at(-1)!, quantity, history);
}

async function changeItem(
  line: JobHistoryItemEntity,
  quantity: unknown,
  history: JobHistoryEntity = Object.assign(new JobHistoryEntity(), { items: [line] }),
): Promise<void> {
  await TestBed.inject(JobHistoryItemService).updateJobHistoryItemWithNewAmount(
    history,
    Object.assign(line, { quantity }),
    false,
  );
}

export async function takePicture({ guid }: JobHistoryEntity, name: string): Promise<void> {
  const histories = TestBed.inject(JobHistoryService);
  const history = (await histories.getByGuid(guid))!;
  await histories.createNewPictureEntity(`DATA/${name}.jpg`, history, undefined, false);
}

/**
 * What the installation has of the engineer's jobs. Guids of single lines, documents and their numbers are
 * given by chance. A document whose number never arrived stays empty: nobody can know of it.
 */
export function describeJobs(state: Installation): string[] {
  const fileOf = (documentNo: unknown) =>
    new TextDecoder().decode(state.files.get(String(documentNo))?.bytes);
  const lines: Record<string, (line: Record<string, unknown>) => unknown> = {
    resources: ({ resourceNo, manhour, manHours }) => `${resourceNo}: ${manhour ?? manHours} h`,
    items: ({ itemGuid, quantity }) => `${quantity} of ${itemGuid}`,
    responses: ({ text }) => text,
    documents: ({ documentNo }) => fileOf(documentNo) || documentNo,
  };
  const shorten = (key: string, value: unknown) => {
    // Of two jobs done on a component, the one that arrives last.
    if (key === 'latestHistoryGuid') return undefined;
    // New jobs are numbered as they arrive.
    if (/jobNo$/i.test(key) && /^N\d/.test(String(value))) return 'N';
    return lines[key] && Array.isArray(value) ? value.map(lines[key]).sort() : value;
  };
  const { jobs, jobHistories, components, items } = state;
  const records: object[][] = [jobs.all(), jobHistories.all(), components.all(), items.all()];
  return [
    ...records.flat().map((record) => JSON.stringify(record, shorten)),
    ...[...state.files.keys()].map(fileOf),
  ];
}

export const JOB_TABLES = {
  job: 'guid, jobHistoryGuid, createStatus, gpsLatitude, componentGPSLatitude',
  jobHistory: 'guid, status, createdOnClient',
  jobHistoryResource: 'jobHistoryGuid, manhour, apiManhour, createdOnClient',
  jobHistoryItem: 'jobHistoryGuid, quantity, apiQuantity, createdOnClient',
  jobHistoryResponse: 'jobHistoryGuid, text',
  jobHistoryPicture: 'jobHistoryGuid, fileLocation, uploaded',
};
