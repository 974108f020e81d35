import { createHash } from 'node:crypto';

/** The same text always gives the same guid, so that sample data keep their identity over restarts. */
export function guidOf(...parts: (string | number)[]): string {
  const hex = createHash('md5').update(parts.join('|')).digest('hex');
  const variant = ((parseInt(hex[16], 16) & 0x3) | 0x8).toString(16);
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `4${hex.slice(13, 16)}`,
    `${variant}${hex.slice(17, 20)}`,
    hex.slice(20),
  ].join('-');
}
