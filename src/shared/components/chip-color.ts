/** The server writes a colour as a number; its low 24 bits are red, green and blue. */
export function cssColor(color: number | null | undefined): string {
  return `#${((color ?? 0) & 0xffffff).toString(16).padStart(6, '0')}`;
}
