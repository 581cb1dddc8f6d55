import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, priced, rowEntry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { givenAs } from '../../managers/items/prices.ts';
import type { ConsecutivePackInfo as Pack } from '../../managers/shops/RechargeManager.ts';
import { artIn, artOf, exactCount } from '../shared/thing.ts';
import { marketSign, money, priceOfOffer } from './money.ts';

/** States of a day's gift. The server uses the first three. */
export enum DayState {
  Later = 0,
  Waits = 1,
  Taken = 2,
  NotBought = 3,
}

/** A day of a pack, counted from 1. */
export interface PackDay {
  readonly pack: Pack;
  readonly day: number;
  readonly state: DayState;
  readonly gift?: RewardEntry;
}

export const packsOf = (activity: number): Pack[] => game.RechargeManager.getConsecutiveRechargeItemList(activity);

const nameOf = ({ tpl }: Pack): string => text(tpl?.name ?? 0);
const priceAlone = ({ tpl }: Pack): string => text(tpl?.originalPriceText ?? 0, marketSign());
const priceOfPack = ({ tpl }: Pack): number => (tpl ? priceOfOffer(tpl.rechargeCfgId) : 0);
export const priceTag = (pack: Pack): string => money(priceOfPack(pack));

/** The price of a single pack: the first number in its text. */
const costAlone = (pack: Pack): number => Number(/\d+(\.\d+)?/.exec(priceAlone(pack))?.[0] ?? 0);

/** The money that is saved by buying all packs together. */
export function saving(activity: number): string {
  const before = packsOf(activity).reduce((sum, pack) => sum + costAlone(pack), 0);
  const all = priceOfPack(game.RechargeManager.getConsecutiveRechargeBuyAll(activity));
  // Rounded, because of the errors of floating point.
  return money(Number((before - all).toFixed(2)));
}

const giftsOf = ({ tpl }: Pack): readonly RewardEntry[] => givenAs('gift', tpl);

function daysOf(pack: Pack): PackDay[] {
  const { buy, tpl } = pack;
  if (!tpl) return [];
  return [givenAs('day1', tpl), givenAs('day2', tpl), givenAs('day3', tpl)].map(([gift], i) => ({
    pack,
    day: i + 1,
    state: buy ? (pack.day[i] ?? DayState.Later) : DayState.NotBought,
    gift,
  }));
}

function mark(key: string, isDue: boolean, node: Node): void {
  if (isDue) game.RedPointManager.addRedPoint(key, node);
  else game.RedPointManager.removeRedPoint(key);
}

export class ConsecutiveRechargeMethod extends PanelMethod {
  static initPacks(root: RootOf<'ConsecutiveRecharge'>, activity: number, selected: number): void {
    const packs = packsOf(activity);
    const isOffered = !game.RechargeManager.isHaveConsecutiveRechargePack(activity);
    const all = game.RechargeManager.getConsecutiveRechargeBuyAll(activity);
    fill(root, {
      'Box.BoxButton.BuyAllBtn': { visible: isOffered },
      'Box.BoxButton.BuyAll': { visible: isOffered },
      'Box.BoxButton.BuyAll.Label': text(Show.allPacksFor, priceTag(all)),
    });
    const list = root.find('Box.BoxButton.List');
    list.render = (cell, index) => {
      const { id } = cell.dataSource.data;
      const waits = game.RechargeManager.isHaveConsecutiveRechargeRewardByPack(activity, id);
      mark(`ConsecutiveRechargeCtrlButtonItem_Cell${index}`, waits, cell);
      ConsecutiveRechargeMethod.light(cell, index === selected);
    };
    list.array = packs.map((data) => ({
      Icon: game.JsonTool.getExcelData('ResourceItem', data.tpl?.icon ?? 0)?.url ?? '',
      Name: nameOf(data),
      data,
    }));
  }

  /** Lets sparkles rise over the chosen pack. */
  static light(cell: Node, isSelected: boolean): void {
    const light = cell.find('SelectImg') as Node;
    light.visible = isSelected;
    game.Utilities.removeFloatItems(light);
    if (isSelected) game.Utilities.createFloatItems(light, uiPicture(Picture.sparklingStar), 3);
  }

