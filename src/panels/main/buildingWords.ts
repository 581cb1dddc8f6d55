import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { workOn } from '../../managers/town/buildingWork.ts';
import { ENTERTAINMENT, PRODUCTION, STALL } from '../../rules/buildingKinds.ts';
import { FINISHED } from '../../rules/production.ts';
import { timeLeft } from '../../rules/speedUp.ts';

export const buildingName = ({ nameId }: { readonly nameId: number }): string =>
  game.StringUtil.getString('TextBuilding', nameId);

/** How far the builders are; nothing while nobody builds. */
function workWords(building: BuildingInfo): string[] | undefined {
  const work = workOn(building);
  if (!work) return;
  const left = timeLeft(work, game.ServerTimeManager.serverTime);
  if (left <= 0) return [spoken(10535), spoken(10539)];
  return [spoken(10534), spoken(10290, game.Utilities.formatCountdownTwoUnits(left)), spoken(10538)];
}

function productionWords({ productionLine }: BuildingInfo): string[] {
  const products = productionLine.flatMap((line) => line.productQueue);
  const finished = products.filter(({ state }) => state === FINISHED).length;
  return [spoken(finished < products.length ? 10536 : 10537), ...(finished ? [spoken(10123, finished)] : [])];
}

function stallWords(): string {
  const { coin, diamond } = game.StallManager.getAllGoodsProfit().current;
  return spoken(coin > 0 || diamond > 0 ? 10805 : 10806);
}

/** What goes on in a building that stands. */
function businessWords(building: BuildingInfo): string[] {
  if (building.table.type === PRODUCTION) return productionWords(building);
  if (building.table.type === ENTERTAINMENT) return game.SceneManager.checkLevelUp(building.id) ? [spoken(10124)] : [];
  return building.buildingId === STALL ? [stallWords()] : [];
}

/** What waits in a building that stands. */
function stateWords(building: BuildingInfo): string[] {
  const score = building.score ? [spoken(10665, building.score)] : [];
  const idle = game.BuildingManager.getHaveRankReward(building.id).haveRankReward ? [spoken(11671)] : [];
  return [...score, ...businessWords(building), ...idle];
}

/** What is heard of a building in the list of all. */
export const updateBuildingTTS = (building: BuildingInfo): string =>
  [buildingName(building.table), ...(workWords(building) ?? stateWords(building))].join(',');
