import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, inOneRow, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, helpEntry, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import { ease, escapeText, tweens } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { S2C_PushNpcVisitTaskInfo } from '../../net/proto.gen.ts';
import { DELIVERIES, OrderState } from '../../rules/orders.ts';
import { twoHops } from '../shared/hop.ts';
import { artOf, countOf, lackWords } from '../shared/thing.ts';
import { getMaxHelpCount, helperOf, helpsLeft, isHelped } from './friendsHelp.ts';
import {
  type BoardPlace,
  canHandOver,
  dayTask,
  emptyTitle,
  hasGoods,
  nextOrderIn,
  placesAtBoard,
  unlockLevel,
} from './goodsSlots.ts';
import { coinsFor, goodsOf, thingsFor } from './orders.ts';
import { helpSigns } from './signs.ts';

/** The place of the button that delivers the goods, and its place without the other button. */
const SUBMIT = 470;
const MIDDLE = 270;

/** The distance between the currencies and the items of a reward. */
const GAP = 16;

/** The words on the way to a visit, by the number of steps. */
const steps: Readonly<Record<number, number>> = {
  3: Show.wordGetsAround,
  5: Show.somebodyIsCurious,
  8: Show.visitorComingSoon,
};

/** The place where the banner is hidden. */
const HIDDEN = -300;

const rewardCell = (thing: RewardEntry) => ({
  iconBg: artOf(thing).Bg,
  'iconBg.icon': artOf(thing).Icon,
  num: countOf(thing),
  data: thing,
});

const picture = (id: number, size: number): string => `<img src='${uiPicture(id)}' width='${size}' height='${size}'/>`;

