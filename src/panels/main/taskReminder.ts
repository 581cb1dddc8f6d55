import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import { clock } from '../../engine/index.ts';

/** Milliseconds until the next word about the main task. */
const PAUSE = 60_000;

// The words, in "TextTTS".
const DONE = 78023;
const NEXT = 10856;

/** Leads players by ear back to the main task when they haven't been there for some time. */
export class TaskReminder {
  #last = Number.NEGATIVE_INFINITY;
  /** The task was done then. */
  #wasDone = false;

  /** The player is at the main task, or has just been led there. */
  rest(): void {
    this.#last = clock.now;
    this.#wasDone = game.TaskManager.isMainTaskFinish();
  }

  /** The words for a player who comes to town; none if they know. */
  remind(): string {
    const task = game.RoleManager.getMainTaskInfo();
    if (!task || task.finishFlag || game.RookieManager.isRookie()) return '';
    const isDone = game.TaskManager.isMainTaskFinish();
    // Players who have come this far know the way. They only hear of a reward.
    if (!isDone && !task.MainTaskCfgData?.isTips) return '';
    if (isDone === this.#wasDone && clock.now - this.#last < PAUSE) return '';
    this.rest();
    return spoken(isDone ? DONE : NEXT);
  }
}
