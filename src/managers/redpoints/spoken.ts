import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { spoken } from '../../core/words.ts';
import { DOCK } from '../../rules/buildingKinds.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { isStored } from '../items/isStored.ts';
import { due, mainButtons, news } from './news.ts';

// What is said of an entry, in "TextTTS".
const NEW = 10567;
const NEXT_STAGE = 10568;
const LAND = 10569;
const REWARD = 10171;
const RIBBON = 11509;
const GAMES = 11201;

/** Whether something is said of an entry; true says that there is something new. */
type Rule = (entry: FocusItem) => boolean | number;

/** The buttons of some lists of the main screen. */
const buttons = (...lists: readonly string[]): Record<string, Rule> =>
  Object.fromEntries(
    lists.flatMap((list) =>
      Object.entries(mainButtons[list] ?? {}).map(([index, isDue]) => [`Button_${list} ${index}`, isDue]),
    ),
  );

/** By panel, level and the name of the entry, followed by its index where only one of several is meant. */
const rules: Partial<Record<PanelKey, Readonly<Record<number, Readonly<Record<string, Rule>>>>>> = {
  MainUI: {
    1: {
      ...buttons('List_1', 'List_6'),
      OpenRoleBtn: news.role,
      BuildingListBtn: () => due(45) && RIBBON,
    },
    2: {
      ...buttons('List_2', 'List_5'),
      BuildingList_A11y: () => game.SceneManager.getBuildingList().some(news.building),
      TerrainUnlockButton: () => due(28) && LAND,
    },
    // All others say themselves what waits there.
    3: { Button_List_Building: ({ data }) => data.buildingId === DOCK && news.building(data) },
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
  CreateBuilding: {
    1: { Button_List_1: ({ data }) => due(15, [data]) },
    2: { Button_List_2: ({ data }) => due(15, [null, data.id]) },
  },
  Backpack: {
    1: { Button_List_1: ({ data }) => news.goods(data) },
    2: { Button_List_2: ({ data }) => news.goods([isStored(data.type) ? WAREHOUSE : BACKPACK, null, data.id]) },
  },
  Shop: { 1: { Button_List_1: ({ data }) => news.shop(data) } },
  OrderHelp: {
    1: { 'Button_List_1 1': () => due(19) },
    2: { Record: ({ data }) => due(19, data.seqId) },
  },
  Album: { 1: { Button_List_1: ({ data }) => due(34, [data]) && REWARD } },
  School: {
    1: { CareerList_Button: ({ data }) => due(31, [data.id]) && REWARD },
    2: {
      StudyBtn: ({ data }) => due(40, data) || due(32, data.id),
      FirstBtn: ({ data }) => due(31, [data.id]) && REWARD,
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

/** Lets each entry with news say so after its own words. One that no rule names keeps what it said. */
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
    const rule = found[`${name} ${index}`] ?? found[name];
    if (!rule) continue;
    const said = rule(entry);
    entry.RedPointTTS = said ? spoken(said === true ? NEW : said) : undefined;
  }
}
