import type { DocumentLinkBaseEntity } from '../model/document-link-base.entity';

export const PDF = 'application/pdf';

const mimes: Record<string, string> = {
  pdf: PDF,
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  jpe: 'image/jpeg',
  gif: 'image/gif',
  png: 'image/png',
  bmp: 'image/bmp',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  ico: 'image/x-icon',
  '3gp': 'video/3gpp',
  '3gpp': 'video/3gpp',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  f4v: 'video/mp4',
  f4p: 'video/mp4',
  mpg: 'video/mpeg',
  mpeg: 'video/mpeg',
  ogv: 'video/ogg',
  mov: 'video/quicktime',
  webm: 'video/webm',
  flv: 'video/x-flv',
  mng: 'video/x-mng',
  asf: 'video/x-ms-asf',
  asx: 'video/x-ms-asf',
  wmv: 'video/x-ms-wmv',
  avi: 'video/x-msvideo',
};

/** Of the file as it comes: in lower case, without its dot; empty when the document's name has none. */
export function getExtension({
  canConvertToPdf,
  fileName,
  description,
}: DocumentLinkBaseEntity): string {
  if (canConvertToPdf) return 'pdf';
  const name = fileName || description || '';
  return /\.([^./\\]*)$/.exec(name)?.[1].toLowerCase() ?? '';
}

/** Nothing when only the device can tell. */
export function getMimeType(document: DocumentLinkBaseEntity): string | undefined {
  return mimes[getExtension(document)];
}
