import { App } from '@capacitor/app';
import { Camera, EncodingType, MediaTypeSelection, type MediaResult } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';

/** No picture came, and the user knows why: he left the camera, or the app may not use it. */
export class NoPictureError extends Error {}

const CANCELLED_OR_REFUSED = [
  'OS-PLUG-CAMR-0003',
  'OS-PLUG-CAMR-0005',
  'OS-PLUG-CAMR-0006',
  'OS-PLUG-CAMR-0020',
];
const CANCELLED_IN_BROWSER = 'User cancelled photos app';

const options = { quality: 80, webUseInput: true };

/** Answers the path or address of a new picture. A browser asks for a file instead. */
export function takePicture(): Promise<string> {
  return locate(Camera.takePhoto({ ...options, encodingType: EncodingType.JPEG }));
}

/** Answers the path or address of a picture that the user chose from the device's library. */
export function choosePicture(): Promise<string> {
  const chosen = Camera.chooseFromGallery({ ...options, mediaType: MediaTypeSelection.Photo });
  return locate(chosen.then(({ results }) => results[0]));
}

/**
 * Android may end the app while the camera or the library is open. What the user has taken there comes with
 * the next start, and waits until somebody listens.
 */
export async function onPictureAfterRestart(handler: (location: string) => void): Promise<void> {
  if (Capacitor.getPlatform() !== 'android') return;
  await App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
    if (pluginId !== 'Camera' || !success) return;
    const answer = data as MediaResult & { results?: MediaResult[] };
    locate(Promise.resolve(answer.results?.[0] ?? answer)).then(handler, () => undefined);
  });
}

async function locate(picture: Promise<MediaResult | undefined>): Promise<string> {
  const { uri, webPath } = (await picture.catch(recogniseRefusal)) ?? {};
  const location = uri ?? webPath;
  if (!location) throw new NoPictureError('No picture was taken or chosen.');
  return location;
}

function recogniseRefusal(error: { code?: string; message?: string }): never {
  const isKnown =
    CANCELLED_OR_REFUSED.includes(error.code ?? '') || error.message === CANCELLED_IN_BROWSER;
  throw isKnown ? new NoPictureError(error.message, { cause: error }) : error;
}
