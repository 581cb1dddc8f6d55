import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { FocusItem } from '../../core/words.ts';
import { frames, type Node, type Touch } from '../../engine/index.ts';
import type { LimitLotteryInfo, LimitLotteryPoolInfo } from '../../managers/activities/limitedLottery.ts';
import { FIRST_PRICE, SECOND_PRICE } from '../../rules/limitedLottery.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsPayment } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { clearFlight, flyUp } from './flyingPrizes.ts';
import { canDrawSeveral, firstOffer, LimitLotteryMethod, secondOffer } from './LimitLotteryMethod.ts';
import { type Prize, PrizeCards } from './PrizeCards.ts';

/** Milliseconds that the wrapped prizes fly. */
const FLIGHT_TIME = 750;

/** The number of draws for a player who can't pay any. */
const SEVERAL = 10;

/** The lists of the third level. */
type Page = 'prizes' | 'draws' | 'won';

/** The nodes that belong to these lists, with their entries. */
const found: Readonly<Record<string, readonly [Page, entry: string]>> = {
  Button_List_2: ['prizes', 'RepeatTTS'],
  ContainBtn: ['prizes', 'ContainBtn'],
  RightBtn: ['draws', 'RightButton_1'],
  RightNButton: ['draws', 'RightButton_10'],
};

const openLotteries = (): LimitLotteryInfo[] => game.LotteryManager.getAvailableLimitLotteryList();

const prizesOf = (ids: readonly number[]): Prize[] =>
  ids.flatMap((id) => {
    const row = game.JsonTool.getExcelData('LimitLotteryPool', id);
    const look = { front: row?.baseuiId ?? 0, isFine: !!row?.qualityTips };
    return game.ItemManager.getItemDataByRewardId(id).map((thing) => ({ thing, ...look }));
  });

/** Lotteries with few of their best prizes. The opening argument is the place of one in the list of open ones. */
export class LimitLotteryCtrl extends Panel<'LimitLottery'> {
  /** The lottery that shows, and its place; 0 while the panel is closed. */
  #id = 0;
  #place = 0;
  #page: Page = 'prizes';
  /** The draws of the last request. Until their prizes were shown, nothing else changes. */
  #draws = 0;
  #won: readonly Prize[] = [];
  readonly #cards = new PrizeCards(this, ({ isFine }) => [isFine ? Sound.finePrize : Sound.prize, 0]);

  get #lottery(): LimitLotteryInfo | undefined {
    return game.LotteryManager.getLimitLotteryList().find(({ id }) => id === this.#id);
  }

