import { beforeEach, expect, test } from 'vitest';
import { clock, device, loader, sound } from '../../src/engine/index.ts';
import { TestDevices } from '../harness/devices.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

/** A sound file of this length: at 128 kbit a second an ".mp3" takes 16,000 bytes. */
const file = (seconds: number) => new Uint8Array(seconds * 16_000);

let time: TestTime;
let devices: TestDevices;
const heard = () => devices.sounds.map((one) => [one.playing, one.volume]);

beforeEach(async () => {
  time = newStage();
  loader.reset();
  devices = new TestDevices();
  device.read = async (url) => file(Number.parseInt(url, 10));
  await loader.load(['2.mp3', '9.mp3'], 'sound');
});

test('a sound reports its end, but not when it is stopped', async () => {
  const ends: string[] = [];
  const first = sound.effects.play('2.mp3', { done: () => ends.push('first') });
  const second = sound.effects.play('2.mp3', { from: 1.5, done: () => ends.push('second') });
  await time.advance(600);
  expect(ends).toEqual(['second']);
  first?.stop();
  await time.advance(5000);
  expect(ends).toEqual(['second']);
  expect([first?.stopped, second?.stopped, sound.effects.channels.size]).toEqual([true, true, 0]);
});

test('a paused sound continues from where it stopped', async () => {
  const ends: number[] = [];
  const start = clock.now;
  const channel = sound.effects.play('2.mp3', { done: () => ends.push(clock.now - start) });
  await time.advance(500);
  channel?.pause();
  await time.advance(10_000);
  expect(channel?.position).toBe(0.5);
  channel?.resume();
  await time.advance(10_000);
  expect(ends).toEqual([12_000]);
});

test('new music ends the piece before, but effects play together', () => {
  for (const group of [sound.music, sound.effects])
    for (const url of ['9.mp3', '2.mp3']) group.play(url, { loop: true });
  expect(heard().map(([playing]) => playing)).toEqual([false, true, true, true]);
  sound.effects.stop('9.mp3');
  expect(heard().map(([playing]) => playing)).toEqual([false, true, false, true]);
});

test('the volume of a sound is a share of that of its group, and a muted group plays on in silence', () => {
  const music = sound.music.play('9.mp3');
  sound.effects.play('2.mp3');
  sound.music.volume = 0.5;
  if (music) music.volume = 0.3;
  expect(heard()).toEqual([
    [true, 0.15],
    [true, 1],
  ]);
  sound.music.muted = true;
  expect(heard()).toEqual([
    [true, 0],
    [true, 1],
  ]);
  sound.music.muted = false;
  expect(heard()[0]).toEqual([true, 0.15]);
});

test('a sound that is not loaded does not play', () => {
  expect(sound.effects.play('7.mp3')).toBeUndefined();
});

test('a file that cannot be played is reported, and its channel ends', () => {
  const reasons: unknown[] = [];
  let fail = (_: unknown) => {};
  device.sound.play = (_, options) => {
    fail = options.failed;
    return { position: 0, volume: 1, stop() {} };
  };
  const channel = sound.effects.play('2.mp3', { failed: (reason) => reasons.push(reason) });
  fail('damaged');
  expect([reasons, channel?.stopped]).toEqual([['damaged'], true]);
});
