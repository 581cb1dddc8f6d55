import { game } from '../../core/game.ts';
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
  [Cost.Energy]: 10544,
  [Cost.Items]: 10487,
  [Cost.Order]: 10368,
};
const SPEED_UP = 10549;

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
    const offer = kind === Cost.Items ? text(10368) : work;
    fill(root, {
      'Cost.Title.Label': text(titles[kind] ?? SPEED_UP),
      'Cost.BuyBtn': {
        visible: kind !== Cost.Energy && !unsold,
        label: String(gems),
        gray: !isForItems(kind) && game.ItemManager.getCurrencyCount(GEMS) < gems,
      },
      'Cost.Tips': { visible: !!(unsold || offer), text: unsold ? text(12701, unsold) : offer },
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
      'Cost.BzBtn': { visible, label: text(10545, food), gray: !game.ItemManager.getItem(LUNCH_BOX) },
      'Cost.FlBtn': { visible, label: String((next ?? last)?.costCount[0]), gray: !next },
      'Cost.FlBtn.Count': text(10370, offers - game.RoleManager.getBuyEnergyNum(), offers),
    });
  }

  /** Shows the time until the next point of energy, if one is coming. */
  static drawTips(root: RootOf<'CostDialog'>, left: number): void {
    const picture = pictureOf(game.JsonTool.getExcelData('CurrencyCfg', ENERGY));
    const time = game.Utilities.formatCountdownTwoUnits(left);
    fill(root, { 'Cost.Tips': { visible: left > 0, text: text(10656, time, picture) } });
  }

  static initCostByA11y(price: ThingLists, kind: Cost, work = ''): FocusItem[] {
    if (kind === Cost.Energy) return energyEntries();
    const currency = game.JsonTool.getExcelData('CurrencyCfg', GEMS);
    const gems = soMany(CostDialogMethod.gemsOf(price, kind), currency);
    if (!isForItems(kind)) {
      const purse = spoken(11780, soMany(game.ItemManager.getCurrencyCount(GEMS), currency));
      return [priced(gems, 'BuyBtn', spoken(10793), ...(work ? [work] : []), spoken(10373), purse)];
    }
    const things = CostDialogMethod.lacking(price);
    const unsold = CostDialogMethod.notForSale(price);
    const lacking = game.ItemManager.getListTTSByItemList(things);
    // "Missing" after a price would say that the player can't pay it.
    if (!unsold) return [priced(spoken(11142, gems), 'BuyBtn', lacking, spoken(10373))];
    const start = kind === Cost.Order ? [spoken(10346)] : [];
    return [entry('BuyBtn', ...start, spoken(11146), lacking, text(12701, unsold))];
  }
}

function energyEntries(): FocusItem[] {
  const { next } = energyOffers();
  const offer = next ? spoken(10703, next.costCount[0]) : spoken(10700);
  const left = coolDownTime();
  const time = game.Utilities.formatCountdownTwoUnits(left);
  return [
    entry('BzBtn', spoken(11173)),
    entry('FlBtn', spoken(10362), offer),
    ...(left ? [entry('ButtonTouch', spoken(11404, time))] : []),
  ];
}
