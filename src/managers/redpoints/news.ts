import { game } from '../../core/game.ts';
import { type NoticeName, notices } from './notices.ts';

/** While this is true, notices count only things that are finished. Things that merely could be done don't. */
let onlyWaiting = false;

/** Whether a notice is due, about one thing or about any. */
export const due = (notice: NoticeName, about?: unknown): boolean =>
  !(onlyWaiting && notices[notice].isQuiet) && game.RedPointManager.checkRedPoint(notice, about);

export const anyDue = (...names: readonly NoticeName[]): boolean => names.some((notice) => due(notice));

/** Asks a rule about finished things alone, which wait for the player. */
export function waitingIn<T>(rule: () => T): T {
  onlyWaiting = true;
  try {
    return rule();
  } finally {
    onlyWaiting = false;
  }
}
