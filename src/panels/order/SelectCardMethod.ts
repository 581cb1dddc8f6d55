import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardListEntry } from '../../managers/cards/cardList.ts';
import { tables } from '../../managers/cards/tables.ts';
import { BOOKKEEPER, refreshesADay } from '../../rules/orders.ts';
import { busyMark, cardName, drawStaffCard, ON_BOUNTY } from '../shared/staffCard.ts';

/** A card that can exchange orders and bounty tasks for new ones. */
export interface Bookkeeper {
  readonly card: CardListEntry;
  readonly refreshMax: number;
  readonly left: number;
  /** The card works at a production line or on a bounty task. */
  readonly isWork: boolean;
}

/** The manager's way to sort by used exchanges. */
const BY_REFRESHES = 3;

const isOwned = ({ card }: Bookkeeper): boolean => card.level > 0;

function bookkeeper(card: CardListEntry): Bookkeeper {
  const { id, level, star, refreshTimes, buildingId, bountyTaskId, table } = card;
  const refreshMax = level ? refreshesADay(tables, id, level, star) : (table.refreshCount ?? 0);
  return { card, refreshMax, left: refreshMax - refreshTimes, isWork: buildingId > 0 || bountyTaskId > 0 };
}

/** The player's own cards come first, by the exchanges that are left; of equal levels, busy cards come last. */
export function bookkeepers(): Bookkeeper[] {
  const all = game.CardManager.initCardByType(BY_REFRESHES)
    .filter(({ table }) => table.career === BOOKKEEPER)
    .map(bookkeeper);
  const rank = (one: Bookkeeper): number => {
    const idle = all.filter(({ isWork, card }) => one.isWork && !isWork && card.level === one.card.level);
    return Math.min(one.left, ...idle.map(({ left }) => left));
  };
  return all.sort(
    (a, b) =>
      Number(isOwned(b)) - Number(isOwned(a)) ||
      rank(b) - rank(a) ||
      Number(a.isWork) - Number(b.isWork) ||
      b.left - a.left,
  );
}

export class SelectCardMethod extends PanelMethod {
  static initUI(root: RootOf<'SelectCard'>, all: readonly Bookkeeper[], selected: number): void {
    const list = root.find('Box.List');
    list.render = (cell) => SelectCardMethod.handleCard(cell);
    fill(root, { 'Box.Tips': text(all.length ? Show.whatSwapsDo : Show.nobodyToSend) });
    list.array = all.map((data) => ({ data, RefreshTxt: `${data.left}/${data.refreshMax}` }));
    SelectCardMethod.select(root, selected);
  }

  static handleCard(cell: CellOf<'SelectCard', 'Box.List'>): void {
    const one = cell.dataSource.data as Bookkeeper;
    const { card, isWork } = one;
    const box = cell.find('Card');
    const mark = busyMark(card);
    drawStaffCard(box, card.table, isWork || !isOwned(one));
    fill(box, {
      Logo: mark ? uiPicture(mark.picture) : '',
      TaskIng: mark === ON_BOUNTY ? text(mark.text) : '',
    });
  }

  static select(root: RootOf<'SelectCard'>, selected: number): void {
    const list = root.find('Box.List');
    for (const [i, { data }] of list.array.entries())
      fill(list.cellAt(i), { Frame: { visible: data.card.id === selected } });
  }

  static initListByA11y(all: readonly Bookkeeper[]): FocusItem[] {
    return all.map((one, index) => {
      const { card, left, isWork } = one;
      const state = isOwned(one)
        ? [spoken(Say.swapsLeft, left), ...(isWork ? [spoken(Say.busyNow)] : [])]
        : [spoken(Say.notInvitedYet)];
      return rowEntry('SelectCardBtn', index, one, cardName(card.table), ...state);
    });
  }
}
