import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import type { List } from '../../engine/index.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import type { S2C_ActivityLottery } from '../../net/proto.gen.ts';
import { CURRENCY, GEMS } from '../../rules/things.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { allowsPayment, allowsRoomFor, offerGems, refuseTaken } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { ActivityLotteryMethod } from './ActivityLotteryMethod.ts';
import { Dive } from './Dive.ts';
import type { Box } from './PoolDialogs.ts';
import { PrizeCards } from './PrizeCards.ts';
import type { Gift, Pool } from './pools.ts';
import * as lottery from './pools.ts';

/** Milliseconds until a turned card shows its prize, and the sound then. */
const SHOWN = 500;

/** In the order of their buttons. The record opens with the server's answer. */
const boxes: readonly Box[] = ['Info', 'Record', 'Exchange'];

const dialogs = {
  Info: { draw: ActivityLotteryMethod.initInfoUI, list: ActivityLotteryMethod.initInfoUIByA11y },
  Record: { draw: ActivityLotteryMethod.initRecordUI, list: ActivityLotteryMethod.initRecordUIByA11y },
  Exchange: { draw: ActivityLotteryMethod.initExchangeUI, list: ActivityLotteryMethod.initExchangeUIByA11y },
};

const openPools = (): Pool[] => game.LotteryManager.getActivityLimitLotteryList();

/** Pools of prizes, from which the player draws with tokens, with their details. */
export class ActivityLotteryCtrl extends Panel<'ActivityLottery'> {
  protected override readonly help = 2040;
  protected override readonly found = {
    Info3Button: 'CostTTS',
    Info2Button: 'QueryBtn',
    Info1Button: 'CardTTS',
    DetailBtn: 'Button_List_1',
    Button_List_4: 'RewardTTS',
    ExchangeBtn: 'Button_List_5',
  };
  protected override readonly foundIn = { Reward: 'ConfirmBtn' };
  protected override readonly follows = {
    Button_List_7: 'Main.List_7',
    RewardTTS: 'Info.List_4',
    RecordTTS: 'Record.List_2',
    Button_List_5: 'Exchange.List_5',
  };

  #pool?: Pool;
  #box?: Box;
  /** The last prizes, until the player has seen or heard them. */
  #won: readonly number[] = [];
  readonly #dive = new Dive(this);
  readonly #cards = new PrizeCards(this, ({ isFine }) => [isFine ? Sound.finePrizeCard : Sound.prizeCard, SHOWN]);

  protected override ready(): void {
    ActivityLotteryMethod.initOtherUI(this.panel);
  }

  override rehearse(): void {
    const pools = openPools();
    if (pools[0]) ActivityLotteryMethod.initUI(this.panel, pools, pools[0]);
  }

