import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { browserSpeaker, silence } from '../../src/engine/browser/speaker.ts';
import { clock, type Speaker, stage } from '../../src/engine/index.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

/** Stands for each part of a mixer. */
const part = () => ({ gain: { setTargetAtTime() {} }, connect() {}, disconnect() {}, start() {}, stop() {} });

/** The mixer of a phone. When the system has taken the sound away, it goes on only after it was stopped. */
class Mixer {
  state = 'running';
  isHeard = true;
  #isStopped = false;
  /** The time that passes only while it is heard. */
  get currentTime(): number {
    return this.isHeard ? clock.now : 0;
  }
  createGain = part;
  createBufferSource = part;
  async decodeAudioData() {
    return { duration: 1, numberOfChannels: 1, sampleRate: 1, getChannelData: () => [1] };
  }
  async suspend() {
    this.#isStopped = true;
  }
  async resume() {
    this.isHeard ||= this.#isStopped;
  }
}

let time: TestTime;
let mixer: Mixer;
beforeEach(() => {
  time = newStage();
  mixer = new Mixer();
  vi.stubGlobal('window', {});
  vi.stubGlobal('navigator', { audioSession: {} });
  vi.stubGlobal('AudioContext', function open() {
    return mixer;
  });
});
afterEach(() => void vi.unstubAllGlobals());

const touch = () => {
  stage.touch('down', 1, 100, 100);
  stage.touch('up', 1, 100, 100);
};
const play = (speaker: Speaker, loop: boolean) =>
  speaker.play(new Uint8Array(1), { loop, from: 0, volume: 1, done() {}, failed() {} });

test.each([
  ['a touch that makes no sound', 'interrupted', touch],
  ['an effect, if the mixer claims to run', 'running', (speaker: Speaker) => play(speaker, false)],
  ['music, if the mixer claims to run', 'running', (speaker: Speaker) => play(speaker, true)],
])('after a phone call the sound comes back with %s', async (_, state, act) => {
  const speaker = browserSpeaker();
  Object.assign(mixer, { state, isHeard: false });
  act(speaker);
  await time.advance(1500);
  expect(mixer.isHeard).toBe(true);
});

test('an iPhone in silent mode still plays the sounds to players by ear, but not to others', () => {
  const { audioSession } = navigator;
  const speaker = browserSpeaker();
  const types = [false, true].map((isByEar) => {
    stage.isByEar = isByEar;
    play(speaker, false);
    return audioSession?.type;
  });
  expect(types).toEqual([undefined, 'playback']);
});

test('in a browser that plays no sounds, words that follow a sound are still said', async () => {
  const done = vi.fn();
  silence.play(new Uint8Array(1), { loop: false, from: 0, volume: 1, done, failed() {} });
  await time.advance(1);
  expect(done).toHaveBeenCalledTimes(1);
});
