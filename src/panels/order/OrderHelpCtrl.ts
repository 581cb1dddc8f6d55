import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, nothing } from '../../core/PanelMethod.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import { isWithin, type List, type Node } from '../../engine/index.ts';
import { canPay } from '../../managers/items/itemLists.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { OrderHelpRecord, OrderHelpRequest } from '../../managers/orders/OrderManager.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { Cost } from '../shared/costArgs.ts';
import { canHelp, needOf, OrderHelpMethod, orderOf, Page } from './OrderHelpMethod.ts';

function ask(page: Page): void {
  if (page === Page.Requests) game.SenderService.C2S_GetSeekHelpOrders({});
  else game.SenderService.C2S_OrdersSeekHelpRecord({});
}

/** Players help each other with goods for their orders. */
export class OrderHelpCtrl extends Panel<'OrderHelp'> {
  protected override readonly help = 2039;
  #page = Page.None;
  /** The server has answered since the panel opened. Later lists are for a tab that the player has chosen. */
  #isAnswered = false;
  /** The server hasn't answered yet, so another tap must not help somebody else. */
  #isHelping = false;
  /** Somebody else was quicker. The player hears that before the new list. */
  #isLate = false;

  override rehearse(): void {
    OrderHelpMethod.initTabs(this.panel);
    OrderHelpMethod.initTimes(this.panel);
    this.#tellNothing(text(Show.nobodyNeedsHelp));
  }

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#isHelping = this.#isLate = false;
    // After the thanks for one request the player goes on among the others. Some may have been answered meanwhile.
    if (this.#isAmongRequests || this.#page === Page.Records) {
      this.#markSeen();
      this.enterAloud(this.curLevel);
      return ask(this.#page);
    }
    const isBack = this.#page !== Page.None;
    this.#isAnswered = false;
    OrderHelpMethod.initTabs(this.panel);
    this.enter(1);
    this.#show(isBack && this.curIndex === 0 ? Page.Requests : Page.None);
    game.SenderService.C2S_GetSeekHelpOrders({});
    this.firstTTS();
    OrderHelpMethod.lightTab(this.#list('List_1'), 0);
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override closed(): void {
    this.#leave();
    this.#page = Page.None;
  }

  #list(name: string): List {
    return this.panel.find(name) as List;
  }

  #show(page: Page): void {
    this.#page = page;
    OrderHelpMethod.showPage(this.panel, page);
  }

  protected override readonly answers: Hearing = {
    S2C_GetSeekHelpOrders: () => {
      if (this.#isAmongRequests && !this.#isLate && game.OrderManager.getHelpList().length) return this.#redraw();
      const isChosen = this.#isChosen;
      this.#drawRequests(isChosen);
      if (!this.#isLate) return this.#tellRequests(isChosen);
      this.#isLate = false;
      game.TTSManager.whenQuiet(this, () => this.isInFront && this.#tellRequests(isChosen));
    },
    // Without an order's id it announces a new day.
    S2C_OrdersHelp: ({ data }) => {
      if (!data.seq_id) return OrderHelpMethod.initTimes(this.panel);
      this.#isHelping = false;
      // The reward, which comes next, has the words.
      this.#drawRequests(this.#isChosen);
    },
    refused: () => {
      if (!this.#isHelping) return;
      this.#isHelping = false;
      this.#isLate = true;
      game.SenderService.C2S_GetSeekHelpOrders({});
    },
    S2C_OrdersSeekHelpRecord: () => {
      const isOpen = this.#page === Page.Records;
      if (!isOpen && this.#isElsewhere) return;
      this.#drawRecords();
      if (isOpen) return this.enter(this.curLevel);
      if (!this.#hasRecords) {
        this.enter(1);
        return this.refuse('', spoken(Say.noHelpYet));
      }
      this.enter(2, 0);
      this.firstTTS(undefined, Say.tapToHearAgain, ...MOVING);
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  get #hasRecords(): boolean {
    return game.OrderManager.getHelpRecordList().length > 0;
  }

  /** An empty tab stays open, too. */
  #drawRecords(): void {
    OrderHelpMethod.initTimes(this.panel);
    OrderHelpMethod.initRecords(this.panel);
    this.#show(Page.Records);
    if (!this.#hasRecords) this.#tellNothing(text(Show.noHelpYet));
  }

  get #isAmongRequests(): boolean {
    return this.#page === Page.Requests && this.curLevel === 2;
  }

  /** The player stays at the request that was heard, unless it is gone. */
  #redraw(): void {
    OrderHelpMethod.initRequests(this.panel);
    this.enter(2);
    this.returnToTold();
    if (this.isReplaced) this.speakCurTTS();
  }

  /** By ear the player has gone on from the tab whose list now comes. */
  get #isElsewhere(): boolean {
    return this.curLevel === 1 && this.hasGoneOn;
  }

  get #isChosen(): boolean {
    return this.#isAnswered && !this.#isElsewhere;
  }

  /** Draws the list. The focus stays on the tabs until the player has chosen one. */
  #drawRequests(isChosen: boolean): void {
    this.#isAnswered = true;
    OrderHelpMethod.initTimes(this.panel);
    if (!game.OrderManager.getHelpList().length) return this.#showNothing(text(Show.nobodyNeedsHelp));
    OrderHelpMethod.initRequests(this.panel);
    this.#show(Page.Requests);
    if (isChosen) this.enter(2, 0);
    else this.enter(1);
  }

  #tellRequests(isChosen: boolean): void {
    const isEmpty = !game.OrderManager.getHelpList().length;
    const offer = OrderHelpMethod.offerWords();
    if (isChosen)
      return isEmpty
        ? this.refuse('', spoken(Say.nobodyNeedsHelp))
        : this.firstTTS([this.getTTS(), offer].join(), ...MOVING);
    // The tab has just been said, so only what is new follows it, unless the player has gone on.
    const isHere = [this.getTTS(), spoken(Say.oneMoment)].some((words) => game.TTSManager.isLast(words));
    if (this.curIndex || !isHere) return;
    const { speeches } = game.TTSManager;
    const words = isEmpty ? spoken(Say.nobodyNeedsHelp) : [offer, ...MOVING.map((id) => spoken(id))].join();
    game.TTSManager.whenQuiet(this, () => {
      if (speeches === game.TTSManager.speeches && this.isInFront) game.TTSManager.TTSSpeak(words);
    });
  }

