/** A small orchestra: each instrument gives the samples of one note. */

export const rate = 22050;

export type Wave = Float32Array;

/** A note by name ("C4", "F#5") or by its frequency. */
export type Note = string | number;

const steps: Record<string, number> = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 };

export function frequency(note: Note): number {
  if (typeof note === 'number') return note;
  const [, name = '', sharp, octave] = /^([A-G])(#?)(\d)$/.exec(note) ?? [];
  const step = steps[name];
  if (step === undefined) throw new Error(`There is no note ${note}`);
  return 440 * 2 ** ((step + (sharp ? 1 : 0)) / 12 + Number(octave) - 4);
}

export function wave(seconds: number, sample: (time: number, index: number) => number): Wave {
  return new Float32Array(Math.round(seconds * rate)).map((_, i) => sample(i / rate, i));
}

/** Noise that is the same in every build. */
export function noise(seed = 1): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) | 0;
    return state / 2 ** 31;
  };
}

export const sine = (hertz: number, time: number) => Math.sin(2 * Math.PI * hertz * time);

/** A soft start without a click. */
export const attack = (time: number, seconds = 0.004) => Math.min(1, time / seconds);

/** A felt mallet on a wooden bar. */
export function mallet(note: Note, seconds = 0.6): Wave {
  const hertz = frequency(note);
  const decay = 5 / seconds;
  return wave(
    seconds,
    (t) => attack(t) * (sine(hertz, t) * Math.exp(-decay * t) + 0.22 * sine(hertz * 4, t) * Math.exp(-decay * 4 * t)),
  );
}

/** A wood block. */
export function wood(note: Note, seconds = 0.07): Wave {
  const hertz = frequency(note);
  return wave(
    seconds,
    (t) =>
      attack(t, 0.001) *
      (sine(hertz, t) + 0.5 * sine(hertz * 2.72, t) * Math.exp(-90 * t)) *
      Math.exp((-6 / seconds) * t),
  );
}

/** A small bronze bell. */
export function bell(note: Note, seconds = 1.2): Wave {
  const hertz = frequency(note);
  const partials = [
    [1, 1, 5],
    [2.01, 0.35, 7],
    [2.76, 0.3, 10],
    [5.4, 0.12, 16],
  ] as const;
  return wave(
    seconds,
    (t) =>
      attack(t, 0.002) *
      partials.reduce(
        (sum, [ratio, gain, decay]) => sum + gain * sine(hertz * ratio, t) * Math.exp((-decay / seconds) * t),
        0,
      ),
  );
}

/** A plucked string. */
export function pluck(note: Note, seconds = 1): Wave {
  const period = rate / frequency(note) - 0.5;
  const random = noise(7);
  const string = Float32Array.from({ length: Math.ceil(period) + 1 }, random);
  const soft = string.map((one, i) => (one + (string.at(i - 1) ?? 0) + (string.at(i - 2) ?? 0)) / 3);
  const middle = soft.reduce((sum, one) => sum + one, 0) / soft.length;
  const out = new Float32Array(Math.round(seconds * rate));
  const before = (at: number) => (at < 0 ? (soft.at(at) ?? 0) - middle : (out[at] as number));
  const whole = Math.floor(period);
  const part = period - whole;
  for (let i = 0; i < out.length; i++) {
    const one = before(i - whole) * (1 - part) + before(i - whole - 1) * part;
    const next = before(i - whole - 1) * (1 - part) + before(i - whole - 2) * part;
    out[i] = 0.498 * (one + next);
  }
  return out.map((one, i) => one * attack(i / rate) * Math.min(1, (5 * (out.length - i)) / out.length));
}

/** Air that rushes from one pitch to another. It swells early, since a late sound feels like a late game. */
export function swish(from: number, to: number, seconds: number): Wave {
  const random = noise(3);
  let low = 0;
  let band = 0;
  return wave(seconds, (t) => {
    const hertz = from * (to / from) ** (t / seconds);
    const tune = 2 * Math.sin((Math.PI * hertz) / rate);
    low += tune * band;
    band += tune * (random() - low - 0.35 * band);
    return band * Math.sin(Math.PI * (t / seconds) ** 0.6) ** 2;
  });
}

/** A dull hit on something soft. */
export const thud = (hertz: number, seconds = 0.16): Wave =>
  wave(
    seconds,
    (t) => attack(t) * Math.sin(2 * Math.PI * (hertz * t + 0.5 * Math.exp(-40 * t))) * Math.exp((-5 / seconds) * t),
  );

/** One wave in a mixture: when it begins, and how loud it is. */
export type Part = readonly [start: number, wave: Wave, gain?: number];

export function mix(...parts: Part[]): Wave {
  const end = Math.max(...parts.map(([start, one]) => Math.round(start * rate) + one.length));
  const out = new Float32Array(end);
  for (const [start, one, gain = 1] of parts) {
    const from = Math.round(start * rate);
    for (let i = 0; i < one.length; i++) out[from + i] = (out[from + i] as number) + gain * (one[i] as number);
  }
  return out;
}

/** Notes one after the other, a step apart. A dot is a rest. */
export function tune(play: (note: Note) => Wave, step: number, notes: string, gain = 1): Part[] {
  const all = notes.split(/[\s|]+/).filter(Boolean);
  return all.flatMap((note, i) => (note === '.' ? [] : [[i * step, play(note), gain] as const]));
}

/** One wave at each of the times, made for its place in the row. */
export const hits = (times: readonly number[], play: (index: number) => Wave, gain = 1): Part[] =>
  times.map((time, i) => [time, play(i), gain]);

/** The same in a small room, which answers softly. */
export function room(...parts: Part[]): Part[] {
  const dry = mix(...parts);
  return [
    [0, dry],
    [0.083, dry, 0.16],
    [0.131, dry, 0.12],
    [0.197, dry, 0.08],
  ];
}
