import type { DotOptions } from '../core/News.ts';
import type { Node } from '../engine/index.ts';
import type { applyInfo } from '../net/proto.gen.ts';
import { announced, boughtItems } from './redpoints/announced.ts';
import { Dots } from './redpoints/dots.ts';
import { checkNews, handleRedPoint, handleRedPointByA11y } from './redpoints/marks.ts';
import { type NoticeName, noticeName, notices } from './redpoints/notices.ts';
import * as rules from './redpoints/rules.ts';
import { boughtList, Unseen } from './redpoints/unseen.ts';

type Notice = NoticeName | number;

type BoughtItem = readonly [inventory: number, item: number];

/** Tells the player that there is news: by red dots on the screen, and in words after the focused entry. */
class Notices {
  readonly unseen = new Unseen();
  readonly #dots = new Dots();
  openActivityList = false;

  readonly handleRedPoint = handleRedPoint;
  readonly handleRedPointByA11y = handleRedPointByA11y;
  readonly checkNews = checkNews;

  /** Whether a notice is due: about one thing, or about any when none is named. Null counts as none. */
  checkRedPoint(notice: Notice, about?: unknown): boolean {
    const given = Array.isArray(about) ? about.map((each) => each ?? undefined) : (about ?? undefined);
    const name = noticeName(notice);
    return !!name && notices[name].isDue(given as never);
  }

  /** Keeps a notice until the player has looked. */
  addRedPointInfo(notice: Notice, about?: number | readonly { readonly id: number }[]): void {
    const name = noticeName(notice);
    if (name === 'recharge') this.unseen.firstOpenRecharge = true;
    else if (name === 'bought') this.addBuyItemRedPoint(about as number);
    else {
      const [list, news] = (name && announced[name]) ?? [];
      if (list && news) this.unseen.add(list, news(about as never));
    }
  }

  addTimeLimitShopRedPoint(): void {
    this.addRedPointInfo('closingShop');
  }

  addBuyItemRedPoint(goods: number): void {
    for (const { id, list } of boughtItems(goods)) this.unseen.add(list, [id]);
  }

  /** The player has looked at one thing, or without one at all of the kind. */
  removeRedPointInfo(notice: Notice, about?: number | BoughtItem): void {
    const name = noticeName(notice);
    if (name === 'recharge') this.unseen.firstOpenRecharge = false;
    else if (name === 'bought') {
      const [inventory, item] = about as BoughtItem;
      this.unseen.remove(boughtList(inventory), item);
    } else {
      const [list] = (name && announced[name]) ?? [];
      // The list of calls for help is seen as a whole.
      if (list) this.unseen.remove(list, name === 'orderHelp' ? undefined : (about as number));
    }
  }

  /** Requests for friendship count until they are answered. */
  initFriendApplyRedPoint(applications: readonly applyInfo[]): void {
    this.unseen.replace(
      'applicants',
      applications.map(({ roleId }) => roleId),
    );
  }

  /** The player has no more of an item. */
  forgetItem(id: number): void {
    for (const list of ['usableItems', 'boughtForBackpack', 'boughtForWarehouse'] as const)
      this.unseen.remove(list, id);
  }

  clearUseItemList(): void {
    this.unseen.remove('usableItems');
  }

  /** Marks a node. The key names the place; a dot that stands there already stays as it is. */
  addRedPoint(key: string, node: Node, options?: DotOptions): void {
    this.#dots.add(key, node, options);
  }

  removeRedPoint(key: string): void {
    this.#dots.remove(key);
  }

  /** Forgets what only this session knows. What is kept on the device stays. */
  clear(): void {
    this.unseen.endSession();
    this.openActivityList = false;
  }

  clearAll(): void {
    this.#dots.clear();
    this.clear();
  }
}

export const redPointManager = () => Object.assign(new Notices(), rules);
