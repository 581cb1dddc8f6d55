import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { REACTION } from '../../core/TouchHandler.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { clock, isWithin, listRow, Node, type Touch, tweens } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { C2S_OrdersReceiveReward, S2C_GetOrdersList, S2C_PushOrdersTask } from '../../net/proto.gen.ts';
import { FEATURE } from '../../rules/features.ts';
import { GOAL } from '../../rules/goals.ts';
import { DELIVERY_NOTE, OrderState } from '../../rules/orders.ts';
import type { Actions, Hearing, News } from '../Panel.ts';
import { allowsFeature, allowsOrder } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';

import { allowsHelp, helpsLeft, tellHelp } from './friendsHelp.ts';
import { GoodsOrderMethod } from './GoodsOrderMethod.ts';
import { type BoardPlace, canHandOver, dayTask, emptyTitle, hasGoods, placesAtBoard } from './goodsSlots.ts';
import { Neighbours } from './Neighbours.ts';
import { goodsOf } from './orders.ts';
import { tellCount, tellExchange, useTickets } from './tickets.ts';

const AT_BOARD = 1;

/** The entry "all orders" of the first level. */
const ALL_ORDERS = 1;

/** The order board. The neighbours who order have a page over it. */
export class GoodsOrderCtrl extends GuidedPanel<'GoodsOrder'> {
  protected override readonly help = 1004;
  protected override readonly found = {
    QueryBtn_A11y: 'QueryBtn',
    Npc_List_Button: 'Button_List_Item',
    OrderBtn: '',
    CurrencyBtn: '',
    IconBtn: '',
  };

  /** The chosen place, from 0. As long as an order lies there, it stays chosen when the panel closes. */
  #chosen?: number;
  /** The order of which the player looks at the options. */
  #seqId?: number;
  /** The place whose order is shown. A friend's help shows another one than the chosen. */
  #shown = 0;
  /** The day's reward was requested, so the next opening leads on to the orders. */
  clickReward = false;
  /** The order that was handed over. Once it is gone, the next opening leads on from its place to what can be done then. */
  #delivered?: C2S_OrdersReceiveReward;
  /** The time at which the next order took the place of a delivered one. */
  #ledOn = 0;
  readonly #neighbours = new Neighbours(this);

  /** The neighbours are shown over the board. */
  get openNpcList(): boolean {
    return this.#neighbours.isOpen;
  }

  protected override ready(): void {
    const orders = this.panel.find('Order.List_Order');
    orders.render = (cell) => cell.fill({ gray: !(cell.dataSource.data as BoardPlace).slot });
  }

  override rehearse(): void {
    this.#redraw();
  }

  /** The server's answer opens the panel: the day's task, or the list alone. */
  override onOpen(openArgs?: S2C_PushOrdersTask | S2C_GetOrdersList): void {
    const focus = this.clickReward ? ALL_ORDERS : (this.indexList[1] ?? 0);
    const isAmongOrders = this.#isAmongOrders;
    const leadsOn = this.#isDone;
    this.#delivered = undefined;
    super.onOpen(openArgs);
    this.#neighbours.close();
    this.#redraw(openArgs && this.#place);
    this.#drawTask();
    this.everySecond(() => GoodsOrderMethod.drawTimes(this.panel, placesAtBoard()));
    // An offer of what is missing, or a question, leads back to the order, unless another one has come.
    if (!leadsOn && this.curLevel === 3 && this.#isSame) this.enter(3);
    else if (!leadsOn && isAmongOrders) this.enter(2);
    else {
      this.forgetAll();
      this.enter(1, focus);
    }
    this.clickReward = false;
    if (leadsOn && game.AccessHandler.isAccessibility) this.#leadOn();
    this.speakCurTTS();
    game.RookieManager.onInit(this);
  }

  /** Players who are among the neighbours stay there. */
  override renew(): void {
    if (!this.openNpcList) return super.renew();
    this.#redraw();
    this.#neighbours.draw();
  }

  protected override closed(): void {
    if (!this.#place.order) this.#chosen = undefined;
    for (const news of ['OrderFinish', 'Thanks']) tweens.finish(this.panel.find(news) as Node);
  }

  /** Goes to the day's reward, or else to the next order that can be delivered. */
  #leadOn(): void {
    const next = placesAtBoard().findIndex(canHandOver);
    if (dayTask()?.isReached)
      this.selectButton(this.curButtonList.findIndex(({ gameObj }) => gameObj.name === 'DailyBtn'));
    else if (next >= 0) {
      this.enter(2, next);
      this.#show(next);
    }
  }

  #drawTask(): void {
    if (game.OrderManager.getDailyOrderData()) GoodsOrderMethod.refreshDailyReward(this.panel);
  }

