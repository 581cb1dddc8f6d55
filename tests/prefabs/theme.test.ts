import { expect, test } from 'vitest';
import { captionOn } from '../../content/prefabs/kit/buttons.ts';
import {
  type ButtonColor,
  buttons,
  type Ground,
  ground,
  size,
  type TextLook,
  text,
} from '../../content/prefabs/kit/theme.ts';
import { GREEN, RED } from '../../src/core/words.ts';
import { readable } from '../../src/engine/contrast.ts';
import { buttonFaces } from '../../src/panels/shared/buttonFaces.ts';

/** The contrast of two colours, from 1 to 21. */
function contrast(one: string, other: string): number {
  const [light = 0, dark = 0] = [one, other].map(brightness).sort((a, b) => b - a);
  return (light + 0.05) / (dark + 0.05);
}

function brightness(color: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const share = Number.parseInt(color.slice(at, at + 2), 16) / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

const dark: readonly Ground[] = ['page', 'title', 'jade', 'toast', 'notice', 'board'];
const light = (Object.keys(ground) as Ground[]).filter((name) => !dark.includes(name));

test('texts have enough contrast on every plate and button that they are made for', () => {
  const pairs = [
    ...light.map((name) => [text.text.color, ground[name].fill]),
    ...Object.entries(buttons).map(([name, fill]) => [text[captionOn(name as ButtonColor).look].color, fill]),
    ...dark.map((name) => [text.light.color, ground[name].fill]),
  ] as [string, string][];
  expect(pairs.filter(([letters, plate]) => contrast(letters, plate) < 4.5)).toEqual([]);
});

test('text on buttons that change their picture is made for the colours of those buttons', () => {
  const { gold, jade, cream, brown } = buttons;
  expect(Object.values(buttonFaces)).toEqual([gold, jade, cream, brown]);
});

/** Colours that screens set for texts, and the plates under these texts. */
test.each<[TextLook, readonly string[], readonly Ground[]]>([
  ['tab', ['#7f5b31', '#5ead83'], ['cell', 'selected']],
  ['text', [GREEN, RED, '#d96f32', '#ba7d45', '#ffffff'], ['panel', 'inset', 'cell']],
  ['caption', ['#77ca1d'], ['panel']],
  ['ribbon', ['#fff7e2'], ['title']],
  ['sign', ['#fff7e2'], ['jade']],
  ['light', [GREEN, RED, '#271607'], ['toast']],
  ['toast', ['#fff7e2', '#d9791b', '#c0beb9', '#85e4ea', '#fed73d', '#f02894'], ['toast']],
  ['tinted', [GREEN, RED, '#77ca1d', '#c12914', '#7c5f3c', '#ba7d45'], ['panel', 'inset', 'cell']],
])('every colour of a %s has enough contrast', (look, colors, plates) => {
  const { ground: behind, strokeColor } = text[look] as { ground?: string; strokeColor?: string };
  const weak = colors.flatMap((color) => {
    const letters = behind ? readable(color, behind) : color;
    const around = (name: Ground) => [ground[name].fill, ...(strokeColor ? [strokeColor] : [])];
    return plates
      .filter((name) => around(name).every((other) => contrast(letters, other) < 4.5))
      .map((name) => [color, name]);
  });
  expect(weak).toEqual([]);
});

test('no text is smaller than 24', () => {
  expect(Math.min(...Object.values(size), ...Object.values(text).map(({ fontSize }) => fontSize))).toBe(24);
});
