import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { buildingName, spoken, text } from '../../core/words.ts';
import { workOn } from '../../managers/town/buildingInfo.ts';
import type { CostInfo } from '../../net/proto.gen.ts';
import { UPGRADING } from '../../rules/buildings.ts';
import { SPEED_UP_ITEM, speedUpPrice, type Timer, TOO_LATE, timeLeft } from '../../rules/speedUp.ts';
import { Cost, type CostArgs, inGems } from './costArgs.ts';

/** The opening arguments of "SpeedUp": the timer in milliseconds, and the function that sends the request. */
export type SpeedUpArgs = readonly [total: number, start: number, skipped: number, confirm: (count: number) => void];

/** Some work that can be sped up. */
export interface SpeedUp {
  readonly timer: Timer;
  readonly name?: string;
  /** Asks how many speed-up items to spend. */
  readonly spend: () => void;
  /** The arguments of the cost dialog, for players without such items. */
  readonly cost: readonly [kind: Cost, ids: readonly number[]];
}

/** Speeds up some work, unless it is almost finished. */
export function speedUp(ctrl: PanelControl, { timer, name, spend, cost }: SpeedUp): void {
  const now = game.ServerTimeManager.serverTime;
  const left = timeLeft(timer, now);
  if (left <= TOO_LATE) return ctrl.refuse(text(Show.almostDone), spoken(Say.almostDone));
  if (game.ItemManager.getItem(SPEED_UP_ITEM)) return spend();
  const price = game.ItemManager.getListByArray(inGems(speedUpPrice(left)));
  ctrl.openOver('CostDialog', [price, ...cost, { name, end: now + left }] satisfies CostArgs);
}

/** Requests less time for the work on a building. */
const shorten = (building_seq_id: number, count: number, use_currency: boolean): void =>
  game.SenderService.C2S_BuildingSpeedUp({
    building_seq_id,
    count,
    use_currency,
    upgrade: game.SceneManager.getBuildingInfoById(building_seq_id)?.state === UPGRADING,
  });

export function speedUpBuilding(ctrl: PanelControl, id: number): void {
  const building = game.SceneManager.getBuildingInfoById(id);
  const timer = building && workOn(building);
  if (!timer) return;
  const confirm = (count: number) => shorten(id, count, false);
  const args: SpeedUpArgs = [timer.total, timer.start, timer.skipped, confirm];
  const name = buildingName(building.buildingId);
  speedUp(ctrl, { timer, name, spend: () => ctrl.openOver('SpeedUp', args), cost: [Cost.Building, [id]] });
}

/** The requests that pay for speed with gems, by the purpose of the cost dialog. */
export const payments: { readonly [kind in Cost]?: (count: number, ids: readonly number[]) => void } = {
  [Cost.Building]: (count, [id = 0]) => shorten(id, count, true),
  [Cost.Production]: (count, [building_seq_id, produce_seq_id, produce_line_id]) =>
    game.SenderService.C2S_SpeedUpProduction({
      building_seq_id,
      produce_seq_id,
      count,
      use_currency: true,
      produce_line_id,
    }),
  [Cost.Ship]: (count, [cargo_ship_id]) =>
    game.SenderService.C2S_CargoShipSpeedup({ cargo_ship_id, count, use_currency: true }),
  [Cost.Study]: (count, [profession_id, sub_attribute_id]) =>
    game.SenderService.C2S_LearnSpeedUp({ profession_id, sub_attribute_id, count, use_currency: true }),
  [Cost.Bounty]: (count, [task_index]) =>
    game.SenderService.C2S_BountyTaskSpeedup({ task_index, count, use_currency: true }),
};

/** The words after some work was sped up. */
export const spentText = (cost: CostInfo | null): string =>
  cost ? spoken(Say.spedUpWith, game.ItemManager.getListTTSByCostInfo(cost)) : '';
