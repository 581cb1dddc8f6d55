import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { entry, type FocusItem, helpEntry, nameFor, nameOf, rowEntry, spoken } from '../../core/words.ts';
import type { SaleGoodsInfo, StallTab } from '../../managers/shops/StallManager.ts';
import { COMMON, SPECIAL } from '../../rules/stall.ts';
import { hotRow, isHot, percentOf, placeNames, priceOfOne, type StallGoods, timeOfOne } from './stallGoods.ts';

function placeWords(stack?: SaleGoodsInfo): string[] {
  const { remainCount, remainTime } = game.StallManager.getRemainGoodsCountAndTime(stack);
  if (!stack || !remainCount) return [spoken(Say.emptySpot)];
  return [
    spoken(Say.goodsName, nameOf(game.JsonTool.getExcelData('ItemCfg', stack.itemId))),
    ...(isHot(stack) ? [spoken(Say.inDemand)] : []),
    spoken(Say.goodsLeft, remainCount),
    spoken(Say.allSoldIn, game.Utilities.formatCountdownTwoUnits(remainTime)),
  ];
}

export function stallEntries(): FocusItem[] {
  const { StallManager } = game;
  const { current: profit } = StallManager.getAllGoodsProfit();
  return [
    entry(
      'OpenHotBtn',
      spoken(Say.demandBoard),
      spoken(hotRow(StallManager.curHotId)?.outsideTts ?? 0),
      spoken(Say.tapToHearDemand),
    ),
    entry(
      'OpenCommonButton',
      spoken(Say.marketStall, placeNames.length),
      spoken(StallManager.hasSaleGoods() ? Say.goodsOnSale : Say.nothingOnSale),
    ),
    entry(
      'SpecialBtn',
      spoken(Say.treasures),
      ...placeWords(StallManager.getGoodsInfo(SPECIAL, 1)),
      spoken(Say.tapToChooseGoods),
    ),
    entry('GetBtn', spoken(Say.collectTakings)),
    entry('ProfitRepeat', spoken(Say.coinsWaiting, profit.coin), spoken(Say.gemsWaiting, profit.diamond)),
    entry('SpineSound', spoken(Say.greetKeeper)),
    helpEntry(),
  ];
}

export function hotEntries(): FocusItem[] {
  const { StallManager } = game;
  const [now, next] = [StallManager.curHotId, StallManager.nextHotId].map(hotRow);
  const wait = spoken(Say.nextDemandIn, game.Utilities.formatCountdownTwoUnits(StallManager.hotUpdateTime));
  return [
    entry(
      'RepeatTTS',
      spoken(Say.demandNow),
      spoken(now?.insideTts ?? 0, percentOf(now)),
      spoken(Say.tapToRepeatDemand),
    ),
    entry(
      'RepeatTTS',
      spoken(Say.demandNext),
      spoken(next?.insideTts ?? 0, percentOf(next)),
      wait,
      spoken(Say.tapToRepeatDemand),
    ),
  ];
}

export const placeEntries = (): FocusItem[] =>
  placeNames.map(({ heard }, index) => {
    const words = placeWords(game.StallManager.getGoodsInfo(COMMON, index + 1));
    return rowEntry('Button_List_1', index, index + 1, spoken(heard), ...words, spoken(Say.tapToChooseGoods));
  });

export const tabEntries = (tabs: readonly StallTab[]): FocusItem[] => [
  entry('AllBtn', spoken(Say.allGoods)),
  ...tabs.map(({ tts, type }, index) => rowEntry('Button_List_3', index, type, tts)),
];

function priceWords(goods: StallGoods): string {
  const price = priceOfOne(goods);
  return spoken(
    Say.eachBrings,
    price,
    nameFor(price, game.JsonTool.getExcelData('CurrencyCfg', goods.stallTable.rewardId)),
  );
}

export const goodsEntries = (goods: readonly StallGoods[]): FocusItem[] =>
  goods.map((data, index) => {
    const words = [
      spoken(data.shopType === SPECIAL ? Say.treasureName : Say.goodsName, nameOf(data.table)),
      ...(data.hot ? [spoken(Say.inDemand)] : []),
      priceWords(data),
      spoken(Say.stockForStall, data.count),
      ...(data.upCount ? [spoken(Say.onSaleHere, data.upCount)] : []),
      spoken(Say.tapToChooseStack),
    ];
    return rowEntry('Button_List_4', index, data, ...words);
  });

export const operationEntries = (goods: StallGoods): FocusItem[] => [
  entry('AddBtn', spoken(Say.putOnSale)),
  ...(goods.upCount ? [entry('DownBtn', spoken(Say.takeBack))] : []),
  entry('ItemInfoBtn', spoken(Say.aboutGoods)),
];

export function goodsWords(goods: StallGoods): string {
  const category = game.JsonTool.getExcelData('ItemTypeTranslate', goods.type);
  return [
    nameOf(goods.table),
    spoken(Say.oneOfCategory, category ? game.StringUtil.getString('TextItem', category.textId) : ''),
    spoken(Say.stockForStall, goods.count),
    priceWords(goods),
    spoken(Say.oneSellsIn, timeOfOne(goods)),
  ].join(',');
}