  /** The chosen place; before the first choice, the first place with an order. */
  get #place(): BoardPlace {
    const places = placesAtBoard();
    return places[this.#chosen ?? places.findIndex(({ order }) => order)] ?? (places[0] as BoardPlace);
  }

  /** By ear the focus is on one of the orders. */
  get #isAmongOrders(): boolean {
    return this.curLevel === 2 && !this.openNpcList;
  }

  /** By ear the player is still at the order that was handed over, and it is gone. */
  get #isDone(): boolean {
    const place = this.curLevel === 3 ? this.#place : this.#isAmongOrders && placesAtBoard()[this.curIndex];
    if (!place || place.index + 1 !== this.#delivered?.index) return false;
    return !place.order || place.slot?.seqId !== this.#delivered.seq_id;
  }

  /** The order of which the player looks at the options is still there. */
  get #isSame(): boolean {
    return this.#seqId === this.#place.slot?.seqId;
  }

  protected override readonly answers: Hearing = {
    ...this.#neighbours.answers,
    // It comes with each new day, wherever the player is.
    S2C_GetOrdersList: () => {
      this.#redraw();
      this.enter(this.#isSame ? this.curLevel : Math.min(this.curLevel, 2));
      this.tellAfterwards();
    },
    S2C_GetOrder: ({ data }) => {
      const { index: place = 1, orders_id, seq_id } = data.order_info ?? {};
      const index = place - 1;
      // What lies open counts as chosen, so that no order that comes to an earlier place takes its place.
      if (!orders_id || placesAtBoard()[this.#shown]?.order) this.#chosen ??= this.#shown;
      else this.#choose(index);
      if (!orders_id) this.#takeLeave(index);
      // A new connection brings all orders again.
      const isSame = !!orders_id && seq_id === this.#seqId;
      // A player who looks at another order stays there.
      const isSeen = index === this.#place.index && !isSame;
      this.#redraw();
      this.enter(isSeen ? Math.min(this.curLevel, 2) : this.curLevel);
    },
    // By now the player may look at another one, and stays there.
    S2C_RefreshOrders: ({ data }) => {
      const index = (data.order_info?.index ?? 1) - 1;
      const isThere = index === this.#shown && (this.#isAmongOrders || this.curLevel === 3);
      this.#redraw();
      if (isThere) this.enter(2, index);
      else this.enter(this.curLevel);
      tellExchange(this, isThere);
    },
    S2C_OrdersEveryDayReward: () => this.#redraw(),
    S2C_ChangePackageInfo: () => this.#redraw(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    // By now the player may look at another order, and stays there.
    S2C_OrdersSeekHelp: () => {
      this.#redraw();
      this.enter(this.curLevel);
      this.sayOutcome([spoken(Say.townKnowsNow), spoken(Say.helpCallsLeft, helpsLeft())].join(','));
    },
    S2C_OrdersHelpNotice: ({ data }) => {
      const place = placesAtBoard().find(({ slot }) => slot?.seqId === data.seq_id);
      if (!place?.slot) return;
      this.#redraw(place);
      this.enter(this.curLevel);
      tellHelp(this, place.slot);
    },
    S2C_PushOrdersTaskCount: () => {
      this.#redraw();
      tellCount(this, 'OrderCountBtn');
    },
    S2C_PushOrdersTask: () => this.#drawTask(),
    S2C_PushNpcVisitTaskInfo: ({ data }) => GoodsOrderMethod.playNpcApearAnimation(this.panel, data),
    refused: () => {
      this.#delivered = undefined;
    },
  };

  /** Draws what is new. The order that lies open stays so. */
  #redraw(shown = placesAtBoard()[this.#shown] as BoardPlace): void {
    this.#shown = shown.index;
    GoodsOrderMethod.initMainInfoUI(this.panel, placesAtBoard());
    GoodsOrderMethod.onSelectOrder(this.panel, this.#place.index);
    GoodsOrderMethod.showOrderContent(this.panel, shown);
  }

  protected override readonly levels = [
    GoodsOrderMethod.mainEntries,
    () => (this.openNpcList ? this.#neighbours.entries : GoodsOrderMethod.orderEntries(placesAtBoard())),
    () => GoodsOrderMethod.optionEntries(this.#place),
  ];

  protected override readonly isTimed = true;

  // Orders also bring what a higher level takes, for which some houses wait.
  protected override readonly errands = {
    [GOAL.deliveries]: leadsToOrder,
    [GOAL.level]: leadsToOrder,
    [GOAL.buildingLevel]: leadsToOrder,
  };

  override readonly news: News = {
    'Order.Button_DailyReward': () => due('dayReward'),
    'Order.DailyReward.Bg': () => !!dayTask()?.isReached,
    'Order.NpcPageBtn': () => game.OrderManager.isHaveNpcAvailableReward() && Say.rewardToCollect,
  };

  protected override readonly actions: Actions = {
    ...this.#neighbours.actions,
    Button_All_Order: () => {
      this.enter(2, firstReady());
      this.firstTTS(undefined, Say.swipeForOtherOrders);
    },
    Button_List_Order: ({ index, slot }: BoardPlace) => {
      this.#choose(index);
      this.#seqId = slot?.seqId;
      // Without an order there is nothing to choose from: the player hears why, and stays.
      if (!game.AccessHandler.isAccessibility || this.#order) this.enterAloud(3, 0);
    },
    submitBtn: () => this.#deliver(),
    FindHelpBtn: () => this.#seekHelp(),
    RefreshBtn: () => {
      const { index, slot } = this.#place;
      if (this.#order) this.openOver('SelectCard', [1, { index: index + 1, seqId: slot?.seqId ?? 0 }]);
    },
    OrderBtn: () => this.#lookAtGoods(),
    Reward: () => this.#lookAtGoods(),
    CurrencyBtn: this.showThing,
    IconBtn: this.showThing,
    DailyBtn: () => this.#collectTask(),
    OrderCountBtn: () => useTickets(this, DELIVERY_NOTE),
  };

  /** A tap on the details of an order means the shown order. */
  protected override clicked(target: { name: string }, extra?: Touch | FocusItem): void {
    if (target instanceof Node && isWithin(target, 'Bg_2')) {
      if (this.#isJustShown) return;
      this.#chosen = this.#shown;
    }
    super.clicked(target, extra);
  }

  /** The shown order has taken the place of another one so late that the touch was meant for that. */
  get #isJustShown(): boolean {
    const isOther = () => this.panel.find('Order.List_Order').isOther(this.#shown, game.Perception.touched - REACTION);
    return this.isMeantBefore(this.#ledOn) || isOther();
  }

  /** The finger chooses the order that it finds. Its details belong to the last spoken entry. */
  override oneTouchEvent(node: Node): void {
    if (isWithin(node, 'Bg_2')) {
      if (this.#isAmongOrders) this.#choose(this.curIndex);
      this.#seqId = this.#place.slot?.seqId;
    }
    super.oneTouchEvent(node);
    const row = isWithin(node, 'List_Order') ? listRow(node) : undefined;
    if (row) this.#choose(row.index);
  }

  /** The focused order is shown. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    super.oneSwipeEvent(direction, speak);
    if (isSideways(direction) && this.#isAmongOrders) this.#show(this.curIndex);
  }

  override backLastPage(): void {
    this.#neighbours.close();
    super.backLastPage();
  }

  #choose(index: number): void {
    this.#chosen = index;
    this.#show(index);
  }

  /** Highlights a place, and shows its order. */
  #show(index: number): void {
    this.#shown = index;
    GoodsOrderMethod.onSelectOrder(this.panel, index);
    GoodsOrderMethod.showOrderContent(this.panel, placesAtBoard()[index] as BoardPlace);
  }

  // ---- what can be done with the chosen order ----

  /** The order of the chosen place, which stays chosen. Without an order the player hears why. */
  get #order(): BoardPlace['order'] {
    const place = this.#place;
    if (place.order) this.#chosen = place.index;
    else this.refuse(emptyTitle(place), GoodsOrderMethod.getOrderTTSDesc(place));
    return place.order;
  }

  #lookAtGoods(): void {
    if (this.#order) this.showThing(goodsOf(this.#place.slot)[0]);
  }

  #deliver(): void {
    if (game.OrderManager.getOrderTaskCountInfo().task_count <= 0)
      return this.refuse(text(Show.noDeliveriesLeft), [spoken(Say.notNow), text(Show.noDeliveriesLeft)].join(','));
    if (!this.#order) return;
    const { index, slot } = this.#place;
    const seen = { index: index + 1, seq_id: slot?.seqId ?? 0 };
    if (slot?.state === OrderState.Helped) return this.#send(seen);
    if (!hasGoods(this.#place)) return this.openOver('CostDialog', [goodsOf(slot), Cost.Order, [seen.seq_id]]);
    if (dayTask()?.isReached)
      this.openOver('Dialog', [1, [text(Show.pleaseNote), text(Show.dailyGiftWaits)], () => this.#send(seen)]);
    else this.#send(seen);
  }

  #send(seen: C2S_OrdersReceiveReward): void {
    if (!allowsOrder(this, seen.seq_id)) return;
    this.#delivered = seen;
    game.SenderService.C2S_OrdersReceiveReward(seen);
  }

  /** In play by sight the next order that can be delivered lies open while the customer says thank you. */
  #takeLeave(index: number): void {
    if (game.AccessHandler.isAccessibility || game.RookieManager.isRookie()) return;
    if (!GoodsOrderMethod.thank(this.panel, index) || this.#shown !== index) return;
    const next = placesAtBoard().find(canHandOver);
    if (!next) return;
    this.#choose(next.index);
    this.#ledOn = clock.steady;
  }

  #seekHelp(): void {
    const { index, slot, order } = this.#place;
    if (!allowsFeature(this, FEATURE.orderHelp) || !allowsHelp(this, slot)) return;
    if (!order || slot?.state !== OrderState.Open) return this.refuse('', spoken(Say.nothingToAskFor));
    this.#chosen = index;
    game.SenderService.C2S_OrdersSeekHelp({ index: index + 1, orders_type: AT_BOARD, seq_id: slot.seqId });
  }

  /** Requests the reward of the day's deliveries, or refuses it if it is too early. */
  #collectTask(): void {
    const task = dayTask();
    this.clickReward = !!task?.isReached;
    if (this.clickReward) return game.SenderService.C2S_OrdersTaskReward();
    this.refuse('', task?.reward ? [spoken(Say.notNow), this.getTTS()].join(',') : '');
    if (!game.AccessHandler.isAccessibility) this.showThing(task?.reward);
  }
}

const leadsToOrder = ({ gameObj, data }: FocusItem): boolean =>
  gameObj.name === 'Button_All_Order' || (!!data && canHandOver(data));

/** The place with the first order that can be delivered, or else the first of all. */
const firstReady = (): number => Math.max(0, placesAtBoard().findIndex(canHandOver));
