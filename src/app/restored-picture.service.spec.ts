import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { createJobDraft } from '@/job/Job/services/job-draft';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { CameraService } from '@/shared/services/camera.service';
import type { PictureTarget } from '@/shared/services/picture-target';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import { RestoredPictureService } from './restored-picture.service';

type Listener = (result: object) => void;
const listeners = vi.hoisted(() => new Map<string, Listener>());
vi.mock('@capacitor/app', () => ({
  App: { addListener: async (name: string, listen: Listener) => void listeners.set(name, listen) },
}));
vi.mock('@capacitor/camera', () => ({
  // The device closes the app: nobody hears of the picture.
  Camera: { getPhoto: () => new Promise(() => undefined) },
  CameraResultType: {},
  CameraSource: {},
  MediaTypeSelection: {},
}));

const draft = createJobDraft('Final', 'u');
const picturesOf = (table: string) => query(`SELECT fileLocation FROM ${table}`);
const readDraft = () => TestBed.inject(JobCreatorService).getJobDraft()!;

describe('a picture that comes after the device has closed the app', () => {
  beforeEach(async () => {
    vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android');
    await createTestApp();
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO job (guid, unitGuid, jobHistoryGuid) VALUES ('j', 'u', 'h')`);
    await query(`INSERT INTO jobHistory (guid, unitGuid, status) VALUES ('h', 'u', 'Open')`);
    await query(
      `INSERT INTO kolvaneForm (guid, unitGuid, status, formJSON) VALUES ('f', 'u', 'Open', ?)`,
      [JSON.stringify({ Fields: [{ FieldName: 'before', FieldType: 'PictureArea' }] })],
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it.each<[string, PictureTarget, () => unknown]>([
    ['work on a job', { jobGuid: 'j' }, () => picturesOf('jobHistoryPicture')],
    ['a form', { formGuid: 'f', fieldName: 'before' }, () => picturesOf('photo')],
    ['a job that was being made', { draft, of: 'job' }, () => readDraft().jobDocuments],
    ['its work', { draft, of: 'work' }, () => readDraft().jobHistory!.jobHistoryPictures],
  ])('belongs to %s', async (_, target, read) => {
    const camera = TestBed.inject(CameraService);
    const keep = vi.spyOn(camera, 'keepPicture').mockResolvedValue('DATA/crane.jpg');
    vi.spyOn(TestBed.inject(NavigationService), 'NavigateMain').mockResolvedValue();
    void camera.takeNewPicture(target);
    await TestBed.inject(RestoredPictureService).watch();

    const data = { path: 'file:///cache/crane.jpg' };
    listeners.get('appRestoredResult')!({ pluginId: 'Camera', success: true, data });

    await vi.waitFor(async () =>
      expect(await read()).toMatchObject([{ fileLocation: 'DATA/crane.jpg' }]),
    );
    expect(keep).toHaveBeenCalledExactlyOnceWith(data.path);
  });
});
