/*
 * Taps the rows of a rendered list and checks what reaches `DocumentService.openDocument`, which
 * is mocked, so that no file is fetched. The server's version comes from a mocked licence and the
 * job from an input; together they decide whether an address goes along. Two documents are listed
 * in each case, and only the one with a number may get through.
 */
import { TestBed } from '@angular/core/testing';
import { JobDocumentLinkEntity } from '@/job/Job/model/job-document-link.entity';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { createTestApp } from '@/testing/test-app';
import { storeConnection } from '@/testing/test-server';
import { DocumentService } from '../../services/document.service';
import { DocumentLinkListComponent } from './document-link-list.component';

describe('DocumentLinkListComponent', () => {
  beforeEach(() => createTestApp());
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it.each([
    ['5.15.26', '12/3', undefined],
    ['5.15.26.1', '12/3', 'http://server/Jobs/12%2F3/documents/D1/pdf'],
    ['5.15.27', '12/3', 'http://server/Jobs/12%2F3/documents/D1/pdf'],
    ['5.15.27', undefined, undefined],
  ])('on a server %s opens a document of job %s at %s', async (version, jobNo, address) => {
    await storeConnection({ serverAddress: 'server' });
    const license = Object.assign(new LicenseEntity(), { kolvaneVersion: version });
    vi.spyOn(TestBed.inject(GlobalSettingsBase), 'getLicense').mockResolvedValue(license);
    const service = TestBed.inject(DocumentService);
    const openDocument = vi.spyOn(service, 'openDocument').mockResolvedValue();
    const document = Object.assign(new JobDocumentLinkEntity(), {
      guid: 'd',
      type: 'File',
      documentNo: 'D1',
      canConvertToPdf: true,
    });
    // It has no `documentNo`, so its tap must end without a call.
    const waiting = Object.assign(new JobDocumentLinkEntity(), { guid: 'w', type: 'File' });
    const fixture = TestBed.createComponent(DocumentLinkListComponent);
    fixture.componentRef.setInput('documents', [waiting, document]);
    fixture.componentRef.setInput('job', jobNo && { jobNo, unitGuid: 'ship' });
    await fixture.whenStable();
    for (const row of fixture.nativeElement.querySelectorAll('ion-item')) row.click();
    await vi.waitFor(() => expect(openDocument).toHaveBeenCalled());
    expect(openDocument.mock.calls).toEqual([
      [{ ...document, unitGuid: jobNo && 'ship' }, address],
    ]);
  });
});
