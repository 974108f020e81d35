import { TestBed } from '@angular/core/testing';
import { CreateJobDocumentComponent } from '@/job/Job/components/create-job/create-job-document.component';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { createJobDraft } from '@/job/Job/services/job-draft';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { CameraService } from '@/shared/services/camera.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobHistorypictureComponent } from '../job-history-picture/job-history-picture.component';

describe('the pictures of a job', () => {
  let draft: JobEntity;

  beforeEach(async () => {
    let taken = 0;
    const camera = { takeNewPicture: async () => `DATA/${++taken}.jpg` };
    await createTestApp({ provide: CameraService, useValue: camera });
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO job (guid, unitGuid, jobHistoryGuid) VALUES ('j', 'u', 'h')`);
    await query(`INSERT INTO jobHistory (guid, unitGuid, status) VALUES ('h', 'u', 'Open')`);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const stored = async () => [
    await query('SELECT fileLocation FROM jobHistoryPicture WHERE markDeleted IS NOT 1'),
    await query('SELECT changeType, primaryReferenceGuid AS history FROM changeLog'),
  ];
  const image = (fileLocation: string) => ({ fileLocation });

  it.each([
    {
      of: 'work on a stored job',
      status: 'Final' as const,
      screen: JobHistorypictureComponent,
      inputs: { jobGuid: 'j' },
      read: stored,
      two: [
        [image('DATA/1.jpg'), image('DATA/2.jpg')],
        [1, 2].map(() => ({ changeType: 'Images', history: 'h' })),
      ],
      one: [[image('DATA/2.jpg')], [{ changeType: 'Images', history: 'h' }]],
    },
    {
      of: 'work on a job that is being made',
      status: 'Final' as const,
      screen: JobHistorypictureComponent,
      inputs: { createMode: true },
      read: async () => [await stored(), draft.jobHistory!.jobHistoryPictures],
      two: [
        [[], []],
        [image('DATA/1.jpg'), image('DATA/2.jpg')],
      ],
      one: [[[], []], [image('DATA/2.jpg')]],
    },
    {
      of: 'a job that is still to be done',
      status: 'Open' as const,
      screen: CreateJobDocumentComponent,
      inputs: { createMode: true },
      read: async () => [await stored(), draft.documents],
      two: [
        [[], []],
        [image('DATA/1.jpg'), image('DATA/2.jpg')],
      ],
      one: [[[], []], [image('DATA/2.jpg')]],
    },
  ])('are taken, and deleted again: of $of', async ({ status, screen, inputs, read, two, one }) => {
    draft = createJobDraft(status, 'u');
    TestBed.inject(JobCreatorService).setJobDraft(draft);
    const fixture = TestBed.createComponent<
      JobHistorypictureComponent | CreateJobDocumentComponent
    >(screen);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const page = fixture.nativeElement as HTMLElement;
    const pictures = () => page.querySelectorAll<HTMLElement>('picture-gallery button');
    const tap = (selector: string) =>
      vi.waitFor(async () => {
        await fixture.whenStable();
        page.querySelector<HTMLElement>(selector)!.click();
      });

    for (const count of [1, 2]) {
      await tap('ion-footer .main-action');
      await vi.waitFor(() => expect(pictures()).toHaveLength(count));
    }
    expect(await read()).toMatchObject(two);

    await tap('[slot=end] ion-button');
    await tap('picture-gallery button');
    await tap('[slot=end] ion-button');
    await vi.waitFor(() => expect(pictures()).toHaveLength(1));
    expect(await read()).toMatchObject(one);
  });
});
