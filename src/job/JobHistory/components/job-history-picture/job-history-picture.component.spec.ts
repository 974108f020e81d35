/*
 * Tests the picture page through its buttons, with a real test database and a camera that returns
 * a fixed path. The setup holds one job with an open job history and one picture that is uploaded
 * already. The tests cover a stored job, a new job that exists as a draft alone, and a job whose
 * work is final. They compare the galleries on the page with the rows for pictures and changes.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { CameraService } from '@/shared/services/camera.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryPictureService } from '../../services/job-history-picture.service';
import { JobHistorypictureComponent } from './job-history-picture.component';

describe('the pictures of the work on a job', () => {
  let fixture: ComponentFixture<JobHistorypictureComponent>;

  beforeEach(async () => {
    // Each press of the camera button yields this same path, so pictures are told apart by guid
    // and not by file.
    const camera = { takeNewPicture: async () => 'DATA/new.jpg' };
    await createTestApp({ provide: CameraService, useValue: camera });
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(
      `INSERT INTO component (guid, unitGuid, documentGroupNo) VALUES ('c', 'u', 'PHOTOS')`,
    );
    await query(
      `INSERT INTO job (guid, unitGuid, jobNo, name, componentGuid, jobHistoryGuid)
        VALUES ('j', 'u', '7', 'Change oil', 'c', 'h')`,
    );
    await query(`INSERT INTO jobHistory (guid, unitGuid, status) VALUES ('h', 'u', 'Open')`);
    // This picture counts as sent. It is the one that must survive the attempt to delete it.
    await query(
      `INSERT INTO jobHistoryPicture (guid, parentGuid, unitGuid, uploaded) VALUES ('sent', 'h', 'u', 1)`,
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  // The two footer buttons show that the page has loaded its job, so no test presses anything
  // before that.
  const open = async (inputs: object) => {
    fixture = TestBed.createComponent(JobHistorypictureComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await vi.waitFor(() => expect(buttons('ion-footer ion-button')).toHaveLength(2));
  };
  const buttons = (selector: string) =>
    [...fixture.nativeElement.querySelectorAll(selector)] as HTMLButtonElement[];
  const press = async (selector: string, index = 0) => {
    buttons(selector)[index].click();
    await fixture.whenStable();
  };
  // Gives one number per gallery: [2, 1] means two pictures in the first and one in the second.
  const countPictures = () => buttons('picture-gallery').map(({ children }) => children.length);
  // Each picture has to appear before the next is taken. Counting from the number at the start
  // lets this work beside pictures that are there already.
  const takePictures = async (count: number) => {
    const before = buttons('picture-gallery button').length;
    for (let taken = 1; taken <= count; taken++) {
      await press('ion-footer ion-button', 1);
      await vi.waitFor(() =>
        expect(buttons('picture-gallery button')).toHaveLength(before + taken),
      );
    }
  };
  const changes = () =>
    query(
      'SELECT objectGuid, changeType, primaryReferenceGuid, displayName FROM changeLog ORDER BY rowid',
    );

  it('stores a new picture with its change, and sends none that was deleted', async () => {
    await open({ jobGuid: 'j' });
    await takePictures(2);
    // The two new pictures stand in one gallery and the uploaded one in another.
    expect(countPictures()).toEqual([2, 1]);
    const waiting = await TestBed.inject(JobHistoryPictureService).submitJobHistoriesPictures();
    // The empty object matches whatever the second picture holds, but the list must still have
    // exactly two entries.
    expect(waiting).toMatchObject([
      { fileLocation: 'DATA/new.jpg', parentGuid: 'h', documentGroupNo: 'PHOTOS', unitGuid: 'u' },
      {},
    ]);
    const change = {
      changeType: 'Images',
      primaryReferenceGuid: 'h',
      displayName: '7 - Change oil',
    };
    // The order of insertion decides the names: the first picture will be kept and the second
    // deleted below.
    const [kept, deleted] = (
      await query<{ guid: string }>(
        'SELECT guid FROM jobHistoryPicture WHERE uploaded = 0 ORDER BY rowid',
      )
    ).map(({ guid }) => guid);
    expect(await changes()).toEqual([
      { ...change, objectGuid: kept },
      { ...change, objectGuid: deleted },
    ]);

    // This starts the selection. The first picture is tapped twice and so is not selected in the
    // end, which leaves the second as the only one to delete.
    await press('[slot=end] ion-button');
    await press('picture-gallery button', 0);
    await press('picture-gallery button', 1);
    await press('picture-gallery button', 0);
    // Nobody deletes what the server has.
    await press('picture-gallery button', 2);
    await press('[slot=end] ion-button');
    await vi.waitFor(() => expect(countPictures()).toEqual([1, 1]));
    // The deleted picture was not uploaded, so its waiting change goes with it and only the kept
    // one's remains.
    expect(await changes()).toEqual([{ ...change, objectGuid: kept }]);
    // The row itself stays and is merely marked.
    expect(await query('SELECT guid FROM jobHistoryPicture WHERE markDeleted = 1')).toEqual([
      { guid: deleted },
    ]);

    // Its upload had begun.
    await query(
      `INSERT INTO changeLog (guid, objectGuid, synced) VALUES ('late', '${deleted}', 0)`,
    );
    // Even with a change of its own waiting again, a picture marked as deleted must not be handed
    // out for upload.
    const still = await TestBed.inject(JobHistoryPictureService).submitJobHistoriesPictures();
    expect(still.map(({ guid }) => guid)).toEqual([kept]);
  });

  it('keeps the pictures of a new job with its draft alone', async () => {
    // This history exists in memory only and has no row in the table, like that of a job still
    // being created.
    const jobHistory = Object.assign(new JobHistoryEntity(), { guid: 'new', unitGuid: 'u' });
    const draft = Object.assign(new JobEntity(), { guid: 'draft', jobHistory });
    TestBed.inject(JobCreatorService).setJobDraft(draft);
    await open({ createMode: true });
    await takePictures(2);
    await press('[slot=end] ion-button');
    await press('picture-gallery button', 0);
    await press('[slot=end] ion-button');
    // There is one gallery here, as nothing of a draft has been uploaded.
    await vi.waitFor(() => expect(countPictures()).toEqual([1]));
    expect(jobHistory.jobHistoryPictures).toMatchObject([{ uploaded: false }]);
    // The row from the setup is still the only one, so neither taking nor deleting has touched the
    // database.
    expect(await query('SELECT guid FROM jobHistoryPicture')).toEqual([{ guid: 'sent' }]);
    expect(await changes()).toEqual([]);
  });

  it('takes and deletes none once the work is finished', async () => {
    await query(`UPDATE jobHistory SET status = 'Final'`);
    // Without this the picture could not be deleted anyway. Now the missing button can come from
    // the final status alone.
    await query(`UPDATE jobHistoryPicture SET uploaded = 0`);
    await open({ jobGuid: 'j' });
    expect(buttons('ion-footer ion-button').map(({ disabled }) => disabled)).toEqual([true, true]);
    expect(buttons('[slot=end] ion-button')).toEqual([]);
  });
});
