import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, helpEntry, nameOf, priced, soMany, spoken, text } from '../../core/words.ts';
import { ownedAmount, rowOf, type ThingRow } from '../../managers/items/itemLists.ts';
import { nextDay } from '../../rules/days.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import * as rules from '../../rules/shops.ts';
import { CURRENCY, GEMS, ITEM } from '../../rules/things.ts';
import { allowsPayment } from '../shared/allows.ts';
import { inGems } from '../shared/costArgs.ts';
import { artOf } from '../shared/thing.ts';

// The pedlar's new goods: a few times a day for free, with a ticket, or for gems.

/** A privilege may have ended after its refreshes were used. */
const freeLeft = (): number =>
  Math.max(
    0,
    rules.freeRefreshes(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.refresh)) -
      game.ShopManager.getMysteriousShopInfo().freeNum,
  );

const gemsLeft = (): number => rules.GEM_REFRESHES - game.ShopManager.getMysteriousShopInfo().diamondNum;

const tickets = (): number => ownedAmount(ITEM, rules.REFRESH_TICKET);

/** The price of new goods: a ticket, as long as the player has one. */
const price = (): { readonly count: number; readonly table: ThingRow | undefined } =>
  tickets()
    ? { count: 1, table: rowOf(ITEM, rules.REFRESH_TICKET) }
    : { count: rules.REFRESH_GEMS, table: rowOf(CURRENCY, GEMS) };

const restOfDay = (): number => {
  const now = game.ServerTimeManager.serverTime;
  return nextDay(now) - now;
};

export function drawRefreshes(root: RootOf<'Shop'>): void {
  const left = freeLeft();
  fill(root, {
    'Bg_2.FreshBtn.Label': left > 0 ? text(Show.newGoods) : game.Utilities.formatCountdownTwoUnits(restOfDay() - 1),
    'Bg_2.FreshBtn.Tips': { visible: left > 0, text: text(Show.refreshesLeft, left) },
  });
  const { count, table } = price();
  fill(root, {
    'Bg_2.TicketBtn.Image': artOf({ table }).Icon,
    'Bg_2.TicketBtn.Label': String(count),
    'Bg_2.TicketBtn.Tips': { visible: !tickets(), text: text(Show.refreshesLeft, gemsLeft()) },
  });
}

function freeWords(): string[] {
  const left = freeLeft();
  const words = [spoken(Say.newGoodsForFree), spoken(Say.refreshesLeft, left)];
  if (left !== 0) return words;
  return [...words, spoken(Say.nextFreeGoodsIn, game.Utilities.formatCountdownTwoUnits(restOfDay()))];
}

const paidWords = (): string[] => [
  spoken(Say.payForNewGoods),
  ...(tickets() ? [] : [spoken(Say.refreshesLeft, gemsLeft())]),
];

/** `unsold` is the number of goods that the pedlar still has. */
export const pedlarEntries = (unsold: number): FocusItem[] => [
  entry('ItemListBtn', spoken(Say.goodsToBuy, unsold), spoken(Say.tapToHearMore)),
  entry('FreshBtn', ...freeWords()),
  priced(soMany(price().count, price().table), 'TicketBtn', ...paidWords()),
  helpEntry(),
];

/** Asks first if the pedlar still has something rare or cheap. */
function afterQuestion(ctrl: PanelControl, refresh: () => void): void {
  const { ShopManager } = game;
  if (!ShopManager.checkHighQualityGoods() && !ShopManager.checkDiscountGoods()) return refresh();
  ctrl.openOver('Dialog', [1, [text(Show.newGoodsTitle), text(Show.somethingRareLeft)], refresh]);
}

/** Requests new goods in one of the three ways. They are announced when they come. */
type Refresh = (way: number, ...news: string[]) => void;

export function refreshFree(ctrl: PanelControl, refresh: Refresh): void {
  if (freeLeft() > 0) return afterQuestion(ctrl, () => refresh(rules.BY_TURN));
  const time = game.Utilities.formatCountdownTwoUnits(restOfDay());
  ctrl.refuse(text(Show.enoughForToday), [spoken(Say.noNewGoodsNow), spoken(Say.nextFreeGoodsIn, time)].join(','));
}

export function refreshPaid(ctrl: PanelControl, refresh: Refresh): void {
  const held = tickets();
  const { count, table } = price();
  if (held)
    return afterQuestion(ctrl, () => refresh(rules.BY_TICKET, nameOf(table), spoken(Say.refreshesLeft, held - 1)));
  if (gemsLeft() <= 0) return ctrl.refuse(text(Show.enoughForToday), spoken(Say.enoughForToday));
  const lacking = () =>
    [spoken(Say.noNewGoodsNow), spoken(Say.itTakes, soMany(count, table)), spoken(Say.refreshesLeft, gemsLeft())].join(
      ',',
    );
  if (allowsPayment(ctrl, inGems(count), lacking))
    afterQuestion(ctrl, () => refresh(rules.BY_GEMS, spoken(Say.oneOfRefreshesLeft, gemsLeft())));
}
