import { game } from '../../core/game.ts';
import { type NoticeName, notices } from './notices.ts';

/** What merely could be done doesn't count at the moment. */
let onlyWaiting = false;

/** Whether a notice is due, about one thing or about any. */
export const due = (notice: NoticeName, about?: unknown): boolean =>
  !(onlyWaiting && notices[notice].isQuiet) && game.RedPointManager.checkRedPoint(notice, about);

export const anyDue = (...names: readonly NoticeName[]): boolean => names.some((notice) => due(notice));

/** What a rule answers when only that counts which is finished and waits for the player. */
export function waitingIn<T>(rule: () => T): T {
  onlyWaiting = true;
  try {
    return rule();
  } finally {
    onlyWaiting = false;
  }
}
