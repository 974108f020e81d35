import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { FileService } from '@/shared/document/services/file.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { openTestDatabase } from '@/testing/test-database';
import { UpgradeService } from './upgrade.service';

const old = '0A1B2C3D-1111-2222-3333-444455556666';
const now = '99998888-7777-6666-5555-444433332222';

describe('UpgradeService', () => {
  beforeEach(async () => {
    await openTestDatabase();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  async function moveFrom(fileLocation: string | null, table = 'photo'): Promise<string | null> {
    const { connection } = BaseDatabaseEntity;
    await connection.query(`INSERT INTO ${table} (guid, fileLocation) VALUES (?, ?)`, [
      '1',
      fileLocation,
    ]);
    await TestBed.inject(UpgradeService).updateImagePaths();
    return (await connection.query(`SELECT fileLocation FROM ${table}`))[0].fileLocation;
  }

  it.each<[string | null, string | null, table?: string]>([
    [`${old}/Documents/a'b".jpg`, `${now}/Documents/a'b".jpg`],
    [`{${old}}/${old}/a.jpg`, `${now}/${now}/a.jpg`],
    [
      './assets/images/PlaceholderPicture_withoutText.svg',
      './assets/images/PlaceholderPicture_withoutText.svg',
    ],
    [`https://server/documents/${old}`, `https://server/documents/${old}`],
    [null, null],
    [`file:///data/${old}/manual.pdf`, `file:///data/${now}/manual.pdf`, 'jobMSDocumentCache'],
  ])('moves %s', async (location, moved, table) => {
    vi.spyOn(TestBed.inject(FileService), 'imageDirectoryUUID').mockReturnValue(now);
    expect(await moveFrom(location, table)).toBe(moved);
  });

  it('leaves every location where the data folder has no UUID', async () => {
    vi.spyOn(TestBed.inject(FileService), 'imageDirectoryUUID').mockReturnValue(undefined);
    expect(await moveFrom(`${old}/Documents/a.jpg`)).toBe(`${old}/Documents/a.jpg`);
  });
});
