import { game } from '../../core/game.ts';

/** Whether a notice is due, about one thing or about any. */
export const due = (notice: number, about?: unknown): boolean => game.RedPointManager.checkRedPoint(notice, about);

export const anyDue = (...numbers: readonly number[]): boolean => numbers.some((notice) => due(notice));

/** What a button tells of, for its dot and for the voice alike. */
export const news = {
  looks: () => anyDue(1, 2, 3, 4),
  role: () => anyDue(1, 2, 3, 4, 5, 6),
  cards: () => anyDue(9, 10, 11, 12),
  card: (id: number) => [9, 10, 11].some((notice) => due(notice, id)),
  cardOrStory: (id: number) => news.card(id) || due(12, [id]),
  activities: () =>
    anyDue(44, 39, 38, 46, 47) ||
    game.RechargeManager.showRedPoint() ||
    game.RechargeManager.isHaveConsecutiveRechargeRewardByAll(),

  /** An entry in the list of activities, by its kind. */
  activity(kind: number, entry?: { readonly activeId?: number }): boolean {
    if (kind === 2) return due(44);
    if (kind === 3) return due(37);
    if (kind === 6) return game.RechargeManager.showRedPoint();
    if (kind === 7) return game.RechargeManager.isHaveConsecutiveRechargeReward(entry?.activeId ?? 0);
    return kind === 8 && due(47);
  },
};
