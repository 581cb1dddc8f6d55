import { clock, forgetReports, frames, sound, stage, tweens } from '../../src/engine/index.ts';
import { TestTime } from './time.ts';

let last: TestTime | undefined;

/** Begins a test with an empty stage, and with time that the test moves. */
export function newStage(start?: number): TestTime {
  if (last) last.isOver = true;
  const time = new TestTime(start);
  last = time;
  clock.use(time);
  stage.reset();
  frames.reset();
  tweens.reset();
  forgetReports();
  for (const group of [sound.music, sound.effects]) Object.assign(group, { volume: 1, muted: false }).stop();
  return time;
}
