/** A colour as red, green and blue from 0 to 255. */
type Rgb = readonly [number, number, number];

const full = (hex: string) => (hex.length === 4 ? `#${[...hex.slice(1)].map((one) => one + one).join('')}` : hex);

const rgb = (hex: string): Rgb => {
  const value = Number.parseInt(full(hex).slice(1), 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
};

const written = (parts: readonly number[]) =>
  `#${parts.map((part) => Math.round(part).toString(16).padStart(2, '0')).join('')}`;

/** From 0 for a grey to 1 for the brightest of colours. */
export const saturation = (hex: string): number => (Math.max(...rgb(hex)) - Math.min(...rgb(hex))) / 255;

const light = ([red, green, blue]: Rgb) => (0.3 * red + 0.59 * green + 0.11 * blue) / 255;

const colors = /#(?:[0-9a-f]{6}|[0-9a-f]{3})\b/gi;

/** Shapes with each of their colours changed. */
export const recolour = (shapes: string, change: (color: string) => string) => shapes.replace(colors, change);

/** Shapes of one material: their darkest colour becomes the first of its tones, the lightest the last. */
export function oneMaterial(shapes: string, tones: readonly string[]): string {
  const found = (shapes.match(colors) ?? []).map((color) => light(rgb(color)));
  const [low, high] = [Math.min(...found), Math.max(...found)];
  return recolour(shapes, (color) => {
    const place = high > low ? ((light(rgb(color)) - low) / (high - low)) * (tones.length - 1) : tones.length - 1;
    const from = Math.min(Math.floor(place), tones.length - 2);
    return mix(tones[from] as string, tones[from + 1] as string, place - from);
  });
}

/** Shapes in few colours: each becomes the nearest one there is. */
export const fewColours = (shapes: string, palette: readonly string[]): string =>
  recolour(shapes, (color) => {
    const away = (other: string) => {
      const [a, b] = [rgb(color), rgb(other)];
      return 2 * (a[0] - b[0]) ** 2 + 4 * (a[1] - b[1]) ** 2 + 3 * (a[2] - b[2]) ** 2;
    };
    return palette.reduce((best, one) => (away(one) < away(best) ? one : best));
  });

/** A colour between two others. */
export function mix(from: string, to: string, share: number): string {
  const [a, b] = [rgb(from), rgb(to)];
  return written(a.map((part, i) => part + ((b[i] as number) - part) * share));
}

/** A colour in light of another colour. */
export const under = (lamp: string, color: string): string => {
  const light = rgb(lamp);
  return written(rgb(color).map((part, i) => (part * (light[i] as number)) / 255));
};
