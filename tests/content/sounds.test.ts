import { expect, test } from 'vitest';
import type { Sounds } from '../../content/sounds/sound.ts';
import { sourcesOf } from '../../tools/build/sources.ts';

const sources = [...(await sourcesOf<Sounds>('content/sounds')).values()];
/** All sounds by the names of their files. */
const sounds = new Map(sources.flatMap((source) => Object.entries(source).map(([name, compose]) => [name, compose()])));

function hear(name: string): { rate: number; wave: Float32Array; seconds: number } {
  const { rate, wave } = sounds.get(`${name}.wav`) ?? sounds.get(`${name}.mp3`) ?? expect.fail(`no ${name}`);
  return { rate, wave, seconds: wave.length / rate };
}

const loudest = (wave: Float32Array) => wave.reduce((most, one) => Math.max(most, Math.abs(one)), 0);

/** The strongest of all half tones from 90 Hz up. */
function pitch(wave: Float32Array, rate: number): number {
  const power = (hertz: number) => {
    const turn = (2 * Math.PI * hertz) / rate;
    const part = (of: (angle: number) => number) => wave.reduce((sum, one, i) => sum + one * of(turn * i), 0) ** 2;
    return part(Math.sin) + part(Math.cos);
  };
  const tones = Array.from({ length: 64 }, (_, i) => 90 * 2 ** (i / 12));
  const powers = tones.map(power);
  return tones[powers.indexOf(Math.max(...powers))] as number;
}

/** The pitch at the beginning and at the end of what can be heard. */
function contour(name: string): [start: number, end: number] {
  const { wave, rate } = hear(name);
  const floor = loudest(wave) / 10;
  const heard = wave.subarray(
    0,
    wave.findLastIndex((one) => Math.abs(one) > floor),
  );
  const third = Math.floor(heard.length / 3);
  return [pitch(heard.subarray(0, third), rate), pitch(heard.subarray(-third), rate)];
}

const steps = { focus_right: 1, focus_left: -1, open: 1, close: -1, page_next: 1, page_previous: -1 };

test.each(Object.entries(steps))('the pitch of %s rises or falls as it should: %i', (name, way) => {
  const [start, end] = contour(name);
  expect(Math.sign(end - start)).toBe(way);
  expect(Math.max(start, end) / Math.min(start, end)).toBeGreaterThan(1.2);
});

test('no two sounds of the interface are alike in pitch, course and length', () => {
  const names = [...Object.keys(steps), 'refuse', 'activate', 'tap', 'tab', 'reward', 'finished', 'level_up'];
  const seen = names.map((name) => [...contour(name), hear(name).seconds * 1000]);
  seen.forEach((a, i) => {
    seen.slice(0, i).forEach((b, j) => {
      const apart = a.map((one, k) => Math.abs(Math.log2(one / (b[k] ?? 1))));
      expect(Math.max(...apart), `${names[i]} and ${names[j]}`).toBeGreaterThan(0.3);
    });
  });
});

test('every sound plays without clipping, and those of every step are short', () => {
  for (const [name, { wave }] of sounds) {
    const peak = loudest(wave);
    expect(peak, name).toBeGreaterThan(0.1);
    expect(peak, name).toBeLessThan(0.9);
  }
  for (const name of ['focus_right', 'focus_left', 'activate', 'tap'])
    expect(hear(name).seconds, name).toBeLessThan(0.16);
});

/** A wave as it comes from a phone's small speaker: with little below 600 Hz. */
function onPhone(wave: Float32Array, rate: number): Float32Array {
  const kept = 1 / (1 + (2 * Math.PI * 600) / rate);
  const thin = (wave: Float32Array) => {
    let last = 0;
    return wave.map((one, i) => {
      last = kept * (last + one - (wave[i - 1] ?? 0));
      return last;
    });
  };
  return thin(thin(wave));
}

test('every sound is loud enough on the speaker of a phone', () => {
  const loud = [...sounds]
    .filter(([, { wave, rate }]) => wave.length < 10 * rate)
    .map(([name, { wave, rate }]) => {
      const window = Math.round(rate * 0.03);
      const power = (at: number, of: Float32Array) =>
        of.subarray(at, at + window).reduce((sum, one) => sum + one ** 2, 0);
      const heard = onPhone(wave, rate);
      const most = Math.max(
        ...Array.from({ length: Math.ceil(wave.length / window) }, (_, i) => power(i * window, heard)),
      );
      return [name, Math.sqrt(most / window)] as const;
    });
  const middle = loud.map(([, one]) => one).sort((a, b) => a - b)[Math.floor(loud.length / 2)] ?? 0;
  expect(loud.filter(([, one]) => one < middle / 3)).toEqual([]);
});

/** Seconds of a bar. */
const bars = { town: 3.52, stall: 2.4, school: 4 };

test.each(Object.entries(bars))('the music %s starts again in silence and on the beat', (name, bar) => {
  const { wave, rate, seconds } = hear(name);
  expect(seconds).toBeGreaterThan(25);
  expect(Math.abs(wave[0] as number)).toBeLessThan(0.02);
  expect(loudest(wave.subarray(-rate * 0.05))).toBeLessThan(0.01);
  // The ".mp3" adds a twentieth of a second.
  expect((seconds + 0.05) / bar).toBeCloseTo(Math.round(seconds / bar), 1);
});
