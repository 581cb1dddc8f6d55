import { clock, type Stop } from '../clock.ts';
import { stage } from '../stage.ts';

/** Milliseconds after the last touch for which the screen stays on. Many phones would turn it off after 30 seconds. */
const LISTENING = 120_000;

/**
 * Keeps the screen on for players by ear, who often only listen. A phone that locks itself silences the game, and is
 * hard to unlock without a screen reader.
 */
export function keepAwake(): void {
  /** The browser releases it when the page is hidden. */
  let lock: WakeLockSentinel | undefined;
  let isAsking = false;
  let stop: Stop = () => {};
  const letGo = () => void lock?.release();

  async function hold(): Promise<void> {
    stop();
    if (!stage.isByEar) return letGo();
    stop = clock.after(LISTENING, letGo);
    if (isAsking || lock?.released === false) return;
    isAsking = true;
    // Older browsers don't know it, and others refuse it while the battery is low.
    lock = await (navigator.wakeLock as WakeLock | undefined)?.request('screen').catch(() => undefined);
    isAsking = false;
  }

  for (const sign of ['release', 'focus']) stage.on(sign, hold);
  void hold();
}
