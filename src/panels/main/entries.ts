import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { buildingName, type FocusItem, spoken, text } from '../../core/words.ts';
import { anyDue, due } from '../../managers/redpoints/news.ts';
import { awaitsRibbon, type BuildingInfo, finishedIn, isRuin, workOn } from '../../managers/town/buildingInfo.ts';
import { DECORATION, DOCK, ENTERTAINMENT, ORDER_BOARD, PRODUCTION, SCHOOL, STALL } from '../../rules/buildingKinds.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { bottom, box, left, type MainButton, right, wordsOf } from './buttons.ts';
import { missingFor } from './finding.ts';
import { initMainTaskTTS } from './mainTask.ts';

function workWords(building: BuildingInfo): string[] | undefined {
  const work = workOn(building);
  if (!work) return;
  const left = timeLeft(work, game.ServerTimeManager.serverTime);
  if (left <= 0) return [spoken(Say.workIsDone), spoken(Say.tapToCutRibbon)];
  return [
    spoken(Say.underConstruction),
    spoken(Say.waitingTimeLeft, game.Utilities.formatCountdownTwoUnits(left)),
    spoken(Say.tapToSpeedBuilding),
  ];
}

const riseWords = ({ id }: BuildingInfo): string[] =>
  game.SceneManager.checkLevelUp(id) ? [spoken(Say.canBeUpgraded)] : [];

function productionWords(building: BuildingInfo): string[] {
  const products = building.productionLine.flatMap((line) => line.productQueue);
  const finished = finishedIn(building);
  const doing = spoken(finished < products.length ? Say.atWork : Say.idle);
  return [doing, ...(finished ? [spoken(Say.readyToCollect, finished)] : []), ...riseWords(building)];
}

function leisureWords(building: BuildingInfo): string[] {
  if (isRuin(building)) return [spoken(Say.inRuins)];
  const hasGift = game.SceneManager.hasEntertainmentReward(building);
  return [...riseWords(building), ...(hasGift ? [spoken(Say.rewardWaits)] : [])];
}

/** Whether something waits in buildings with screens of their own. The town shows it, too. */
const waiting: Readonly<Record<number, () => boolean>> = {
  [ORDER_BOARD]: () => game.OrderManager.hasNews(),
  [DOCK]: () => anyDue('shipLoad', 'shipReward'),
  [SCHOOL]: () => anyDue('studyOver', 'firstMaker'),
};

const hasGift = (building: BuildingInfo): boolean =>
  building.table.type === ENTERTAINMENT &&
  !building.state &&
  !isRuin(building) &&
  game.SceneManager.hasEntertainmentReward(building);

export const hasNews = (building: BuildingInfo): boolean => waiting[building.buildingId]?.() ?? hasGift(building);

/** The words for something that is finished, or else for a reward that waits. */
function waitingWords(building: BuildingInfo, isDone: boolean, done: number): string[] {
  if (isDone) return [spoken(done)];
  return hasNews(building) ? [spoken(Say.rewardWaits)] : [];
}

/** The words for the work in a building, and for the sign over it. */
function businessWords(building: BuildingInfo): string[] {
  const { buildingId, table } = building;
  if (table.type === PRODUCTION) return productionWords(building);
  if (table.type === ENTERTAINMENT) return leisureWords(building);
  if (buildingId === ORDER_BOARD)
    return waitingWords(building, game.OrderManager.hasDeliverableOrder(), Say.orderCanBeDelivered);
  if (buildingId === DOCK) return waitingWords(building, due('shipLoad') && !due('shipReward'), Say.boxCanBePacked);
  if (buildingId === SCHOOL) return waitingWords(building, game.CareerManager.checkStudyFinish(), Say.studyFinished);
  return buildingId === STALL ? [spoken(game.StallManager.hasTakings ? Say.takingsToCollect : Say.noTakings)] : [];
}

function stateWords(building: BuildingInfo): string[] {
  const score = building.score ? [spoken(Say.score, building.score)] : [];
  const earned = game.BuildingManager.getHaveRankReward(building.id).haveRankReward ? [spoken(Say.coinsToCollect)] : [];
  return [...score, ...businessWords(building), ...earned];
}