export class GoodsOrderMethod extends PanelMethod {
  /** A time in minutes and seconds. */
  static formatReturnTime(ms: number): string {
    const seconds = Math.round(ms / 1000);
    const two = (count: number) => String(count).padStart(2, '0');
    return `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;
  }

  static initMainInfoUI(root: RootOf<'GoodsOrder'>, places: readonly BoardPlace[]): void {
    fill(root, {
      'Order.List_Order': places.map(cellOf),
      'Order.Bg_2.Reward.rewardLabel_1': text(Show.helpCallsLeft, helpsLeft(), getMaxHelpCount()),
    });
    GoodsOrderMethod.refreshTimes(root);
  }

  static onSelectOrder(root: RootOf<'GoodsOrder'>, selected: number): void {
    const list = root.find('Order.List_Order');
    for (const index of list.array.keys()) fill(list.cellAt(index), { Frame: { visible: index === selected } });
  }

  static showOrderContent(root: RootOf<'GoodsOrder'>, place: BoardPlace): void {
    const { order, slot } = place;
    const box = root.find('Order.Bg_2');
    const [goods] = goodsOf(slot);
    fill(box, {
      Title: order ? text(Show.orderOf, nameOf(order.person)) : '',
      ...nothing('Nothing', order ? '' : emptyTitle(place)),
      OrderInfo: { visible: !!order },
      Reward: { visible: !!order },
    });
    if (!order || !goods) return;
    const isDone = isHelped(slot);
    const isThere = hasGoods(place);
    const stock = colored(game.StringUtil.formatNumber(goods.havingCount ?? 0), isThere);
    fill(box, {
      'OrderInfo.Desc': game.StringUtil.getString('TextItem', order.person.descId),
      'OrderInfo.Person': portrait(order.person.resChaId),
      'OrderInfo.Bg': artOf(goods).Bg,
      'OrderInfo.Bg.icon': artOf(goods).Icon,
      'OrderInfo.Name': `${nameOf(goods.table)} ×${goods.count}`,
      'OrderInfo.require': isDone ? text(Show.helperBrought, escapeText(helperOf(slot))) : text(Show.youHave, stock),
      'Reward.ListCurrency': coinsFor(order.row).map(rewardCell),
      'Reward.ListReward': thingsFor(order.row).map(rewardCell),
      'Reward.submitBtn': {
        label: text(isDone ? Show.collectGoods : Show.deliver),
        x: isDone ? MIDDLE : SUBMIT,
        gray: !canHandOver(place),
      },
      'Reward.FindHelpBtn': {
        label: text(slot?.state === OrderState.Asked ? Show.alreadyAsked : Show.askForHelp),
        visible: !isDone,
      },
      'Reward.RefreshBtn': { visible: !isDone },
      'Reward.rewardLabel_1': { visible: !isDone },
    });
    inOneRow(box, 'Reward.ListCurrency', 'Reward.ListReward', GAP);
  }

  static drawTimes(root: RootOf<'GoodsOrder'>, places: readonly BoardPlace[]): void {
    const list = root.find('Order.List_Order');
    for (const place of places)
      if (place.slot) fill(list.cellAt(place.index), { refreshLabel: { text: timeText(place) } });
  }

  /** Shows the day's deliveries with their reward, or that the last reward of the day was taken. */
  static refreshDailyReward(root: RootOf<'GoodsOrder'>): void {
    const task = dayTask();
    const { Bg, Icon } = artOf(task?.reward);
    fill(root.find('Order.DailyReward'), {
      Bg,
      Icon,
      Num: task?.reward ? countOf(task.reward) : '',
      'Number.Label': task ? `${colored(task.done, task.isReached)}/${task.needed}` : text(Show.collected),
    });
  }

  /** Lets a banner about a visit slide in, and ends the last one. */
  static playNpcApearAnimation(
    root: RootOf<'GoodsOrder'>,
    { task_check_count, npc_id }: S2C_PushNpcVisitTaskInfo,
  ): void {
    const words = npc_id ? Show.neighbourIsVisiting : steps[task_check_count];
    if (!words) return;
    const banner = root.find('OrderFinish');
    tweens.finish(banner);
    fill(banner, { 'Bg.Label': text(words) });
    Object.assign(banner, { x: HIDDEN, visible: true });
    const slide = [
      [{ x: 0 }, 500, { ease: ease.Bounce.Out }],
      [{ x: HIDDEN }, 1000, { delay: 3000 }],
    ] as const;
    tweens.chain(banner, slide, () => {
      banner.visible = false;
    });
  }

  /** A customer hops, says thank you and leaves. False if nobody is there. */
  static thank(root: RootOf<'GoodsOrder'>, index: number): boolean {
    const guest = root.find('Order.List_Order').cellAt(index)?.find('headIcon');
    const thanks = root.find('Thanks');
    if (!guest?.visible) return false;
    tweens.finish(thanks);
    const at = guest.toStage(0, 0);
    const { x, y } = root.fromStage(at.x, at.y);
    fill(thanks, { Image: guest.skin });
    Object.assign(thanks, { x, y, alpha: 1, visible: true });
    tweens.chain(thanks, [twoHops(y), [{ alpha: 0 }, 250, { delay: 250 }]], () => {
      thanks.visible = false;
    });
    return true;
  }

  /** Shows the deliveries that are left today. */
  static refreshTimes(root: RootOf<'GoodsOrder'>): void {
    const { task_count } = game.OrderManager.getOrderTaskCountInfo();
    fill(root, {
      'Order.OrderCount.Lable': `${text(Show.deliveriesToday, task_count, DELIVERIES)} ${picture(Picture.deliveryOrder, 34)}`,
    });
  }

  /** The entries of the board besides its orders. */
  static mainEntries(): FocusItem[] {
    const { task_count: left } = game.OrderManager.getOrderTaskCountInfo();
    const ready = placesAtBoard().filter(canHandOver).length;
    const more = left >= DELIVERIES ? [Say.plentyForOneDay, Say.tapToAddMore] : [Say.tapToAddDeliveries];
    return [
      entry('OrderCountBtn', ...[Say.deliveriesLeft, ...more].map((id) => spoken(id, left))),
      entry('Button_All_Order', spoken(Say.allOrders), ...(ready ? [spoken(Say.ordersDeliverable, ready)] : [])),
      ...taskEntry(),
      helpEntry(),
      entry('NpcPageBtn', spoken(Say.neighbours)),
    ];
  }

  static orderEntries(places: readonly BoardPlace[]): FocusItem[] {
    return places.map((place) => ({
      ...rowEntry('Button_List_Order', place.index, place, GoodsOrderMethod.getOrderTTSDesc(place)),
      about: place.slot?.seqId,
    }));
  }

  /** The words for a place, with an order or without. */
  static getOrderTTSDesc(place: BoardPlace): string {
    const { slot, order } = place;
    const time = game.Utilities.formatCountdownTwoUnits(nextOrderIn(place));
    if (!slot) return [spoken(Say.lockedOrder), spoken(Say.opensAtLevel, unlockLevel(place))].join(',');
    if (!order) return nextOrderIn(place) > 0 ? spoken(Say.nextOrderIn, time) : emptyTitle(place);
    const [goods] = goodsOf(slot);
    const wanted = soMany(goods?.count, goods?.table);
    const stillWanted = [
      spoken(Say.waitingTimeLeft, time),
      ...(slot.state === OrderState.Asked ? [spoken(Say.helpAskedFor)] : []),
      ...(hasGoods(place) ? [spoken(Say.youHaveItAll)] : []),
      spoken(Say.required),
      wanted,
      ...lackWords(goodsOf(slot)),
    ];
    return [
      spoken(Say.orderOf, nameOf(order.person)),
      ...(isHelped(slot) ? [spoken(Say.hasHelped, helperOf(slot)), wanted] : stillWanted),
      spoken(Say.gives),
      game.ItemManager.getListTTSByItemList([...coinsFor(order.row), ...thingsFor(order.row)]),
      game.StringUtil.getString('TextItem', order.person.descId),
    ].join(',');
  }

  static optionEntries({ slot, order }: BoardPlace): FocusItem[] {
    const { getGainListTTSByItemList } = game.ItemManager;
    const about = slot?.seqId;
    if (isHelped(slot)) return [{ ...entry('submitBtn', spoken(Say.collectGoods)), about }];
    const lacking = order ? game.ItemManager.checkConsumeItem(priceOf(order.row)) : [];
    return [
      {
        ...entry('submitBtn', spoken(Say.deliver), ...(lacking.length ? [getGainListTTSByItemList(lacking)] : [])),
        about,
      },
      entry('FindHelpBtn', spoken(Say.askForHelp), spoken(Say.helpCallsLeft, helpsLeft())),
      entry(
        'RefreshBtn',
        spoken(Say.swapOrder),
        ...(slot?.state === OrderState.Asked ? [spoken(Say.endsHelpCall)] : []),
      ),
    ];
  }
}

const timeText = (place: BoardPlace): string =>
  `${picture(Picture.orderClock, 24)} ${GoodsOrderMethod.formatReturnTime(nextOrderIn(place))}`;

function taskEntry(): FocusItem[] {
  const task = dayTask();
  if (!task) return [];
  const { done, needed, reward, isReached } = task;
  const state = spoken(Say.ordersOfDayState, done, Math.max(needed - done, 0), soMany(reward?.count, reward?.table));
  return [
    entry('DailyBtn', spoken(Say.ordersOfDay, needed), state, ...(isReached ? [spoken(Say.rewardToCollect)] : [])),
  ];
}

function cellOf(place: BoardPlace) {
  const { slot, order } = place;
  const [goods] = goodsOf(slot);
  const isReady = hasGoods(place);
  const sign = slot && helpSigns[slot.state];
  const hasTime = nextOrderIn(place) > 0 && !(order && isHelped(slot));
  return {
    Bg: uiPicture(!slot || isReady ? Picture.readyOrderCell : Picture.orderCell),
    headIcon: { visible: !!order, skin: portrait(order?.person.resChaId) },
    GoodsBg: artOf(goods).Bg,
    Goods: artOf(goods).Icon,
    UI_sp_panel_sybt: { visible: hasTime },
    refreshLabel: { visible: hasTime, text: timeText(place) },
    unlockLabel: { visible: !slot, text: slot ? '' : text(Show.fromLevel, unlockLevel(place)) },
    finish: { visible: !!order && !!sign, skin: uiPicture(sign ?? 0) },
    Logo: { visible: isReady },
    data: place,
  };
}
