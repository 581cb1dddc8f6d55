import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/** The samples of a built file, read as a player of sounds reads them. */
function hear(name: string): { rate: number; wave: Float32Array; seconds: number } {
  const file = readFileSync(`resources/music/${name}.wav`);
  const text = (at: number) => file.toString('latin1', at, at + 4);
  expect([text(0), text(8), text(12), text(36)], name).toEqual(['RIFF', 'WAVE', 'fmt ', 'data']);
  expect([file.readUInt16LE(20), file.readUInt16LE(22), file.readUInt16LE(34)], name).toEqual([1, 1, 16]);
  expect(file.readUInt32LE(40), name).toBe(file.length - 44);
  const rate = file.readUInt32LE(24);
  const wave = Float32Array.from({ length: (file.length - 44) / 2 }, (_, i) => file.readInt16LE(44 + i * 2) / 32768);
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

test.each(Object.entries(steps))('%s goes the way it says: %i', (name, way) => {
  const [start, end] = contour(name);
  expect(Math.sign(end - start)).toBe(way);
  expect(Math.max(start, end) / Math.min(start, end)).toBeGreaterThan(1.2);
});

test('no two sounds of the frame are alike in pitch, course and length', () => {
  const names = [...Object.keys(steps), 'refuse', 'activate', 'tap', 'tab', 'reward', 'finished', 'level_up'];
  const seen = names.map((name) => [...contour(name), hear(name).seconds * 1000]);
  seen.forEach((a, i) => {
    seen.slice(0, i).forEach((b, j) => {
      const apart = a.map((one, k) => Math.abs(Math.log2(one / (b[k] ?? 1))));
      expect(Math.max(...apart), `${names[i]} and ${names[j]}`).toBeGreaterThan(0.3);
    });
  });
});

test('every sound of the table plays without clipping, and those of every step are short', () => {
  const table = JSON.parse(readFileSync('resources/excel/ResourceMusic.json', 'utf8')) as Record<
    string,
    { url: string }
  >;
  const names = Object.values(table).flatMap(({ url }) =>
    url ? [url.replace(/^resources\/music\/(.+)\.wav$/, '$1')] : [],
  );
  for (const name of names) {
    const { wave } = hear(name);
    expect(loudest(wave), name).toBeGreaterThan(0.2);
    expect(loudest(wave), name).toBeLessThan(0.9);
  }
  for (const name of ['focus_right', 'focus_left', 'activate', 'tap'])
    expect(hear(name).seconds, name).toBeLessThan(0.16);
});

test.each(['town', 'stall', 'school'])('the music %s begins and ends in silence, so that it can loop', (name) => {
  const { wave, rate, seconds } = hear(name);
  expect(seconds).toBeGreaterThan(25);
  expect(Math.abs(wave[0] as number)).toBeLessThan(0.02);
  expect(loudest(wave.subarray(-rate * 0.05))).toBeLessThan(0.01);
});