  static clearLights(root: RootOf<'ConsecutiveRecharge'>): void {
    for (const cell of root.find('Box.BoxButton.List').nodes) ConsecutiveRechargeMethod.light(cell, false);
  }

  static initPack(root: RootOf<'ConsecutiveRecharge'>, pack: Pack): void {
    const days = daysOf(pack);
    fill(root, {
      'Box.BoxUp.TitleImage.Label': nameOf(pack),
      'Box.BoxUp.PrizeO': priceAlone(pack),
      'Box.BoxUp.BuyOneBtn': {
        label: pack.buy ? text(Show.bought) : text(Show.buyFor, priceTag(pack)),
        gray: pack.buy > 0,
      },
      'Box.BoxUp.List': giftsOf(pack).map((thing) => ({ ...artOf(thing), Num: exactCount(thing), data: thing })),
    });
    const isReached = (state?: DayState) => state === DayState.Waits || state === DayState.Taken;
    fill(root, {
      'Box.BoxMiddle.Progress0': { visible: isReached(days[1]?.state) },
      'Box.BoxMiddle.Progress1': { visible: isReached(days[2]?.state) },
    });
    const list = root.find('Box.BoxMiddle.List');
    list.render = ConsecutiveRechargeMethod.drawDay;
    list.array = days.map((data) => ({ data }));
  }

  static drawDay(cell: CellOf<'ConsecutiveRecharge', 'Box.BoxMiddle.List'>, index: number): void {
    const { gift, state }: PackDay = cell.dataSource.data;
    fill(cell, {
      ...artIn('ItemBg', gift),
      'ItemBg.Num': gift ? exactCount(gift) : '',
      'ItemBg.Box': { visible: state === DayState.Taken },
    });
    mark(`ConsecutiveRechargeCtrl_Cell${index}`, state === DayState.Waits, cell);
  }

  static initMainByA11y(activity: number): FocusItem[] {
    const names = packsOf(activity).map((pack) => `${nameOf(pack)},`);
    const all = game.RechargeManager.getConsecutiveRechargeBuyAll(activity);
    const contents = spoken(Say.packsAndSaving, names.join(''), saving(activity));
    const offer = priced(spoken(Say.allPacksFor, priceTag(all)), 'BuyAllBtn', spoken(Say.tapToBuyPacks), contents);
    return [
      ...(game.RechargeManager.isHaveConsecutiveRechargePack(activity) ? [] : [offer]),
      entry('GetAllBtn', spoken(Say.collectDueGifts)),
      entry('PacksBtn', spoken(Say.packsOneByOne)),
    ];
  }

  static initPacksByA11y(activity: number): FocusItem[] {
    return packsOf(activity).map((data, index) => rowEntry('Bagbtn', index, data, nameOf(data)));
  }

  static initPackByA11y(pack: Pack): FocusItem[] {
    const all = game.RechargeManager.getConsecutiveRechargeBuyAll(pack.activeId);
    return [
      entry('BuyOneBtn', pack.buy ? spoken(Say.packBought) : spoken(Say.buyOneOrAll, priceTag(pack), priceTag(all))),
      entry('RewardBtn4A11y', spoken(Say.whatIsInIt)),
      entry('DaysBtn', spoken(Say.giftsOfThreeDays)),
    ];
  }

  static initDaysByA11y(pack: Pack): FocusItem[] {
    const words = { [DayState.Waits]: [spoken(Say.ready)], [DayState.Taken]: [spoken(Say.alreadyCollected)] } as const;
    return daysOf(pack).map((data, index) => {
      const gift = game.ItemManager.getListTTSByItemList(data.gift ? [data.gift] : []);
      const more = words[data.state as keyof typeof words] ?? [];
      return rowEntry('ExBtn', index, data, spoken(Say.giftOfDay, data.day, gift), ...more);
    });
  }

  static contents(pack: Pack): string {
    const said = (things: readonly (RewardEntry | undefined)[]) =>
      things.map((thing) => (thing ? `${game.ItemManager.getListTTSByItemList([thing])},` : '')).join('');
    return spoken(Say.giftsNowAndLater, said(giftsOf(pack)), said(daysOf(pack).map(({ gift }) => gift)));
  }
}
