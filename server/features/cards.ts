import type { CardHireInfo, CardInfoMessage } from '../../src/net/proto.gen.ts';
import { cardScore, levelProgress, levelRow, MEDAL, starRow } from '../../src/rules/cards.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { item, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { isOpen } from '../turn/standing.ts';
import * as tables from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    cards: CardInfoMessage[];
    /** Hired helpers. */
    hires: CardHireInfo[];
    /** The stories of cards whose reward was taken. */
    rewardedStories: number[];
  }
}

/** This card comes to town with the player. */
const FIRST_CARD = 1001;
/** These helpers are lent in the first days. */
const cousins = [2003, 2004];

/** Adds a card that the player doesn't have yet. */
export function addCard(role: Role, id: number): CardInfoMessage {
  const card = whole<CardInfoMessage>('CardInfoMessage', { card_id: tables.row('Card', id).id, level: 1 });
  role.cards.push(card);
  return card;
}

/** Puts a card at the start of a level. */
export function raise(card: CardInfoMessage, level: number): void {
  card.level = level;
  card.exp = levelRow(tables, card.card_id, level - 1)?.needExp ?? 0;
}

export function hire(role: Role, id: number, now: number): void {
  const expired_time = now + tables.row('TempCardCfg', id).validityDate;
  role.hires.push(whole<CardHireInfo>('CardHireInfo', { card_id: id, hire_time: now, expired_time }));
}

const cardOf = ({ cards }: Role, id: number): CardInfoMessage =>
  cards.find(({ card_id }) => card_id === id) ?? refuse('not there', `no card ${id} yet`);

/** The client updates the effect of a card on its production line only with a new record of the building. */
function tellWorkplace({ role, send }: Turn, { stationed_building }: CardInfoMessage): void {
  const building = role.buildings.find(({ building_seq_id }) => building_seq_id === stationed_building);
  if (building) send('S2C_PushBuildingInfo', { building_info: [building] });
}

export const cards: Feature = {
  role: () => ({ cards: [], hires: [], rewardedStories: [] }),
  tells: {
    S2C_CardList: ({ role }) => ({ card_list: role.cards }),
  },
  updates: {
    S2C_GetAllCardHire: ({ hires }) => ({ card_hire_list: hires }),
    S2C_PushUnlockStory: (role) => ({
      unlock_story_list: tables
        .rows('CardStoryCfg')
        .filter((story) => role.cards.some(({ card_id }) => card_id === story.cardId) && isOpen(role, story))
        .map(({ id }) => ({ story_id: id, receive_reward: role.rewardedStories.includes(id) })),
    }),
  },

  answers: {
    C2S_Recruit_Card({ role, need, pay, send }, { card_id }) {
      const row = tables.row('Card', card_id);
      if (!row.isShow) refuse('not there', `nobody can invite card ${card_id}`);
      if (role.cards.some((card) => card.card_id === card_id)) refuse('already taken');
      need(row);
      pay(priceOf(row));
      addCard(role, card_id);
      send('S2C_Recruit_Card', { card_id });
    },

    /** Each medal brings a point of experience, at most to the end of the level. */
    C2S_CardUpLevel(turn, { card_id, cost_item_id, cost_item_count: count }) {
      const card = cardOf(turn.role, card_id);
      const { done, span } = levelProgress(tables, card_id, card.level, card.exp);
      if (cost_item_id !== MEDAL || count < 1) refuse('not there', `${count} of item ${cost_item_id}`);
      turn.need(levelRow(tables, card_id, card.level + 1) ?? refuse('full'));
      if (done + count > span) refuse('full');
      turn.pay(item(MEDAL, count));
      card.exp += count;
      if (done + count === span) turn.did('cardLevel', card_id, ++card.level);
      tellWorkplace(turn, card);
      turn.send('S2C_CardUpLevel');
    },

    C2S_CardUpStarLevel(turn, { card_id }) {
      const card = cardOf(turn.role, card_id);
      const next = starRow(tables, card_id, card.star_level + 1) ?? refuse('full');
      turn.need(tables.row('FunctionOpen', FEATURE.starUp));
      turn.need(next);
      turn.pay(priceOf(next));
      turn.did('cardStar', card_id, ++card.star_level);
      tellWorkplace(turn, card);
      turn.send('S2C_CardUpStarLevel');
    },

    C2S_ReceiveStoryReward({ role, need, reward, send }, { story_id }) {
      const story = tables.row('CardStoryCfg', story_id);
      cardOf(role, story.cardId);
      need(story);
      if (role.rewardedStories.includes(story_id)) refuse('already taken');
      role.rewardedStories.push(story_id);
      reward(things(story.rewardType, story.rewardId, story.rewardCount));
      send('S2C_ReceiveStoryReward', { story_info: { story_id, receive_reward: true } });
    },
  },

  hears: {
    begin({ role, now }) {
      addCard(role, FIRST_CARD);
      for (const id of cousins) hire(role, id, now);
    },
  },

  /** The score of a card depends on its level and stars, which any feature may have changed. */
  settles({ role }) {
    for (const card of role.cards) card.score = cardScore(tables, card.card_id, card.level, card.star_level);
  },
};
