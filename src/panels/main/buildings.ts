import { game } from '../../core/game.ts';
import { text } from '../../core/words.ts';
import { type BuildingInfo, isRuin } from '../../managers/town/buildingInfo.ts';
import * as kinds from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';
import { FEATURE } from '../../rules/features.ts';
import type { Command } from './buttons.ts';
import { canBeRepaired } from './works.ts';

/** The actions of the buildings that stand in town from the start. */
const purposes: Readonly<Record<number, Command>> = {
  [kinds.WAREHOUSE]: { press: (main) => main.open('Backpack', 102) },
  [kinds.ORDER_BOARD]: {
    feature: FEATURE.goodsOrders,
    press(main) {
      main.openOrder = true;
      game.SenderService.C2S_GetOrdersList();
    },
  },
  [kinds.DOCK]: {
    feature: FEATURE.ships,
    press(main) {
      main.openShipOrder = true;
      game.SenderService.C2S_GetShippingOrdersList();
    },
  },
  [kinds.SUGAR_STUDIO]: { press: (main) => main.open('Invent', [CRAFT.sugar]) },
  [kinds.DOUGH_WORKSHOP]: { press: (main) => main.open('Invent', [CRAFT.dough]) },
  [kinds.STALL]: {
    press(main) {
      main.openStall = true;
      game.SenderService.C2S_GetSaleShopInfo();
    },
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
    else if (canBeRepaired(building.id)) main.offerRepair(building.id);
    else main.refuse(text(72907));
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
