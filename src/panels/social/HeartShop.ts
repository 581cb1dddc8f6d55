import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { spoken } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { type Actions, Panel } from '../Panel.ts';
import { allowsPayment } from '../shared/allows.ts';
import type { Goods } from '../shared/goods.ts';
import { FriendShopMethod, isGone } from './FriendShopMethod.ts';

/** The part of the friends' panel that sells things for hearts. */
export class HeartShop extends Panel<'Friend'> {
  /** The goods in the open box. */
  protected goods?: Goods;

  protected readonly shopActions: Actions = {
    Button_List_4: (goods: Goods) => this.#choose(goods),
    ItemBtn: (goods: Goods) => this.#choose(goods),
    GiftBtn: (goods: Goods) => this.#choose(goods),
    BuyBtn: () => {
      const { goods } = this;
      if (goods && allowsPayment(this, priceOf(goods))) game.SenderService.C2S_FriendShopBuy({ gid: goods.id });
    },
    CloseButton: () => {
      if (this.curLevel > 2) this.backLastPage(2);
      FriendShopMethod.hideBoxes(this.panel);
    },
    GiftDataBtn: () => this.enterAloud(4, 0),
    Button_List_5: this.showThing,
  };

  #choose(goods: Goods): void {
    if (isGone(goods)) return this.refuse('', spoken(Say.soldOut));
    this.goods = goods;
    FriendShopMethod.showBox(this.panel, goods);
    this.enterAloud(3, 0);
  }
}
