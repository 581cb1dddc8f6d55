import { mix, type Part, rate, type Wave } from './synth.ts';

/** A finished sound: its samples lie between -1 and 1. */
export interface Sound {
  readonly rate: number;
  readonly wave: Wave;
}

/** Sounds by their address below resources/music. They are composed only when the build asks for them. */
export type Sounds = Readonly<Record<string, () => Sound>>;

/** Mixes the parts. Their loudest moment comes to a level from 0 to 1. */
export const sound = (level: number, ...parts: Part[]): Sound => finish(level, mix(...parts), rate);

/** Cuts the silence behind and lets the end fade. */
function finish(level: number, wave: Wave, at: number): Sound {
  const peak = wave.reduce((most, one) => Math.max(most, Math.abs(one)), 0);
  const end = wave.findLastIndex((one) => Math.abs(one) > peak / 500) + 1;
  const fade = Math.min(end, at * 0.01);
  const faded = wave.slice(0, end).map((one, i) => ((one * level) / peak) * Math.min(1, (end - 1 - i) / fade));
  return { rate: at, wave: faded };
}

/** Music at half the rate, which keeps long pieces small. What the lower rate can't carry is filtered out before. */
export function music(level: number, ...parts: Part[]): Sound {
  const wave = mix(...parts);
  const reach = 16;
  const taps = Array.from({ length: 2 * reach + 1 }, (_, i) => {
    const x = (i - reach) * 0.46;
    const window = 0.5 + 0.5 * Math.cos((Math.PI * (i - reach)) / (reach + 1));
    return 0.46 * window * (x ? Math.sin(Math.PI * x) / (Math.PI * x) : 1);
  });
  const half = Float32Array.from({ length: wave.length >> 1 }, (_, i) =>
    taps.reduce((sum, tap, j) => sum + tap * (wave[2 * i + j - reach] ?? 0), 0),
  );
  return finish(level, half, rate / 2);
}
