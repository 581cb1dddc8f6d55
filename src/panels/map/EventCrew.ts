import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { Ask, type Candidate, flawOf, lackOf, mostCards, namedCard } from '../../rules/mapEvents.ts';
import { BigEventMethod } from './BigEventMethod.ts';
import { type Choice, eventWith, initOpenCardListByA11y, titleOf } from './mapEvents.ts';

/** The reasons why a card can't be sent, and why a crew isn't complete. */
const flaws = {
  star: [Show.needsMoreStars, Say.needsMoreStars],
  trade: [Show.needsAnotherTrade, Say.needsAnotherTrade],
  score: [Show.scoreTooLow, Say.scoreTooLow],
} as const;
const lacks = {
  score: [Show.totalScoreTooLow, Say.totalScoreTooLow],
  cards: [Show.pickMorePeople, Say.pickMorePeople],
} as const;

const candidate = ({ id, star, score, table }: CardRecord): Candidate => ({
  id,
  star,
  score,
  trade: table.career ?? 0,
});

/** The cards that were chosen for an option. Unsuitable ones are refused with the reason. */
export class EventCrew {
  /** In the order in which they were chosen. */
  #picked: readonly number[] = [];

  constructor(
    private readonly ctrl: PanelControl<'BigEvent'>,
    private readonly choice: Choice,
  ) {}

  get ids(): readonly number[] {
    return this.#picked;
  }

  /** In the order in which the option checks them. */
  get #cards(): CardRecord[] {
    const cards = game.CardManager.getAllCards().filter(({ level }) => level > 0);
    if (this.choice.eventfunctionType === Ask.Stars) return cards.sort((a, b) => b.star - a.star);
    if (this.choice.eventfunctionType === Ask.Trade) return cards.sort((a, b) => b.score - a.score);
    return cards;
  }

  draw(): void {
    BigEventMethod.initCardList(this.ctrl.panel, this.#cards, this.choice, this.#picked);
  }

  get entries(): FocusItem[] {
    return initOpenCardListByA11y(this.#cards, this.choice, this.#picked);
  }

  /** Chooses the card that the option names, if it can go. */
  takeNamed(): boolean {
    const named = namedCard(this.choice);
    if (this.#refusesAway(named)) return false;
    const card = this.#cards.find(({ id }) => id === named);
    const isReady = card !== undefined && !flawOf(this.choice, candidate(card));
    if (isReady) this.#picked = [named];
    else
      this.ctrl.refuse(
        text(Show.rightPersonNotReady),
        spoken(this.choice.eventfunctionType === Ask.Stars ? Say.rightPersonNotReady : Say.rightPersonMissing),
      );
    return isReady;
  }

  /** Chooses a card, or removes it again. Returns whether that was possible. */
  pick(card: CardRecord): boolean {
    if (this.#refusesAway(card.id)) return false;
    if (this.#picked.includes(card.id)) {
      this.#picked = this.#picked.filter((id) => id !== card.id);
      game.TTSManager.publicTTS(Say.noLongerPicked);
      return true;
    }
    const flaw = flawOf(this.choice, candidate(card));
    if (this.#picked.length >= mostCards(this.choice))
      this.ctrl.refuse(text(Show.noMoreCanGo), spoken(Say.noMoreCanGo));
    else if (flaw) this.ctrl.refuse(text(flaws[flaw][0]), spoken(flaws[flaw][1]));
    else {
      this.#picked = [...this.#picked, card.id];
      game.TTSManager.publicTTS(Say.picked);
      return true;
    }
    return false;
  }

  isEnough(): boolean {
    const crew = this.#cards.filter(({ id }) => this.#picked.includes(id));
    const lack = lackOf(this.choice, crew.map(candidate));
    if (lack) this.ctrl.refuse(text(lacks[lack][0]), spoken(lacks[lack][1]));
    return !lack;
  }

  #refusesAway(card: number): boolean {
    const event = eventWith(card);
    if (event) this.ctrl.refuse(text(Show.busyWith, titleOf(event)));
    return event !== undefined;
  }
}
