import { Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, nameFor, spoken, text } from '../../core/words.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import { FEATURE } from '../../rules/features.ts';
import type { Actions } from '../Panel.ts';
import { allowsFeature } from '../shared/allows.ts';
import { saleOf } from '../shared/thing.ts';
import type { BackpackCtrl } from './BackpackCtrl.ts';
import { BackpackMethod } from './BackpackMethod.ts';

/** The nodes of the sale's box. A tap on any other one closes it. */
const parts = new Set(['Item', 'Button_Sub', 'Button_Add', 'SellButton', 'Button_List_2']);

/** Sells items from the warehouse, after a choice of the amount and a confirmation. */
export class Sale {
  /** The items in a sale that the server hasn't answered yet. */
  sellCount = 0;
  curSelectItem?: ItemRecord;
  #count = 0;

  constructor(private readonly ctrl: BackpackCtrl) {}

  readonly actions: Actions = {
    Item: () => {},
    SureBtn: () => {},
    Button_Add: () => this.#step(1),
    Button_Sub: () => this.#step(-1),
    SellButton: () => this.#offer(),
  };

  get entries(): FocusItem[] {
    return BackpackMethod.initSaleByA11y(this.curSelectItem, this.#count);
  }

  open(item: ItemRecord): void {
    this.curSelectItem = item;
    BackpackMethod.initItemBox(this.ctrl.panel, item);
    this.#setCount(Math.ceil(item.count / 2));
    this.ctrl.enter(3, 0);
    this.ctrl.firstTTS(undefined, Say.swipeToChangeCount);
  }

  close(): void {
    this.curSelectItem = undefined;
    this.ctrl.panel.find('Item').fill({ visible: false });
    if (this.ctrl.curLevel === 3) this.ctrl.enter(2);
  }

  closeUnlessOn(node: string): void {
    if (!parts.has(node)) this.close();
  }

  /** The amount of the item may have changed. */
  renew(): void {
    const item = game.ItemManager.getItem(this.curSelectItem?.id ?? 0);
    if (!item) {
      this.close();
      return this.ctrl.enter(2, 0);
    }
    this.curSelectItem = item;
    this.#setCount(Math.min(this.#count, item.count));
    this.ctrl.enter(3);
  }

  /** Returns whether the swipe changed the amount. */
  swipe(direction: Direction, by: number): boolean {
    const { ctrl } = this;
    if (ctrl.curLevel !== 3 || !isSideways(direction)) return false;
    ctrl.repeatTTS();
    ctrl.curButton = undefined;
    ctrl.removeAccessibilityBorder();
    this.#step(direction === Direction.Right ? by : -by);
    return true;
  }

  #setCount(count: number): void {
    this.#count = count;
    if (this.curSelectItem) BackpackMethod.drawSale(this.ctrl.panel, this.curSelectItem, count);
  }

  /** Changes the amount by one, or with two fingers by ten. Steps of ten reach neither the last piece nor 0. */
  #step(by: number): void {
    const all = this.curSelectItem?.count ?? 0;
    const count = this.#count + by;
    const isTen = Math.abs(by) > 1;
    if (count < 1 || count > all || (isTen && count === all)) {
      const end = this.#count === 1 ? Say.minimumReached : this.#count === all ? Say.maximumReached : 0;
      return this.ctrl.refuse('', end ? spoken(end) : spoken(Say.countToSell, this.#count));
    }
    this.#setCount(count);
    this.ctrl.curButtonList = this.entries;
    const isLow = isTen && by < 0 && count < 10;
    if (isLow) game.SoundManager.playEffectById(Sound.refused);
    game.TTSManager.TTSSpeak(
      [...(isLow ? [spoken(Say.minimumReached)] : []), spoken(Say.countToSell, count)].join(','),
    );
  }

  #offer(): void {
    const item = this.curSelectItem;
    if (!item) return;
    if (!allowsFeature(this.ctrl, FEATURE.sales)) return this.close();
    const count = this.#count;
    const { price, currency } = saleOf(item, count);
    const question = text(Show.sellFor, count, nameFor(count, item.table), price, nameFor(price, currency));
    this.ctrl.openOver('Dialog', [1, [text(Show.sellThis), question], () => this.#sell(item.id, count)]);
  }

  /** Until the server answers, sold items count as gone. */
  #sell(item_id: number, count: number): void {
    this.sellCount = count;
    this.ctrl.drawCapacity();
    game.SenderService.C2S_SellItem({ item_id, count });
    game.SoundManager.playEffectById(Sound.sold);
  }
}
