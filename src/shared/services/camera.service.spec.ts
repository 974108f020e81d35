import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { createTestApp } from '@/testing/test-app';
import { AlertService } from './alert.service';
import { CameraService } from './camera.service';

const device = vi.hoisted(() => ({
  getUri: vi.fn(async () => ({ uri: 'file:///data/app/files' })),
  copy: vi.fn(),
  rename: vi.fn(),
  getPhoto: vi.fn(),
}));
vi.mock('@capacitor/filesystem', () => ({ Filesystem: device, Directory: {} }));
vi.mock('@capacitor/camera', () => ({
  Camera: device,
  CameraResultType: {},
  CameraSource: {},
}));

const job = { jobGuid: 'j' };

describe('CameraService', () => {
  let camera: CameraService;

  beforeEach(async () => {
    device.copy.mockReset();
    await createTestApp();
    camera = TestBed.inject(CameraService);
  });

  it('keeps each picture under a name of its own, even when the device reuses one', async () => {
    device.getPhoto.mockResolvedValue({ path: 'file:///cache/picture.JPG?171' });
    const stored = [await camera.takeNewPicture(job), await camera.takeNewPicture(job)];
    expect(new Set(stored).size).toBe(2);
    expect(stored[0]).toMatch(/^app\/files\/[\da-f]{32}\.JPG$/);
    expect(device.copy).toHaveBeenCalledWith({
      from: 'file:///cache/picture.JPG?171',
      to: `file:///data/${stored[0]}`,
    });
  });

  it('leaves no second copy where the camera keeps its pictures in the app’s own folder', async () => {
    const path = 'file:///data/app/files/Pictures/JPEG_1.jpg';
    device.getPhoto.mockResolvedValue({ path });
    const stored = await camera.takeNewPicture(job);
    expect(device.rename).toHaveBeenCalledWith({ from: path, to: `file:///data/${stored}` });
    expect(device.copy).not.toHaveBeenCalled();
  });

  it.each([
    [{ message: 'User denied access to photos' }, undefined],
    [{ message: 'User denied access to camera' }, undefined],
    [{ message: 'User cancelled photos app' }, undefined],
    [new Error('The camera is broken.'), 'The camera is broken.'],
  ])('judges the failure %o', async (failure, message) => {
    device.getPhoto.mockRejectedValue(failure);
    const showAlert = vi.spyOn(TestBed.inject(AlertService), 'showAlert').mockResolvedValue();
    const report = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    const error = await camera.takeNewPicture(job).catch((reason: unknown) => reason);
    await camera.handleError(error);
    expect(showAlert.mock.calls).toEqual(message ? [['Error adding new photo', message]] : []);
    expect(report).toHaveBeenCalledTimes(message ? 1 : 0);
    expect(device.copy).not.toHaveBeenCalled();
  });
});
