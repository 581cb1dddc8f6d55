import type { CardHireInfo, CardInfoMessage } from '../../src/net/proto.gen.ts';
import { cardScore } from '../../src/rules/cards.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';
import type { Role } from '../role.ts';
import * as tables from '../tables.ts';

declare module '../role.ts' {
  interface Role {
    cards: CardInfoMessage[];
    /** Staff that stays for a while. */
    hires: CardHireInfo[];
  }
}

/** Comes to town with the player. */
const FIRST_CARD = 1001;
/** They help on the first days. */
const cousins = [2003, 2004];

/** A card that the player doesn't have yet joins the team. */
export function addCard(role: Role, id: number): CardInfoMessage {
  const card = whole<CardInfoMessage>('CardInfoMessage', { card_id: tables.row('Card', id).id, level: 1 });
  role.cards.push(card);
  return card;
}

export function hire(role: Role, id: number, now: number): void {
  const expired_time = now + tables.row('TempCardCfg', id).validityDate;
  role.hires.push(whole<CardHireInfo>('CardHireInfo', { card_id: id, hire_time: now, expired_time }));
}

export const cards: Feature = {
  role: () => ({ cards: [], hires: [] }),
  tells: {
    S2C_CardList: ({ role }) => ({ card_list: role.cards }),
    S2C_GetAllCardHire: ({ role }) => ({ card_hire_list: role.hires }),
  },

  hears: {
    begin({ role, now }) {
      addCard(role, FIRST_CARD);
      for (const id of cousins) hire(role, id, now);
    },
  },

  /** Whoever raises a card need not think of its score. */
  settles({ role }) {
    for (const card of role.cards) card.score = cardScore(tables, card.card_id, card.level, card.star_level);
  },
};
