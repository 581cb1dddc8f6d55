import type { FocusItem } from '../../core/FocusItem.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { spoken } from '../../core/words.ts';
import { anyDue, due, news } from './news.ts';

// What is said of an entry, in "TextTTS".
const NEW = 10567;
const NEXT_STAGE = 10568;
const LAND = 10569;
const REWARD = 10171;
const RIBBON = 11509;
const GAMES = 11201;

// Buildings with news of their own.
const ORDER_BOARD = 1004;
const HARBOUR = 1005;

/** Whether something is said of an entry; true says that there is something new. */
type Rule = (entry: FocusItem) => boolean | number;

/** By panel, level and the name of the entry, followed by its index where only one of several is meant. */
const rules: Partial<Record<PanelKey, Readonly<Record<number, Readonly<Record<string, Rule>>>>>> = {
  MainUI: {
    1: {
      OpenRoleBtn: news.role,
      'Button_List_1 0': news.cards,
      'Button_List_1 1': () => due(26),
      // What lies behind it speaks for itself in the next level.
      'Button_List_1 4': () => anyDue(13, 27, 34),
      'Button_List_6 0': () => due(24),
      'Button_List_6 2': news.activities,
      'Button_List_6 3': () => due(19),
      'Button_List_6 4': () => due(33),
      BuildingListBtn: () => due(45) && RIBBON,
    },
    2: {
      'Button_List_2 0': () => due(13),
      'Button_List_2 5': () => due(27),
      'Button_List_2 10': () => due(34),
      BuildingList_A11y: () => anyDue(16, 17, 18),
      'Button_List_5 1': () => due(15),
      TerrainUnlockButton: () => due(28) && LAND,
    },
    3: {
      Button_List_Building: ({ data }) =>
        (data.buildingId === ORDER_BOARD && due(16)) || (data.buildingId === HARBOUR && anyDue(17, 18)),
    },
  },
  Role: {
    1: { 'Button_List_1 0': news.role },
    2: { OpenUpgradeBtn: () => due(6) && NEXT_STAGE, LevelRewardBtn: () => due(5), DecorationBtn: news.looks },
    3: {
      'Button_List_5 0': () => due(1),
      'Button_List_5 1': () => due(2),
      'Button_List_5 2': () => due(3),
      'Button_List_5 3': () => due(4),
    },
  },
  CardList: { 2: { Button_List_2: ({ data }) => news.cardOrStory(data.id) } },
  CardInfo: { 1: { 'Button_List_1 0': ({ data }) => news.card(data.id) } },
  Mail: { 1: { Btn_MailList: () => due(13) } },
  Friend: { 1: { 'Button_List_A11y_1 1': () => due(26) } },
  HonorRank: { 1: { Button_List_1: ({ data }) => due(27, data.rankId) } },
  CreateBuilding: { 1: { Button_List_1: ({ data }) => due(15, [data]) } },
  GoodsOrder: { 1: { Button_DailyReward: () => due(16) && REWARD } },
  Album: { 1: { Button_List_1: ({ data }) => due(34, [data]) && REWARD } },
  School: {
    1: {
      StudyBtn: ({ data }) => due(40, data),
      FirstBtn: () => due(31) && REWARD,
      ExeBtn: ({ data }) => due(42, data.id),
      PlayBtn: ({ data }) => due(41, data) && GAMES,
    },
  },
  Invent: {
    1: {
      UpBtn: ({ data }) => due(32, data) && NEXT_STAGE,
      FirstBtn: ({ data }) => due(31, [data]) && REWARD,
      AlbumBtn: ({ data }) => due(34, [data]) && REWARD,
    },
  },
  ActivityList: { 1: { Button_List_1: ({ gameObj, data }) => news.activity(gameObj.index ?? 0, data) } },
};

/** Lets each entry with news say so after its own words. One without keeps what it said. */
export function handleRedPointByA11y(
  panel: PanelKey,
  entries: readonly FocusItem[] | undefined,
  level: number,
  kind?: number,
): void {
  const found = rules[panel]?.[level];
  if (!found || !entries || (panel === 'ActivityList' && kind !== 0)) return;
  for (const entry of entries) {
    const { name, index } = entry.gameObj;
    const said = (found[`${name} ${index}`] ?? found[name])?.(entry);
    if (said) entry.RedPointTTS = spoken(said === true ? NEW : said);
  }
}
