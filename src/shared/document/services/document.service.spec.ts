/*
 * Runs `DocumentService` against a sandbox server, with the device's file system and browser
 * replaced by fakes in memory. A test sets the scene with a fault, a unit or a lost connection,
 * opens documents, and then compares the traces: paths read, pages opened, messages shown,
 * requests received and rows in the cache table. The fakes live as long as the module, so
 * `beforeEach` has to empty them before it starts a new server.
 */
import type { MockInstance } from 'vitest';
import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { JobMSDocumentEntity } from '@/job/Job/model/job-ms-document.entity';
import { AlertService } from '@/shared/services/alert.service';
import { PlatformService } from '@/shared/services/platform.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { logIn } from '@/testing/test-device';
import { DocumentLinkBaseEntity } from '../model/document-link-base.entity';
import { DocumentService } from './document.service';

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use has to be lifted with
 * `vi.hoisted` as well. This object is the whole `Filesystem`: a blob that is written can be read,
 * looked up and deleted by its path.
 */
const device = vi.hoisted(() => {
  const files = new Map<string, Blob>();
  return {
    files,
    viewed: [] as string[],
    pages: [] as string[],
    getUri: async () => ({ uri: '/DATA' }),
    writeFile: async ({ path, data }: { path: string; data: Blob }) => void files.set(path, data),
    // The path is noted before the data is looked up. A rejection mocked over this method
    // therefore leaves nothing in `viewed`.
    readFile: async ({ path }: { path: string }) => {
      device.viewed.push(path);
      return { data: files.get(path) };
    },
    deleteFile: async ({ path }: { path: string }) => void files.delete(path),
    // Only the outcome counts: a missing file rejects, a present one resolves without details.
    stat: async ({ path }: { path: string }) => {
      if (!files.has(path)) throw new Error('Entry does not exist.');
    },
  };
});
vi.mock('@capacitor/filesystem', () => ({ Filesystem: device, Directory: {} }));
vi.mock('@capacitor/browser', () => ({
  Browser: { open: async ({ url }: { url: string }) => void device.pages.push(url) },
}));

