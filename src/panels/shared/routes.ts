import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import type { ArgsOf, PanelKey } from '../../core/PanelConfig.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { text } from '../../core/words.ts';
import { UNDER_CONSTRUCTION } from '../../rules/buildings.ts';
import { CRAFT } from '../../rules/careers.ts';
import { FEATURE } from '../../rules/features.ts';
import { WAREHOUSE } from '../../rules/warehouse.ts';
import { allowsFeature } from './allows.ts';
import type { ShownThing } from './dialogArgs.ts';

/** A place where a thing can be had: a row of "JumpPosition" with its words. */
export interface Route {
  readonly id: number;
  readonly words: string;
}

/** The places for a thing; some have none. */
export function routesOf({ table }: ShownThing): Route[] {
  if (!table || !('jumpId' in table)) return [];
  return table.jumpId.map((id, i) => {
    const place = game.JsonTool.getExcelData('JumpPosition', id)?.ParamText;
    return { id, words: text(table.jumpText[i] ?? 0, place ? text(place) : '') };
  });
}

/** The row of "FunctionOpen" for a route, and its panel. Answers to requests open their panels by themselves. */
interface Way {
  readonly feature?: number;
  readonly go: () => void;
}

/** The column `JumpType` of routes that lead into a production building, and the route to the second kitchen. */
const INTO_PRODUCTION = 1;
const TO_SECOND_KITCHEN = 1002;

const ways: Readonly<Record<number, Way>> = {
  1003: { go: () => leaveFor('Backpack', WAREHOUSE) },
  1004: { go: () => game.SenderService.C2S_GetOrdersList({}) },
  1005: { feature: FEATURE.ships, go: () => game.SenderService.C2S_GetShippingOrdersList({}) },
  1006: { go: () => leaveFor('Invent', [CRAFT.sugar]) },
  1007: { go: () => leaveFor('Invent', [CRAFT.dough]) },
  9001: { feature: FEATURE.shops, go: () => game.SenderService.C2S_OpenMysteriousShop({}) },
  1068: { feature: FEATURE.bounties, go: () => leaveFor('BountyOrder', []) },
};

/** Leads from a panel to a place, or tells why it isn't open. */
export function follow(ctrl: PanelControl, id: number): void {
  const route = game.JsonTool.getExcelData('JumpPosition', id);
  if (route?.JumpType === INTO_PRODUCTION) return enter(ctrl, id, route.BuildId);
  if (id === 1069) return drawPrizes(ctrl);
  const way = ways[id];
  if (way && (!way.feature || allowsFeature(ctrl, way.feature))) way.go();
}

function enter(ctrl: PanelControl, route: number, buildingId: number): void {
  if (route === TO_SECOND_KITCHEN && !allowsFeature(ctrl, FEATURE.secondKitchen)) return;
  const building = game.SceneManager.getBuildingDataById(buildingId);
  if (building && building.state !== UNDER_CONSTRUCTION) leaveFor('Product', [building.id]);
  else ctrl.refuse(text(Show.notBuiltYet));
}

function drawPrizes(ctrl: PanelControl): void {
  if (game.LotteryManager.getAvailableLimitLotteryList().length) leaveFor('LimitLottery');
  else ctrl.refuse(text(Show.noBasketsNow));
}

/** Closes all panels and opens one over the main screen. */
export function leaveFor<K extends PanelKey>(key: K, args?: ArgsOf<K>): void {
  game.PanelManager.closeAllPanel();
  game.PanelManager.openPanel(key, args, 'MainUI');
}
