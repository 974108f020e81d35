import { gunzipSync, gzipSync, strFromU8, strToU8, unzlibSync } from 'fflate';
import { isNullOrEmpty } from './values';

/** Packs a text as the server stores form content: gzip, then Base64. */
export function compressString<T extends string | null | undefined>(text: T): T {
  if (isNullOrEmpty(text)) return text;
  return btoa(strFromU8(gzipSync(strToU8(text)), true)) as T;
}

export function decompressString<T extends string | null | undefined>(packed: T): T {
  if (isNullOrEmpty(packed)) return packed;
  try {
    return inflate(atob(packed)) as T;
  } catch (error) {
    console.error('The content is not packed as Base64; trying it as plain bytes.', error);
    return inflate(packed) as T;
  }
}

function inflate(binary: string): string {
  const bytes = strToU8(binary, true);
  const isGzip = bytes[0] === 0x1f && bytes[1] === 0x8b;
  return new TextDecoder().decode(isGzip ? gunzipSync(bytes) : unzlibSync(bytes));
}