/** Whether a ribbon or a sign shows that the player has something to do in a building. */
function isWaiting(building: BuildingInfo): boolean {
  if (building.state) return awaitsRibbon(building);
  if (isRuin(building)) return false;
  const isReady = finishedIn(building) > 0 || (building.buildingId === STALL && game.StallManager.hasTakings);
  return isReady || hasNews(building) || game.BuildingManager.getHaveRankReward(building.id).haveRankReward;
}

export const waitingBuildings = (): BuildingInfo[] => game.SceneManager.getBuildingList().filter(isWaiting);

function buildingsWords(): string {
  const count = waitingBuildings().length;
  return [spoken(Say.buildings), ...(count ? [spoken(Say.buildingsWithNews, count)] : [])].join(',');
}

export const updateBuildingTTS = (building: BuildingInfo): string =>
  [buildingName(building.buildingId), ...(workWords(building) ?? stateWords(building))].join(',');

/** An entry that looks up its words when they are spoken, so that they are never out of date. */
const entry = (gameObj: FocusItem['gameObj'], say: () => string, data?: object): FocusItem => ({
  gameObj,
  data,
  get TTS() {
    return say();
  },
});

/** The entry of a button in a list; none while the button isn't needed. */
function buttonIn(list: string, button: MainButton): FocusItem[] {
  const { index, id, isThere } = button;
  if (isThere && !isThere()) return [];
  return [entry({ name: `Button_${list}`, index, id }, () => wordsOf(button), button)];
}

const chatWords = (): string =>
  spoken(Say.chat) + (game.ChatManager.hasNewMessage() ? spoken(Say.chatHasNewLetter) : '');

export const initFirstListByA11y = (): FocusItem[] => [
  entry({ name: 'OpenRoleBtn', id: 1 }, () => spoken(Say.yourProfile)),
  entry({ name: 'BigIndex' }, () => text(Show.town)),
  ...buttonIn('List_6', left.specials),
  entry({ name: 'TaskBtn' }, () => initMainTaskTTS(game.RoleManager.getMainTaskInfo())),
  ...buttonIn('List_6', left.visitors),
  ...buttonIn('List_6', left.stories),
  ...buttonIn('List_6', left.newCraft),
  ...buttonIn('List_6', left.orderHelp),
  entry({ name: 'BuildingListBtn', id: 17 }, buildingsWords),
  ...buttonIn('List_1', bottom.staff),
  ...buttonIn('List_1', bottom.friends),
  entry({ name: 'OpenChatBtn', index: 0, id: 11 }, chatWords),
  ...buttonIn('List_1', bottom.backpack),
  ...buttonIn('List_1', bottom.activities),
  ...buttonIn('List_1', bottom.more),
  entry({ name: 'EyeBtn', id: 16 }, () => spoken(Say.switchToSight)),
];

export const initButtonBoxByA11y = (): FocusItem[] =>
  Object.values(box).flatMap((button) => buttonIn('List_2', button));

export const initBuildingHomeListByA11y = (): FocusItem[] => [
  entry({ name: 'BuildingList_A11y' }, () => spoken(Say.allBuildings)),
  ...buttonIn('List_5', right.build),
  ...(game.SceneManager.getNextPlot() ? [entry({ name: 'TerrainUnlockButton' }, () => spoken(Say.openNewLand))] : []),
];

/** The buildings with something to do in them. Those in `first` come first. */
export const initBuildingListByA11y = (buildings: readonly BuildingInfo[], first: readonly number[]): FocusItem[] =>
  buildings
    .filter((building) => building.table.type !== DECORATION && !missingFor(building.buildingId))
    .sort((a, b) => a.table.listOrder - b.table.listOrder || a.buildingId - b.buildingId)
    .sort((a, b) => Number(first.includes(b.id)) - Number(first.includes(a.id)))
    .map((building, index) =>
      entry(
        { name: 'Button_List_Building', index, id: building.id },
        () => updateBuildingTTS(game.SceneManager.getBuildingInfoById(building.id) ?? building),
        building,
      ),
    );

export const initBuildingFixedByA11y = (): FocusItem[] => [
  entry({ name: 'BuildingFixButton' }, () => spoken(Say.tapToRepairRuin)),
];
