import { TestBed } from '@angular/core/testing';
import { FileError, FileService } from '@/shared/document/services/file.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { getNewDateToday } from '@/tools/date-helpers';
import { JobMSDocumentEntity } from '../model/job-ms-document.entity';
import { JobMSDocumentCacheService } from './job-ms-document-cache.service';

it('removes the copies that are old, without their document or outdated', async () => {
  await createTestApp();
  const documents = ['kept', 'old', 'shared', 'changed', 'gone'].map((guid) =>
    Object.assign(new JobMSDocumentEntity(), { guid, updateDate: '2024-03-01T10:00:00.000Z' }),
  );
  const table = BaseDatabaseEntity.connection.getRepository(JobMSDocumentEntity);
  await table.insert(documents);
  const deleteFile = vi
    .spyOn(TestBed.inject(FileService), 'deleteFile')
    .mockRejectedValueOnce(new FileError('File was not found', 'NOT_FOUND_ERR'))
    .mockResolvedValue();
  const copies = TestBed.inject(JobMSDocumentCacheService);
  for (const document of documents) {
    const isShared = document.guid === 'shared';
    const file = `${isShared ? 'kept' : document.guid}.pdf`;
    const copy = copies.createCacheObjectFromMSDocument(document, file);
    const days = isShared || document.guid === 'old' ? 3.01 : 2.99;
    copy.timeStamp = getNewDateToday()
      .subtract(days * 24, 'hour')
      .toISOString();
    await copies.updateOrInsertEntity(copy);
  }
  await table.update('kept', { updateDate: '2024-03-01T10:00:00.900Z' });
  await table.update('changed', { updateDate: '2024-03-01T10:00:01.000Z' });
  await table.delete('gone');

  await copies.deleteMSDocumentCacheTimeStampHaveBeenExceededOrUpdateDateHaveChanged();

  expect((await copies.getAll()).map(({ fileLocation }) => fileLocation)).toEqual(['kept.pdf']);
  expect(deleteFile.mock.calls.flat().sort()).toEqual(['changed.pdf', 'gone.pdf', 'old.pdf']);
  await BaseDatabaseEntity.connection.destroy();
});
