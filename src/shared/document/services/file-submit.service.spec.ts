import { TestBed } from '@angular/core/testing';
import { HttpError } from '@/errors/http-error';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { TokenService } from '@/shared/user/services/token.service';
import { createTestApp } from '@/testing/test-app';
import { FileSubmitService, type FileToSubmit } from './file-submit.service';

describe('sending a file once more', () => {
  beforeEach(() => createTestApp());
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it.each<[string, (number | undefined)[], string[]]>([
    ['fills the same document when the log-in had expired', [401], ['A1', 'A1']],
    ['fills the same document when there were too many requests', [429], ['A1', 'A1']],
    ['fills the same document when the file was too large', [413], ['A1', 'A1']],
    ['makes another when the server refused the first', [400], ['A1', 'A2']],
    [
      'makes no third when the server refuses the file wherever it goes',
      [400, 400],
      ['A1', 'A2', 'A2'],
    ],
    ['makes another when the server has failed on the first twice', [500, 500], ['A1', 'A1', 'A2']],
    ['makes none for a failure after a lost answer', [undefined, 500], ['A1', 'A1', 'A1']],
  ])('%s', async (_, failures, expected) => {
    TestBed.inject(TokenService).setToken('1', 'token');
    const stored: FileToSubmit = { guid: 'picture', unit: { unitNo: '1' } };
    const filled: (string | null | undefined)[] = [];
    let made = 0;
    const attempt = () =>
      TestBed.inject(FileSubmitService).submitFiles([{ ...stored }], {
        createDocument: async () => ({ documentNo: `A${++made}` }),
        keepDocumentNo: async (_file, documentNo) => void (stored.documentNo = documentNo),
        load: () => new FormData(),
        send: async ({ documentNo }) => {
          const run = filled.push(documentNo) - 1;
          if (run in failures) {
            throw Object.assign(new HttpError('', ''), { statusCode: failures[run] });
          }
        },
        refuse: async () => undefined,
      });
    for (const _ of expected) await attempt().catch(() => undefined);
    expect(filled).toEqual(expected);
  });
});
