/** What isn't an instrument: kitchen, paper, dough, and the reed that tells of bad news. */

import { attack, frequency, type Note, noise, rate, type Wave, wave } from './synth.ts';

/** How far a tone has turned that glides from one pitch to another. */
function turn(from: number, to: number, seconds: number): (time: number) => number {
  const octaves = Math.log(to / from);
  if (Math.abs(octaves) < 1e-6) return (t) => 2 * Math.PI * from * t;
  return (t) => (2 * Math.PI * from * seconds * (Math.exp((octaves * t) / seconds) - 1)) / octaves;
}

/** Rises and falls within some share of its length. */
const arch = (time: number, seconds: number, share = 0.15) =>
  Math.min(1, time / (share * seconds), (seconds - time) / (share * seconds));

/** A small reed, buzzing and a little comical: all that goes wrong. */
export function reed(from: Note, to: Note = from, seconds = 0.3): Wave {
  const angle = turn(frequency(from), frequency(to), seconds);
  const partials = [1, 0.3, 0.9, 0.25, 0.6, 0.2, 0.35, 0.1, 0.15];
  return wave(seconds, (t) => {
    const wobble = angle(t) + 0.25 * Math.sin(2 * Math.PI * 6 * t);
    return arch(t, seconds, 0.12) * partials.reduce((sum, gain, i) => sum + gain * Math.sin((i + 1) * wobble), 0) * 0.4;
  });
}

/** A whistle that glides. */
export function whistle(from: Note, to: Note = from, seconds = 0.3): Wave {
  const angle = turn(frequency(from), frequency(to), seconds);
  const breath = noise(5);
  return wave(
    seconds,
    (t) => arch(t, seconds, 0.25) * (Math.sin(angle(t)) + 0.15 * Math.sin(2 * angle(t)) + 0.04 * breath()),
  );
}

/** A drop or a bubble. */
export function drop(hertz: number, seconds = 0.09): Wave {
  const angle = turn(hertz, hertz * 2.2, seconds);
  return wave(seconds, (t) => attack(t, 0.003) * Math.sin(angle(t)) * Math.exp((-4 / seconds) * t));
}

/** Grains that burst, a number of them each second, around a pitch that may move. */
export function crackle(seconds: number, density: number, from: number, to = from, seed = 11): Wave {
  const random = noise(seed);
  const out = wave(seconds, () => 0);
  for (let n = 0; n < seconds * density; n++) {
    const at = ((random() + 1) / 2) * seconds;
    const hertz = from * (to / from) ** (at / seconds) * 2 ** (0.6 * random());
    const loud = Math.sign(random()) * (0.3 + 0.7 * random() ** 2);
    const first = Math.floor(at * rate);
    for (let i = 0; i < rate * 0.012 && first + i < out.length; i++)
      out[first + i] =
        (out[first + i] as number) + loud * Math.sin((2 * Math.PI * hertz * i) / rate) * Math.exp((-i / rate) * 400);
  }
  return out;
}

/** An even rush: fat in a pan, sand, a brush on paper. */
export function rush(from: number, to: number, seconds: number, share = 0.15): Wave {
  const random = noise(9);
  let low = 0;
  let band = 0;
  return wave(seconds, (t) => {
    const tune = 2 * Math.sin((Math.PI * from * (to / from) ** (t / seconds)) / rate);
    low += tune * band;
    band += tune * (random() - low - 0.6 * band);
    return band * arch(t, seconds, share);
  });
}

/** A flat hand on something soft, or two hands. */
export const pat = (hertz: number, seconds = 0.08): Wave => {
  const body = rush(hertz * 1.3, hertz * 0.7, seconds, 0.02);
  return body.map((one, i) => one * Math.exp((-6 * i) / body.length));
};