  #leave(): void {
    this.#markSeen();
    if (this.#page === Page.Records) this.#page = Page.None;
  }

  /** Help counts as news until the player has looked at the records. */
  #markSeen(): void {
    if (this.#page !== Page.Records || !this.#hasRecords) return;
    game.RedPointManager.removeRedPointInfo('orderHelp');
  }

  override backLastPage(): void {
    this.#markSeen();
    super.backLastPage();
  }

  #showNothing(words: string): void {
    this.#leave();
    this.#show(Page.None);
    this.enter(1);
    this.#tellNothing(words);
  }

  #tellNothing(words: string): void {
    // The card has its own houses.
    fill(this.panel, { Town: { visible: false }, ...nothing('Tips', words) });
  }

  protected override readonly levels = [
    () => OrderHelpMethod.initTabsByA11y(),
    () => OrderHelpMethod.initPageByA11y(this.#page),
  ];

  override readonly news: News = {
    List_1: (page: Page) => page === Page.Records && due('orderHelp'),
    List_2: ({ seqId }: OrderHelpRecord) => due('orderHelp', seqId),
    Record: { ear: ({ seqId }: OrderHelpRecord) => due('orderHelp', seqId) },
  };

  protected override readonly actions: Actions = {
    Button_List_1: (page: Page) => this.#choose(page),
    Button_List_3: (request: OrderHelpRequest) => this.#help(request),
    Button_List_4: this.showThing,
    Button_List_5: this.showThing,
    ItemBtn: (request: OrderHelpRequest) => {
      const [need] = needOf(request);
      if (need) this.showThing(game.ItemManager.getItem(need.id) ?? { count: 0, table: need.table });
    },
  };

  #choose(page: Page): void {
    this.#leave();
    OrderHelpMethod.selectTab(this.#list('List_1'), page - 1);
    ask(page);
  }

  #help(request: OrderHelpRequest): void {
    if (!canHelp()) return this.refuse(text(Show.enoughForToday), spoken(Say.enoughForToday));
    const order = orderOf(request);
    if (!order || this.#isHelping) return this.refuse('');
    const isPaid = canPay(priceOf(order));
    if (isPaid && !this.allowsAnswer()) return;
    this.#isHelping = isPaid;
    if (this.#isHelping) game.SenderService.C2S_OrdersHelp({ seq_id: request.seqId });
    else this.openOver('CostDialog', [needOf(request), Cost.Items, [request.seqId]]);
  }

  protected override entryAt(node: Node): string {
    if (node.name === 'Button_List_4' || node.name === 'Button_List_5') return node.name;
    if (isWithin(node, 'List_3')) return 'Button_List_3';
    return isWithin(node, 'List_2') ? 'Record' : node.name;
  }
}
