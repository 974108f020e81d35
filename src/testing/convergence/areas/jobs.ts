import { TestBed } from '@angular/core/testing';
import { ComponentService } from '@/job/component/services/component.service';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { JobService } from '@/job/Job/services/job.service';
import { planJob, register } from '../../works/new-jobs';
import { findJob, findOfficeJob, listWork, nameOf, placeOf } from '../jobs';
import { pick, type Area, type World } from '../world';

const COMPONENT_NOS = ['303', '301.01', '601', 'A10-B1'];

const findComponent = (world: World) => {
  const wanted = pick(world, COMPONENT_NOS);
  return world.sandbox.state.components.find(({ componentNo }) => componentNo === wanted)!;
};

/** The jobs themselves, and the components that they are about. */
export const jobs: Area = {
  user: [
    async (world) => {
      const job = await findJob(world);
      if (!job) return undefined;
      const gpsLatitude = 50 + world.ledger.nextAmount();
      Object.assign(job, { gpsLatitude, gpsLongitude: 8.5 });
      await TestBed.inject(JobService).updateJobGPSCoordinates(job);
      world.ledger.move(placeOf(nameOf(job)), `position ${gpsLatitude}`);
      return `${nameOf(job)} moved to ${gpsLatitude}`;
    },
    async (world) => {
      const job = await findJob(world);
      if (!job) return undefined;
      const componentGPSLatitude = 60 + world.ledger.nextAmount();
      Object.assign(job, { componentGPSLatitude, componentGPSLongitude: 8.6 });
      await TestBed.inject(JobService).updateComponentGPSCoordinates(job);
      world.ledger.move(placeOf(job.componentNo!), `position ${componentGPSLatitude}`);
      return `component ${job.componentNo} moved to ${componentGPSLatitude}`;
    },
    async (world) => {
      const { sandbox, ledger, draw } = world;
      const { guid, componentNo } = findComponent(world);
      // It may belong to the other unit.
      if (!(await TestBed.inject(ComponentService).getByGuid(guid))) return undefined;
      const name = ledger.nextText();
      const job = await planJob(sandbox.state, draw(2) ? 'Open' : 'Final', name, componentNo);
      if (job.jobHistory) {
        await register(job, {
          hours: ledger.nextAmount(),
          remark: ledger.nextText(),
          quantity: ledger.nextAmount(),
          picture: ledger.nextPicture(),
        });
      }
      const picture = draw(2) ? `DATA/${ledger.nextPicture()}.jpg` : undefined;
      if (picture) await TestBed.inject(JobService).createNewPictureEntity(picture, job);
      const work = [name, ...(picture ? [picture] : []), ...listWork(job)];
      await TestBed.inject(JobCreatorService).saveJob(job);
      ledger.book(name, [], work);
      return `new job on ${componentNo}: ${work.join(', ')}`;
    },
  ],
  office: [
    async (world) => {
      const job = findOfficeJob(world);
      if (!job) return undefined;
      world.sandbox.state.jobs.remove(job.guid);
      world.ledger.giveUpJob(job.jobNo);
      world.ledger.giveUpJob(placeOf(job.jobNo));
      return `office deletes ${job.jobNo}`;
    },
    async (world) => {
      const job = findOfficeJob(world);
      if (!job) return undefined;
      const text = `changed ${world.ledger.nextText()}`;
      world.sandbox.state.jobs.change(job.guid, { text, remarks: text });
      return `office changes the text of ${job.jobNo}`;
    },
    async (world) => {
      const { guid, componentNo } = findComponent(world);
      const gpsLatitude = 70 + world.ledger.nextAmount();
      const change = { gpsLatitude, gpsLongitude: 9, name: `component ${gpsLatitude}` };
      world.sandbox.state.components.change(guid, change);
      // Whichever comes last.
      world.ledger.giveUpJob(placeOf(componentNo!));
      return `office moves component ${componentNo} to ${gpsLatitude}`;
    },
    async (world) => {
      const { jobs } = world.sandbox.state;
      const like = jobs.find(({ jobNo }) => jobNo === '3001')!;
      const name = `office ${world.ledger.nextText()}`;
      const parts = ['resources', 'jobGroups', 'items', 'documents', 'jobProcedures'];
      const others = ['expectedFaults', 'managementSystemDocuments', 'jobFormTemplates'];
      const nothing = Object.fromEntries([...parts, ...others].map((part) => [part, []]));
      const own = { guid: name, jobNo: name, name, jobHistoryGuid: null, finished: false };
      jobs.put({ ...like, ...nothing, ...own });
      return `office plans job ${name}`;
    },
    async (world) => {
      const { jobs } = world.sandbox.state;
      const { guid, jobNo, jobLists } = findOfficeJob(world) ?? {};
      if (!guid || !jobLists) return undefined;
      jobs.change(guid, { jobLists: null as never });
      world.repairs.push(() => void jobs.change(guid, { jobLists }));
      return `job ${jobNo} comes damaged`;
    },
  ],
};
