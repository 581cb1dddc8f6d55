import { game } from '../core/game.ts';
import { Sound } from '../core/named.gen.ts';
import type { PanelControl } from '../core/PanelControl.ts';
import { FINISHED } from '../rules/production.ts';
import { getHaveRankReward } from './idleRewards.ts';

/** The main screen, as far as the map knows it. */
interface MainScreen extends PanelControl {
  /** The orders open with the server's answer. */
  openOrder?: boolean;
}

/** Bubbles ignore taps while buildings are moved, and while a new one is chosen. */
function isAtRest(): boolean {
  const town = game.BuildingManager.getUtil('Home');
  return !town?.getBuildingState() && game.PanelManager.curCtrl?.name !== 'CreateBuilding';
}

/** Collects a building's products and its idle reward. */
export function onReceiveProduct(building_seq_id: number): void {
  const lines = game.SceneManager.getBuildingInfoById(building_seq_id)?.productionLine ?? [];
  const isFinished = lines.some((line) => line.productQueue.some(({ state }) => state === FINISHED));
  const isEarned = getHaveRankReward(building_seq_id).haveRankReward;
  if (isFinished) {
    game.SoundManager.playEffectById(Sound.harvest);
    game.SenderService.C2S_ProductHarvest({ building_seq_id });
  }
  if (isEarned) game.SenderService.C2S_BuildingAFKReward({ building_seq_id });
  if (!isFinished && !isEarned) game.BuildingManager.updateBuilding(building_seq_id);
}

/** The idle reward comes first. Gifts for the building's levels wait in its screen. */
export function onClickEntertainment(building_seq_id: number): void {
  if (!isAtRest() || game.RookieManager.isRookie()) return;
  if (getHaveRankReward(building_seq_id).haveRankReward) game.SenderService.C2S_BuildingAFKReward({ building_seq_id });
  else game.PanelManager.openPanel('EntertainmentBuilding', [building_seq_id], 'MainUI');
}

export function onClickOrder(): void {
  const main = game.PanelManager.curCtrl as MainScreen | undefined;
  if (!isAtRest() || !main || game.RookieManager.onClick(main, { name: 'OrderBubble' })) return;
  askForOrders(main);
}

/** What the player has asked for before doesn't open any more. */
export function askForOrders(main: MainScreen): void {
  main.openOrder = true;
  game.Perception.turns++;
  game.SenderService.C2S_GetOrdersList();
}

export function onClickSchool(): void {
  const front = game.PanelManager.curCtrl;
  if (!isAtRest() || !front || game.RookieManager.onClick(front, { name: 'SchoolBubble' })) return;
  game.PanelManager.openPanel('School', [game.CareerManager.getCareerList()[0]?.id ?? 0], 'MainUI');
}

export function onReceiveStall(): void {
  const { coin, diamond } = game.StallManager.getAllGoodsProfit().current;
  if (isAtRest() && (coin > 0 || diamond > 0)) game.SenderService.C2S_ReceiveSaleReward();
}
