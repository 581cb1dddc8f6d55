import { game } from '../../core/game.ts';
import { buildingName, spoken } from '../../core/words.ts';
import { anyDue } from '../../managers/redpoints/news.ts';
import { type BuildingInfo, isRuin, workOn } from '../../managers/town/buildingInfo.ts';
import { DOCK, ENTERTAINMENT, ORDER_BOARD, PRODUCTION, SCHOOL, STALL } from '../../rules/buildingKinds.ts';
import { FINISHED } from '../../rules/production.ts';
import { timeLeft } from '../../rules/speedUp.ts';

function workWords(building: BuildingInfo): string[] | undefined {
  const work = workOn(building);
  if (!work) return;
  const left = timeLeft(work, game.ServerTimeManager.serverTime);
  if (left <= 0) return [spoken(10535), spoken(10539)];
  return [spoken(10534), spoken(10290, game.Utilities.formatCountdownTwoUnits(left)), spoken(10538)];
}

const riseWords = ({ id }: BuildingInfo): string[] => (game.SceneManager.checkLevelUp(id) ? [spoken(10124)] : []);

const finishedIn = ({ productionLine }: BuildingInfo): number =>
  productionLine.flatMap((line) => line.productQueue).filter(({ state }) => state === FINISHED).length;

function productionWords(building: BuildingInfo): string[] {
  const products = building.productionLine.flatMap((line) => line.productQueue);
  const finished = finishedIn(building);
  const doing = spoken(finished < products.length ? 10536 : 10537);
  return [...(finished ? [spoken(10123, finished)] : []), doing, ...riseWords(building)];
}

function hasTakings(): boolean {
  const { coin, diamond } = game.StallManager.getAllGoodsProfit().current;
  return coin > 0 || diamond > 0;
}

function leisureWords(building: BuildingInfo): string[] {
  if (isRuin(building)) return [spoken(72906)];
  const hasGift = game.SceneManager.hasEntertainmentReward(building);
  return [...riseWords(building), ...(hasGift ? [spoken(10719)] : [])];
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
  return hasNews(building) ? [spoken(10719)] : [];
}

/** The words for the work in a building, and for the sign over it. */
function businessWords(building: BuildingInfo): string[] {
  const { buildingId, table } = building;
  if (table.type === PRODUCTION) return productionWords(building);
  if (table.type === ENTERTAINMENT) return leisureWords(building);
  if (buildingId === ORDER_BOARD) return waitingWords(building, game.OrderManager.hasDeliverableOrder(), 72904);
  if (buildingId === SCHOOL) return waitingWords(building, game.CareerManager.checkStudyFinish(), 72905);
  return buildingId === STALL ? [spoken(hasTakings() ? 10805 : 10806)] : [];
}

function stateWords(building: BuildingInfo): string[] {
  const score = building.score ? [spoken(10665, building.score)] : [];
  const idle = game.BuildingManager.getHaveRankReward(building.id).haveRankReward ? [spoken(11671)] : [];
  return [...businessWords(building), ...idle, ...score];
}

/** Whether a sign floats over a building. */
function isWaiting(building: BuildingInfo): boolean {
  if (building.state || isRuin(building)) return false;
  const isReady = finishedIn(building) > 0 || (building.buildingId === STALL && hasTakings());
  return isReady || hasNews(building) || game.BuildingManager.getHaveRankReward(building.id).haveRankReward;
}

export const waitingBuildings = (): BuildingInfo[] => game.SceneManager.getBuildingList().filter(isWaiting);

export function buildingsWords(): string {
  const count = waitingBuildings().length;
  return [spoken(11147), ...(count ? [spoken(72908, count)] : [])].join(',');
}

export const updateBuildingTTS = (building: BuildingInfo): string =>
  [buildingName(building.buildingId), ...(workWords(building) ?? stateWords(building))].join(',');
