import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, MOVING, spoken, text } from '../../core/words.ts';
import { isWithin, type Node, type Skeleton } from '../../engine/index.ts';
import { COMMON, FULL_STACK, SPECIAL } from '../../rules/stall.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { GuidedPanel } from '../shared/GuidedPanel.ts';
import { StallMethod } from './StallMethod.ts';
import * as entries from './stallEntries.ts';
import { goodsFor, type StallGoods } from './stallGoods.ts';

/** The task that requests the next hot sale, this many milliseconds after the hour has begun. */
const HOUR = { task: 'Stall_Hour', grace: 1000 };

/** The looks of the keeper: the usual one, and the one for gems. */
const KEEPER = 20011;
const GLAD_KEEPER = 20012;

/** The place of each stall's entry in the first list. */
const entrances: Readonly<Record<number, number>> = { [COMMON]: 1, [SPECIAL]: 2 };
/** The place of the entry that collects the takings, with which players begin if there are any. */
const TAKINGS = 3;

/** Entries whose words change while they have the focus. */
const changing = new Set(['OpenHotBtn', 'SpecialBtn', 'RepeatTTS', 'Button_List_1', 'Button_List_4']);

/** The stall where players sell their products. */
export class StallCtrl extends GuidedPanel<'Stall'> {
  protected override readonly help = 1038;
  protected override readonly found = { SpineBtn: 'SpineSound', moneyButton: 'GetBtn' };
  protected override readonly foundIn = { Profit: 'ProfitRepeat' };

  /** The place for which goods are chosen; 0 for none. */
  selectStallIndex = 0;
  /** The open stall: 1 the common one, 2 the special one. */
  shopType = COMMON;
  /** The box of the hot sale is open. */
  #isAtHotSale = false;
  /** The chosen category; undefined for all. */
  #category?: number;
  #goods?: StallGoods;

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    // Coins that came while the panel was closed aren't animated.
    game.StallManager.getAllGoodsProfit();
    const isChoosing = this.curLevel > 3 || this.panel.find('Warehouse').visible;
    if (isChoosing) this.enter(this.curLevel, this.curLevel > this.#goodsLevel ? 0 : undefined);
    else {
      this.#draw();
      this.#leaveBoxes();
      const goesToTakings = !this.isBack && !game.RookieManager.isRookie() && game.StallManager.hasTakings;
      this.enter(1, goesToTakings ? TAKINGS : undefined);
    }
    this.speakCurTTS();
    game.RookieManager.onInit(this);
  }

  /** The player stays at the hot sale or at the choice of goods, which a new opening would leave. */
  override renew(): void {
    if (this.#isAtHotSale || this.selectStallIndex) this.enter(this.curLevel);
    else super.renew();
  }

  protected override closed(): void {
    StallMethod.endTasks();
    this.#leaveBoxes();
  }

  #leaveBoxes(): void {
    StallMethod.closeBoxes(this.panel);
    this.selectStallIndex = 0;
    this.shopType = COMMON;
    this.#isAtHotSale = false;
    this.#category = undefined;
    this.#goods = undefined;
  }

