import { game } from '../../core/game.ts';
import { entry, type FocusItem, helpEntry, nameFor, nameOf, rowEntry, spoken } from '../../core/words.ts';
import type { SaleGoodsInfo, StallTab } from '../../managers/shops/StallManager.ts';
import { COMMON, SPECIAL } from '../../rules/stall.ts';
import { hotRow, isHot, percentOf, placeNames, priceOfOne, type StallGoods, timeOfOne } from './stallGoods.ts';

function placeWords(stack?: SaleGoodsInfo): string[] {
  const { remainCount, remainTime } = game.StallManager.getRemainGoodsCountAndTime(stack);
  if (!stack || !remainCount) return [spoken(10751)];
  return [
    spoken(10745, nameOf(game.JsonTool.getExcelData('ItemCfg', stack.itemId))),
    ...(isHot(stack) ? [spoken(10746)] : []),
    spoken(10747, remainCount),
    spoken(10748, game.Utilities.formatCountdownTwoUnits(remainTime)),
  ];
}

export function stallEntries(): FocusItem[] {
  const { StallManager } = game;
  const { current: profit } = StallManager.getAllGoodsProfit();
  return [
    entry('OpenHotBtn', spoken(10736), spoken(hotRow(StallManager.curHotId)?.outsideTts ?? 0), spoken(10737)),
    entry('OpenCommonButton', spoken(10738, placeNames.length), spoken(StallManager.hasSaleGoods() ? 10739 : 10740)),
    entry('SpecialBtn', spoken(10752), ...placeWords(StallManager.getGoodsInfo(SPECIAL, 1)), spoken(10750)),
    entry('GetBtn', spoken(10757)),
    entry('ProfitRepeat', spoken(10761, profit.coin), spoken(10762, profit.diamond)),
    entry('SpineSound', spoken(10764)),
    helpEntry(),
  ];
}

export function hotEntries(): FocusItem[] {
  const { StallManager } = game;
  const [now, next] = [StallManager.curHotId, StallManager.nextHotId].map(hotRow);
  const wait = spoken(10853, game.Utilities.formatCountdownTwoUnits(StallManager.hotUpdateTime));
  return [
    entry('RepeatTTS', spoken(10786), spoken(now?.insideTts ?? 0, percentOf(now)), spoken(10788)),
    entry('RepeatTTS', spoken(10787), spoken(next?.insideTts ?? 0, percentOf(next)), wait, spoken(10788)),
  ];
}

export const placeEntries = (): FocusItem[] =>
  placeNames.map(({ heard }, index) => {
    const words = placeWords(game.StallManager.getGoodsInfo(COMMON, index + 1));
    return rowEntry('Button_List_1', index, index + 1, spoken(heard), ...words, spoken(10750));
  });

export const tabEntries = (tabs: readonly StallTab[]): FocusItem[] => [
  entry('AllBtn', spoken(10765)),
  ...tabs.map(({ tts, type }, index) => rowEntry('Button_List_3', index, type, tts)),
];

export const goodsEntries = (goods: readonly StallGoods[]): FocusItem[] =>
  goods.map((data, index) => {
    const words = [
      spoken(data.shopType === SPECIAL ? 10753 : 10745, nameOf(data.table)),
      ...(data.hot ? [spoken(10746)] : []),
      spoken(10772, data.count),
      ...(data.upCount ? [spoken(10769, data.upCount)] : []),
      spoken(10770),
    ];
    return rowEntry('Button_List_4', index, data, ...words);
  });

export const operationEntries = (goods: StallGoods): FocusItem[] => [
  entry('AddBtn', spoken(10795)),
  ...(goods.upCount ? [entry('DownBtn', spoken(10777))] : []),
  entry('ItemInfoBtn', spoken(10771)),
];

export function goodsWords(goods: StallGoods): string {
  const category = game.JsonTool.getExcelData('ItemTypeTranslate', goods.type);
  const currency = game.JsonTool.getExcelData('CurrencyCfg', goods.stallTable.rewardId);
  return [
    nameOf(goods.table),
    spoken(10925, category ? game.StringUtil.getString('TextItem', category.textId) : ''),
    spoken(10772, goods.count),
    spoken(10773, priceOfOne(goods), nameFor(priceOfOne(goods), currency)),
    spoken(10775, timeOfOne(goods)),
  ].join(',');
}
