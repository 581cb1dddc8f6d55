import { mix, type Part, rate, type Wave } from './synth.ts';

/** A finished sound: its samples lie between -1 and 1. */
export interface Sound {
  readonly rate: number;
  readonly wave: Wave;
  /** What the right ear hears, if the ears hear different things. */
  readonly right?: Wave;
}

/**
 * Sounds by their address below resources/music. They are composed only when the build asks for them.
 * A ".wav" is heard at once; an ".mp3" travels at a tenth of the size and takes a moment to unpack.
 */
export type Sounds = Readonly<Record<string, () => Sound>>;

/** Mixes the parts. Their loudest moment comes to a level from 0 to 1. */
export const sound = (level: number, ...parts: Part[]): Sound => finish(level, mix(...parts));

/** Cuts the silence behind and lets the end fade. */
export function finish(level: number, wave: Wave): Sound {
  const peak = wave.reduce((most, one) => Math.max(most, Math.abs(one)), 0);
  const end = wave.findLastIndex((one) => Math.abs(one) > peak / 500) + 1;
  const fade = Math.min(end, rate * 0.01);
  const faded = wave.slice(0, end).map((one, i) => ((one * level) / peak) * Math.min(1, (end - 1 - i) / fade));
  return { rate, wave: faded };
}
