import { game } from '../../core/game.ts';
import { type NoticeName, notices } from './notices.ts';

/** While this is true, notices count only things that are finished, not those that could be done. */
let onlyWaiting = false;

export const due = (notice: NoticeName, about?: unknown): boolean =>
  !(onlyWaiting && notices[notice].isQuiet) && game.RedPointManager.checkRedPoint(notice, about);

export const anyDue = (...names: readonly NoticeName[]): boolean => names.some((notice) => due(notice));

/** Runs a rule that counts finished things alone. */
export function waitingIn<T>(rule: () => T): T {
  onlyWaiting = true;
  try {
    return rule();
  } finally {
    onlyWaiting = false;
  }
}
