import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, rowEntry, spoken, text } from '../../core/words.ts';
import type { CardListEntry } from '../../managers/cards/cardList.ts';
import { badgeOf, cardName, drawStaffCard, drawStars, tradeOf } from '../shared/staffCard.ts';

/** The ways to sort the cards, with their shown and spoken names. */
const sorts = [
  { name: Show.staffByScore, picture: Picture.medal, said: Say.staffByScore },
  { name: Show.staffByLevel, picture: Picture.levels, said: Say.staffByLevel },
  { name: Show.staffByStars, picture: Picture.star, said: Say.staffByStars },
] as const;

const score = ({ score }: CardListEntry) => spoken(Say.staffScore, score);
const level = ({ level }: CardListEntry) => spoken(Say.staffLevel, level);
const stars = ({ star }: CardListEntry) => spoken(Say.staffStars, star);

/** The order in which a card's numbers are said, by the way of sorting. */
const numbers = [
  [score, level, stars],
  [level, score, stars],
  [stars, score, level],
] as const;

function possibleStep({ id, level }: CardListEntry): string[] {
  if (!level) return [spoken(Say.notOnTeamYet)];
  if (game.CardManager.canUpStar(id)) return [spoken(Say.readyForNextStar)];
  return game.CardManager.hasStoryReward(id) ? [spoken(Say.storyBringsReward)] : [];
}

export class CardListMethod extends PanelMethod {
  static initTabs(root: RootOf<'CardList'>, sort: number): void {
    const tabs = sorts.map(({ name, picture }, data) => ({ Tab: uiPicture(picture), Name: text(name), data }));
    PanelMethod.drawTabs(root, tabs, sort);
  }

  static initCards(root: RootOf<'CardList'>, cards: readonly CardListEntry[], filter: number): void {
    fill(root, {
      'List.Box_1.Image': { visible: filter === 1 },
      'List.Box_2.Image': { visible: filter === 2 },
      'List.List_2': cards.map((data) => ({ data })),
    });
  }

  /** Missing cards are dim and have no numbers. */
  static handleCard(cell: CellOf<'CardList', 'List.List_2'>, card: CardListEntry): void {
    const box = cell.find('Card');
    const isOwned = card.level > 0;
    drawStaffCard(box, card.table, !isOwned, 'Frame');
    drawStars(box.find('Star'), card.star);
    fill(box, {
      Badge: { visible: isOwned, skin: badgeOf(card.table) },
      Lock: { visible: !isOwned && !card.canRecruit },
      Level: { visible: isOwned },
      'Level.Label': text(Show.level, card.level),
      Star: { visible: isOwned },
      Name: { valign: isOwned ? 'bottom' : 'middle' },
      Upgrade: { visible: game.CardManager.canUpStar(card.id) },
    });
  }

  /** The place of a filter's entry, after the ways to sort. */
  static placeOfFilter(type: number): number {
    return sorts.length + type - 1;
  }

  static initTabsByA11y(filter: number): FocusItem[] {
    const tabs = sorts.map(({ said }, index) => rowEntry('Button_List_1', index, index, spoken(said)));
    const filters = [Say.onlyYourTeam, Say.onlyStillToCome].map((said, index) => {
      const state = filter === index + 1 ? [spoken(Say.chosen), spoken(Say.tapForAll)] : [];
      return entry(`SelectBtn_${index + 1}`, spoken(said), ...state);
    });
    return [...tabs, ...filters, helpEntry()];
  }

  static initCardsByA11y(cards: readonly CardListEntry[], sort: number): FocusItem[] {
    return cards.map((card, index) => {
      const words = [
        spoken(Say.staffName, cardName(card.table)),
        ...possibleStep(card),
        ...(card.level ? (numbers[sort] ?? []).map((say) => say(card)) : []),
        spoken(Say.staffTrade, tradeOf(card.table).name),
        spoken(Say.staffQuality, game.CardManager.getTextByQuality(card.table.quality ?? 0)),
      ];
      return rowEntry('Button_List_2', index, card, ...words);
    });
  }
}
