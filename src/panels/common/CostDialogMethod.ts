import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { pictureOf } from '../../core/uiPicture.ts';
import { entry, type FocusItem, inRow, nameOf, priced, soMany, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry, ThingLists } from '../../managers/items/itemLists.ts';
import { recoveryTime } from '../../rules/energy.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { ENERGY, GEMS } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';
import { Cost } from '../shared/costArgs.ts';
import { pulse } from '../shared/pulse.ts';
import { type PriceCell, priceCells } from '../shared/thing.ts';

/** The item that brings energy. */
export const LUNCH_BOX = 402001;

const titles: { readonly [kind in Cost]?: number } = {
  [Cost.Energy]: Show.moreEnergy,
  [Cost.Items]: Show.somethingMissing,
  [Cost.Order]: Show.buyWhatIsMissing,
};

/** The height of the count below the button that buys energy. */
const COUNT = 36;

export const PULSE = 'CostDialogCtrl_Logo';

export const isForItems = (kind: Cost): boolean => kind === Cost.Items || kind === Cost.Order;

export const missing = ({ consumeCount, count }: ConsumeEntry): number => consumeCount - count;

/** The price of a piece in gems; 0 for things that aren't for sale, such as currencies. */
export const gemsFor = ({ table }: ConsumeEntry): number => (table && 'diamondPrice' in table ? table.diamondPrice : 0);

/** Today's offers of energy: the next one, if any is left, and the last one. */
export function energyOffers(): { next?: Tables['EnergySupplement']; last?: Tables['EnergySupplement'] } {
  const offers = game.JsonTool.getExcelData('EnergySupplement');
  const number = game.RoleManager.getBuyEnergyNum() + 1;
  return { next: offers.find(({ id }) => id === number), last: offers.at(-1) };
}

/** Milliseconds until the next point of energy; 0 when the player has as much as the level holds. */
export function coolDownTime(): number {
  const { ActivityManager, RoleManager, ServerTimeManager } = game;
  const most = game.JsonTool.getExcelData('RoleLevelCfg', RoleManager.getLevel())?.energyMax ?? 0;
  if (RoleManager.getEnergy() >= most) return 0;
  const time = recoveryTime(ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.energy)) * 1000;
  return Math.max(0, RoleManager.getEnergyRecoverTime() + time - ServerTimeManager.serverTime);
}

/** Draws the cost dialog, and makes the spoken entries. */
export class CostDialogMethod extends PanelMethod {
  static lacking(price: ThingLists): readonly ConsumeEntry[] {
    return game.ItemManager.checkConsumeItem(price).filter((thing) => missing(thing) > 0);
  }

  /** The names of missing things that aren't for sale. */
  static notForSale(price: ThingLists): string {
    const things = CostDialogMethod.lacking(price).filter((thing) => !gemsFor(thing));
    return inRow(things.map(({ table }) => nameOf(table)));
  }

  /** Gems that all missing things cost together. */
  static getNeedCount(price: ThingLists): number {
    return total(CostDialogMethod.lacking(price), (thing) => missing(thing) * gemsFor(thing));
  }

  static gemsOf(price: ThingLists, kind: Cost): number {
    return isForItems(kind) ? CostDialogMethod.getNeedCount(price) : (price.counts[0] ?? 0);
  }

