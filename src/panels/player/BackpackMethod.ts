import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { currencyPicture, uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, nameOf, priced, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { SPEED_UP_ITEM } from '../../rules/speedUp.ts';
import { COINS, GEMS } from '../../rules/things.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { routesOf } from '../shared/routes.ts';
import { lackWords, priceCells, saleOf } from '../shared/thing.ts';

export type Inventory = typeof BACKPACK | typeof WAREHOUSE;

/** The tabs of the backpack and the warehouse: rows of "TabType" with their names and signs. */
export const tabs = {
  [BACKPACK]: [
    { name: Show.supplies, picture: Picture.crate, type: 1111 },
    { name: Show.items, picture: Picture.bag, type: 2222 },
    { name: Show.keepsakes, picture: Picture.gem, type: 3333 },
  ],
  [WAREHOUSE]: [
    { name: Show.all, picture: Picture.allThings, type: 5555 },
    { name: Show.dishes, picture: Picture.crate, type: 6666 },
    { name: Show.handicrafts, picture: Picture.lollipop, type: 7777 },
  ],
} as const;

/** An item in cells that each hold a part of it. Speed-up items have one cell, because they count seconds. */
function stacksOf(item: ItemRecord) {
  const { id, count, table } = item;
  const most = id === SPEED_UP_ITEM ? count : Math.min(table.maxCount || count, count);
  return Array.from({ length: Math.ceil(count / most) }, (_, i) => ({ item, count: Math.min(most, count - i * most) }));
}

export type Stack = ReturnType<typeof stacksOf>[number];

export function stacksIn(tab: number): Stack[] {
  const kinds = game.JsonTool.getExcelData('TabType', tab)?.itemType ?? [];
  const items = kinds.flatMap((kind) => game.ItemManager.getItemList(kind));
  return items.sort((a, b) => a.table.order - b.table.order || a.id - b.id).flatMap(stacksOf);
}

/** The next expansion of the warehouse; undefined after the last one. */
export const nextExpansion = (): Expansion | undefined =>
  game.JsonTool.findRow('WarehouseExpansion', game.ItemManager.getWarehouseInfo().addTimes + 1);

type Expansion = Tables['WarehouseExpansion'];

/** The height of the backpack's grid, which has no line for the capacity. */
const GRID = 965;
const TALL_GRID = 1055;

/** What lies behind the things as long as none of them scrolls: their number, and the node. */
const behind = { [BACKPACK]: [28, 'Places'], [WAREHOUSE]: [24, 'Shelves'] } as const;

/** The size of story items, which are larger than others. */
const ICON = 75;
const STORY_ICON = 95;

export const costOf = ({ costType: types, costId: ids, costNum: counts }: Expansion) => ({ types, ids, counts });

export class BackpackMethod extends PanelMethod {
  static initUI(root: RootOf<'Backpack'>, inventory: Inventory): void {
    const isWarehouse = inventory === WAREHOUSE;
    fill(root, {
      QueryBtn: { visible: isWarehouse },
      Lamp: { visible: !isWarehouse },
      'Currency.CurrencyBtn': { visible: !isWarehouse },
      'Bg_2.info1Button': { visible: isWarehouse },
      'Bg_2.List_2': { height: isWarehouse ? GRID : TALL_GRID },
      'Bg_2.Line': { visible: isWarehouse },
      'Bg_2.Image': { visible: isWarehouse, skin: uiPicture(Picture.warehouseRoom) },
      'Bg_2.Capacity': { visible: isWarehouse },
      'Bg_2.Button_Capacity': { visible: isWarehouse },
    });
  }

  static initTabs(root: RootOf<'Backpack'>, inventory: Inventory): void {
    fill(root, {
      List_1: tabs[inventory].map(({ name, picture, type }) => ({
        Tab: uiPicture(picture),
        Name: text(name),
        data: [inventory, type],
      })),
    });
  }

  static initCurrency(root: RootOf<'Backpack'>): void {
    const { ItemManager, StringUtil } = game;
    const canRecharge = checkFunctionOpen(FEATURE.recharge);
    fill(root.find('Currency'), {
      'Image_1.Image': currencyPicture(COINS),
      'Image_1.Label': StringUtil.formatNumber(ItemManager.getCurrencyCount(COINS)),
      'Image_2.Image': currencyPicture(GEMS),
      'Image_2.Label': ItemManager.getCurrencyCount(GEMS),
      'Image_2.Icon': { visible: canRecharge },
      'Image_2.RechargeBtn': { visible: canRecharge },
    });
  }

  static initItems(root: RootOf<'Backpack'>, stacks: readonly Stack[], inventory: Inventory): void {
    const [most, ground] = behind[inventory];
    for (const [, name] of Object.values(behind))
      fill(root, { [`Bg_2.${name}`]: { visible: name === ground && stacks.length <= most } });
    fill(root, {
      'Bg_2.List_2': stacks.map(({ item, count }) => {
        const isStory = item.type === ItemType.Story_Item;
        const { getTokenResByQuality, getItemResByQuality } = game.ItemManager;
        const { bg, icon } = isStory ? getTokenResByQuality(item.table) : getItemResByQuality(item.table);
        const size = isStory ? STORY_ICON : ICON;
        return {
          Bg: bg,
          Item: { skin: icon, width: size, height: size },
          TimeText: '',
          NumberText: game.Utilities.accelerateTime(item.id, count),
          data: item,
        };
      }),
    });
  }

  /** Items that are being sold don't count, though the store still has them. */
  static initCapacity(root: RootOf<'Backpack'>, sold: number): void {
    const { ItemManager } = game;
    fill(root, {
      'Bg_2.Capacity': text(
        Show.capacityUsed,
        ItemManager.getUsedWarehouseCount() - sold,
        ItemManager.getWarehouseMax(),
      ),
      'Bg_2.Button_Capacity': { gray: !nextExpansion() },
    });
  }

  // ---- boxes ----

  /** Items that can't be sold have only a description. */
  static initItemBox(root: RootOf<'Backpack'>, { table }: ItemRecord): void {
    const canSell = !!table.canSell;
    fill(root.find('Item'), {
      Name: nameOf(table),
      Des: game.StringUtil.getString('TextItem', table.desId),
      Bg_4: { visible: canSell },
      SellButton: { visible: canSell },
      SureBtn: { visible: !canSell },
    });
    fill(root, { Item: { visible: true } });
  }

  static drawSale(root: RootOf<'Backpack'>, item: ItemRecord, count: number): void {
    fill(root.find('Item'), {
      'Bg_4.Number': count,
      'SellButton.Icon': currencyPicture(item.table.sellPriceId),
      'SellButton.Price': saleOf(item, count).price,
    });
  }

  static initExpansion(root: RootOf<'Backpack'>, row: Expansion): void {
    fill(root.find('CapacityUp'), {
      Label: text(Show.roomForMoreThings, row.addNum),
      'Bottom.List_9': priceCells(costOf(row)),
    });
    fill(root, { CapacityUp: { visible: true } });
  }

  static closeBoxes(root: RootOf<'Backpack'>): void {
    fill(root, { Item: { visible: false }, CapacityUp: { visible: false } });
  }

  static scrollTo(root: RootOf<'Backpack'>, index: number): void {
    root.find('Bg_2.List_2').scrollTo(index);
  }

  static initFirstListByA11y(inventory: Inventory, sold: number): FocusItem[] {
    const places = tabs[inventory].map(({ name, type }, index) =>
      rowEntry('Button_List_1', index, [inventory, type], text(name)),
    );
    if (inventory !== WAREHOUSE) return [...places, entry('CurrencyBtn', spoken(Say.coinsAndGems))];
    const { ItemManager } = game;
    return [
      ...places,
      entry(
        'Button_Capacity',
        spoken(Say.capacity),
        spoken(Say.roomFor, ItemManager.getWarehouseMax()),
        spoken(Say.stored, ItemManager.getUsedWarehouseCount() - sold),
        spoken(nextExpansion() ? Say.tapForMoreRoom : Say.warehouseAtMaximum),
      ),
      helpEntry(),
    ];
  }

  static initItemsByA11y(stacks: readonly Stack[]): FocusItem[] {
    return stacks.map(({ item, count }, index) => {
      const { table } = item;
      const about = spoken(
        Say.itemSummary,
        nameOf(table),
        game.ItemManager.getTextByQuality(table.quality),
        game.Utilities.accelerateTime(item.id, count),
        game.StringUtil.getString('TextItem', table.desId),
      );
      const routes = routesOf(item).map(({ words }) => words);
      const more = [routes.join(','), ...(table.canSell ? [spoken(Say.youCanSellIt)] : [])].filter(Boolean);
      return rowEntry('Button_List_2', index, item, (about + more.join(',')).trim());
    });
  }

  static initCurrencyByA11y(): FocusItem[] {
    const held = game.ItemManager.getAllCurrencies().filter(({ table, count }) => table.ttsPlay && count);
    const amounts = held.map(({ table, count }) => `${nameOf(table)}, ${spoken(Say.itemStock, count)}`);
    return amounts.length ? [entry('RepeatBtn', ...amounts)] : [];
  }

  static initExpansionByA11y(): FocusItem[] {
    const row = nextExpansion();
    if (!row) return [];
    const things = game.ItemManager.getListByArray(costOf(row));
    const price = game.ItemManager.getListTTSByItemList(things);
    return [
      priced(
        price,
        'Button_Capacity_Sure',
        spoken(Say.roomForMoreThings, row.addNum),
        ...lackWords(things),
        spoken(Say.confirmOrGoBack),
      ),
    ];
  }

  static initSaleByA11y(item: ItemRecord | undefined, count: number): FocusItem[] {
    if (!item) return [];
    const { price, currency } = saleOf(item, count);
    return [entry('SellButton', spoken(Say.sellFor, count, soMany(price, currency)))];
  }
}
