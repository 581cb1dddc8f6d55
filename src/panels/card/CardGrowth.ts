import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { FEATURE } from '../../rules/features.ts';
import { celebrateStar } from '../common/celebrations.ts';
import type { Hearing } from '../Panel.ts';
import { allowsFeature, allowsPayment, allowsUse, firstMissing } from '../shared/allows.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { CardGrowthMethod, medalsFor, nextStar } from './CardGrowthMethod.ts';

/** The layers over the page, by the names of their nodes. */
export type Layer = 'Experience' | 'UpStar' | 'CareerBox' | 'Gain';

/** Lets a card learn with medals, and gain stars. */
export abstract class CardGrowth extends GuidedPanel<'CardInfo'> {
  protected id = 0;
  protected layer?: Layer;
  #choice!: CountChoice;
  /** The card as it was before the request, until the server answers. */
  #asked?: CardRecord;

  protected get card(): CardRecord {
    return game.CardManager.getCard(this.id);
  }

  protected abstract draw(): void;

  protected override ready(): void {
    this.#choice = new CountChoice(this.panel.find('Experience.Quantity.Slider'), () => this.#drawCount());
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#asked = undefined;
  }

  protected readonly growth: Hearing = {
    S2C_CardUpLevel: () => this.#learned(),
    S2C_CardUpStarLevel: () => this.#gainedStar(),
    refused: () => void this.answered(),
    // An answer may have been lost with the connection.
    S2C_EnterGameResponse: () => {
      this.answered();
      const { count } = this.#choice;
      this.refresh();
      // The player may have chosen fewer medals than all.
      if (this.layer === 'Experience') this.count(() => count);
    },
  };

  protected refresh(): void {
    this.draw();
    this.enter(this.curLevel);
  }

  /** Shows a layer over the page, or none, and moves the focus there. */
  protected show(layer?: Layer): void {
    this.layer = layer;
    this.draw();
    this.enter(layer ? 3 : 2);
  }

  /** One question at a time, so that nothing is paid twice. */
  protected ask(send: () => void): void {
    if (this.#asked) return this.refuse('');
    this.#asked = this.card;
    send();
  }

  /** Returns to the card of the request. Returns how it was before. */
  protected answered(): CardRecord {
    const before = this.#asked ?? this.card;
    this.#asked = undefined;
    this.id = before.id;
    return before;
  }

  // ---- medals ----

  protected openPractice(): void {
    if (!this.#canTake(1)) return;
    this.show('Experience');
    this.speakCurTTS();
  }

  /** Whether the card can use this many medals. If not, the player is told why. */
  #canTake(count: number): boolean {
    const { level, id } = this.card;
    const { done, span } = game.CardManager.getLevelProgress(this.card);
    const medals = game.ItemManager.getCardUpgradeItem();
    const price = { types: [medals.type], ids: [medals.id], counts: [count] };
    if (!span) this.refuse(text(Show.atHighestLevel));
    if (!span || !allowsUse(this, game.CardManager.getLevelTable(level + 1, id))) return false;
    if (!allowsPayment(this, price, game.ItemManager.getGainListTTSByItemList, firstMissing)) return false;
    if (done + count > span) this.refuse(text(Show.moreThanLevelNeeds), spoken(Say.moreThanLevelNeeds));
    return done + count <= span;
  }

  protected count(change: (count: number, max: number) => number): void {
    this.#choice.count = change(this.#choice.count, this.#choice.max);
  }

  protected practise(): void {
    const { count } = this.#choice;
    const { id } = game.ItemManager.getCardUpgradeItem();
    if (this.#canTake(count))
      this.ask(() =>
        game.SenderService.C2S_CardUpLevel({ card_id: this.card.id, cost_item_id: id, cost_item_count: count }),
      );
  }

  /** Says all in one speech, because each new speech cuts off the last one. */
  #learned(): void {
    const { level } = this.answered();
    const { card } = this;
    const isHigher = card.level > level;
    const skill = isHigher ? this.#newSkill(card) : '';
    game.SoundManager.playEffectById(Sound.trained);
    game.TipsManager.showTip(isHigher ? Show.levelRises : Show.experienceGained);
    if (skill) game.TipsManager.showTip(text(Show.newSkill, skill));
    const isOpen = !game.RoleManager.checkCondition(game.CardManager.getLevelTable(card.level + 1, card.id));
    if (this.layer === 'Experience') this.show(isOpen && medalsFor(card) ? 'Experience' : undefined);
    else this.refresh();
    const gain = isHigher ? '' : text(Show.experienceGained);
    const news = [
      gain,
      spoken(Say.staffNowAtLevel, card.level),
      skill && spoken(Say.newSkill, skill),
      this.layer && this.getTTS(),
    ];
    game.TTSManager.TTSSpeak(news.filter(Boolean).join(','));
  }

  /** The skill that came with the card's new level, if any. */
  #newSkill({ level, id }: CardRecord): string {
    const [skill = 0] = game.CardManager.getLevelTable(level, id).cardSkillId ?? [];
    const [before] = game.CardManager.getLevelTable(level - 1, id).cardSkillId ?? [];
    return skill === before ? '' : game.CardManager.getSkillName(skill);
  }

  /** The answer to a lesson brings a new count, perhaps between the two taps that begin the next one. */
  override get choice(): string {
    return this.layer === 'Experience' ? `${super.choice},${this.#choice.count}` : super.choice;
  }

  protected get practiceEntries() {
    return CardGrowthMethod.initPracticeByA11y(this.#choice.count);
  }

  /** The entry is repeated after a while, so it needs the new count. */
  #drawCount(): void {
    CardGrowthMethod.drawCount(this.panel, this.card, this.#choice.count);
    if (this.curLevel === 3) this.curButtonList = this.practiceEntries;
  }

  // ---- stars ----

  protected openUpStar(): void {
    if (!allowsFeature(this, FEATURE.starUp)) return;
    if (!nextStar(this.card))
      return this.refuse(
        spoken(Say.allStarsReached),
        [spoken(Say.allStarsReached), spoken(Say.nothingMoreToReach)].join(','),
      );
    this.show('UpStar');
    this.speakCurTTS();
  }

  protected upStar(): void {
    const { id } = this.card;
    const next = nextStar(this.card);
    if (!next || !allowsUse(this, next) || !this.allowsAnswer()) return;
    if (allowsPayment(this, priceOf(next), game.ItemManager.getGainListTTSByItemList, firstMissing))
      this.ask(() => game.SenderService.C2S_CardUpStarLevel({ card_id: id }));
  }

  #gainedStar(): void {
    const before = this.answered();
    const { card } = this;
    if (this.layer === 'UpStar') this.show(nextStar(card) ? 'UpStar' : undefined);
    else this.refresh();
    if (this.layer) CardGrowthMethod.celebrate(this.panel, card);
    celebrateStar(this, before, card);
  }

  protected override counts(direction: Direction, fingers: 1 | 2): boolean {
    const isCounting = this.layer === 'Experience' && this.curLevel === 3;
    return isCounting && this.#choice.swipe(this, direction, fingers, (count) => spoken(Say.countChosen, count));
  }
}
