import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { spoken, text } from '../../core/words.ts';
import { total } from '../../rules/total.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { isGone, type Pack, Page, priceTag, RechargeMethod, type TopUp } from './RechargeMethod.ts';
import { ShopMethod } from './ShopMethod.ts';

/** In the home market, sums from this one on need a confirmation. In hundredths. */
const LARGE_SUM = 64_800;

/** Offers for money: packs and gems. */
export class RechargeCtrl extends Panel<'Recharge'> {
  protected override readonly foundIn = { List_2: 'Button_List_2', List_2_1: 'RechargeGoodBtn' };
  protected override readonly follows = { RechargeGoodBtn: 'Bg_2.List_2_1', Button_List_2: 'Bg_2.List_2' };
  #page = Page.Packs;
  /** The player has bought something since the game began. */
  #hasBought = false;
  /** The purchases that the server has counted; undefined until it answers the panel's own request. */
  #purchases?: number;

  override rehearse(): void {
    RechargeMethod.initUI(this.panel, this.#page);
  }

  /** Page 1 has the gems. */
  override onOpen(openArgs?: readonly [page?: 1 | 2]): void {
    super.onOpen(openArgs);
    if (!this.isBack) this.#page = openArgs?.[0] === 1 ? Page.Gems : Page.Packs;
    this.#purchases = undefined;
    game.SenderService.C2S_DirectPurchase_Open();
    this.removeAccessibilityBorder();
    RechargeMethod.initUI(this.panel, this.#page);
    if (this.isBack) this.enter(this.curLevel);
    else this.enter(this.#page === Page.Gems ? 2 : 1, 0);
    this.#speak();
  }

  /** After a purchase the advice is heard again. */
  override resume(): void {
    this.silently(() => super.resume());
    this.#speak();
  }

  protected override closed(): void {
    fill(this.panel, { Gift: { visible: false } });
  }

  protected override readonly levels = [
    () => RechargeMethod.initTabsByA11y(),
    () => RechargeMethod.initPageByA11y(this.#page),
  ];

  /** On the page of gems, advice for moving on follows. */
  #speak(): void {
    if (this.#page === Page.Gems && this.curLevel === 2)
      this.firstTTS(undefined, Say.swipeForOtherAmounts, Say.tapToBuyGems);
    else this.speakCurTTS();
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => {
      ShopMethod.initCurrency(this.panel);
      game.Utilities.showRewardInfo(event, this, 2);
    },
    // The reward, which comes next, has the words.
    S2C_RechargeRecord: () => this.#page === Page.Gems && this.silently(() => this.openAnew()),
    S2C_DirectPurchase_Record: ({ data }) => {
      const before = this.#purchases;
      this.#purchases = total(data.goods_list, ({ num }) => num);
      if (before === undefined || this.#purchases === before || this.#page !== Page.Packs) return;
      // On a new day the player has bought less. By ear, players who have gone on stay there.
      if (this.hasGoneOn || this.#purchases < before) return this.openAnew();
      RechargeMethod.initPage(this.panel, this.#page);
      this.panel.find('List_1').refresh();
      this.enter(2, 0);
      this.#speak();
    },
  };

  override readonly news: News = {
    List_1: (page: Page) => page === Page.Packs && game.RechargeManager.checkRechargeGoodsFree(),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (page: Page) => this.#turnTo(page),
    RechargeGoodPageBtn: (pack: Pack) => RechargeMethod.openPack(this.panel, pack),
    CloseButton: () => fill(this.panel, { Gift: { visible: false } }),
    Button_List_4: this.showThing,
    RechargeGoodBtn: (pack: Pack) => this.#buyPack(pack),
    RechargeGoodBuyBtn: (pack: Pack) => this.#buyPack(pack),
    Button_List_2: (offer: TopUp) => this.#buyGems(offer),
  };

  #turnTo(page: Page): void {
    this.#page = page;
    this.enter(1, page);
    RechargeMethod.selectTab(this.panel.find('List_1'), page);
    RechargeMethod.initPage(this.panel, page);
    this.enter(2, 0);
    this.#speak();
  }

  #buyPack(pack: Pack): void {
    if (game.RechargeManager.refuseYoung()) return;
    if (!game.AccessHandler.isAccessibility) this.#hasBought = true;
    if (isGone(pack)) this.refuse(text(Show.noneLeft), spoken(Say.noneLeft));
    else if (pack.rechargeId) game.RechargeManager.createRechargeOrder(pack.rechargeId);
    else game.SenderService.C2S_DirectPurchase_FreeBuy({ gid: pack.id });
  }

  /** In the home market, large and repeated purchases need a confirmation. */
  #buyGems(offer: TopUp): void {
    if (game.RechargeManager.refuseYoung()) return;
    const order = () => {
      this.#hasBought = true;
      game.RechargeManager.createRechargeOrder(offer.rechargeId);
    };
    const asks = game.LoginManager.isInChina && (this.#hasBought || offer.price >= LARGE_SUM);
    if (asks)
      this.openOver('Dialog', [
        1,
        [text(Show.confirmPurchase), text(Show.purchaseCosts, priceTag(offer)), ''],
        order,
        undefined,
        true,
      ]);
    else order();
  }
}
