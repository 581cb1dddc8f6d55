import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { pictureOf } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, nameOf, priced, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { tweens } from '../../engine/index.ts';
import type { LimitLotteryInfo, LimitLotteryPoolInfo } from '../../managers/activities/limitedLottery.ts';
import { entryOf } from '../../managers/items/prices.ts';
import { firstDrawsLeft, firstPrice, secondPrice } from '../../rules/limitedLottery.ts';
import { artOf } from '../shared/thing.ts';

/** The angle by which a chosen lottery swings to each side, in degrees, and the time of two full swings. */
const SWING = 4.5;
const SWING_TIME = 660;
/** The width of the second button beside the first one, and in its place, too. */
const [NARROW, WIDE] = [228, 428];

const swinging = (amount: number): number => Math.sin(2 * Math.PI * amount);

const lotteryName = ({ table }: LimitLotteryInfo): string => (table ? text(table.lotterynameId) : '');

const endsIn = ({ endTime }: LimitLotteryInfo): number => Math.max(endTime - game.ServerTimeManager.serverTime, 0);

/** The price of the first button, and its draws that are left; undefined when there are none. */
export function firstOffer({ table, coinCount }: LimitLotteryInfo): { price: RewardEntry; left: number } | undefined {
  const left = table ? firstDrawsLeft(table, coinCount) : 0;
  const price = table && left && firstPrice(table, coinCount);
  const entry = price && entryOf(price);
  return entry ? { price: entry, left } : undefined;
}

/** The price of this many draws on the second button. */
export function secondOffer({ table }: LimitLotteryInfo, draws = 1): RewardEntry | undefined {
  const price = table && secondPrice(table);
  return price && entryOf({ ...price, count: price.count * draws });
}

const said = (price?: RewardEntry): string => soMany(price?.count, price?.table);

const priceText = ({ table, count }: RewardEntry): string => `${pictureOf(table, 32)} ${count}`;

type Tab = CellOf<'LimitLottery', 'Main.List_1'>;

export class LimitLotteryMethod extends PanelMethod {
  static initUI(root: RootOf<'LimitLottery'>, lotteries: readonly LimitLotteryInfo[], lottery: LimitLotteryInfo): void {
    LimitLotteryMethod.showOrHideOtherUI(root, true);
    fill(root, { 'Main.Title.Label': lotteryName(lottery) });
    LimitLotteryMethod.initTypeList(root, lotteries, lottery);
    LimitLotteryMethod.initItemList(root, lottery);
    LimitLotteryMethod.initCurrency(root, lottery);
    LimitLotteryMethod.initDrawUI(root, lottery);
  }

  /** While prizes are shown, all other nodes are hidden. */
  static showOrHideOtherUI(root: RootOf<'LimitLottery'>, visible: boolean): void {
    for (const name of ['BackButton', 'Main.List_1', 'Main.ContainBtn', 'Main.Draw'])
      fill(root, { [name]: { visible } });
  }

  static initTypeList(
    root: RootOf<'LimitLottery'>,
    lotteries: readonly LimitLotteryInfo[],
    chosen: LimitLotteryInfo,
  ): void {
    const list = root.find('Main.List_1');
    LimitLotteryMethod.stopSwinging(root);
    list.render = LimitLotteryMethod.handleTypeList;
    list.array = lotteries.map((data) => ({ Select: { visible: data.id === chosen.id }, data }));
  }

  static tabsOf(root: RootOf<'LimitLottery'>): Tab[] {
    const list = root.find('Main.List_1');
    return [...list.array.keys()].flatMap((i) => list.cellAt(i) ?? []);
  }

  /** Stops figures that are out of sight. */
  static stopSwinging(root: RootOf<'LimitLottery'>): void {
    for (const cell of LimitLotteryMethod.tabsOf(root)) tweens.stop(cell.find('Role'));
  }

  static handleTypeList(cell: Tab): void {
    const { Select, data } = cell.dataSource;
    const figure = game.JsonTool.getExcelData('ResourceCharacter', data.table?.lotteryiconId ?? 0)?.url ?? '';
    fill(cell, { 'Role.Role_1': figure, 'Role.Role_2': figure, 'Role.Role_3': figure });
    LimitLotteryMethod.drawTime(cell);
    const role = cell.find('Role');
    const size = data.endTime === -1 ? 1.1 : 1;
    tweens.stop(role);
    role.fill({ angle: 0, scale: { x: size, y: size } });
    if (Select.visible)
      tweens.to(role, { angle: SWING }, SWING_TIME, { ease: swinging, repeat: Number.POSITIVE_INFINITY });
  }

  /** Shows the time that a lottery has left, if it ends. */
  static drawTime(cell: Tab): void {
    const { data } = cell.dataSource;
    fill(cell, {
      Time: { visible: data.endTime !== -1 },
      'Time.Label': game.StringUtil.getTimeText(endsIn(data)),
    });
  }

  static drawTimes(root: RootOf<'LimitLottery'>): void {
    for (const cell of LimitLotteryMethod.tabsOf(root)) LimitLotteryMethod.drawTime(cell);
  }

  static initItemList(root: RootOf<'LimitLottery'>, { id }: LimitLotteryInfo): void {
    const prizes = game.LotteryManager.getLimitLotteryListById(id);
    fill(root, { 'Main.List_2': prizes.map(prizeCell) });
  }

