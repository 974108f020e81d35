import { App } from '@capacitor/app';
import { Camera, CameraResultType, CameraSource, type Photo } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';

/** No picture came, and the user knows why: he left the camera, or the app may not use it. */
export class NoPictureError extends Error {}

const CANCELLED_OR_REFUSED = [
  'User cancelled photos app',
  'User denied access to camera',
  'User denied access to photos',
];

/** Answers the path or address of a new picture. A browser asks for a file instead. */
export const takePicture = () => getPicture(CameraSource.Camera);

/** Answers the path or address of a picture that the user chose from the device's library. */
export const choosePicture = () => getPicture(CameraSource.Photos);

/**
 * Workaround (@capacitor/camera 8.2): what is to replace `getPhoto` loses a new picture when Android ends the app
 * meanwhile, and makes no JPEG of what lies in the library, where phones keep other kinds.
 */
async function getPicture(source: CameraSource): Promise<string> {
  const resultType = CameraResultType.Uri;
  const options = { quality: 80, webUseInput: true, source, resultType };
  return locate(await Camera.getPhoto(options).catch(recogniseRefusal));
}

/**
 * Android may end the app while the camera is open. What the user has taken there comes with the next start,
 * and waits until somebody listens.
 */
export async function onPictureAfterRestart(handler: (location: string) => void): Promise<void> {
  if (Capacitor.getPlatform() !== 'android') return;
  await App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
    if (pluginId === 'Camera' && success) handler(locate(data as Photo));
  });
}

function locate({ path, webPath }: Partial<Photo>): string {
  const location = path ?? webPath;
  if (!location) throw new NoPictureError('No picture was taken or chosen.');
  return location;
}

function recogniseRefusal(error: { message?: string }): never {
  const isKnown = CANCELLED_OR_REFUSED.includes(error.message ?? '');
  throw isKnown ? new NoPictureError(error.message, { cause: error }) : error;
}
