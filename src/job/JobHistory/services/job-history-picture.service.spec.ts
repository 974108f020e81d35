import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { SHIP_NO, unitGuid } from '../../../../sandbox/data/accounts.ts';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { OptionsEntity } from '@/shared/options/model/options.entity';
import { OptionsService } from '@/shared/options/services/options.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import { moveEntries } from './job-history-kinds';
import { JobHistoryPictureService } from './job-history-picture.service';

describe('JobHistoryPictureService', () => {
  let sandbox: Sandbox;
  let pictures: JobHistoryPictureService;
  let changeLog: ChangeLogService;

  async function start(version: string) {
    sandbox = await startTestServer({ version });
    const [{ login, password }] = sandbox.state.accounts;
    await TestBed.inject(AuthenticationService).authenticate(login, password, SHIP_NO);
    const license = Object.assign(new LicenseEntity(), { kolvaneVersion: version });
    await TestBed.inject(LicenseDatabaseService).updateOrInsertEntity(license);
    pictures = TestBed.inject(JobHistoryPictureService);
    changeLog = TestBed.inject(ChangeLogService);
    await TestBed.inject(UnitService).updateOrInsertEntity(
      Object.assign(new UnitEntity(), {
        guid: unitGuid(SHIP_NO),
        unitNo: SHIP_NO,
        MarkedForSynchronization: true,
      }),
    );
    await store('photo', {});
    await store('deleted', { markDeleted: true });
    await changeLog.updateOrInsertEntity(
      changeLog.createChangeLog('photo', 'Job', 'Images', 'work'),
    );
    await TestBed.inject(OptionsService).replaceOptions(
      Object.assign(new OptionsEntity(), {
        guid: 'options',
        unitGuid: unitGuid(SHIP_NO),
        defaultImageDimension: 'Dimension800x600',
        defaultImageQuality: 70,
      }),
    );
  }

  const store = (guid: string, values: Partial<JobHistoryPictureEntity>) =>
    pictures.updateOrInsertEntity(
      Object.assign(new JobHistoryPictureEntity(), {
        guid,
        parentGuid: 'work',
        jobHistoryGuid: 'work',
        fileLocation: 'app/files/a.jpg',
        unitGuid: unitGuid(SHIP_NO),
        ...values,
      }),
    );

  afterEach(() => stopTestServer(sandbox));

  it.each([
    ['5.15.28', ''],
    ['5.15.29', '?imageDimension=Dimension800x600&imageQuality=70'],
  ])('uploads a waiting picture to a server of %s', async (version, query) => {
    await start(version);
    const [picture, ...others] = await pictures.submitJobHistoriesPictures();
    expect(others).toEqual([]);

    const { documentNo } = await pictures.createDocument(picture);
    picture.documentNo = documentNo;
    // The simulated browser cannot send files.
    const postFile = vi
      .spyOn(TestBed.inject(PelmoraApiService), 'postFile')
      .mockResolvedValue({ guid: 'sent photo' });
    const answer = await pictures.sendJobhistoryPicture(picture, new FormData());
    await pictures.afterSubmitJobHistoryPicture(picture, answer.guid);

    expect(sandbox.requests.to('Documents')[0].body).toMatchObject({
      type: 'File',
      documentNo: '',
      documentGroupNo: null,
      ignoreDocumentGroupMandatoryRule: true,
    });
    expect(postFile.mock.lastCall?.[1]).toBe(`Documents/${documentNo}/file${query}`);
    expect(await pictures.submitJobHistoriesPictures()).toEqual([]);
    // The picture still has to travel with its job history.
    const [change] = await changeLog.getPendingChanges();
    expect(change.objectGuid).toBe(answer.guid);
    expect(await TestBed.inject(ChangesService).mayBeInOffice(change)).toBe(true);

    await pictures.databaseServiceExposed().batch(moveEntries('work', 'of the server'));
    const moved = await pictures.getPictures({ guid: 'of the server' } as never);
    expect(moved).toMatchObject([{ guid: answer.guid, documentNo, uploaded: true }]);
  });
});