  #draw(): void {
    StallMethod.initPlaces(this.panel);
    StallMethod.drawDiscount(this.panel);
    this.#showKeeper(KEEPER);
    this.everySecond(() => {
      StallMethod.drawPlaces(this.panel);
      this.#drawProfit();
    });
    this.#awaitHour();
  }

  /** Each hour has another hot sale. While the player chooses goods, it is shown later. */
  #awaitHour(wait = game.StallManager.hotUpdateTime): void {
    const timer = this.own(HOUR.task);
    if (wait <= 0) return;
    game.TimerManager.addTimeout(timer, wait + HOUR.grace, () => {
      if (this.panel.find('Warehouse').visible) this.#awaitHour(HOUR.grace);
      else game.SenderService.C2S_GetSaleShopInfo();
    });
  }

  #drawProfit(): void {
    const { current, delta } = game.StallManager.getAllGoodsProfit();
    StallMethod.drawProfit(this.panel, current);
    StallMethod.floatProfit(this.panel, delta);
    if (current.diamond > 0) this.#showKeeper(GLAD_KEEPER, 'Click_2');
  }

  get #keeper(): Skeleton {
    return this.panel.find('Spine');
  }

  #isKeeper(look: number): boolean {
    return this.#keeper.source === game.JsonTool.getExcelData('ResourceSpine', look)?.url;
  }

  /** Each look has animations of its own, so the old one stops first. */
  #showKeeper(look: number, animation = 'Idle', loop = true): void {
    if (this.#isKeeper(look)) return;
    this.#keeper.play('');
    this.#keeper.source = game.JsonTool.getExcelData('ResourceSpine', look)?.url ?? '';
    this.#keeper.play(animation, loop);
  }

  get #choices(): StallGoods[] {
    return goodsFor(this.shopType, this.selectStallIndex, this.#category);
  }

  #drawGoods(chosen?: number): void {
    const goods = this.#choices;
    this.#goods = goods.find(({ id }) => id === chosen) ?? goods[0];
    StallMethod.selectCategory(this.panel, this.#category);
    StallMethod.initGoods(this.panel, goods, this.#goods);
  }

  protected override readonly answers: Hearing = {
    S2C_GetAllSaleShopInfo: () => {
      // Players who have gone on to choose goods stay there, with the present ones.
      if (!this.hasGoneOn) StallMethod.closeBoxes(this.panel);
      else if (this.selectStallIndex) this.#drawGoods(this.#goods?.id);
      this.#draw();
    },
    S2C_PutGoods: () => {
      StallMethod.playPut(this.panel, this.shopType, this.selectStallIndex);
      this.#goOn();
    },
    S2C_RemoveGoods: () => this.#goOn(),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  /** In play by ear the player returns to the goods for the same place. */
  #goOn(): void {
    this.sayOutcome(spoken(Say.stallDone));
    if (!game.AccessHandler.isAccessibility || this.curLevel <= 3) return;
    const { shopType } = this;
    if (this.#hasGoods(shopType, this.selectStallIndex)) {
      this.#openChooser();
      this.enter(this.#goodsLevel, 0);
    } else {
      this.#leaveBoxes();
      this.enter(shopType === COMMON ? 2 : 1);
    }
    this.tellAfterwards();
  }

  protected override readonly actions: Actions = {
    Button_List_1: (place: number) => this.#choosePlace(COMMON, place),
    SpecialBtn: () => this.#choosePlace(SPECIAL, 1),
    Button_List_3: (category: number) => this.#chooseCategory(category),
    AllBtn: () => this.#chooseCategory(),
    Button_List_4: (goods: StallGoods) => {
      this.#chooseGoods(goods);
      this.enterAloud(this.#goodsLevel + 1, 0);
    },
    AddBtn: () => this.#put(),
    DownBtn: () => this.#takeDown(),
    ItemInfoBtn: () => this.#goods && game.TTSManager.TTSSpeak(entries.goodsWords(this.#goods)),
    OpenHotBtn: () => {
      this.#leaveBoxes();
      StallMethod.openHotSale(this.panel);
      this.#isAtHotSale = true;
      this.enterAloud(2, 0);
    },
    OpenCommonButton: () => {
      this.#leaveBoxes();
      this.enter(2, 0);
      this.firstTTS(undefined, ...MOVING);
    },
    GetBtn: () => {
      const { coin, diamond } = game.StallManager.getAllGoodsProfit().current;
      if (coin > 0 || diamond > 0) game.SenderService.C2S_ReceiveSaleReward();
      else this.refuse('', spoken(Say.noTakingsYet));
    },
    SpineBtn: () => this.#greet(),
    SpineSound: () => {
      this.clickAudio = Sound.keeperGreets;
    },
    CloseButton: () => this.#leaveBoxes(),
  };

  #hasGoods(kind: number, place: number): boolean {
    const { StallManager } = game;
    return StallManager.getGoodsListByItemType(kind, place).length > 0 || !!StallManager.getGoodsInfo(kind, place);
  }

  #choosePlace(kind: number, place: number): void {
    if (!this.#hasGoods(kind, place)) return this.refuse(text(Show.nothingToSell), spoken(Say.nothingToSell));
    this.#leaveBoxes();
    this.shopType = kind;
    this.selectStallIndex = place;
    this.#openChooser();
    // The way back is the same, also if the finger found the place.
    this.enter(1, entrances[kind]);
    if (kind === COMMON) this.enter(2, place - 1);
    this.enterAloud(this.#goodsLevel - 1, 0);
  }

  #openChooser(): void {
    const { shopType, selectStallIndex } = this;
    StallMethod.openChooser(this.panel, shopType, selectStallIndex, game.StallManager.getStallTab(shopType));
    this.#drawGoods();
  }

  #chooseCategory(category?: number): void {
    this.#category = category;
    this.#drawGoods();
    this.enter(this.#goodsLevel, 0);
    this.firstTTS(undefined, ...MOVING);
  }

  #chooseGoods(goods: StallGoods): void {
    this.#goods = goods;
    StallMethod.initGoods(this.panel, this.#choices, goods);
  }

  #put(): void {
    const goods = this.#goods;
    if (!goods) return;
    if (game.RoleManager.checkCondition(goods.stallTable))
      return this.refuse(text(Show.notForSaleYet), spoken(Say.notForSaleYet));
    if (!goods.count) return this.refuse(text(Show.noneOfThis), spoken(Say.noneOfThis));
    const { shopType: shop_type, selectStallIndex: index } = this;
    const put = (item_count: number) =>
      game.SenderService.C2S_PutGoods({ shop_type, index, item_info: { item_id: goods.id, item_count } });
    const count = Math.min(Math.ceil(goods.count / 2), FULL_STACK);
    this.openOver('Dialog', [
      3,
      {
        data: goods,
        title: text(Show.putOnStall),
        confirm: text(Show.putOnSale),
        isTwoConfirm: false,
        count,
        most: FULL_STACK,
      },
      put,
    ]);
  }

  #takeDown(): void {
    const { shopType: shop_type, selectStallIndex: index } = this;
    const { StallManager } = game;
    if (!this.#goods) return;
    const { remainCount } = StallManager.getRemainGoodsCountAndTime(StallManager.getGoodsInfo(shop_type, index));
    if (!remainCount) return this.refuse(text(Show.noneOfThis), spoken(Say.noneOfThis));
    game.SenderService.C2S_RemoveGoods({ shop_type, index });
  }

  /** The keeper hands out the takings. Without any, he only greets. */
  #greet(): void {
    if (game.StallManager.getAllGoodsProfit().current.diamond > 0) return game.SenderService.C2S_ReceiveSaleReward();
    game.SoundManager.playEffectById(Sound.keeperGreets);
    if (this.#isKeeper(GLAD_KEEPER)) return;
    this.#showKeeper(GLAD_KEEPER, 'Click_1', false);
    this.#keeper.once('end', () => this.#showKeeper(KEEPER), this);
  }

  // ---- by ear ----

  /** The level of the goods. The places of the common stall have a level of their own before it. */
  get #goodsLevel(): number {
    return this.shopType === COMMON ? 4 : 3;
  }

  protected override readonly levels = [1, 2, 3, 4, 5].map((level) => () => this.#entriesOn(level));

  #entriesOn(level: number): FocusItem[] {
    if (level === 1) return entries.stallEntries();
    if (this.#isAtHotSale) return level === 2 ? entries.hotEntries() : [];
    if (this.shopType === COMMON && level === 2) return entries.placeEntries();
    if (!this.selectStallIndex) return [];
    if (level < this.#goodsLevel) return entries.tabEntries(game.StallManager.getStallTab(this.shopType));
    if (level === this.#goodsLevel) return entries.goodsEntries(this.#choices);
    const goods = this.#choices.find(({ id }) => id === this.#goods?.id);
    return goods ? entries.operationEntries(goods) : [];
  }

  /** The buttons that the finger finds below the goods belong to those that were heard last. */
  override oneTouchEvent(node: Node): void {
    const heard = this.curLevel === this.#goodsLevel && this.curButtonList[this.curIndex]?.data;
    if (heard && !isWithin(node, 'List_4')) this.#chooseGoods(heard);
    super.oneTouchEvent(node);
  }

  /** The sale continues while the player listens, so the words are made anew. Goods may change places. */
  override getTTS(): string {
    const focused = this.curButtonList[this.curIndex];
    if (focused && changing.has(focused.gameObj.name)) {
      const idOf = ({ data }: FocusItem, place: number) => data?.id ?? place;
      const id = idOf(focused, this.curIndex);
      const fresh = this.#entriesOn(this.curLevel).find((one, place) => idOf(one, place) === id);
      if (fresh) focused.TTS = fresh.TTS;
    }
    return super.getTTS();
  }

  override backLastPage(): void {
    if (this.curLevel === 1) return super.backLastPage();
    const isAtTabs = this.curLevel === this.#goodsLevel - 1;
    super.backLastPage(undefined, false);
    if (isAtTabs || this.curLevel === 1) this.#leaveBoxes();
    this.speakCurTTS();
  }
}