  /** `work` is the name of the work to speed up. */
  static initCostUI(root: RootOf<'CostDialog'>, price: ThingLists, kind: Cost, work = ''): void {
    const gems = CostDialogMethod.gemsOf(price, kind);
    const unsold = isForItems(kind) ? CostDialogMethod.notForSale(price) : '';
    const offer = kind === Cost.Items ? text(Show.buyWhatIsMissing) : work;
    fill(root, {
      'Cost.Title.Label': text(titles[kind] ?? Show.finishNow),
      'Cost.BuyBtn': {
        visible: kind !== Cost.Energy && !unsold,
        label: String(gems),
        gray: !isForItems(kind) && game.ItemManager.getCurrencyCount(GEMS) < gems,
      },
      'Cost.Tips': { visible: !!(unsold || offer), text: unsold ? text(Show.notSoldForGems, unsold) : offer },
      'Cost.ButtonTouch': { visible: game.AccessHandler.isAccessibility },
    });
    CostDialogMethod.initEnergyUI(root, kind === Cost.Energy);
    const box = root.find('Cost');
    if (kind === Cost.Energy) snug(box, 'FlBtn', COUNT);
    else snug(box, unsold ? 'Tips' : 'BuyBtn');
    const list = root.find('Cost.List_1');
    // Only the sign on the last cell beats.
    list.render = (cell) => pulse(PULSE, cell.find('Logo'), 0.9, 1.1);
    const shown = (cell: PriceCell) => ({ ...cell, Number: { visible: kind !== Cost.Energy, text: cell.Number } });
    list.array = priceCells(price).map(shown);
  }

  /** Shows the two ways to gain energy. */
  static initEnergyUI(root: RootOf<'CostDialog'>, visible: boolean): void {
    const { next, last } = energyOffers();
    const offers = last?.id ?? 0;
    const food = nameOf(game.JsonTool.getExcelData('ItemCfg', LUNCH_BOX));
    fill(root, {
      'Cost.BzBtn': { visible, label: text(Show.refill, food), gray: !game.ItemManager.getItem(LUNCH_BOX) },
      'Cost.FlBtn': { visible, label: String((next ?? last)?.costCount[0]), gray: !next },
      'Cost.FlBtn.Count': text(Show.energyOffersLeft, offers - game.RoleManager.getBuyEnergyNum(), offers),
    });
  }

  /** Shows the time until the next point of energy, if one is coming. */
  static drawTips(root: RootOf<'CostDialog'>, left: number): void {
    const picture = pictureOf(game.JsonTool.getExcelData('CurrencyCfg', ENERGY));
    const time = game.Utilities.formatCountdownTwoUnits(left);
    fill(root, { 'Cost.Tips': { visible: left > 0, text: text(Show.nextEnergyIn, time, picture) } });
  }

  static initCostByA11y(price: ThingLists, kind: Cost, work = ''): FocusItem[] {
    if (kind === Cost.Energy) return energyEntries();
    const currency = game.JsonTool.getExcelData('CurrencyCfg', GEMS);
    const gems = soMany(CostDialogMethod.gemsOf(price, kind), currency);
    if (!isForItems(kind)) {
      const purse = spoken(Say.youHave, soMany(game.ItemManager.getCurrencyCount(GEMS), currency));
      return [priced(gems, 'BuyBtn', spoken(Say.finishNow), ...(work ? [work] : []), spoken(Say.tapToBuy), purse)];
    }
    const things = CostDialogMethod.lacking(price);
    const unsold = CostDialogMethod.notForSale(price);
    const lacking = game.ItemManager.getListTTSByItemList(things);
    // "Missing" after a price would say that the player can't pay it.
    if (!unsold) return [priced(spoken(Say.priceOfMissing, gems), 'BuyBtn', lacking, spoken(Say.tapToBuy))];
    const start = kind === Cost.Order ? [spoken(Say.notEnoughYet)] : [];
    return [entry('BuyBtn', ...start, spoken(Say.missing), lacking, text(Show.notSoldForGems, unsold))];
  }
}

function energyEntries(): FocusItem[] {
  const { next } = energyOffers();
  const offer = next ? spoken(Say.energyPrice, next.costCount[0]) : spoken(Say.noMoreEnergyToday);
  const left = coolDownTime();
  const time = game.Utilities.formatCountdownTwoUnits(left);
  return [
    entry('BzBtn', spoken(Say.useLunchBox)),
    entry('FlBtn', spoken(Say.buyEnergy), offer),
    ...(left ? [entry('ButtonTouch', spoken(Say.nextEnergyIn, time))] : []),
  ];
}
