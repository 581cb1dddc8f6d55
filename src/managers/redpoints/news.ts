import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { DOCK, ENTERTAINMENT, ORDER_BOARD, SCHOOL } from '../../rules/buildingKinds.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { type BuildingInfo, isRuin } from '../town/buildingInfo.ts';
import { quiet } from './notices.ts';

/** What merely could be done doesn't count at the moment. */
let onlyWaiting = false;

/** Whether a notice is due, about one thing or about any. */
export const due = (notice: number, about?: unknown): boolean =>
  !(onlyWaiting && quiet.has(notice)) && game.RedPointManager.checkRedPoint(notice, about);

/** What a rule answers when only that counts which is finished and waits for the player. */
export function waitingIn<T>(rule: () => T): T {
  onlyWaiting = true;
  try {
    return rule();
  } finally {
    onlyWaiting = false;
  }
}

export const anyDue = (...numbers: readonly number[]): boolean => numbers.some((notice) => due(notice));

/** The notice of each type of shop. */
const shops: Readonly<Record<number, number>> = { 1: 20, 2: 22, 3: 21 };

/** What waits in buildings with ways of their own; the town shows it, too. */
const waiting: Readonly<Record<number, () => boolean>> = {
  [ORDER_BOARD]: () =>
    game.OrderManager.hasDeliverableOrder() || game.OrderManager.isHaveNpcAvailableReward() || due(16),
  [DOCK]: () => anyDue(17, 18),
  [SCHOOL]: () => game.CareerManager.checkStudyFinish() || due(31),
};

const hasGift = (building: BuildingInfo): boolean =>
  building.table.type === ENTERTAINMENT &&
  !building.state &&
  !isRuin(building) &&
  game.SceneManager.hasEntertainmentReward(building);

/** What a button tells of, for its dot and for the voice alike. */
export const news = {
  looks: () => anyDue(1, 2, 3, 4),
  role: () => anyDue(1, 2, 3, 4, 5, 6),
  cards: () => anyDue(9, 10, 11, 12),
  card: (id: number) => [9, 10, 11].some((notice) => due(notice, id)),
  cardOrStory: (id: number) => news.card(id) || due(12, [id]),
  /** Things in the backpack or the warehouse: all, those of a tab, or one. */
  goods: (where: readonly unknown[]) => due(25, where) || due(35, where),
  shop: ({ type, id }: Tables['ShopCfg']) => due(shops[type] ?? 0, id),
  building: (building: BuildingInfo) => waiting[building.buildingId]?.() ?? hasGift(building),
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

/** What the buttons of the main screen tell of, by list and number. */
export const mainButtons: Readonly<Record<string, Readonly<Record<number, () => boolean>>>> = {
  List_1: {
    0: news.cards,
    1: () => due(26),
    2: () => news.goods([BACKPACK]),
    3: () => due(43),
    4: () => due(25, [WAREHOUSE]) || anyDue(13, 27, 34),
  },
  List_2: {
    0: () => due(13),
    1: () => due(25, [WAREHOUSE]),
    5: () => due(27),
    6: () => anyDue(20, 21, 22),
    10: () => due(34),
  },
  List_5: { 1: () => anyDue(14, 15) },
  List_6: { 0: () => due(24), 2: news.activities, 3: () => due(19), 4: () => due(33) },
};
