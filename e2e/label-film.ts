/** Wide and narrow bars and spaces of Code 39, one bit each. */
const BARS: Record<string, number> = {
  '*': 0x094,
  '-': 0x085,
  '0': 0x034,
  '1': 0x121,
  '6': 0x070,
  N: 0x013,
  S: 0x046,
};

/** One picture of a label, as a film in the format that Chromium takes for its camera. */
export function filmLabel(text: string): Buffer {
  const [width, height, narrow] = [640, 480, 4];
  const line: number[] = [];
  for (const character of `*${text}*`) {
    for (let element = 8; element >= 0; element--) {
      const size = (BARS[character] >> element) & 1 ? 3 : 1;
      line.push(...Array<number>(size * narrow).fill(element % 2 === 0 ? 16 : 235));
    }
    line.push(...Array<number>(narrow).fill(235));
  }
  const margin = Array<number>((width - line.length) / 2).fill(235);
  const row = Buffer.from([...margin, ...line, ...margin]);
  const brightness = Buffer.concat(Array<Buffer>(height).fill(row));
  const colours = Buffer.alloc((width * height) / 2, 128);
  const header = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`;
  return Buffer.concat([Buffer.from(header), brightness, colours]);
}
