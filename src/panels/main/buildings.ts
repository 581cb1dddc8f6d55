import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { type BuildingInfo, isRuin } from '../../managers/town/buildingInfo.ts';
import { askForOrders } from '../../map/collect.ts';
import * as kinds from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';
import { FEATURE } from '../../rules/features.ts';
import { WAREHOUSE } from '../../rules/warehouse.ts';
import type { Command } from './buttons.ts';
import { ways } from './finding.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

// Works in the town that have a price.

export function unlockLand(main: MainUICtrl): void {
  const data = game.SceneManager.getNextPlot();
  if (!data) return main.refuse('');
  const TTS = [spoken(Say.openThisLand), spoken(Say.plot, data.displayNum), spoken(Say.required)].join(',');
  main.openOver('Dialog', [
    6,
    { data, title: text(Show.newLand), show: text(Show.openingTakes), TTS },
    () => clear(main, data.id),
  ]);
}

function clear(main: MainUICtrl, terrain_id: number): void {
  main.plot = terrain_id;
  game.SenderService.C2S_TerrainUnlock({ terrain_id });
}

const REPAIR_TASK = 1000018;

/** Whether a building is a ruin that the player can repair now. */
export function canBeRepaired(id = 0): boolean {
  const building = game.SceneManager.getBuildingInfoById(id);
  return !!building && isRuin(building) && game.RoleManager.getMainTaskInfo()?.currTaskId === REPAIR_TASK;
}

export function repair(main: MainUICtrl): void {
  const building = game.SceneManager.getBuildingInfoById(main.selectBuildingId);
  if (!building) return;
  const TTS = [spoken(Say.repairBuilding), spoken(Say.required)].join(',');
  const price = { data: building.table, title: text(Show.repair), show: text(Show.repairTakes), TTS };
  main.openOver('Dialog', [6, price, () => beginRepair(main, building.id)]);
}

function beginRepair(main: MainUICtrl, building_seq_id: number): void {
  // The list below the building's entry had only the repair.
  main.goTo(ways.building(building_seq_id));
  game.SenderService.C2S_Scene_FixBuilding({ building_seq_id });
}

/** The actions of the buildings that stand in town from the start. */
const purposes: Readonly<Record<number, Command>> = {
  [kinds.WAREHOUSE_BUILDING]: { press: (main) => main.open('Backpack', WAREHOUSE) },
  [kinds.ORDER_BOARD]: {
    feature: FEATURE.goodsOrders,
    press: askForOrders,
  },
  [kinds.DOCK]: {
    feature: FEATURE.ships,
    press: (main) => main.askFor('C2S_GetShippingOrdersList', (ships) => main.open('ShipOrder', ships)),
  },
  [kinds.SUGAR_STUDIO]: { press: (main) => main.open('Invent', [CRAFT.sugar]) },
  [kinds.DOUGH_WORKSHOP]: { press: (main) => main.open('Invent', [CRAFT.dough]) },
  [kinds.STALL]: {
    press: (main) => main.askFor('C2S_GetSaleShopInfo', () => main.open('Stall'), 'S2C_GetAllSaleShopInfo'),
  },
  [kinds.SCHOOL]: { press: (main) => main.open('School', [game.CareerManager.getCareerList()[0]?.id ?? 0]) },
};

const produce = ({ id, buildingId }: BuildingInfo): Command => ({
  feature: buildingId === kinds.SECOND_KITCHEN ? 47 : undefined,
  press: (main) => main.open('Product', [id]),
});

const entertain = (building: BuildingInfo): Command => ({
  press(main) {
    main.selectBuildingId = building.id;
    if (!isRuin(building)) main.open('EntertainmentBuilding', [building.id]);
    else if (canBeRepaired(building.id)) main.offerRepair(building);
    else main.refuse(text(Show.ruinNeedsMainTask));
  },
});

/** A tapped decoration moves a little, but opens nothing. */
const nudge = ({ id }: BuildingInfo): Command => ({
  press(main) {
    const decoration = main.home?.getBuildingById(id);
    if (decoration) game.BuildingManager.buildingClickAnim(decoration.sprite);
  },
});

export function commandIn(building: BuildingInfo): Command | undefined {
  if (building.table.type === kinds.DECORATION) return nudge(building);
  if (building.table.type === kinds.PRODUCTION) return produce(building);
  if (building.table.type === kinds.ENTERTAINMENT) return entertain(building);
  return building.table.type === kinds.FUNCTION ? purposes[building.buildingId] : undefined;
}
