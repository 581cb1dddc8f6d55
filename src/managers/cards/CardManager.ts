import { game } from '../../core/game.ts';
import type { Heard } from '../../net/heard.ts';
import { type CardHireInfo, type CardInfoMessage, S2CMsgDefine } from '../../net/proto.gen.ts';
import { starRow } from '../../rules/cards.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen, isMet, isWithinReach } from '../role/reach.ts';
import { initCardByType } from './cardList.ts';
import { type CardHire, type CardRecord, type CardStory, cardHire, cardRecord, cardStory } from './cardRecords.ts';
import * as skills from './cardSkills.ts';
import * as rows from './cardTables.ts';
import { tables } from './tables.ts';

export type { CardHire, CardRecord, CardStory } from './cardRecords.ts';

const announced = [1, 2, 3];

/** Keeps the player's staff: cards with their stories, and those who are hired for a while. */
class Staff {
  /** The list shows no more stories than this. */
  readonly STORY_MAX_NUMBER = 100;
  readonly #cards = new Map<number, CardRecord>();
  readonly #hires = new Map<number, CardHire>();
  readonly #stories = new Map<number, CardStory>();

  updateCardInfo(...[record, id]: Heard): void {
    switch (id) {
      case S2CMsgDefine.S2C_CardList:
        game.CharacterManager.homeCardPool.clear();
        record.card_list.forEach(this.#setCard, this);
        break;
      case S2CMsgDefine.S2C_ChangePackageInfo:
        for (const card of record.card_list) this.#changeCard(card);
        break;
      case S2CMsgDefine.S2C_PushUnlockStory:
        for (const story of record.unlock_story_list) this.#setStory(story.story_id, story.receive_reward);
        break;
      case S2CMsgDefine.S2C_ReceiveStoryReward:
        if (record.story_info) this.#setStory(record.story_info.story_id, record.story_info.receive_reward);
        break;
      case S2CMsgDefine.S2C_GetAllCardHire:
        this.#hires.clear();
        record.card_hire_list.forEach(this.#setHire, this);
        break;
      case S2CMsgDefine.S2C_CardHire:
        record.card_hire_info.forEach(this.#setHire, this);
        break;
      case S2CMsgDefine.S2C_CardRefreshLast: {
        const card = this.#cards.get(record.card_id);
        if (card) this.#cards.set(card.id, { ...card, refreshTimes: record.refresh_last });
      }
    }
  }

  /** In the order in which they came. */
  readonly getAllCards = () => [...this.#cards.values()];
  /** For a card that the player doesn't have, a record of level 0. */
  readonly getCard = (id: number) => this.#cards.get(id) ?? cardRecord(id);
  /** Includes the staff that isn't hired now. */
  readonly getAllCardHire = () => game.JsonTool.getExcelData('TempCardCfg').map(({ id }) => this.getCardHire(id));
  readonly getCardHire = (id: number) => this.#hires.get(id) ?? cardHire(id);
  readonly getStory = (id: number) => this.#stories.get(id) ?? cardStory(id);

  canUpStar(cardId: number): boolean {
    const { level, star } = this.getCard(cardId);
    return level > 0 && checkFunctionOpen(FEATURE.starUp) && isWithinReach(starRow(tables, cardId, star + 1));
  }

  canReceiveStoryReward(cardId: number, order: number): boolean {
    const story = rows.getStoryTable(cardId, order);
    return this.getCard(cardId).level > 0 && !!story && !this.getStory(story.id).receive && isMet(story);
  }

  hasStoryReward(cardId: number): boolean {
    return announced.some((order) => this.canReceiveStoryReward(cardId, order));
  }

  clearAll(): void {
    this.#cards.clear();
    this.#hires.clear();
    this.#stories.clear();
  }

  /** Staff may also walk through the town. */
  #setCard(message: CardInfoMessage): void {
    this.#cards.set(message.card_id, cardRecord(message.card_id, message));
    game.CharacterManager.homeCardPool.add(message.card_id);
  }

  #changeCard(message: CardInfoMessage): void {
    if (this.#cards.has(message.card_id))
      return void this.#cards.set(message.card_id, cardRecord(message.card_id, message));
    this.#setCard(message);
    game.CharacterManager.addHomeCard();
  }

  #setHire(message: CardHireInfo): void {
    this.#hires.set(message.card_id, cardHire(message.card_id, message));
  }

  #setStory(id: number, receive: boolean): void {
    this.#stories.set(id, cardStory(id, receive));
  }
}

const operations = { ...rows, ...skills, initCardByType };

export const cardManager = () => Object.assign(new Staff(), operations);
