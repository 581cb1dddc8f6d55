import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { type Sweep, SwipeDetector } from '../../core/SwipeDetector.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { isWithin, type Node, tweens } from '../../engine/index.ts';
import type { CardSkillEntry } from '../../managers/cards/cardSkills.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { due } from '../../managers/redpoints/news.ts';
import { GOAL } from '../../rules/goals.ts';
import { type Actions, type Hearing, type News, recordOf } from '../Panel.ts';
import { allowsPayment, allowsUse, firstMissing } from '../shared/allows.ts';
import { at } from '../shared/Errand.ts';

import { cardName } from '../shared/staffCard.ts';
import { asOwned } from '../shared/thing.ts';
import { CardGrowth, type Layer } from './CardGrowth.ts';
import { CardGrowthMethod } from './CardGrowthMethod.ts';
import { CardInfoMethod, cardNews, endWelcome, type Page, welcome } from './CardInfoMethod.ts';
import { CardPagesMethod } from './CardPagesMethod.ts';

/** The entry to which all nodes of a layer belong. */
const inLayer: { readonly [L in Layer]?: string } = {
  Experience: 'ConfirmBtn',
  UpStar: 'UpStarBtn',
  Gain: 'SpeakGainBtn',
};

/** Nodes of the pages whose entry has another name. */
const inPage: { readonly [P in Page]: Readonly<Record<string, string>> } = {
  Info: { Box_2: 'RecruitBtn', Swipe: 'RecruitBtn' },
  Skill: { Info: 'InfoArea', Current: 'CurrentArea', SkillInfoBtn: 'SkillArea' },
  Story: { ListStory: 'RewardBtn' },
};

/** The cards one by one, each with its values, skills and stories. */
export class CardInfoCtrl extends CardGrowth {
  sortType = 0;
  showType = 0;
  /** The place of the card in the list; a card that has left the list keeps it. */
  selectIndex = 0;
  #page: Page = 'Info';
  /** The skill that is explained over the page, by sight. */
  #skill?: CardSkillEntry;
  /** The panel was opened for the welcome only. */
  #isPassing = false;

