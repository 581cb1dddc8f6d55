import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { pictureOf, uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { ease, Label, type Node, tweens } from '../../engine/index.ts';
import type { StallTab, Takings } from '../../managers/shops/StallManager.ts';
import { COMMON, SPECIAL, stallPlaces } from '../../rules/stall.ts';
import { COINS, GEMS } from '../../rules/things.ts';
import { hop } from '../shared/hop.ts';
import { pulse } from '../shared/pulse.ts';
import { artIn, artOf } from '../shared/thing.ts';
import { hotRow, isHot, percentOf, placeNames, priceOfOne, type StallGoods, timeOfOne } from './stallGoods.ts';

const PULSE_TASK = 'Money';
const HOT_TASK = 'Stall_Hot_Refresh';

/** The plates of rows in lists: of the chosen one, and of the others. */
const tabPlates = [Picture.selectedStallTab, Picture.stallTab] as const;
const goodsPlates = [Picture.selectedGoodsCell, Picture.goodsCell] as const;

/** The looks of the purse, with the coins from which each shows. */
const purses = [
  { from: 2000, picture: Picture.fullPurse },
  { from: 500, picture: Picture.purse },
  { from: 1, picture: Picture.smallPurse },
] as const;

const currencySign = (id: number): string => pictureOf(game.JsonTool.getExcelData('CurrencyCfg', id));

export class StallMethod extends PanelMethod {
  static closeBoxes(root: RootOf<'Stall'>): void {
    game.TimerManager.removeTask(HOT_TASK);
    // Drawn in front of the coins that rise from the purse.
    const closed = { visible: false, zOrder: 1 };
    fill(root, { Warehouse: closed, HotSale: closed });
  }

  static endTasks(): void {
    game.TimerManager.removeTask(PULSE_TASK);
    game.TimerManager.removeTask(HOT_TASK);
  }

  // ---- the places ----

  static initPlaces(root: RootOf<'Stall'>): void {
    fill(root, { 'Common.List_1': Array.from({ length: stallPlaces[COMMON] ?? 0 }, (_, i) => ({ data: i + 1 })) });
    StallMethod.drawPlaces(root);
  }

  static drawPlaces(root: RootOf<'Stall'>): void {
    const list = root.find('Common.List_1');
    for (const i of list.array.keys()) StallMethod.drawPlace(list.cellAt(i), COMMON, i + 1);
    StallMethod.drawPlace(root.find('Special'), SPECIAL, 1);
  }

  /** In play by sight, goods that were just put up for sale hop. */
  static playPut(root: RootOf<'Stall'>, kind: number, place: number): void {
    const cell = root.find('Common.List_1').cellAt(place - 1);
    hop(kind === SPECIAL ? root.find('Special.Item.Icon') : cell?.find('Item.Icon'));
  }

  /** Draws a place, empty if everything is sold. */
  static drawPlace(box: Node | undefined, kind: number, place: number): void {
    const stack = game.StallManager.getGoodsInfo(kind, place);
    if (!box) return;
    const { remainCount, remainTime } = game.StallManager.getRemainGoodsCountAndTime(stack);
    const isSelling = remainCount > 0;
    fill(box, { Bg: { visible: !isSelling }, Item: { visible: isSelling } });
    if (!stack || !isSelling) return;
    fill(box, {
      ...artIn('Item', { table: game.JsonTool.getExcelData('ItemCfg', stack.itemId) }),
      'Item.Hot': { visible: isHot(stack) },
      'Item.Count': game.StringUtil.formatNumber(remainCount),
      'Item.Time.Label': game.Utilities.shortCountdown(remainTime),
    });
  }

  // ---- what was earned ----

  static drawProfit(root: RootOf<'Stall'>, { coin, diamond }: Takings): void {
    fill(root, {
      'Profit.Frame.List_2': [
        { Label: `${currencySign(COINS)} ${text(Show.takings, coin)}` },
        { Label: `${currencySign(GEMS)} ${text(Show.takings, diamond)}` },
      ],
      GetBtn: { gray: !coin && !diamond },
    });
    StallMethod.drawPurse(root.find('Money'), coin);
  }

  static drawPurse(purse: Node, coins: number): void {
    const picture = purses.find(({ from }) => coins >= from)?.picture ?? 0;
    game.TimerManager.removeTask(PULSE_TASK);
    fill(purse.parentNode, { Money: { skin: uiPicture(picture), gray: !picture } });
    if (picture) pulse(PULSE_TASK, purse, 1.95, 2.05);
  }

  static floatProfit(root: RootOf<'Stall'>, { coin, diamond }: Takings): void {
    if (coin > 0) StallMethod.floatLabel(root, `+${coin} ${currencySign(COINS)}`, '#feefca', -20, 150);
    if (diamond > 0) StallMethod.floatLabel(root, `+${diamond} ${currencySign(GEMS)}`, '#89d6ff', 20, 100);
  }

  static floatLabel(root: RootOf<'Stall'>, words: string, color: string, down: number, way: number): void {
    const purse = root.find('Money');
    const y = purse.y - 30 + down;
    const look = { name: 'Float', text: words, color, fontSize: 30, bold: true, stroke: 4, strokeColor: '#5b3a1e' };
    const label = root.add(Object.assign(new Label(), look, { x: purse.x + 50, y }));
    const end = { y: y - way, alpha: 0 };
    tweens.to(label, end, 1500, { ease: ease.Sinusoidal.Out, done: () => label.destroy() });
  }

  // ---- what sells best ----

  static drawDiscount(root: RootOf<'Stall'>): void {
    fill(root, { 'Discount.Label': text(hotRow(game.StallManager.curHotId)?.outsideText ?? 0) });
  }

  static openHotSale(root: RootOf<'Stall'>): void {
    const [now, next] = [game.StallManager.curHotId, game.StallManager.nextHotId].map(hotRow);
    StallMethod.closeBoxes(root);
    fill(root, {
      HotSale: { visible: true },
      'HotSale.Bg.Now.Label': text(now?.insideText ?? 0, percentOf(now)),
      'HotSale.Bg.Now.Label.Hot': { visible: Number(now?.discount) > 1 },
      'HotSale.Bg.Next.Label': text(next?.insideText ?? 0, percentOf(next)),
    });
    game.TimerManager.addInterval(HOT_TASK, 1000, () => {
      const left = game.Utilities.formatCountdownTwoUnits(game.StallManager.hotUpdateTime);
      fill(root, { 'HotSale.Bg.Next.Refresh.Label': left });
    });
  }

  // ---- the goods to choose from ----

  static openChooser(root: RootOf<'Stall'>, kind: number, place: number, tabs: readonly StallTab[]): void {
    StallMethod.closeBoxes(root);
    fill(root, {
      Warehouse: { visible: true },
      'Warehouse.Bg.Title.Label': text(kind === SPECIAL ? Show.treasures : (placeNames[place - 1]?.shown ?? 0)),
      'Warehouse.Bg.List_3': tabs.map(({ type, name }) => ({ Bg: '', Label: name, data: type })),
    });
  }

  static selectCategory(root: RootOf<'Stall'>, category?: number): void {
    const plate = (of?: unknown) => uiPicture(tabPlates[of === category ? 0 : 1]);
    const list = root.find('Warehouse.Bg.List_3');
    list.array = list.array.map((row) => ({ ...row, Bg: plate(row.data) }));
    fill(root, { 'Warehouse.Bg.All.Bg': plate() });
  }

  static initGoods(root: RootOf<'Stall'>, goods: readonly StallGoods[], chosen?: StallGoods): void {
    fill(root, {
      'Warehouse.Bg.Frame.List_4': goods.map((data) => ({
        Bg: uiPicture(goodsPlates[data.id === chosen?.id ? 0 : 1]),
        Icon: artOf(data).Icon,
        Name: game.ItemManager.getItemResByQuality(data.table).colorName,
        Hot: { visible: !!data.hot },
        Number: { visible: !!data.upCount },
        'Number.Label': text(Show.onSaleHere, data.upCount ?? 0),
        'Profit.Label': `${currencySign(data.stallTable.rewardId)} ${text(Show.valueOfOne, priceOfOne(data))}`,
        'Profit.Image': { visible: !!data.hot },
        data,
      })),
    });
    StallMethod.drawDetails(root, chosen);
  }

  static drawDetails(root: RootOf<'Stall'>, goods?: StallGoods): void {
    fill(root, {
      'Warehouse.Frame.List_2': goods ? detailsOf(goods) : [],
      'Warehouse.Frame.Time': { visible: !!goods },
      'Warehouse.Frame.Time.Label': goods ? text(Show.valueOfOne, timeOfOne(goods)) : '',
    });
    const canTakeDown = !!goods?.upCount;
    const add = root.find('Warehouse.Bg.AddBtn');
    add.layout = { ...add.layout, centerX: canTakeDown ? 140 : 0 };
    fill(root, { 'Warehouse.Bg.DownBtn': { visible: canTakeDown } });
  }
}

function detailsOf(goods: StallGoods) {
  const { JsonTool, ItemManager, StringUtil } = game;
  const paid = JsonTool.getExcelData('CurrencyCfg', goods.stallTable.rewardId);
  const category = JsonTool.getExcelData('ItemTypeTranslate', goods.type);
  const detail = (Icon: string, text: string, isUp = false) => ({
    Icon,
    Label: text,
    UP: { visible: isUp },
  });
  return [
    detail(artOf(goods).Icon, ItemManager.getItemResByQuality(goods.table).colorName),
    detail(artOf({ table: paid }).Icon, text(Show.valueOfOne, priceOfOne(goods)), !!goods.hot),
    detail(uiPicture(Picture.selling), category ? StringUtil.getString('TextItem', category.textId) : ''),
    detail(uiPicture(Picture.warehouse), String(goods.count)),
  ];
}
