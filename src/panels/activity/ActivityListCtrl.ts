import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import type { ArgsOf, PanelKey } from '../../core/PanelConfig.ts';
import { fill } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { type Actions, type Hearing, type News, Panel, recordOf } from '../Panel.ts';
import { ActivityListMethod, timeCell } from './ActivityListMethod.ts';
import { type Activity, hasOffer, Kind, lotteryEnd } from './activities.ts';

/** All offers of limited time, with the ways to their panels. */
export class ActivityListCtrl extends Panel<'ActivityList'> {
  curType = 0;

  /** `indexList` has the focus at the time when the player left. A panel over the list returns no arguments. */
  override onOpen(openArgs?: { readonly type: number; readonly indexList?: readonly number[] }): void {
    super.onOpen(openArgs);
    if (openArgs) this.curType = openArgs.type;
    const focus = openArgs ? openArgs.indexList?.[1] : this.curIndex;
    const entries = ActivityListMethod.initActivityData(this.curType);
    if (!entries.length) return this.back();
    ActivityListMethod.initUI(this.panel, entries);
    if (focus === undefined) this.#list.scrollTo(0);
    this.everySecond(() => this.#drawTime());
    this.curButtonList = ActivityListMethod.initMainUIByA11y(entries);
    this.selectButton(Math.min(focus ?? 0, entries.length - 1));
    this.speakCurTTS();
  }

  get #list(): List {
    return this.panel.find('Main.List_1');
  }

  #drawTime(): void {
    const row = this.#list.array.findIndex(({ index }) => index === Kind.LimitLottery);
    fill(this.#list.cellAt(row), timeCell(lotteryEnd()));
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    S2C_TongBaoShop_Open: () => this.isLate('C2S_TongBaoShop_Open') || this.#enter('Recharge', [2]),
  };

  override readonly news: News = {
    List_1: { eye: hasOffer, look: () => ({ customImg: uiPicture(Picture.newBadge), layout: { right: -6, top: 4 } }) },
  };

  protected override readonly actions: Actions = {
    Button_List_1: (entry: Activity) => this.#open(entry),
  };

  #open({ kind, panel, args }: Activity): void {
    if (kind === Kind.Recharge) return game.SenderService.C2S_TongBaoShop_Open();
    if (kind === Kind.LimitLottery && !game.LotteryManager.getAvailableLimitLotteryList().length)
      return this.refuse(text(Show.noBasketsNow));
    this.#enter(panel, args);
  }

  /** The player comes back to the same entry. */
  #enter<K extends PanelKey>(panel: K, args?: ArgsOf<K>): void {
    this.setButtonList();
    game.PanelManager.openPanel(panel, args, this, { type: this.curType, indexList: [...this.indexList] });
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    super.oneSwipeEvent(direction, speak);
    if (this.curButtonList.length) this.#list.scrollTo(this.curIndex);
  }

  /** Entries are found by their kind and their place, as there may be several of a kind. */
  override focusFound(node: Node): void {
    const { kind, activeId } = recordOf(node) ?? {};
    const found = this.curButtonList.findIndex(({ data }) => data.kind === kind && data.activeId === activeId);
    if (found < 0) return super.focusFound(node);
    this.selectButton(found);
    this.pointOut(node);
  }
}
