import { DownloadError, downloadFile } from './download';

/** What lies on the device, by its path. */
const files = vi.hoisted(() => new Map<string, string>());
const answer = vi.hoisted(() => vi.fn<(path: string) => void>());

vi.mock('@capacitor/core', () => ({ Capacitor: { isNativePlatform: () => true } }));
vi.mock('@capacitor/file-transfer', () => ({
  FileTransfer: { downloadFile: async ({ path }: { path: string }) => answer(path) },
}));
vi.mock('@capacitor/filesystem', () => ({
  Filesystem: {
    deleteFile: async ({ path }: { path: string }) => files.delete(path),
    rename: async ({ from, to }: { from: string; to: string }) => {
      files.set(to, files.get(from)!);
      files.delete(from);
    },
  },
  Directory: {},
}));

it('a document kept on the device goes only when its successor is complete', async () => {
  files.set('manual.pdf', 'old');
  answer.mockImplementation((path) => {
    files.set(path, 'cut o');
    throw Object.assign(new Error(), { data: { httpStatus: 502 } });
  });
  await expect(downloadFile('https://office/manual', 'manual.pdf')).rejects.toThrow(DownloadError);
  expect([...files]).toEqual([['manual.pdf', 'old']]);

  answer.mockImplementation((path) => void files.set(path, 'new'));
  await downloadFile('https://office/manual', 'manual.pdf');
  expect([...files]).toEqual([['manual.pdf', 'new']]);
});

it.each([
  ['refuses its storage', { code: 'OS-PLUG-FLTR-0006' }],
  ['is full', { message: 'The operation failed with an error - write failed: ENOSPC' }],
])('a device that %s is not taken for a server that does not answer', async (_name, failure) => {
  const refusal = Object.assign(new Error(), failure);
  answer.mockImplementation(() => {
    throw refusal;
  });
  await expect(downloadFile('https://office/manual', 'manual.pdf')).rejects.toBe(refusal);
});
