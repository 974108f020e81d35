import { App } from '@capacitor/app';
import {
  Camera,
  CameraResultType,
  CameraSource,
  MediaTypeSelection,
  type Photo,
} from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';

/** No picture came, and the user knows why: he left the camera, or the app may not use it. */
export class NoPictureError extends Error {}

/** The library's refusals have codes, those of the camera and of browsers only texts. */
const CANCELLED_OR_REFUSED = [
  'OS-PLUG-CAMR-0005',
  'OS-PLUG-CAMR-0020',
  'User cancelled photos app',
  'User denied access to camera',
];

const options = { quality: 80, webUseInput: true };

/**
 * Answers the path or address of a new picture. A browser asks for a file instead. Only this way to the
 * camera, although an older one, brings the picture back when Android ends the app meanwhile.
 */
export async function takePicture(): Promise<string> {
  const source = CameraSource.Camera;
  const resultType = CameraResultType.Uri;
  return locate(await Camera.getPhoto({ ...options, source, resultType }).catch(recogniseRefusal));
}

/** Answers the path or address of a picture that the user chose from the device's library. */
export async function choosePicture(): Promise<string> {
  const mediaType = MediaTypeSelection.Photo;
  const { results } = await Camera.chooseFromGallery({ ...options, mediaType }).catch(
    recogniseRefusal,
  );
  return locate({ path: results[0]?.uri, webPath: results[0]?.webPath });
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

function recogniseRefusal(error: { code?: string; message?: string }): never {
  const isKnown = [error.code, error.message].some((word) =>
    CANCELLED_OR_REFUSED.includes(word ?? ''),
  );
  throw isKnown ? new NoPictureError(error.message, { cause: error }) : error;
}
