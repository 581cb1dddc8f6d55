import { Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import { clock, isWithin, type List, listRow, type Node } from '../../engine/index.ts';
import type { ConsumeEntry } from '../../managers/items/itemLists.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { NoticeName } from '../../managers/redpoints/notices.ts';
import { EXCHANGE, PEDLAR, SEASONAL, TOKENS } from '../../rules/shops.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { allowsPayment, allowsRoomFor } from '../shared/allows.ts';
import { faceOf } from '../shared/goods.ts';
import { drawRefreshes, pedlarEntries, refreshFree, refreshPaid } from './pedlar.ts';
import { buyEntries, contentEntries, entryNameOf, offerEntries, ShopMethod, shopEntries } from './ShopMethod.ts';
import { type Offer, offersIn, type Shop, shopsWithTabs } from './shopGoods.ts';

const HELP = 2036;
/** The argument with which the help leads back to the pedlar, whose goods are then requested anew. */
const FROM_HELP = 'help';

/** For each type of shop its notice, and the requests for its goods and for a purchase. */
const counters: Readonly<
  Record<number, { notice: NoticeName; visit: (shop: Shop) => void; buy: (offer: Offer) => void }>
> = {
  [EXCHANGE]: {
    notice: 'shop',
    visit: () => game.SenderService.C2S_OpenCommonShop(),
    buy: ({ goods }) => game.SenderService.C2S_CommonShopBuy({ gid: goods.id }),
  },
  [SEASONAL]: {
    notice: 'closingShop',
    visit: ({ id }) => game.SenderService.C2S_OpenActiveShop({ sid: id }),
    buy: ({ goods }) => game.SenderService.C2S_ActiveShopBuy({ gid: goods.id }),
  },
  [PEDLAR]: {
    notice: 'pedlar',
    visit: () => game.SenderService.C2S_OpenMysteriousShop(),
    buy: ({ place, goods }) => game.SenderService.C2S_MysteriousShopBuy({ idx: place, gid: goods.id }),
  },
  [TOKENS]: {
    notice: 'shop',
    visit: () => game.SenderService.C2S_TongBaoShop_Open(),
    buy: ({ goods }) => game.SenderService.C2S_TongBaoShop_Buy({ gid: goods.id }),
  },
};

/** Milliseconds in which nobody has looked through new goods. */
const LOOK = 1000;

/** The task that closes a seasonal shop. */
const END = 'Season_End';

/** All shops of the town, each with a tab. */
export class ShopCtrl extends Panel<'Shop'> {
  protected override readonly found = { info1Button: 'QueryBtn', ContainBtn: 'GiftDataBtn', RechargeBtn: '' };

  /** The chosen shop; undefined while the panel is closed. */
  #shop?: Shop;
  /** The goods in the open box. */
  #offer?: Offer;
  /** The next answer of the shop finds the player where they are. */
  #isRenewing = false;
  /** What to say together with the pedlar's new goods. */
  #news: readonly string[] = [];
  /** The time at which they came. */
  #renewed = Number.NEGATIVE_INFINITY;

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#isRenewing = false;
    this.everySecond(() => this.#isPedlar && drawRefreshes(this.panel));
    if (openArgs === FROM_HELP) return game.SenderService.C2S_OpenMysteriousShop();
    if (this.#shop) return this.#tab < 0 ? this.#endSeason() : this.#return(this.#shop);
    const shops = shopsWithTabs();
    this.#shop = shops.find(({ type }) => type === PEDLAR) ?? shops[0];
    this.#forgetNews();
    this.#draw();
    this.enterAloud(1, this.#tab);
    if (this.#isPedlar) game.Utilities.checkGameIntro(this, HELP);
  }

  /** Only the server knows the goods and what was bought. */
  override renew(): void {
    if (!this.#shop || this.#tab < 0) return this.#toFirst();
    this.#isRenewing = true;
    counters[this.#shop.type]?.visit(this.#shop);
  }

  /** An open box stays as long as the same can be bought for the same price. */
  #showRenewed(): void {
    const goods = this.#offer?.goods;
    const isOpen = ShopMethod.isViewOpen(this.panel);
    ShopMethod.closeViews(this.panel);
    this.#offer = this.#offers.find((offer) => offer.goods === goods && !offer.isSoldOut);
    this.openAnew();
    if (isOpen && this.#offer) ShopMethod.openView(this.panel, this.#offer);
  }

  /** Closes the season's shop, and with it any open purchase. */
  #endSeason(): void {
    const name = text(this.#shop?.name ?? 0);
    // A player in a panel over the shop is told on the return.
    if (!this.isInFront) return;
    game.TipsManager.showTip(text(Show.offerIsOver, name));
    game.TTSManager.lockTTS(spoken(Say.offerIsOver, name), () => this.#toFirst());
  }

  #toFirst(): void {
    const [first] = shopsWithTabs();
    ShopMethod.closeViews(this.panel);
    this.#offer = undefined;
    if (first) this.#visit(first);
  }

  /** In play by sight the box of the purchase is open again. */
  #return(shop: Shop): void {
    const isBuying = !game.AccessHandler.isAccessibility && !this.#isPedlar && ShopMethod.isViewOpen(this.panel);
    if (isBuying) ShopMethod.initCurrency(this.panel, shop);
    else this.#draw();
    this.enterAloud(Math.min(this.curLevel, this.#goodsLevel));
  }

  protected override closed(): void {
    ShopMethod.closeViews(this.panel);
    this.#shop = undefined;
    this.#offer = undefined;
  }

  get #isPedlar(): boolean {
    return this.#shop?.type === PEDLAR;
  }

  get #tab(): number {
    return shopsWithTabs().findIndex(({ id }) => id === this.#shop?.id);
  }

  get #offers(): Offer[] {
    return this.#shop ? offersIn(this.#shop) : [];
  }

  get #goods(): List {
    return this.panel.find('Bg_2.List_2');
  }

  #draw(): void {
    const shop = this.#shop;
    if (!shop) return;
    ShopMethod.initCurrency(this.panel, shop);
    ShopMethod.initItemList(this.panel, shop, this.#offers);
    if (this.#isPedlar) drawRefreshes(this.panel);
    const timer = this.own(END);
    const { serverTime } = game.ServerTimeManager;
    if (shop.st) game.TimerManager.addTimeout(timer, 1000 * shop.et - serverTime, () => this.#endSeason());
    this.scrollTitleLabel(this.panel.find('Title'), shop.name);
    ShopMethod.initTabs(this.panel, shopsWithTabs(), this.#tab);
  }

  #hearPurchase(type: number): void {
    game.SoundManager.playEffectById(Sound.bought);
    this.#redraw(type, '', this.#isRenewing || this.hasGoneOn);
  }

  /** Draws the answer of a shop, unless the player has left it meanwhile. `stays`: they stay where they are. */
  #redraw(type: number, news = '', stays = this.#isRenewing): void {
    this.isAsked = false;
    if (this.#shop?.type !== type) {
      // This one may take what was paid there, too.
      if (this.#shop) ShopMethod.initCurrency(this.panel, this.#shop);
      return;
    }
    if (stays) {
      this.#showRenewed();
      return news ? this.sayOutcome(news) : undefined;
    }
    this.#draw();
    // By ear the player has gone on to another tab.
    if (this.curLevel === 1 && this.curIndex !== this.#tab) return;
    // The pedlar's first entry says the number of goods that are left.
    this.enter(2, type === PEDLAR ? 0 : undefined);
    this.sayFirst(news);
  }

  protected override readonly answers: Hearing = {
    S2C_OpenCommonShop: () => this.#redraw(EXCHANGE),
    S2C_OpenActiveShop: () => this.#redraw(SEASONAL),
    S2C_OpenMysteriousShop: () => this.#redraw(PEDLAR),
    S2C_MysteriousShopRefresh: () => {
      this.#renewed = clock.steady;
      game.SoundManager.playEffectById(Sound.newGoods);
      this.#redraw(PEDLAR, [spoken(Say.newGoodsHere), ...this.#news].join(','), this.#isRenewing || this.hasGoneOn);
    },
    S2C_CommonShopBuy: () => this.#hearPurchase(EXCHANGE),
    S2C_ActiveShopBuy: () => this.#hearPurchase(SEASONAL),
    S2C_MysteriousShopBuy: () => this.#hearPurchase(PEDLAR),
    S2C_TongBaoShop_Buy: () => this.#hearPurchase(TOKENS),
    S2C_TongBaoShop_Open: () => this.#redraw(TOKENS, '', this.#isRenewing || this.hasGoneOn),
    S2C_PushReward: (event) => {
      ShopMethod.closeViews(this.panel);
      game.Utilities.showRewardInfo(event, this);
    },
  };

  override readonly news: News = {
    List_1: ({ type, id }: Shop) => due(counters[type]?.notice ?? 'shop', id),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (shop: Shop) => this.#visit(shop),
    Button_List_2: (offer: Offer) => this.#look(offer),
    ItemBtn: (offer: Offer) => this.#look(offer),
    GiftBtn: (offer: Offer) => this.#look(offer),
    Button_List_4: this.showThing,
    BuyBtn: () => this.#buy(),
    ContainBtn: () => {
      const table = this.#offer && faceOf(this.#offer.goods)?.table;
      if (table) this.openOver('Dialog', [7, [{ count: game.ItemManager.getItem(table.id)?.count ?? 0, table }, 1]]);
    },
    GiftDataBtn: () => this.enterAloud(this.#goodsLevel + 2, 0),
    CloseButton: () => {
      ShopMethod.closeViews(this.panel);
      this.enter(this.#goodsLevel);
    },
    ItemListBtn: () => {
      this.#goods.scrollTo(0);
      this.enterAloud(this.#goodsLevel, 0);
    },
    FreshBtn: () => refreshFree(this, this.#refresh),
    TicketBtn: () => refreshPaid(this, this.#refresh),
    RechargeBtn: () => this.askFor('C2S_TongBaoShop_Open', () => this.openOver('Recharge')),
    QueryBtn: () => this.openOver('GamePlay', [HELP], FROM_HELP),
  };

  /** Requests a shop. Its purchases are known only to the server, so the answer draws it. */
  #visit(shop: Shop): void {
    this.#shop = shop;
    this.#isRenewing = false;
    this.#goods.scrollTo(0);
    this.enter(1, this.#tab);
    ShopMethod.selectTab(this.panel.find('List_1'), this.#tab);
    this.#forgetNews();
    counters[shop.type]?.visit(shop);
  }

  /** Removes the notice about a shop, because the player has seen it. */
  #forgetNews(): void {
    const { type = 0, id } = this.#shop ?? {};
    game.RedPointManager.removeRedPointInfo(counters[type]?.notice ?? 'shop', id);
  }

  /** Requests new goods from the pedlar. */
  readonly #refresh = (rtype: number, ...news: string[]): void => {
    // An impatient player hasn't looked at the new goods yet, and would replace them at once.
    if (this.isAsked || this.isMeantBefore(this.#renewed, LOOK)) return this.refuse('');
    this.isAsked = true;
    this.#news = news;
    game.SenderService.C2S_MysteriousShopRefresh({ rtype });
  };

  #look(offer: Offer): void {
    const index = this.#offers.findIndex(({ place }) => place === offer.place);
    this.enter(this.#goodsLevel, index);
    if (offer.isSoldOut) return this.refuse('', spoken(Say.soldOut));
    this.#offer = offer;
    ShopMethod.openView(this.panel, offer);
    this.enter(this.#goodsLevel + 1, 0);
    this.speakCurTTS();
  }

  #buy(): void {
    const offer = this.#offer;
    const face = offer && faceOf(offer.goods);
    if (!face || offer.isSoldOut) return;
    if (this.isAsked) return this.refuse('');
    const shown = ([thing]: readonly ConsumeEntry[]) => text(Show.notEnoughOf, nameOf(thing?.table));
    if (!allowsPayment(this, priceOf(offer.goods), undefined, shown) || !allowsRoomFor(this, face)) return;
    this.isAsked = true;
    counters[game.JsonTool.getExcelData('ShopCfg', offer.goods.sid)?.type ?? 0]?.buy(offer);
  }

  // ---- by ear ----

  /** The pedlar's goods are one level deeper, because his other services come before them. */
  get #goodsLevel(): number {
    return this.#isPedlar ? 3 : 2;
  }

  protected override readonly levels = [1, 2, 3, 4, 5].map((level) => () => this.#entriesOn(level));

  #entriesOn(level: number): FocusItem[] {
    if (level === 1) return shopEntries(shopsWithTabs());
    if (level < this.#goodsLevel) return pedlarEntries(this.#offers.filter(({ isSoldOut }) => !isSoldOut).length);
    if (level === this.#goodsLevel) return offerEntries(this.#offers);
    if (!this.#offer) return [];
    return level === this.#goodsLevel + 1 ? buyEntries(this.#offer) : contentEntries(this.#offer);
  }

  /** The list follows the focus. The contents of a gift aren't joined at their ends. */
  override oneSwipeEvent(direction: Direction, speak = true): void {
    const last = direction === Direction.Right ? this.curButtonList.length - 1 : 0;
    this.isLoop = this.curLevel !== this.#goodsLevel + 2;
    const isEnd = !this.isLoop && isSideways(direction) && this.curIndex === last;
    super.oneSwipeEvent(direction, speak && !isEnd);
    if (isEnd) game.SoundManager.playEffectById(Sound.listEnds);
    if (isSideways(direction) && this.curLevel === this.#goodsLevel) this.#goods.scrollTo(this.curIndex);
  }

  override backLastPage(): void {
    if (this.curLevel === 3) ShopMethod.closeViews(this.panel);
    super.backLastPage();
  }

  protected override entryAt(node: Node): string {
    if (node.name === 'Button_List_2') return entryNameOf(listRow(node)?.record.data);
    const isBuying = isWithin(node, 'Buy') && node.name !== 'CloseButton';
    return isBuying ? 'BuyBtn' : super.entryAt(node);
  }
}