describe('DocumentService', () => {
  let sandbox: Sandbox;
  let documents: DocumentService;
  let shown: string[];
  let opened: MockInstance<() => void>;

  beforeEach(async () => {
    // Cleared and not replaced, because the methods of `device` hold on to this very map.
    device.files.clear();
    device.viewed.length = device.pages.length = 0;
    shown = [];
    // The mock keeps the click from navigating and remembers the anchor as its context, so that a
    // test can read the `href`.
    opened = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
    // The address is made of the blob's type alone, which lets a test see the type through the
    // `href`.
    URL.createObjectURL = (file) => `blob:${(file as Blob).type}`;
    sandbox = await startTestServer();
    await logIn(sandbox);
    documents = TestBed.inject(DocumentService);
    vi.spyOn(TestBed.inject(AlertService), 'show').mockImplementation((_, message) => {
      shown.push(message);
    });
  });

  afterEach(() => stopTestServer(sandbox));

  const goOffline = () =>
    vi.spyOn(TestBed.inject(PlatformService), 'isOnline').mockReturnValue(false);
  // The space and the slash in the number show whether it is encoded: the server must see
  // `D%201%2F2`.
  const document = (values: Partial<DocumentLinkBaseEntity>) =>
    Object.assign(new DocumentLinkBaseEntity(), { type: 'File', documentNo: 'D 1/2' }, values);
  const rule = (guid: string) =>
    Object.assign(new JobMSDocumentEntity(), {
      guid,
      managementSystemNo: 'SMS',
      managementSystemDocumentNo: 'SMS-7.2',
      managementSystemDocumentSubject: 'Permit/Άδεια εισόδου σε κλειστούς χώρους του πλοίου',
    });

  // `canConvertToPdf` wins over the ending of 'a.dwg'. Otherwise the ending comes from the file
  // name in lower case, 'JPG' as 'jpg', or else from the description. 'docx' has no known type, so
  // its blob has an empty one.
  it.each([
    [{ canConvertToPdf: true, fileName: 'a.dwg' }, '/DATA/downloadedFile.pdf', 'application/pdf'],
    [{ fileName: 'plate.JPG' }, '/DATA/downloadedFile.jpg', 'image/jpeg'],
    [{ description: 'Manual.docx' }, '/DATA/downloadedFile.docx', ''],
  ])('opens %o once, however often it is tapped', async (values, path, type) => {
    // The second call starts before the first has finished, as with a double tap. One view, one
    // click and one request must come of the two.
    await Promise.all([1, 2].map(() => documents.openDocument(document(values))));
    expect(device.viewed).toEqual([path]);
    expect(opened.mock.contexts).toMatchObject([{ href: `blob:${type}` }]);
    expect(shown).toEqual([]);
    const ending = type === 'application/pdf' ? 'pdf' : 'file';
    expect(sandbox.requests.to('Documents')).toMatchObject([
      { path: `Documents/D%201%2F2/${ending}?authToken=***`, unitNo: 'M/T 07', status: 200 },
    ]);
  });

  it.each([
    [{ status: 401 }, 'The permission to open this document has expired. Open it once more.'],
    [{ status: 403 }, 'You do not have sufficient user rights to perform the requested action.'],
    [{ status: 404 }, 'File was not found'],
    [{ status: 400, body: { errors: [{ text: 'The file is locked.' }] } }, 'The file is locked.'],
    [{ action: 'refuse' as const }, 'The document could not be fetched.'],
  ])('says why a document does not come: %o', async (fault, message) => {
    // `fault` is spread last, so that 'refuse' can replace the action 'status'; the other cases
    // only add to it.
    sandbox.faults.add({ action: 'status', path: 'Documents/*', ...fault });
    await documents.openDocument(document({}));
    expect(device.viewed).toEqual([]);
    expect(shown).toEqual([expect.stringContaining(message)]);
    // The token is part of the requested address, so a message that quoted the address would show
    // it.
    expect(shown[0]).not.toContain('authToken');
  });

  it('says so when the server gives no token', async () => {
    // The answer succeeds, but its body holds no token.
    sandbox.faults.add({ action: 'status', status: 200, body: {}, path: 'Auth' });
    await documents.openDocument(document({}));
    expect(shown).toEqual([expect.stringContaining('gave no permission')]);
  });

  it('reads a document in the unit of its job, whichever is chosen', async () => {
    const { guid: unitGuid, unitNo } = sandbox.state.units.all()[1];
    const unit = Object.assign(new UnitEntity(), { guid: unitGuid, unitNo });
    await TestBed.inject(UnitService).updateOrInsertEntity(unit);
    // Forgets the requests of the login, so that only those of the two opens are compared.
    sandbox.requests.clear();
    await documents.openDocument(document({ unitGuid }));
    await documents.openMSDocument(rule('a'), unitGuid);
    const read = sandbox.requests.all().filter(({ method }) => method === 'GET');
    expect(read.map((request) => request.unitNo)).toEqual([unitNo, unitNo, unitNo]);
  });

  it('opens pages of the web only', async () => {
    // Only the https address may reach the browser; the other two schemes leave one message
    // apiece.
    for (const url of ['https://example.com/pumps', 'javascript:alert(1)', 'file:///etc/hosts']) {
      await documents.openDocument(document({ type: 'Link', url }));
    }
    expect(device.pages).toEqual(['https://example.com/pumps']);
    expect(shown).toHaveLength(2);
    goOffline();
    await documents.openDocument(document({ type: 'Link', url: 'https://example.com/pumps' }));
    expect(shown.at(-1)).toContain('internet connection');
    expect(device.pages).toHaveLength(1);
  });

  it("keeps a management system's document that has opened, and fetches it again when its file has gone", async () => {
    const [{ guid: unitGuid }] = sandbox.state.units.all();
    const open = (guid = 'a') => documents.openMSDocument(rule(guid), unitGuid);
    const copies = () => BaseDatabaseEntity.connection.query('SELECT 1 FROM jobMSDocumentCache');
    sandbox.faults.add({ action: 'status', status: 500, path: 'ManagementSystemBrowser/*' });
    await open();
    expect([shown.length, await copies()]).toEqual([1, []]);
    // This time the fetch works but the showing fails. Neither a row nor a file may stay then, or
    // a later tap would find a copy that has never opened.
    vi.spyOn(device, 'readFile').mockRejectedValueOnce(new Error('Nothing shows it.'));
    await open();
    expect([shown.length, await copies(), device.files.size]).toEqual([2, [], 0]);

    await open();
    const [path] = [...device.files.keys()];
    // One name directly under '/DATA', of at most 251 characters and '.pdf', 255 in all. A slash
    // taken over from the subject would fail the match.
    expect(path).toMatch(/^\/DATA\/[^/]{1,251}\.pdf$/);
    // Without a connection the same path must be viewed again, from the copy on the device.
    const online = goOffline();
    await open();
    expect(device.viewed).toEqual([path, path]);

    // Now the row has outlived its file. Offline there is nothing to fetch, so a third message
    // appears and the row goes too.
    device.files.clear();
    await open();
    expect([shown.length, await copies()]).toEqual([3, []]);
    online.mockRestore();
    await open();
    // Two views from before and one new: the document was fetched again, and one row stands for
    // it.
    expect(device.viewed).toHaveLength(3);
    expect(await copies()).toHaveLength(1);
  });
});
