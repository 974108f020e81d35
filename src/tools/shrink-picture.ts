import { InOrder } from './in-order';

/** Wide enough for a third of a tablet's screen. */
const LONGEST_SIDE = 480;
const QUALITY = 0.8;

/** A camera's picture takes some 50 MB once it is drawn: a phone has room for one at a time. */
const oneByOne = new InOrder();

/** The address of a small copy, for galleries. Release it with `URL.revokeObjectURL`. */
export function shrinkPicture(address: string): Promise<string> {
  return oneByOne.run(async () => {
    const picture = new Image();
    picture.src = address;
    await picture.decode();
    return URL.createObjectURL(await drawSmall(picture));
  });
}

async function drawSmall(picture: HTMLImageElement): Promise<Blob> {
  const { naturalWidth, naturalHeight } = picture;
  const scale = Math.min(1, LONGEST_SIDE / Math.max(naturalWidth, naturalHeight));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(naturalWidth * scale);
  canvas.height = Math.round(naturalHeight * scale);
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  const blob = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, 'image/jpeg', QUALITY),
  );
  if (!blob) throw new Error('The browser could not draw a small copy of the picture.');
  return blob;
}