  /** Shows the player's amounts of the currencies for draws. */
  static initCurrency(root: RootOf<'LimitLottery'>, lottery: LimitLotteryInfo): void {
    const price = secondOffer(lottery);
    fill(root, {
      Currency: { visible: price !== undefined },
      'Currency.Image_1.Image': artOf({ table: price?.table }).Icon,
      'Currency.Image_1.Label': game.StringUtil.formatNumber(price?.havingCount ?? 0),
    });
  }

  static initDrawUI(root: RootOf<'LimitLottery'>, lottery: LimitLotteryInfo): void {
    const box = root.find('Main.Draw');
    const draws = lottery.selectTen ? game.LotteryManager.getCanDrawCountById(lottery.id) : 1;
    const [first, second] = [firstOffer(lottery), secondOffer(lottery, draws)];
    const byEar = game.AccessHandler.isAccessibility;
    fill(box, {
      LeftBtn: { visible: first !== undefined },
      RightBtn: { visible: second !== undefined, width: first ? NARROW : WIDE },
      RightNButton: { visible: second !== undefined && byEar },
      SelectBtn_10: { visible: second !== undefined && !byEar && canDrawSeveral(lottery) },
      'SelectBtn_10.Image': { visible: lottery.selectTen },
    });
    if (first)
      fill(box, {
        'LeftBtn.Number': priceText(first.price),
        'LeftBtn.BgCount.Count': colored(text(Show.drawsLeft, first.left)),
      });
    if (second) fill(box, { 'RightBtn.Number': priceText(second) });
  }

  static initTypeListByA11y(lotteries: readonly LimitLotteryInfo[]): FocusItem[] {
    return lotteries.map((data, index) => {
      const left = game.Utilities.formatCountdownTwoUnits(endsIn(data));
      const words = [
        spoken(Say.basketName, lotteryName(data)),
        ...(data.endTime === -1 ? [] : [spoken(Say.timeLeft, left)]),
      ];
      return rowEntry('Button_List_1', index, data, ...words);
    });
  }

  static initDrawUIByA11y(lottery: LimitLotteryInfo): FocusItem[] {
    const [first, second] = [firstOffer(lottery), secondOffer(lottery)];
    const entries = [entry('RewardButton', spoken(Say.prizes))];
    const words = first && [spoken(Say.drawFor, nameOf(first.price.table)), spoken(Say.drawsLeft, first.left)];
    if (words) entries.push(priced(said(first.price), 'LeftBtn', ...words));
    if (second) entries.push(entry('RightBtnList', spoken(Say.drawWith, nameOf(second.table))));
    return entries;
  }

  static initItemListByA11y({ id }: LimitLotteryInfo): FocusItem[] {
    const prizes = game.LotteryManager.getLimitLotteryListById(id).map((prize, index) =>
      rowEntry('RepeatTTS', index, undefined, ...prizeWords(prize)),
    );
    return [...prizes, entry('ContainBtn', spoken(Say.chances))];
  }

  static initRightBtnListByA11y(lottery: LimitLotteryInfo): FocusItem[] {
    const owned = spoken(Say.ticketStock, secondOffer(lottery)?.havingCount ?? 0);
    const several = game.LotteryManager.getCanDrawCountById(lottery.id);
    const cost = (draws: number) => said(secondOffer(lottery, draws));
    return [
      priced(cost(1), 'RightButton_1', spoken(Say.drawOneBasket), owned),
      priced(cost(several), 'RightButton_10', spoken(Say.drawSeveral, several), owned),
    ];
  }

  /** The prizes in words, and whether the lottery is empty now. */
  static initResultUIByA11y(won: readonly RewardEntry[], { id }: LimitLotteryInfo): FocusItem[] {
    const end = game.LotteryManager.getRemainCountById(id) ? [] : [spoken(Say.basketsOver)];
    const prizes = game.ItemManager.getListQualityTTSByItemList(won);
    return [entry('ConfirmBtn', ...end, spoken(Say.youReceived), prizes)];
  }
}

/** With one draw left, the switch between one and many is hidden. */
export const canDrawSeveral = ({ id }: LimitLotteryInfo): boolean => game.LotteryManager.getRemainCountById(id) > 1;

/** The place of a picture with a line below it, and without. */
const ABOVE = 11;
const MIDDLE = 27;

function prizeCell(prize: LimitLotteryPoolInfo): object {
  const { bg = '', icon = '' } = prize.resTable ?? {};
  const isLimited = prize.remainCount >= 0;
  const y = isLimited ? ABOVE : MIDDLE;
  return {
    Bg: { skin: bg, y },
    Icon: { skin: icon, y: y + 13 },
    Number: { text: game.Utilities.accelerateTime(prize.table.itemId, prize.itemCount), y: y + 77 },
    Bg_2: { visible: isLimited },
    Remain: isLimited ? remainText(prize) : '',
    data: prize,
  };
}

const remainText = ({ remainCount }: LimitLotteryPoolInfo): string =>
  remainCount ? text(Show.prizesLeft, remainCount) : text(Show.noneLeft);

function prizeWords({ remainCount, itemCount, itemTable }: LimitLotteryPoolInfo): string[] {
  const left =
    remainCount < 0 ? spoken(Say.anyNumber) : remainCount ? spoken(Say.prizesLeft, remainCount) : text(Show.noneLeft);
  const quality = game.ItemManager.getTextByQuality(itemTable?.quality ?? 1);
  return [soMany(itemCount, itemTable), spoken(Say.prizeQuality, quality), left];
}
