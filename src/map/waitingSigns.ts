import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { uiPicture } from '../core/uiPicture.ts';
import type { ThingRow } from '../managers/items/itemLists.ts';
import { anyDue } from '../managers/redpoints/news.ts';
import { type BuildingInfo, isRuin } from '../managers/town/buildingInfo.ts';
import { ENTERTAINMENT, ORDER_BOARD, PRODUCTION, SCHOOL, STALL } from '../rules/buildingKinds.ts';
import { FINISHED } from '../rules/production.ts';
import { COINS } from '../rules/things.ts';
import { showBubble } from './bubble.ts';
import { onClickEntertainment, onClickOrder, onClickSchool, onReceiveProduct, onReceiveStall } from './collect.ts';
import { getHaveRankReward } from './idleRewards.ts';

const STALL_TIMER = 'Stall_Revive_Timer';

const town = () => game.BuildingManager.getUtil('Home');
const kindOf = (buildingId: number) => town()?.getBuildingByDataId(buildingId);

const pictureOf = (row: ThingRow | undefined): string => (row ? game.ItemManager.getItemResByQuality(row).icon : '');

/** The idle reward of a building, once it can be collected. */
function idlePicture(id: number): string | undefined {
  const { haveRankReward, itemList } = getHaveRankReward(id);
  return haveRankReward ? pictureOf(itemList?.[0]?.table) : undefined;
}

/** The first product that is finished. */
function productPicture({ productionLine }: BuildingInfo): string | undefined {
  const done = productionLine.flatMap((line) => line.productQueue).find(({ state }) => state === FINISHED);
  const product = done && game.JsonTool.getExcelData('ProductsCostCfg', done.productId);
  return product && pictureOf(game.JsonTool.getExcelData('ItemCfg', product.itemId));
}

/** Shows over a production building that products can be collected. */
export function updateReceiveState(id: number, info: BuildingInfo): void {
  if (info.table.type !== PRODUCTION) return;
  const picture = info.state ? undefined : (productPicture(info) ?? idlePicture(id));
  const waiting = picture !== undefined && { picture, press: () => onReceiveProduct(id) };
  showBubble(town()?.getBuildingById(id), 'Product_Recive', waiting);
}

/** Shows over an entertainment building that a gift for its level or an idle reward waits. */
export function updateEntertainmentState(id: number, info: BuildingInfo): void {
  if (info.table.type !== ENTERTAINMENT) return;
  const gift = game.SceneManager.hasEntertainmentReward(info) ? uiPicture(Picture.prize) : undefined;
  const picture = info.state || isRuin(info) ? undefined : (gift ?? idlePicture(id));
  const waiting = picture !== undefined && { picture, press: () => onClickEntertainment(id) };
  showBubble(town()?.getBuildingById(id), 'Other_Bubble', waiting);
}

/** Shows at the order board that something waits there; a tap on the sign leads to the orders. */
export function updateOrderBubbleState(isOn: boolean): void {
  showBubble(
    kindOf(ORDER_BOARD),
    'Building_School',
    isOn && { picture: uiPicture(Picture.ready), press: onClickOrder },
  );
}

export function updateOrderState(): void {
  if (kindOf(ORDER_BOARD)) updateOrderBubbleState(game.OrderManager.hasNews());
}

/** Shows at the school that a study has finished, or that a first maker can be congratulated. */
export function updateSchoolState(): void {
  const school = kindOf(SCHOOL);
  const isReady = school && anyDue('studyOver', 'firstMaker');
  showBubble(school, 'Building_School', isReady && { picture: uiPicture(Picture.ready), press: onClickSchool });
}

/** From now on, shows at the stall whenever takings wait. */
export function updateStallState(): void {
  if (!kindOf(STALL)) return;
  const picture = pictureOf(game.JsonTool.getExcelData('CurrencyCfg', COINS));
  game.TimerManager.removeTask(STALL_TIMER);
  game.TimerManager.addInterval(STALL_TIMER, 1000, () => {
    const { coin, diamond } = game.StallManager.getAllGoodsProfit().current;
    showBubble(kindOf(STALL), 'Other_Bubble', (coin > 0 || diamond > 0) && { picture, press: onReceiveStall });
  });
}