  get #cards() {
    return game.CardManager.initCardByType(this.sortType, this.showType);
  }

  protected override ready(): void {
    super.ready();
    const skills = this.panel.find('Skill.List_Skill');
    skills.render = (cell, index) => cell.fill({ gray: skills.array[index].data.lock });
    const picture = this.panel.find('Info.Swipe');
    new SwipeDetector(picture);
    picture.on('sweep', (way: Sweep) => this.#sweep(way));
  }

  override rehearse(): void {
    const [card] = this.#cards;
    if (card) CardInfoMethod.initInfo(this.panel, card);
  }

  /** `isNew` only welcomes a new card. After a pop-up, page and layer are as they were. */
  override onOpen(openArgs?: readonly [sort: number, filter: number, place: number, isNew?: boolean]): void {
    super.onOpen(openArgs);
    if (openArgs) {
      [this.sortType, this.showType, this.selectIndex] = openArgs;
      this.id = this.#cards[this.selectIndex]?.id ?? 0;
      this.#isPassing = !!openArgs[3];
      if (this.#isPassing) return this.#welcome(this.id);
    }
    this.refresh();
    this.firstTTS();
    game.RookieManager.onInit(this);
  }

  protected override closed(): void {
    endWelcome(this.panel);
    this.#page = 'Info';
    this.layer = this.#skill = undefined;
  }

  // ---- what shows, and what is heard ----

  protected override draw(): void {
    const { card, panel } = this;
    const place = this.#cards.findIndex(({ id }) => id === card.id);
    if (place >= 0) this.selectIndex = place;
    this.scrollTitleLabel(panel.find('Title'), cardName(card.table));
    CardInfoMethod.initTabs(panel, card, this.#page);
    this.#pages[this.#page].draw(panel, card);
    CardInfoMethod.showLayer(panel, this.layer);
    if (this.layer) this.#layers[this.layer].draw(panel, card);
    else if (this.#skill) CardPagesMethod.initSkillBox(panel, this.#skill);
  }

  readonly #pages = {
    Info: { draw: CardInfoMethod.initInfo, list: CardInfoMethod.initInfoByA11y },
    Skill: { draw: CardPagesMethod.initSkills, list: CardPagesMethod.initSkillsByA11y },
    Story: { draw: CardPagesMethod.initStories, list: CardPagesMethod.initStoriesByA11y },
  };

  readonly #layers = {
    Experience: { draw: CardGrowthMethod.initPractice, list: () => this.practiceEntries },
    UpStar: { draw: CardGrowthMethod.initUpStar, list: CardGrowthMethod.initUpStarByA11y },
    CareerBox: { draw: CardInfoMethod.initTrades, list: CardInfoMethod.initTradesByA11y },
    Gain: { draw: CardInfoMethod.initGain, list: CardInfoMethod.initGainByA11y },
  };

  protected override readonly errands = {
    [GOAL.cardLevel]: at('UpgradeBtn'),
    [GOAL.cardStar]: at('StarBtn'),
  };

  protected override readonly levels = [
    () => CardInfoMethod.initTabsByA11y(this.card),
    () => this.#pages[this.#page].list(this.card),
    () => (this.layer ? this.#layers[this.layer].list(this.card) : []),
  ];

  protected override readonly answers: Hearing = {
    ...this.growth,
    S2C_Recruit_Card: ({ data }) => this.#welcome(data.card_id),
    S2C_ReceiveStoryReward: () => {
      this.answered();
      this.refresh();
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  override readonly news: News = {
    List_1: ({ id, page }: { id: number; page: Page }) =>
      page === 'Info' ? cardNews(id) : page === 'Story' && due('cardStory', [id]) && Say.rewardToCollect,
    'Info.Box_1.UpgradeBtn': () => due('cardLevel', this.id) && Say.haveWhatItTakes,
    'Info.Box_1.StarBtn': () => due('cardStar', this.id) && Say.haveWhatItTakes,
    'Info.Box_2.RecruitBtn': () => due('recruit', this.id),
    'ListStory.Open.RewardBtn': ({ cardId, order }: Tables['CardStoryCfg']) => due('cardStory', [cardId, order]),
  };

  protected override readonly actions: Actions = {
    Button_List_1: ({ page }: { page: Page }) => this.#turnTo(page),
    Page_1: () => this.#leaf(-1),
    Page_2: () => this.#leaf(1),

    RecruitBtn: () => this.#recruit(),
    ItemBtn: (thing: RewardEntry) => this.showThing(asOwned(thing)),
    CareerBtn: () => {
      this.show('CareerBox');
      this.speakCurTTS();
    },
    // In play by sight any touch closes the list of trades.
    Button_List_Career: () => (game.AccessHandler.isAccessibility ? this.speakCurTTS() : this.show()),

    UpgradeBtn: () => this.openPractice(),
    Button_Experience: () => this.showThing(game.ItemManager.getCardUpgradeItem()),
    AddButton: () => this.count((count) => count + 1),
    ReduceButton: () => this.count((count) => count - 1),
    MaxButton: () => this.count((_, max) => max),
    MinButton: () => this.count(() => 1),
    ConfirmBtn: () => this.practise(),
    StarBtn: () => this.openUpStar(),
    UpStarBtn: () => this.upStar(),

    RewardBtn: ({ id, cardId, order }: Tables['CardStoryCfg']) => {
      if (game.CardManager.canReceiveStoryReward(cardId, order))
        this.ask(() => game.SenderService.C2S_ReceiveStoryReward({ story_id: id }));
      else this.refuse('', this.getTTS());
    },
    SkillArea: (skill: CardSkillEntry) => this.#explain(skill),
    SkillInfoBtn: (skill: CardSkillEntry) => this.#explain(skill),
    SkillBtn: (skill: CardSkillEntry) => this.#explain(skill),
    CloseSkillDescBtn: () => {
      this.#skill = undefined;
      CardInfoMethod.showLayer(this.panel, this.layer);
    },

    CloseButton: () => this.show(),
    Bg: () => this.layer === 'CareerBox' && this.show(),
    CareerBox: () => this.show(),
    CloseBtn: () => this.#endWelcome(),
  };

  // ---- pages ----

  /** Only the player's own cards have stories to tell. */
  #turnTo(page: Page): void {
    if (page === 'Story' && !this.card.level) return this.refuse(text(Show.storiesComeLater));
    this.#page = page;
    this.draw();
    game.SoundManager.playEffectById(Sound.tab);
    this.enter(2, 0);
    this.speakStep();
  }

  /** Turns to the next or the last card. The ends of the list are joined. */
  #leaf(by: 1 | -1): void {
    const cards = this.#cards;
    const next = cards[(this.selectIndex + by + cards.length) % cards.length];
    if (!next) return;
    const arrow = this.panel.find(`Info.Page_${by === 1 ? 2 : 1}`);
    if (!tweens.moves(arrow)) tweens.to(arrow, { y: arrow.y - 5 }, 100, { repeat: 1, yoyo: true });
    this.clickAudio = by === 1 ? Sound.previousPage : Sound.nextPage;
    this.id = next.id;
    this.#page = 'Info';
    this.refresh();
  }

  #sweep(way: Sweep): void {
    if (way !== 'left' && way !== 'right') return;
    if (!game.RookieManager.onSwipe(this, way === 'left' ? Direction.Left : Direction.Right)) {
      this.#leaf(way === 'left' ? -1 : 1);
      game.SoundManager.playEffectById(this.clickAudio);
    }
  }

  #explain(skill: CardSkillEntry): void {
    if (game.AccessHandler.isAccessibility) return this.speakCurTTS();
    this.#skill = skill;
    CardPagesMethod.initSkillBox(this.panel, skill);
  }

  // ---- somebody new ----

  #recruit(): void {
    const row = this.card.table as Tables['Card'];
    const { getGainListTTSByItemList } = game.ItemManager;
    if (allowsUse(this, row) && allowsPayment(this, priceOf(row), getGainListTTSByItemList, firstMissing))
      this.ask(() => game.SenderService.C2S_Recruit_Card({ card_id: row.id }));
  }

  #welcome(id: number): void {
    this.answered();
    this.id = id;
    this.show('Gain');
    welcome(this.panel, this.card);
    this.firstTTS();
  }

  /** After a card has joined, the next one takes its place in the list of missing cards. */
  #endWelcome(): void {
    const cards = this.#cards;
    const isListed = cards.some(({ id }) => id === this.id);
    const next = cards[Math.min(this.selectIndex, cards.length - 1)];
    endWelcome(this.panel);
    if (!game.AccessHandler.isAccessibility) game.SoundManager.stopAllDialogue();
    if (this.#isPassing || (!isListed && !next)) return this.back();
    if (!isListed && next) this.id = next.id;
    this.layer = undefined;
    this.draw();
    this.enter(1, 0);
    if (!game.RookieManager.isRookie()) this.speakCurTTS();
    game.RookieManager.onClick(this, 'Recruit_Result');
  }

  /** On a layer, the way back closes the layer. */
  override backLastPage(): void {
    if (this.layer === 'Gain') {
      game.SoundManager.playEffectById(Sound.back);
      return this.#endWelcome();
    }
    if (this.layer) {
      this.layer = undefined;
      this.draw();
    }
    super.backLastPage();
  }

  /** After a welcome the rest of the reward is heard first. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    super.oneSwipeEvent(this.#isPassing && direction === Direction.Down ? Direction.Up : direction, speak);
  }

  /** The list of skills follows the focus. */
  override switchButton(step: number, speak?: boolean): void {
    super.switchButton(step, speak);
    if (this.#page === 'Skill' && this.curLevel === 2) CardPagesMethod.followFocus(this.panel, this.curIndex);
  }

  /** By ear the stories of somebody who isn't on the team have no entry, but the finger finds their tab. */
  override focusFound(node: Node, name = node.name): void {
    const isStory = name === 'Button_List_1' && recordOf(node)?.page === 'Story';
    if (isStory && !this.card.level) this.#turnTo('Story');
    else super.focusFound(node, name);
  }

  protected override entryAt(node: Node): string {
    if (this.layer) return node.name === 'CloseButton' ? node.name : (inLayer[this.layer] ?? node.name);
    const [, entry] = Object.entries(inPage[this.#page]).find(([part]) => isWithin(node, part)) ?? [];
    return entry ?? node.name;
  }
}
