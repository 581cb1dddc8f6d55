import { expect, onTestFinished, test, vi } from 'vitest';
import { keepAwake } from '../../src/engine/browser/awake.ts';
import { stage } from '../../src/engine/index.ts';
import { newStage } from '../harness/stage.ts';

test('by ear, the screen stays on for two minutes after each touch; by sight, the phone turns it off as usual', async () => {
  const time = newStage();
  let isOn = false;
  let count = 0;
  const lock = () => {
    count++;
    isOn = true;
    return {
      get released() {
        return !isOn;
      },
      release() {
        isOn = false;
      },
    };
  };
  vi.stubGlobal('navigator', { wakeLock: { request: async () => lock() } });
  onTestFinished(() => void vi.unstubAllGlobals());
  const touch = async () => {
    stage.touch('down', 1, 5, 5);
    stage.touch('up', 1, 5, 5);
    await time.advance(0);
  };

  keepAwake();
  await time.advance(100_000);
  // Both taps of a double tap ask for the same.
  await Promise.all([touch(), touch()]);
  await time.advance(100_000);
  expect([isOn, count]).toEqual([true, 1]);
  await time.advance(21_000);
  expect(isOn).toBe(false);
  await touch();
  expect(isOn).toBe(true);
  // The browser takes it back while the page is hidden.
  isOn = false;
  stage.raise('focus');
  await time.advance(0);
  expect(isOn).toBe(true);
  stage.isByEar = false;
  await touch();
  expect(isOn).toBe(false);
});
