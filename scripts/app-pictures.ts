import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { chromium } from 'playwright-core';
import { findOrInstallChromium } from './chromium.ts';

const icon = readFileSync('src/assets/images/app-icon.svg', 'utf8');
const [ground] = /<rect.*?\/>/.exec(icon)!;
const mark = icon.replace(ground, '');
const valueIn = (text: string, name: string) => new RegExp(` ${name}="(.+?)"`).exec(text)![1];

export const groundColour = valueIn(ground, 'fill');
export const stroke = {
  path: valueIn(mark, 'd'),
  colour: valueIn(mark, 'stroke'),
  width: valueIn(mark, 'stroke-width'),
};

interface Picture {
  svg: string;
  /** On each side of the icon's 64 units. */
  room: number;
  ground?: string;
}

/** Apple cuts the corners itself. So does Android with its newer icons, of which it shows two thirds. */
const pictures: [name: RegExp, Picture][] = [
  [/^ic_launcher\./, { svg: icon, room: 0 }],
  [
    /^ic_launcher_round/,
    {
      svg: icon.replace(ground, `<circle cx="32" cy="32" r="32" fill="${groundColour}" />`),
      room: 0,
    },
  ],
  [/^ic_launcher_foreground/, { svg: mark, room: 16 }],
  [/^AppIcon/, { svg: mark, room: 0, ground: groundColour }],
  [/^splash/, { svg: mark, room: 80, ground: groundColour }],
];

/** Draws the app's icon and splash screen in the place and size of those that a new native project brings along. */
export async function drawPictures(folder: string): Promise<void> {
  const browser = await chromium.launch({
    args: ['--disable-gpu'],
    executablePath: process.env.CHROMIUM ?? findOrInstallChromium(),
  });
  const page = await browser.newPage();
  for (const file of globSync(`${folder}/**/*.png`)) {
    const picture = pictures.find(([name]) => name.test(basename(file)))?.[1];
    if (!picture) continue;
    await page.setViewportSize(readSize(file));
    await page.setContent(draw(picture));
    writeFileSync(file, await page.screenshot({ omitBackground: !picture.ground }));
  }
  await browser.close();
}

function draw({ svg, room, ground = 'none' }: Picture): string {
  const size = 64 + 2 * room;
  const frame = `viewBox="${-room} ${-room} ${size} ${size}" preserveAspectRatio="xMidYMid slice"`;
  return `
    <style>
      body { margin: 0; background: ${ground} }
      svg { display: block; width: 100vw; height: 100vh }
    </style>
    ${svg.replace(/viewBox=".*?"/, frame)}`;
}

function readSize(file: string): { width: number; height: number } {
  const header = readFileSync(file);
  return { width: header.readUInt32BE(16), height: header.readUInt32BE(20) };
}
