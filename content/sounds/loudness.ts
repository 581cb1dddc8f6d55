import { finish, type Sound } from './sound.ts';
import { mix, type Part, rate, type Wave } from './synth.ts';

/** A filter of the second order: what goes in, and what has come out, weighed. */
type Filter = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

function filter([b0, b1, b2, a1, a2]: Filter, wave: Wave): Wave {
  let [x1, x2, y1, y2] = [0, 0, 0, 0];
  return wave.map((x) => {
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    [x2, x1, y2, y1] = [x1, x, y1, y];
    return y;
  });
}

/** The ear hears high notes louder, and hardly the very low ones (ITU-R BS.1770). */
function asHeard(wave: Wave): Wave {
  const shelf = (() => {
    const k = Math.tan((Math.PI * 1681.97) / rate);
    const [q, high, middle] = [0.7072, 1.5849, 1.2587];
    const all = 1 + k / q + k * k;
    return [
      (high + (middle * k) / q + k * k) / all,
      (2 * (k * k - high)) / all,
      (high - (middle * k) / q + k * k) / all,
      (2 * (k * k - 1)) / all,
      (1 - k / q + k * k) / all,
    ] as const;
  })();
  const k = Math.tan((Math.PI * 38.135) / rate);
  const all = 1 + k / 0.5003 + k * k;
  const rumble = [1, -2, 1, (2 * (k * k - 1)) / all, (1 - k / 0.5003 + k * k) / all] as const;
  return filter(rumble, filter(shelf, wave));
}

/** Decibels of the loudest tenth of a second. */
export function loudness(wave: Wave): number {
  const heard = asHeard(wave);
  const window = Math.round(rate / 10);
  let sum = 0;
  let most = 0;
  for (let i = 0; i < heard.length; i++) {
    sum += (heard[i] as number) ** 2 - (heard[i - window] ?? 0) ** 2;
    most = Math.max(most, sum);
  }
  return -0.691 + 10 * Math.log10(most / window);
}

/** Mixes the parts to an even loudness, whatever they are made of. */
const loud =
  (decibels: number) =>
  (...parts: Part[]): Sound => {
    const wave = mix(...parts);
    const peak = wave.reduce((most, one) => Math.max(most, Math.abs(one)), 0);
    return finish(Math.min(0.85, peak * 10 ** ((decibels - loudness(wave)) / 20)), wave);
  };

/** What is heard at every step, under speech. */
export const quiet = loud(-21);
/** An answer to what the player did. */
export const clear = loud(-18);
/** Something won, lost or finished. */
export const bright = loud(-15);

/** Moves a sound between the ears: -1 is left, 1 right. */
export function across(from: number, to: number, { rate, wave }: Sound): Sound {
  const angle = (i: number) => ((from + ((to - from) * i) / wave.length + 1) * Math.PI) / 4;
  return {
    rate,
    wave: wave.map((one, i) => one * Math.cos(angle(i))),
    right: wave.map((one, i) => one * Math.sin(angle(i))),
  };
}
