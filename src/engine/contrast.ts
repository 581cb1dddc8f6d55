import { Color } from 'pixi.js';

/** Text is easy to read from a contrast of 4.5 on. The rest is for rounding. */
const ENOUGH = 4.6;

type Channels = ArrayLike<number>;

/** The brightness of a colour for the eye, from 0 to 1, like its channels. */
export function brightness(channels: Channels): number {
  const [red = 0, green = 0, blue = 0] = Array.from(channels, (share) =>
    share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

const found = new Map<string, string>();

/** The colour nearest to this one in which text can be read on this background. */
export function readable(color: string, ground: string): string {
  const key = `${color} ${ground}`;
  const known = found.get(key) ?? nearest(color, ground);
  found.set(key, known);
  return known;
}

function nearest(color: string, ground: string): string {
  const own = new Color(color).toRgbArray();
  const behind = brightness(new Color(ground).toRgbArray()) + 0.05;
  const isDark = behind < ENOUGH * 0.05;
  for (let part = 0; part < 1; part += 0.02) {
    const mixed = Array.from(own, (share) => share + (Number(isDark) - share) * part);
    const light = brightness(mixed) + 0.05;
    if ((isDark ? light / behind : behind / light) >= ENOUGH) return part ? new Color(mixed).toHex() : color;
  }
  return isDark ? '#ffffff' : '#000000';
}
