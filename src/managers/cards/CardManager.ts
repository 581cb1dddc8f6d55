import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { type CardInfoMessage, S2CMsgDefine, type UnlockStoryMessage } from '../../net/proto.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { isMet, isWithinReach } from '../role/reach.ts';
import { getCardCurrentSkill } from './cardSkills.ts';

export interface CardRecord {
  readonly id: number;
  /** 0: the player doesn't have the card. */
  readonly level: number;
  readonly exp: number;
  readonly star: number;
  readonly score: number;
  /** Refreshes of orders and bounty tasks that the card has used. */
  readonly refreshTimes: number;
  /** Empty for a card that does not exist. */
  readonly table: Partial<Tables['Card']>;
}

const tableOf = (id: number): CardRecord['table'] => (id > 0 && game.JsonTool.getExcelData('Card', id)) || {};

const levelsOf = rowsBy((row: Tables['CardLevel']) => row.cardId);
const starsOf = rowsBy((row: Tables['CardStarLevel']) => row.cardId);
const storiesOf = rowsBy((row: Tables['CardStoryCfg']) => row.cardId);

/** Keeps the player's staff cards and their stories. */
export class CardManager {
  readonly #cards = new Map<number, CardRecord>();
  /** The stories whose reward was taken. */
  readonly #rewarded = new Set<number>();

  readonly getCardCurrentSkill = getCardCurrentSkill;

  updateCardInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_CardList:
        this.#cards.clear();
        record.card_list.forEach(this.#setCard, this);
        break;
      case S2CMsgDefine.S2C_ChangePackageInfo:
        record.card_list.forEach(this.#setCard, this);
        break;
      case S2CMsgDefine.S2C_PushUnlockStory:
        record.unlock_story_list.forEach(this.#setStory, this);
        break;
      case S2CMsgDefine.S2C_ReceiveStoryReward:
        if (record.story_info) this.#setStory(record.story_info);
        break;
      case S2CMsgDefine.S2C_CardRefreshLast: {
        const card = this.#cards.get(record.card_id);
        if (card) this.#cards.set(card.id, { ...card, refreshTimes: record.refresh_last });
      }
    }
  }

  getAllCards(): CardRecord[] {
    return [...this.#cards.values()];
  }

  /** For a card that the player doesn't have, a record of level 0. */
  getCard(id: number): CardRecord {
    return this.#cards.get(id) ?? { id, level: 0, exp: 0, star: 0, score: 0, refreshTimes: 0, table: tableOf(id) };
  }

  /** An empty record beyond the last level. */
  getLevelTable(level: number, cardId: number): Partial<Tables['CardLevel']> {
    return levelsOf(game.JsonTool.getExcelData('CardLevel'), cardId).find((row) => row.level === level) ?? {};
  }

  /** An empty record beyond the last star. */
  getStarTable(star: number, cardId: number): Partial<Tables['CardStarLevel']> {
    return starsOf(game.JsonTool.getExcelData('CardStarLevel'), cardId).find((row) => row.level === star) ?? {};
  }

  canUpStar(cardId: number): boolean {
    const { level, star } = this.getCard(cardId);
    const next = starsOf(game.JsonTool.getExcelData('CardStarLevel'), cardId).find((row) => row.level === star + 1);
    return level > 0 && isWithinReach(next);
  }

  canReceiveStoryReward(cardId: number, order: number): boolean {
    const story = storiesOf(game.JsonTool.getExcelData('CardStoryCfg'), cardId).find((row) => row.order === order);
    return this.getCard(cardId).level > 0 && !!story && !this.#rewarded.has(story.id) && isMet(story);
  }

  hasStoryReward(cardId: number): boolean {
    return [1, 2, 3].some((order) => this.canReceiveStoryReward(cardId, order));
  }

  clearAll(): void {
    this.#cards.clear();
    this.#rewarded.clear();
  }

  #setCard(message: CardInfoMessage): void {
    this.#cards.set(message.card_id, {
      id: message.card_id,
      level: message.level,
      exp: message.exp,
      star: message.star_level,
      score: message.score,
      refreshTimes: message.refresh_last,
      table: tableOf(message.card_id),
    });
  }

  #setStory({ story_id, receive_reward }: UnlockStoryMessage): void {
    if (receive_reward) this.#rewarded.add(story_id);
    else this.#rewarded.delete(story_id);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    CardManager: CardManager;
  }
}
service('CardManager', () => new CardManager());