  /** After the return from another panel everything is as it was. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.everySecond(() => ActivityLotteryMethod.drawTimes(this.panel));
    if (this.#won.length) return this.#showAll();
    const pools = openPools();
    const pool = pools.find((one) => one === this.#pool) ?? pools[0];
    if (!pool) return this.back();
    const isOver = !!this.#pool && pool !== this.#pool;
    if (isOver) {
      this.#box = undefined;
      game.TipsManager.showTip(Show.drawOver);
    }
    this.#pool = pool;
    this.#draw();
    if (isOver) this.enter(1, 0);
    else if (this.#box) this.enter(3, 0);
    else this.enter(Math.min(this.curLevel, 2));
    this.sayFirst(isOver ? spoken(Say.drawOver) : '');
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override closed(): void {
    this.#cards.close();
    this.#won = [];
    this.#pool = undefined;
    this.#box = undefined;
    ActivityLotteryMethod.closeAllDialog(this.panel);
    ActivityLotteryMethod.restHost(this.panel);
  }

  /** Another panel comes to the front, so the dive ends. */
  override removeListener(): void {
    super.removeListener();
    this.#dive.end();
    if (this.#cards.isTurning) this.#cards.finish();
  }

  #draw(): void {
    if (!this.#pool) return;
    ActivityLotteryMethod.initUI(this.panel, openPools(), this.#pool);
    if (!this.#box) return ActivityLotteryMethod.closeAllDialog(this.panel);
    ActivityLotteryMethod.switchLayer(this.panel, 2);
    dialogs[this.#box].draw(this.panel, this.#pool);
  }

  protected override readonly answers: Hearing = {
    S2C_ActivityLottery: ({ data }) => this.onShowResult(data),
    S2C_ActivityLotteryRecord: ({ data: { activity_id } }) => {
      const isLate = this.isLate('C2S_ActivityLotteryRecord', activity_id ? { activity_id } : {});
      if (!isLate && !this.#won.length) this.#open('Record');
    },
    S2C_ActivityLotteryCountReward: () => this.#refresh(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    // The list of activities stays below the shop.
    S2C_TongBaoShop_Open: () => {
      if (this.isLate('C2S_TongBaoShop_Open')) return;
      const { parent, parentArgs } = this;
      game.PanelManager.closePanel(this);
      game.PanelManager.openPanel('Recharge', [2], parent, parentArgs);
    },
    // An answer was lost with the connection, but its result is there.
    S2C_EnterGameResponse: () => {
      this.isAsked = false;
      this.#refresh();
    },
  };

  /** Draws the new counts. The focus stays where it is. */
  #refresh(): void {
    if (this.#won.length) return;
    this.#draw();
    this.enter(this.curLevel);
  }

  override readonly news: News = {
    List_7: lottery.hasGift,
    // The entry says in its own words that a gift waits.
    List_1: {
      eye: ({ index }: { index: number }) => boxes[index] === 'Exchange' && !!this.#pool && lottery.hasGift(this.#pool),
      ear: false,
    },
  };

  protected override readonly isTimed = true;

  protected override readonly levels = [
    () => (this.#pool ? ActivityLotteryMethod.initTypeListByA11y(openPools(), this.#pool) : []),
    () => (this.#pool ? ActivityLotteryMethod.initMainUIByA11y(this.#pool) : []),
    () => this.#thirdLevel(),
    () => (this.#pool && this.#box === 'Info' ? ActivityLotteryMethod.initRewardListByA11y(this.#pool) : []),
  ];

  #thirdLevel(): FocusItem[] {
    if (this.#won.length) return ActivityLotteryMethod.initResultUIByA11y(this.#won);
    return this.#pool && this.#box ? dialogs[this.#box].list(this.#pool) : [];
  }

  protected override readonly actions: Actions = {
    ...this.#cards.actions,
    ConfirmBtn: () => this.backLastPage(),
    Button_List_7: (pool: Pool) => this.#choose(pool),
    Button_List_1: ({ index }: { index: number }) => this.#ask(boxes[index]),
    CardBtn: () => {
      const place = game.CardManager.initCardByType(0, 0).findIndex(({ id }) => id === this.#pool?.cardId);
      if (place >= 0) this.openOver('CardInfo', [0, 0, place]);
    },
    OneBtn: () => this.#drawPrizes(1),
    TenBtn: () => this.#drawPrizes(10),
    CloseButton: () => this.backLastPage(2),
    ProBtn: () => this.enterAloud(4, 0),
    Button_List_4: this.showThing,
    Button_List_6: this.showThing,
    Button_List_8: this.showThing,
    Button_List_5: (gift: Gift) => this.#claim(gift),
  };

  /** Any action first shows the hidden prizes. While a draw is under way, none is allowed. */
  override onClick(target: { name: string }, extra?: object): void {
    if (this.#hurry()) return;
    if (this.isAsked && target.name !== 'BackButton') this.refuseSwipe();
    else super.onClick(target, extra);
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (direction !== Direction.Down && this.#hurry()) return;
    super.oneSwipeEvent(direction, speak);
  }

  /** Returns from the prizes to the pool, or closes a dialog. */
  override backLastPage(level?: number): void {
    if (this.#won.length || (this.#box && this.curLevel <= 3) || level === 2) {
      this.#cards.close();
      this.#won = [];
      this.#box = undefined;
      this.#draw();
      return super.backLastPage(2);
    }
    super.backLastPage(level);
  }

  #choose(pool: Pool): void {
    const isOther = pool !== this.#pool;
    this.#pool = pool;
    this.#draw();
    this.enter(1, openPools().indexOf(pool));
    this.enter(2, 0);
    if (isOther) game.TTSManager.TTSSpeak(spoken(Say.welcomeToPool, text(pool.lotteryName)));
    else this.speakCurTTS();
  }

  // ---- the dialogs ----

  #ask(box: Box | undefined): void {
    if (!this.#pool || !box) return;
    if (box === 'Record') game.SenderService.C2S_ActivityLotteryRecord({ activity_id: this.#pool.id });
    else this.#open(box);
  }

  #open(box: Box): void {
    this.#box = box;
    this.#draw();
    for (const list of Object.values(this.follows))
      if (list.startsWith(box)) (this.panel.find(list) as List).scrollTo(0);
    this.enterAloud(3, 0);
  }

  #claim(gift: Gift): void {
    if (!this.#pool) return;
    const state = lottery.giftState(gift, this.#pool);
    if (state === 'taken') return refuseTaken(this);
    if (state === 'waits') return this.refuse(text(Show.notEnoughDraws), this.getTTS());
    if (!rewardsOf(gift).every((thing) => allowsRoomFor(this, thing))) return;
    game.SenderService.C2S_ActivityLotteryCountReward({ activity_id: this.#pool.id, count_id: gift.id });
  }

  // ---- a draw ----

  #drawPrizes(num: number): void {
    const pool = this.#pool;
    if (!pool) return;
    if ((lottery.closesIn(pool) ?? 0) < 0) return this.refuse(text(Show.drawOver), spoken(Say.drawOver));
    const price = lottery.priceOfDraws(pool, num);
    const [missing] = game.ItemManager.checkConsumeItem(price);
    if (!missing) {
      if (!allowsPayment(this, price)) return;
      this.isAsked = true;
      game.SenderService.C2S_ActivityLottery({ activity_id: pool.id, num });
    } else if (missing.type === CURRENCY && missing.id === GEMS) {
      offerGems(this, missing.consumeCount - missing.count);
    } else {
      const end = pool.endTime * 1000;
      this.openOver('CostDialog', [game.ItemManager.getListByArray(price), Cost.Items, [], { end }]);
    }
  }

  onShowResult({ lottery_library_list: won, note }: S2C_ActivityLottery): void {
    this.isAsked = false;
    this.#cards.note = note;
    if (!this.#pool || !won.length) return;
    this.#box = undefined;
    this.#draw();
    this.#won = won;
    this.#dive.begin(Math.max(...won.map((prize) => lottery.qualityOf(lottery.prizeThings(prize)[0]))), () =>
      this.openResult(),
    );
  }

  /** Turns the prizes over one by one, then says them. Meanwhile all other nodes are hidden. */
  openResult(): void {
    this.panel.find('Main').visible = false;
    this.#cards.open(this.#won.flatMap(lottery.prizeOf));
    this.enter(3, 0);
  }

  #showAll(): void {
    if (!this.#cards.isOpen) this.openResult();
    if (this.#cards.isTurning) this.#cards.finish();
    this.#cards.tell();
  }

  /** After a draw the player sees the prizes before anything else. */
  override get isSteady(): boolean {
    return this.isAsked || this.#won.length > 0;
  }

  /** Ends an animation early. Returns whether there was one. In play by sight the prizes still turn over. */
  #hurry(): boolean {
    const isDiving = this.#dive.isOn;
    if (!isDiving && !this.#cards.isTurning) return false;
    this.curButton = undefined;
    this.#dive.end();
    if (isDiving && !game.AccessHandler.isAccessibility) this.openResult();
    else this.#showAll();
    return true;
  }
}
