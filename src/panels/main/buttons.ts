import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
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
  /** Its own number, whatever its place in the list. By ear, its entry is found again by it. */
  readonly index: number;
  readonly picture: Picture;
  readonly name: Show;
  /** The spoken name if it differs from the shown one. */
  readonly said?: readonly Say[];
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
    picture: Picture.cards,
    name: Show.staff,
    said: [Say.staff],
    id: 9,
    feature: FEATURE.cards,
    news: () => anyDue('cardLevel', 'cardStar', 'recruit', 'cardStory'),
    press: (main) => main.open('CardList', []),
  },
  friends: {
    index: 1,
    picture: Picture.friends,
    name: Show.friends,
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
    picture: Picture.backpack,
    name: Show.backpack,
    id: 13,
    news: () => goodsNews(BACKPACK),
    press: (main) => main.open('Backpack', BACKPACK),
  },
  activities: {
    index: 3,
    picture: Picture.festival,
    name: Show.activities,
    id: 14,
    news: () => anyDue('meal', 'bountyOver', 'bounty'),
    press: (main) => main.openOver('ActiveEnterance', []),
  },
  more: {
    index: 4,
    picture: Picture.more,
    name: Show.more,
    id: 15,
    news: () => goodsNews(WAREHOUSE) || anyDue('mail', 'worship', 'album'),
    press: (main) => main.openBox(),
  },
} as const satisfies Buttons;

/** All other buttons, in the box of "More": "List_2". */
export const box = {
  mail: {
    index: 0,
    picture: Picture.mail,
    name: Show.mail,
    news: () => due('mail'),
    press(main) {
      main.clickAudio = Sound.mailOpens;
      main.askFor('C2S_GetMailList', () => main.open('Mail', {}));
    },
  },
  warehouse: {
    index: 1,
    picture: Picture.warehouse,
    name: Show.warehouse,
    news: () => goodsNews(WAREHOUSE),
    press: (main) => main.open('Backpack', WAREHOUSE),
  },
  synthesis: {
    index: 13,
    picture: Picture.workshop,
    name: Show.workshop,
    said: [Say.workshop],
    feature: FEATURE.synthesis,
    isThere: () => checkFunctionOpen(FEATURE.synthesis),
    press: (main) => main.open('Synthesis'),
  },
  album: {
    index: 10,
    picture: Picture.album,
    name: Show.album,
    news: () => due('album'),
    press: (main) => main.openOver('Album'),
  },
  shop: {
    index: 6,
    picture: Picture.shop,
    name: Show.shop,
    feature: FEATURE.shops,
    news: () => anyDue('shop', 'closingShop', 'pedlar'),
    press: () => game.SenderService.C2S_OpenMysteriousShop(),
  },
  honours: {
    index: 5,
    picture: Picture.honour,
    name: Show.honours,
    feature: FEATURE.honours,
    news: () => due('worship'),
    press: () => game.SenderService.C2S_GetRankFirstInfo(),
  },
  ranks: {
    index: 4,
    picture: Picture.ranks,
    name: Show.ranks,
    feature: FEATURE.ranks,
    press: (main) => {
      const boards = dailyBoards(game.JsonTool.getExcelData('RankConf'));
      main.open(
        'Rank',
        boards.map(({ id }) => id),
      );
    },
  },
  settings: {
    index: 8,
    picture: Picture.settings,
    name: Show.settings,
    said: [Say.settings],
    press: (main) => main.openOver('Setting'),
  },
  giftCode: {
    index: 9,
    picture: Picture.giftCode,
    name: Show.giftCode,
    said: [Say.giftCode],
    isSeen: isNoReview,
    press: (main) => main.openOver('CDKInput'),
  },
  invite: {
    index: 11,
    picture: Picture.invite,
    name: Show.inviteFriends,
    said: [Say.inviteFriends],
    isSeen: isNoReview,
    press: () => game.SenderService.C2S_GetInviteInfo(),
  },
  contact: {
    index: 12,
    picture: Picture.contact,
    name: Show.contactUs,
    said: [Say.contactUs],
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
    picture: Picture.story,
    name: Show.stories,
    said: [Say.stories],
    news: () => due('story'),
    isSeen: hasStories,
    press(main) {
      if (hasStories()) main.open('TaskList', true);
      else main.refuse('', spoken(Say.noStoriesNow));
    },
  },
  newCraft: {
    index: 1,
    picture: Picture.secondCraft,
    name: Show.secondCraft,
    said: [Say.chooseNewCraft],
    isThere: canChooseCareer,
    press: () => game.SenderService.C2S_GetProfessionStats(),
  },
  specials: {
    index: 2,
    picture: Picture.specials,
    name: Show.specials,
    said: [Say.specials],
    news: () => due('specials') || activities().some(hasOffer),
    isThere: isLimitActivityOpen,
    press(main) {
      game.RedPointManager.openActivityList = true;
      main.open('ActivityList', { type: 0 });
    },
  },
  orderHelp: {
    index: 3,
    picture: Picture.help,
    name: Show.helpOut,
    feature: FEATURE.orderHelp,
    news: () => due('orderHelp'),
    isThere: () => checkFunctionOpen(FEATURE.orderHelp),
    press: (main) => main.open('OrderHelp'),
  },
  visitors: {
    index: 4,
    picture: Picture.visits,
    name: Show.visitors,
    said: [Say.visitors, Say.townNeedsYou],
    id: 18,
    news: () => due('visitor'),
    isThere: hasVisitors,
    press: (main) => hasVisitors() && main.open('VisitTaskList'),
  },
} as const satisfies Buttons;

/** Buttons for the town, on the right: "List_5". */
export const right = {
  arrange: { index: 0, picture: Picture.arrange, name: Show.arrange, press: (main) => main.openEditBuilding() },
  build: {
    index: 1,
    picture: Picture.build,
    name: Show.build,
    said: [Say.buildSomethingNew],
    news: () => anyDue('newBuilding', 'construction'),
    press: (main) => main.open('CreateBuilding'),
  },
} as const satisfies Buttons;
