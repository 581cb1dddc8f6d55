import { noise, rate, type Wave } from './synth.ts';

/** Who speaks without words. */
export interface Figure {
  /** Hertz of the speaking voice. */
  readonly pitch: number;
  /** How small head and throat are; 1 is a grown man. */
  readonly size: number;
  /** How much air is in the voice, from 0 to 1. */
  readonly air: number;
  /** The sound that this figure likes best. */
  readonly vowel: Vowel;
  /** Seconds of a usual syllable. */
  readonly pace: number;
}

/** What the mouth's shape makes ring, in hertz. */
const shapes = {
  a: [780, 1250, 2550, 3500],
  e: [520, 1750, 2550, 3500],
  i: [400, 2150, 2950, 3600],
  o: [500, 900, 2500, 3400],
  u: [440, 900, 2350, 3300],
  /** Closed lips, with some nose. */
  m: [430, 1100, 2150, 3200],
} as const;
export type Vowel = keyof typeof shapes;
const widths = [70, 90, 130, 180];

/** One syllable: its vowel, how long it is, its pitch from and to (1: the usual one), and how much more air it has. */
export type Syllable = readonly [vowel: Vowel, length: number, from: number, to: number, air?: number];

/** A figure's voice. Syllables flow into each other; a breath between them is what their softer ends leave. */
export function voice(figure: Figure, ...syllables: Syllable[]): Wave {
  const random = noise(Math.round(figure.pitch));
  const waves = syllables.map(([, length]) => new Float32Array(Math.round(length * figure.pace * rate)));
  const out = new Float32Array(waves.reduce((sum, one) => sum + one.length, 0));
  const memory = widths.map(() => [0, 0] as [number, number]);
  let phase = 0;
  let last = 0;
  let at = 0;
  syllables.forEach(([vowel, , from, to, more = 0], s) => {
    const length = waves[s]?.length ?? 0;
    const before = shapes[syllables[s - 1]?.[0] ?? vowel];
    const air = Math.min(1, figure.air + more);
    let rings: [number, number, number][] = [];
    for (let i = 0; i < length; i++, at++) {
      const share = i / length;
      if (i % 32 === 0) {
        const moved = Math.min(1, (i / rate) * 25);
        rings = widths.map((width, k) => {
          const hertz = ((before[k] as number) * (1 - moved) + (shapes[vowel][k] as number) * moved) * figure.size;
          const decay = Math.exp((-Math.PI * width * figure.size) / rate);
          const turn = 2 * decay * Math.cos((2 * Math.PI * Math.min(hertz, rate * 0.47)) / rate);
          return [1 - turn + decay * decay, turn, -decay * decay];
        });
      }
      const sway = 1 + 0.012 * Math.sin((2 * Math.PI * 5.5 * at) / rate) + 0.004 * random();
      phase = (phase + (figure.pitch * from * (to / from) ** share * sway) / rate) % 1;
      const open = phase < 0.6 ? (phase / 0.6) ** 2 * (3 - (2 * phase) / 0.6) : ((1 - phase) / 0.4) ** 2;
      const pulse = open - last;
      last = open;
      let sample = pulse * (1 - 0.7 * air) * 4 + random() * (0.008 + 0.16 * air) * (0.4 + 0.6 * open);
      rings.forEach(([gain, turn, decay], k) => {
        const past = memory[k] as [number, number];
        sample = gain * sample + turn * past[0] + decay * past[1];
        past[1] = past[0];
        past[0] = sample;
      });
      const soft = Math.min(1, (i / rate) * 60, ((length - i) / rate) * 18);
      out[at] = sample * (0.12 + 0.88 * soft) * (vowel === 'm' ? 0.8 : 1);
    }
  });
  // A phone's speaker has no chest: the upper part of the voice carries it.
  const fade = rate * 0.03;
  return out.map(
    (one, i) => (one - 0.88 * (out[i - 1] ?? 0)) * Math.min(1, i / (rate * 0.008), (out.length - i) / fade),
  );
}

/** Four moods, each in the figure's own way. */
export const greet = (one: Figure) => voice(one, ['m', 0.9, 0.95, 1], [one.vowel, 1.5, 1.05, 1.4]);
export const cheer = (one: Figure) =>
  voice(one, [one.vowel, 0.7, 1.1, 1.2], ['i', 0.5, 1.35, 1.5], [one.vowel, 1.6, 1.75, 1.4], ...giggling(3));
export const hum = (one: Figure) => voice(one, ['m', 1.2, 1.1, 1.2], ['m', 1.8, 1.15, 0.9]);
export const sigh = (one: Figure) => voice(one, [one.vowel, 0.6, 1.15, 1.2, 0.3], ['o', 2.4, 1.1, 0.7, 0.45]);
export const giggle = (one: Figure) => voice(one, ...giggling(5));

const giggling = (times: number): Syllable[] =>
  Array.from({ length: times }, (_, i) => ['e', 0.5, 1.6 - 0.1 * i, 1.4 - 0.1 * i, 0.25]);