  get #cover(): Node {
    return this.panel.find('Main.CoverBox');
  }

  override rehearse(): void {
    const [lottery] = openLotteries();
    if (lottery) LimitLotteryMethod.initItemList(this.panel, lottery);
  }

  override onOpen(place = 0): void {
    super.onOpen(place);
    // After the return from a prize's details, the prizes are still there.
    if (this.#cards.isOpen) return this.speakCurTTS();
    const lotteries = openLotteries();
    if (!lotteries.length) return this.#leave();
    this.#draws = 0;
    if (!this.#id) {
      this.#place = lotteries[place] ? place : 0;
      this.#id = lotteries[this.#place]?.id ?? 0;
      this.enter(1, this.#place);
    }
    this.#refresh();
    this.everySecond(() => this.#tick());
  }

  protected override closed(): void {
    LimitLotteryMethod.stopSwinging(this.panel);
    frames.clear(this, this.#showPrizes);
    clearFlight(this.#cover);
    this.#cards.close();
    this.#won = [];
    this.#draws = 0;
    this.#id = 0;
  }

  /** A lottery disappears at the end of its time, but its last prizes are shown first. */
  #tick(): void {
    LimitLotteryMethod.drawTimes(this.panel);
    if (this.#draws || !this.isInFront) return;
    const { length } = openLotteries();
    if (!length) this.#leave();
    else if (length < LimitLotteryMethod.tabsOf(this.panel).length) this.#refresh(false);
  }

  /** Draws the present state. If the lottery is over, another one takes its place, and the player is told. */
  #refresh(isSpoken = true): void {
    const lotteries = openLotteries();
    const known = lotteries.find(({ id }) => id === this.#id);
    const lottery = known ?? lotteries[this.#place] ?? lotteries.at(-1);
    if (!lottery) return;
    this.#id = lottery.id;
    this.#place = lotteries.indexOf(lottery);
    LimitLotteryMethod.initUI(this.panel, lotteries, lottery);
    if (known) {
      this.enter(this.curLevel);
      if (isSpoken) this.speakCurTTS();
    } else {
      this.enter(1, this.#place);
      game.TipsManager.showTip(Show.drawOver);
      game.TTSManager.lockTTS(Say.basketsOver, () => this.speakCurTTS());
    }
  }

  #leave(): void {
    game.TimerManager.removeTask(this.name);
    if (!game.AccessHandler.isAccessibility) {
      game.PanelManager.closeAllPanel();
      return game.TipsManager.showTip(Show.allPrizesGone);
    }
    game.TTSManager.lockTTS(Say.noBasketsLeft, () => {
      if (this.isInFront) game.PanelManager.closeAllPanel();
    });
  }

  protected override readonly isTimed = true;

  protected override readonly levels = [
    () => LimitLotteryMethod.initTypeListByA11y(openLotteries()),
    () => this.#list(LimitLotteryMethod.initDrawUIByA11y),
    () => this.#third(),
    () => this.#results(),
  ];

  #list(entries: (lottery: LimitLotteryInfo) => FocusItem[]): FocusItem[] {
    return this.#lottery ? entries(this.#lottery) : [];
  }

  #third(): FocusItem[] {
    if (this.#page === 'won') return this.#results();
    const isPrizes = this.#page === 'prizes';
    return this.#list(isPrizes ? LimitLotteryMethod.initItemListByA11y : LimitLotteryMethod.initRightBtnListByA11y);
  }

  #results(): FocusItem[] {
    const things = this.#won.map(({ thing }) => thing);
    return things.length ? this.#list((lottery) => LimitLotteryMethod.initResultUIByA11y(things, lottery)) : [];
  }

  #goInto(page: Page): void {
    this.#page = page;
    this.enterAloud(3, 0);
  }

  override oneTouchEvent(node: Node): void {
    this.#page = found[node.name]?.[0] ?? this.#page;
    super.oneTouchEvent(node);
  }

  protected override entryAt({ name }: Node): string {
    return name.startsWith('ItemBtn') ? 'ConfirmBtn' : (found[name]?.[1] ?? name);
  }

  override backLastPage(): void {
    if (this.#cards.isOpen) this.#endDraw();
    else if (!openLotteries().length) this.#leave();
    else super.backLastPage();
  }

  protected override readonly actions: Actions = {
    ...this.#cards.actions,
    Button_List_1: ({ id }: LimitLotteryInfo) => {
      this.#id = id;
      this.enter(2, 0);
      this.#refresh();
    },
    Button_List_2: ({ itemTable: table, itemCount: count }: LimitLotteryPoolInfo) => this.showThing({ table, count }),
    RewardButton: () => this.#goInto('prizes'),
    RightBtnList: () => this.#goInto('draws'),
    ContainBtn: () => {
      const table = this.#lottery?.table;
      if (table) this.openOver('Dialog', [7, [table, 2]]);
    },
    LeftBtn: () => {
      const offer = this.#lottery && firstOffer(this.#lottery);
      if (offer) this.#draw(FIRST_PRICE, 1, offer.price);
    },
    RightBtn: () => this.#drawSecond(!!this.#lottery?.selectTen),
    RightButton_1: () => this.#drawSecond(false),
    RightButton_10: () => this.#drawSecond(true),
    // The switch follows the server's answer.
    SelectBtn_10: () => {
      const { id: lotteryId = 0, selectTen } = this.#lottery ?? {};
      if (this.#lottery && canDrawSeveral(this.#lottery))
        game.SenderService.C2S_LimitLottery_selectTen({ lotteryId, value: !selectTen });
    },
    ConfirmBtn: () => this.#endDraw(),
  };

  override onClick(target: { name: string }, extra?: Touch | FocusItem): void {
    if (this.#cards.isTurning) {
      this.clickAudio = 0;
      this.#cards.finish();
      this.#cards.tell();
    }
    // A second draw would cost again.
    else if (this.#draws && !this.#cards.isOpen && target.name !== 'BackButton') this.clickAudio = Sound.refused;
    else super.onClick(target, extra);
  }

  #drawSecond(isSeveral: boolean): void {
    const lottery = this.#lottery;
    const wanted = lottery && secondOffer(lottery, isSeveral ? SEVERAL : 1);
    if (!wanted) return;
    if (!wanted.havingCount) return this.openOver('CostDialog', [[wanted], Cost.Items, [], { end: lottery.endTime }]);
    const draws = isSeveral ? game.LotteryManager.getCanDrawCountById(lottery.id) : 1;
    this.#draw(SECOND_PRICE, draws, secondOffer(lottery, draws) ?? wanted);
  }

  #draw(ltype: number, num: number, { type, id, count }: RewardEntry): void {
    if (!allowsPayment(this, { types: [type], ids: [id], counts: [count] })) return;
    this.#draws = num;
    game.SenderService.C2S_LimitLottery_Lottery({ ltype, lotteryId: this.#id, num });
  }

  protected override readonly answers: Hearing = {
    S2C_LimitLottery_Lottery: ({ data }) => {
      this.#cards.note = data.note;
      this.#fly(data.lotteryLog);
    },
    S2C_pushLimitLotteryInfo: () => {
      if (this.#lottery) LimitLotteryMethod.initCurrency(this.panel, this.#lottery);
      if (!this.#draws) this.#refresh(false);
    },
    refused: () => this.#stopWaiting(),
    S2C_EnterGameResponse: () => this.#stopWaiting(),
  };

  /** What was asked for was refused, or its answer was lost with the connection. */
  #stopWaiting(): void {
    if (this.#won.length) return;
    this.#draws = 0;
    this.#refresh(false);
  }

  #fly(won: readonly number[]): void {
    this.#won = prizesOf(won);
    if (!this.#won.length) return this.#stopWaiting();
    LimitLotteryMethod.showOrHideOtherUI(this.panel, false);
    flyUp(this.#cover, this.#draws || won.length);
    frames.once(FLIGHT_TIME, this, this.#showPrizes);
  }

  /** The prizes are a list one level deeper than the draw. */
  #showPrizes(): void {
    clearFlight(this.#cover);
    const level = Math.max(this.curLevel, 2) + 1;
    if (level === 3) this.#page = 'won';
    this.enter(level, 0);
    const open = () => this.#won.length && this.#cards.open(this.#won);
    game.TTSManager.lockTTS(Say.seeWhatYouGet, open);
  }

  /** After a draw the player sees the prizes before anything else. */
  override get isSteady(): boolean {
    return this.#draws > 0;
  }

  #endDraw(): void {
    const level = this.curLevel - 1;
    this.#cards.close();
    this.#won = [];
    this.#draws = 0;
    if (!openLotteries().length) return this.#leave();
    this.enter(level);
    this.#refresh();
  }
}
