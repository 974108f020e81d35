/** The server writes a colour as a number; its low 24 bits are red, green and blue. */
export function cssColor(color: number | null | undefined): string {
  return `#${((color ?? 0) & 0xffffff).toString(16).padStart(6, '0')}`;
}

/** WCAG's least contrast for a text to be read. */
const LEAST_CONTRAST = 4.5;

/** The same colour, as dark as a text on white must be. */
export function readableCssColor(color: number | null | undefined): string {
  let parts = [16, 8, 0].map((shift) => ((color ?? 0) >> shift) & 0xff);
  while (1.05 / (luminanceOf(parts) + 0.05) < LEAST_CONTRAST) {
    parts = parts.map((part) => Math.floor(part * 0.95));
  }
  return cssColor(parts.reduce((number, part) => (number << 8) | part));
}

function luminanceOf(parts: number[]): number {
  const [red, green, blue] = parts.map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
