import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { type FocusItem, text } from '../../core/words.ts';
import type { CardListEntry } from '../../managers/cards/cardList.ts';
import { due } from '../../managers/redpoints/news.ts';
import { GOAL } from '../../rules/goals.ts';
import type { Actions, Hearing, News } from '../Panel.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { cardNews } from './CardInfoMethod.ts';
import { CardListMethod } from './CardListMethod.ts';

/** All cards, those of the player and those that are still missing. */
export class CardListCtrl extends GuidedPanel<'CardList'> {
  protected override readonly help = 2037;
  /** Shows only the player's own cards (1), or only the others (2). */
  showType = 0;
  /** 0 by score, 1 by level, 2 by stars. */
  #sort = 0;
  /** The card that the player opened. Its place may change meanwhile, as a new card gets a score. */
  #seen = 0;

  protected override ready(): void {
    const list = this.panel.find('List.List_2');
    list.render = (cell) => CardListMethod.handleCard(cell, cell.dataSource.data);
  }

  override rehearse(): void {
    this.#draw();
  }

  /** A player who returns has the focus on the entry that listed the cards, and on the card, as at the last visit. */
  override onOpen(openArgs?: readonly [focus?: readonly number[]]): void {
    super.onOpen(openArgs);
    if (openArgs) this.#begin(openArgs[0]);
    else this.enter(this.curLevel);
    CardListMethod.initTabs(this.panel, this.#sort);
    this.#draw();
    this.firstTTS();
    game.Utilities.checkGameIntro(this, this.help);
    game.RookieManager.onInit(this);
  }

  #begin([, entry = 0, card]: readonly number[] = []): void {
    if (card === undefined) this.showType = this.#sort = 0;
    this.enter(1, entry);
    if (card === undefined) return;
    const now = this.#cards.findIndex(({ id }) => id === this.#seen);
    const place = now < 0 ? card : now;
    this.enter(2, place);
    const list = this.panel.find('List.List_2');
    // A card that is still in sight stays where it was.
    if (!list.cellAt(place)) list.scrollTo(place);
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  override readonly news: News = {
    List_2: ({ id }: CardListEntry) => cardNews(id) || due('cardStory', [id]),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (sort: number) => this.#sortBy(sort),
    Button_List_2: (card: CardListEntry) => this.#look(card),
    SelectBtn_1: () => this.#filter(1),
    SelectBtn_2: () => this.#filter(2),
  };

  protected override readonly errands = {
    // Of those who aren't on the team yet, whoever can come now is the first.
    [GOAL.cards]: ({ data }: FocusItem) => data?.level === 0,
    [GOAL.card]: ({ data }: FocusItem, { param1 }: Tables['MainTaskCfg']) => data?.id === param1,
    [GOAL.cardLevel]: ({ data }: FocusItem, { param2 }: Tables['MainTaskCfg']) => data?.id === param2,
    [GOAL.cardStar]: ({ data }: FocusItem, { param2 }: Tables['MainTaskCfg']) => data?.id === param2,
  };

  protected override readonly levels = [
    () => CardListMethod.initTabsByA11y(this.showType),
    () => CardListMethod.initCardsByA11y(this.#cards, this.#sort),
  ];

  get #cards(): CardListEntry[] {
    return game.CardManager.initCardByType(this.#sort, this.showType);
  }

  #draw(): void {
    CardListMethod.initCards(this.panel, this.#cards, this.showType);
  }

  #sortBy(sort: number): void {
    this.#sort = sort;
    CardListMethod.selectTab(this.panel.find('List_1'), sort);
    this.#listAnew(sort);
  }

  /** A second tap removes the filter. */
  #filter(type: number): void {
    this.showType = this.showType === type ? 0 : type;
    this.#listAnew(CardListMethod.placeOfFilter(type));
  }

  /** Players who go back from the cards come to the entry that listed them. */
  #listAnew(entry: number): void {
    this.#draw();
    if (!this.#cards.length) this.refuse(text(Show.empty));
    this.enter(1, entry);
    this.enter(2, 0);
    if (this.#cards.length) this.speakStep();
  }

  #look({ id }: CardListEntry): void {
    const place = this.#cards.findIndex((card) => card.id === id);
    const focus = [0, this.indexList[1] ?? this.#sort, place];
    this.#seen = id;
    game.PanelManager.openPanel('CardInfo', [this.#sort, this.showType, place], this, [focus]);
  }
}
