import { clock } from '../engine/index.ts';

/** A drift this large means that the device's clock was set. */
const CLOCK_CHANGED = 60_000;

/** The estimate may be this many milliseconds late. What the server brings at midnight then comes before the client's. */
export const LAG = 1000;

const unsynced = { serverBase: 0, passed: () => 0, accumulated: 0, isSynced: false };

/** Estimates the server's clock from its heartbeat answers, in milliseconds. */
export class ServerTimeManager {
  /** The server's clock at the last answer, the time that has passed since, and the smoothed drift between both. */
  #state = unsynced;

  /** The device's clock until the first answer. */
  get serverTime(): number {
    const { serverBase, passed, accumulated, isSynced } = this.#state;
    if (!isSynced) return clock.now;
    const elapsed = passed();
    return serverBase + elapsed + accumulated + this.calculateCurrentDrift(elapsed);
  }

  updateTimeStamp(answer: { readonly stime?: number | string }): void {
    const serverNow = Number(answer.stime ?? 0) * 1000;
    if (!serverNow) return;
    const { serverBase, passed, accumulated, isSynced } = this.#state;
    const serverElapsed = serverNow - serverBase;
    const drift = serverElapsed - passed();
    if (isSynced && serverElapsed < 0) {
      console.warn('Server time rollback detected:', { prev: serverBase, new: serverNow });
      return;
    }
    const first = !isSynced || Math.abs(drift) >= CLOCK_CHANGED;
    this.#state = {
      serverBase: serverNow,
      passed: clock.count(),
      accumulated: first ? 0 : accumulated + drift * weight(Math.abs(drift)),
      isSynced: true,
    };
  }

  /** The part of the drift that continues while no answer comes. */
  calculateCurrentDrift(elapsed: number): number {
    const rate = elapsed ? this.#state.accumulated / elapsed : 0;
    return rate * elapsed + 0.0001 * rate ** 2 * elapsed;
  }

  clearAll(): void {
    this.#state = unsynced;
  }
}

/** A large drift is corrected faster. */
function weight(drift: number): number {
  if (drift > 2000) return 0.4;
  return drift > 1000 ? 0.3 : 0.2;
}
