import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import { anyDue, due } from '../../managers/redpoints/news.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { dailyBoards } from '../../rules/ranks.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { activities, hasOffer } from '../activity/activities.ts';
import { goodsNews } from '../shared/news.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** An action on the main screen. */
export interface Command {
  /** The row of "FunctionOpen" that must be open. If it isn't, the player is told why. */
  readonly feature?: number;
  readonly press: (main: MainUICtrl) => void;
}

/** A button in one of the main screen's lists, with its action. */
export interface MainButton extends Command {
  /** Its number in the list. Notices and the guide use it. */
  readonly index: number;
  /** Rows of "ResourceUI" and "Text". */
  readonly picture: number;
  readonly name: number;
  /** The spoken name if it differs from the shown one: rows of "TextTTS". */
  readonly said?: readonly number[];
  /** The id of its entry in the first spoken list. */
  readonly id?: number;
  readonly news?: () => boolean;
  readonly isThere?: () => boolean;
  /** Whether the button is visible. Its entry is there in any case. */
  readonly isSeen?: () => boolean;
}

export const wordsOf = ({ said, name }: MainButton): string =>
  said ? said.map((words) => spoken(words)).join(',') : text(name);

export const newsOf = ({ news }: MainButton): boolean => !!news?.();

type Buttons = Readonly<Record<string, MainButton>>;

const isNoReview = (): boolean => !game.LoginManager.isReview;

/** The most used buttons, at the lower edge: "List_1". */
export const bottom = {
  staff: {
    index: 0,
    picture: 10097,
    name: 10002,
    said: [10273],
    id: 9,
    feature: FEATURE.cards,
    news: () => anyDue('cardLevel', 'cardStar', 'recruit', 'cardStory'),
    press: (main) => main.open('CardList', []),
  },
  friends: {
    index: 1,
    picture: 10086,
    name: 10003,
    id: 10,
    feature: FEATURE.friends,
    news: () => due('applicant'),
    press(main) {
      game.SenderService.C2S_Friend_GetBlackList();
      main.open('Friend', []);
    },
  },
  backpack: {
    index: 2,
    picture: 10098,
    name: 10004,
    id: 13,
    news: () => goodsNews(BACKPACK),
    press: (main) => main.open('Backpack', BACKPACK),
  },
  activities: {
    index: 3,
    picture: 10096,
    name: 10005,
    id: 14,
    news: () => anyDue('meal', 'bountyOver', 'bounty'),
    press: (main) => main.openOver('ActiveEnterance', []),
  },
  more: {
    index: 4,
    picture: 10090,
    name: 10008,
    id: 15,
    news: () => goodsNews(WAREHOUSE) || anyDue('mail', 'worship', 'album'),
    press: (main) => main.openBox(),
  },
} as const satisfies Buttons;

/** All other buttons, in the box of "More": "List_2". */
export const box = {
  mail: {
    index: 0,
    picture: 10385,
    name: 10053,
    news: () => due('mail'),
    press(main) {
      main.clickAudio = 10101;
      main.askFor('C2S_GetMailList', () => main.open('Mail', {}));
    },
  },
  warehouse: {
    index: 1,
    picture: 10381,
    name: 10068,
    news: () => goodsNews(WAREHOUSE),
    press: (main) => main.open('Backpack', WAREHOUSE),
  },
  synthesis: {
    index: 13,
    picture: 11200,
    name: 12218,
    said: [11783],
    feature: FEATURE.synthesis,
    isThere: () => checkFunctionOpen(FEATURE.synthesis),
    press: (main) => main.open('Synthesis'),
  },
  album: {
    index: 10,
    picture: 10520,
    name: 10713,
    news: () => due('album'),
    press: (main) => main.openOver('Album'),
  },
  shop: {
    index: 6,
    picture: 10412,
    name: 10415,
    feature: FEATURE.shops,
    news: () => anyDue('shop', 'closingShop', 'pedlar'),
    press: () => game.SenderService.C2S_OpenMysteriousShop(),
  },
  honours: {
    index: 5,
    picture: 10384,
    name: 10474,
    feature: FEATURE.honours,
    news: () => due('worship'),
    press: () => game.SenderService.C2S_GetRankFirstInfo(),
  },
  ranks: {
    index: 4,
    picture: 10383,
    name: 10425,
    feature: FEATURE.ranks,
    press: (main) => {
      const boards = dailyBoards(game.JsonTool.getExcelData('RankConf'));
      main.open(
        'Rank',
        boards.map(({ id }) => id),
      );
    },
  },
  settings: { index: 8, picture: 10615, name: 10635, said: [10820], press: (main) => main.openOver('Setting') },
  giftCode: {
    index: 9,
    picture: 10844,
    name: 10815,
    said: [11191],
    isSeen: isNoReview,
    press: (main) => main.openOver('CDKInput'),
  },
  invite: {
    index: 11,
    picture: 10951,
    name: 10907,
    said: [11306],
    isSeen: isNoReview,
    press: () => game.SenderService.C2S_GetInviteInfo(),
  },
  contact: {
    index: 12,
    picture: 10978,
    name: 10947,
    said: [11393],
    isSeen: isNoReview,
    press: (main) => main.openOver('ContactOfficial'),
  },
} as const satisfies Buttons;

/** Whether the player's stage allows another craft. */
export function canChooseCareer(): boolean {
  const stage = game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', game.RoleManager.getBigLevel());
  return (stage?.CareerSelect.length ?? 0) > game.CareerManager.getCareerList().length;
}

const isLimitActivityOpen = (): boolean => activities().length > 0;

const hasStories = (): boolean => game.RoleManager.getPlotTaskInfo().length > 0;
const hasVisitors = (): boolean => game.TaskManager.getVisitTaskList().length > 0;

/** Buttons for certain days or players, on the left: "List_6". */
export const left = {
  stories: {
    index: 0,
    picture: 10386,
    name: 10511,
    said: [10433],
    news: () => due('story'),
    isSeen: hasStories,
    press(main) {
      if (hasStories()) main.open('TaskList', true);
      else main.refuse('', spoken(10434));
    },
  },
  newCraft: {
    index: 1,
    picture: 10411,
    name: 10560,
    said: [10704],
    isThere: canChooseCareer,
    press: () => game.SenderService.C2S_GetProfessionStats(),
  },
  specials: {
    index: 2,
    picture: 11008,
    name: 10985,
    said: [11447],
    news: () => due('specials') || activities().some(hasOffer),
    isThere: isLimitActivityOpen,
    press(main) {
      game.RedPointManager.openActivityList = true;
      main.open('ActivityList', { type: 0 });
    },
  },
  orderHelp: {
    index: 3,
    picture: 10413,
    name: 72132,
    feature: FEATURE.orderHelp,
    news: () => due('orderHelp'),
    isThere: () => checkFunctionOpen(FEATURE.orderHelp),
    press: (main) => main.open('OrderHelp'),
  },
  visitors: {
    index: 4,
    picture: 11112,
    name: 12092,
    said: [10790, 10886],
    id: 18,
    news: () => due('visitor'),
    isThere: hasVisitors,
    press: (main) => hasVisitors() && main.open('VisitTaskList'),
  },
} as const satisfies Buttons;

/** Buttons for the town, on the right: "List_5". */
export const right = {
  arrange: { index: 0, picture: 10085, name: 12220, press: (main) => main.openEditBuilding() },
  build: {
    index: 1,
    picture: 10087,
    name: 12221,
    said: [10523],
    news: () => anyDue('newBuilding', 'construction'),
    press: (main) => main.open('CreateBuilding'),
  },
} as const satisfies Buttons;
