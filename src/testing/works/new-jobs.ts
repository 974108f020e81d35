import { TestBed } from '@angular/core/testing';
import type { Installation } from '../../../sandbox/installation.ts';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import {
  addExpectedFaultToCreateJob,
  addJobGroup,
  addResource,
  createJobDraft,
  setComponent,
} from '@/job/Job/services/job-draft';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryItemService } from '@/job/JobHistory/services/job-history-item.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ComponentService } from '@/job/component/services/component.service';
import { ExpectedFaultService } from '@/job/expectedFault/services/expected-fault.service';
import { ItemService } from '@/job/item/services/item.service';
import { JobGroupService } from '@/job/jobGroup/services/job-group.service';
import { ResourceService } from '@/job/resource/services/resource.service';
import { addHours, takePicture } from '../test-engineer';
import type { Work } from '../works';

/** Jobs that the engineer makes himself, with all that can belong to one: both expect the same fault. */
export const newJobs: Work = {
  async doOffline(state) {
    const creator = TestBed.inject(JobCreatorService);
    const jobs = TestBed.inject(JobService);
    const leak = await planJob(state, 'Open', 'Crane drips oil', '303');
    await jobs.createNewPictureEntity('DATA/crane.jpg', leak);
    await creator.saveJob(leak);
    // He begins it at once.
    await jobs.activate(leak);
    const { jobHistory } = (await jobs.getByGuid(leak.guid))!;
    await addHours(jobHistory!, 0.75);
    await takePicture(jobHistory!, 'drip tray');

    const repair = await planJob(state, 'Final', 'Oil on the floor', '301.01');
    await register(repair, {
      hours: 0.5,
      remark: 'Wiped up; hose replaced.',
      quantity: 1,
      picture: 'hose',
    });
    await creator.saveJob(repair);
  },
  // The office has them among all its jobs.
  describeOffice: () => [],
  tables: {
    jobResource: 'jobGuid, resourceNo',
    jobJobGroup: 'jobGuid, jobGroupNo',
    jobExpectedFault: 'jobGuid, expectedFaultNo',
    jobDocumentLink: 'jobGuid, uploaded',
  },
};

export async function planJob(
  state: Installation,
  status: 'Open' | 'Final',
  name: string,
  componentNo: string,
): Promise<JobEntity> {
  const { guid, unitGuid } = state.components.find((each) => each.componentNo === componentNo)!;
  const job = createJobDraft(status, unitGuid!);
  Object.assign(job, { name, gpsLatitude: 55.4612, gpsLongitude: 8.4331 });
  setComponent(job, (await TestBed.inject(ComponentService).getByGuid(guid))!);
  addResource(job, (await TestBed.inject(ResourceService).getAll())[0]);
  addJobGroup(job, (await TestBed.inject(JobGroupService).getAll())[0]);
  addExpectedFaultToCreateJob(job, (await TestBed.inject(ExpectedFaultService).getAll())[0]);
  return job;
}

/** What was done on it, as it goes into the draft. */
export async function register(
  { componentGuid, jobHistory }: JobEntity,
  work: { hours: number; remark: string; quantity: number; picture: string },
): Promise<void> {
  const histories = TestBed.inject(JobHistoryService);
  const history = jobHistory!;
  const hours = await histories.createJobHistoryResourceForCurrentUser(history);
  history.resources = [Object.assign(hours, { manhour: work.hours })];
  const remark = await histories.getLatestResponsesForCurrentUser(history);
  Object.assign(remark, { text: work.remark, deleted: false });
  const [item] = await TestBed.inject(ItemService).getAll();
  const usages = TestBed.inject(JobHistoryItemService);
  const [{ usageList }] = await usages.buildItemUsageSearchList(history, [item]);
  const line = Object.assign(usageList.at(-1)!, { quantity: work.quantity });
  await usages.updateJobHistoryItemWithNewAmount(history, line, true);
  const file = `DATA/${work.picture}.jpg`;
  await histories.createNewPictureEntity(file, history, componentGuid, true);
}
