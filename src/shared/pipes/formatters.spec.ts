import { describe, expect, it } from 'vitest';
import { cssColor, readableCssColor } from '../components/chip-color';
import { shortenComponentStructure } from './component-structure';

describe('component structure', () => {
  const path = 'Ship/Engine room/Main engine/Cooling/Pump 1';

  it.each([
    [path, 20, 'Ship/ ... /Pump 1'],
    [path, 40, 'Ship/Engine room/ ... /Pump 1'],
    [path, 41, 'Ship/Engine room/Main engine/ ... /Pump 1'],
    [path, 44, path],
    [path, 10, path],
    ['A/B', 1, 'A/B'],
    ['A/B/C', 4, 'A/B/C'],
  ])('%s in %d characters', (structure, maxChars, expected) => {
    expect(shortenComponentStructure(structure, maxChars)).toBe(expected);
  });
});

it.each([
  [255, '#0000ff'],
  [255 << 16, '#ff0000'],
  [-1, '#ffffff'],
  [undefined, '#000000'],
])('writes colour %s as %s', (color, css) => expect(cssColor(color)).toBe(css));

it('darkens a text until it can be read on white', () => {
  expect([0xffff00, 0xff0000, 0x0000ff].map(readableCssColor)).toEqual([
    '#777700',
    '#e50000',
    '#0000ff',
  ]);
});
