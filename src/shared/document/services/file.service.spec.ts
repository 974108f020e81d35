import { TestBed } from '@angular/core/testing';
import { createTestApp } from '@/testing/test-app';
import { FileService } from './file.service';

const device = vi.hoisted(() => ({ getUri: vi.fn(), readFile: vi.fn() }));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: device, Directory: {} }));

describe('FileService', () => {
  async function withDirectory(uri: string) {
    device.getUri.mockResolvedValue({ uri });
    await createTestApp();
    const files = TestBed.inject(FileService);
    await vi.waitFor(() => expect(files.imageDirectory()).toBeDefined());
    return files;
  }

  const container = '0A1B2C3D-1111-2222-3333-444455556666';

  it.each([
    ['file:///Android/data/app.package/files', 'app.package/files/a.jpg', undefined],
    ['file:///data/data/files/', 'data/files/a.jpg', undefined],
    [`file:///Application/${container}/Documents`, `${container}/Documents/a.jpg`, container],
    ['/DATA', '/DATA/a.jpg', undefined],
  ])('records a file of %s by its last folders', async (directory, stored, uuid) => {
    const files = await withDirectory(directory);
    expect(files.getFileNameForSave('content://elsewhere/a.jpg')).toBe(stored);
    expect(files.getFullPathForImage(stored)).toBe(`${directory.replace(/\/$/, '')}/a.jpg`);
    expect(files.imageDirectoryUUID()).toBe(uuid);
  });

  it('reads a file as the one part of an upload', async () => {
    const files = await withDirectory('/DATA');
    device.readFile.mockResolvedValue({ data: btoa('\xff\xd8') });
    const [[name, part]] = [...(await files.loadFileBlob('/DATA/a.png')).entries()];
    expect([name, part]).toMatchObject(['a.png', { name: 'a.png', type: 'image/jpeg', size: 2 }]);
  });

  it('tells a missing file and a full device from other failures', async () => {
    const files = await withDirectory('/DATA');
    device.readFile.mockRejectedValueOnce({ code: 'OS-PLUG-FILE-0008', message: 'No such file' });
    await expect(files.loadFileBlob('/DATA/a.jpg')).rejects.toMatchObject({
      reason: 'NOT_FOUND_ERR',
      message: 'File was not found',
    });
    const full = 'write failed: ENOSPC (No space left on device)';
    device.readFile.mockRejectedValueOnce({ code: 'OS-PLUG-FILE-0013', message: full });
    await expect(files.loadFileBlob('/DATA/a.jpg')).rejects.toThrow('Free some storage');
    device.readFile.mockRejectedValueOnce(new Error('The disk is broken.'));
    await expect(files.loadFileBlob('/DATA/a.jpg')).rejects.toMatchObject({
      reason: 'UNKNOWN_ERR',
    });
  });
});
