import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { clock, stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type ContinuousItem,
  type GoodsMessage,
  type S2C_BuildRechargeOrders,
  type S2C_RechargeRecord,
  S2CMsgDefine,
} from '../../net/proto.gen.ts';
import { isSoldOut } from '../../rules/packs.ts';
import { handOff, payChannel, readOrder } from './payment.ts';

/** A pack that pays over three days, a row of "ShortcutDeal", in the activity that sells it. */
const packOf =
  (activeId: number) =>
  ({ id, buy, day }: ContinuousItem) => ({
    id,
    /** 1: bought. */
    buy,
    /** Each day's reward: 0 not yet, 1 waits, 2 taken. */
    day,
    activeId,
    tpl: game.JsonTool.findRow('ShortcutDeal', id),
  });

export type ConsecutivePackInfo = Readonly<ReturnType<ReturnType<typeof packOf>>>;

const noPack: ConsecutivePackInfo = { id: 0, buy: 0, day: [], activeId: 0, tpl: undefined };

/** Up to this age, players of the home market may not buy. */
const TOO_YOUNG = 8;

/** Offers that ask before they are ordered again. */
const ASKS_AGAIN = 4;

/** The longest wait for a payment, in milliseconds. */
const PATIENCE = 10_000;
const TIMEOUT = 'Recharge_Timeout';

/** Keeps the player's purchases with money and the rewards that still wait, and orders more. */
export class RechargeManager {
  /** How often each pack was bought in its current period. */
  #goods: readonly GoodsMessage[] = [];
  /** By activity; the first pack of each buys all the others. */
  #packs?: Map<number, readonly ConsecutivePackInfo[]>;
  #bought: readonly number[] = [];
  #isWaiting = false;
  /** Until this time an order is on its way to the server, and further taps order nothing. */
  #orderedUntil = 0;

  constructor() {
    // The shell's scripts know it by this name.
    Object.assign(globalThis, { RechargeManager: this });
    stage.on('RoleManager_OtherRole', this.#forgetPurchases, this);
    // The order was refused, or lost with the connection.
    for (const event of ['WebSocket_Refused', String(S2CMsgDefine.S2C_EnterGameResponse)])
      stage.on(event, this.#endOrder, this);
  }

  updateRechargeInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_DirectPurchase_Record) this.#goods = record.goods_list;
    if (id === S2CMsgDefine.S2C_BuildRechargeOrders) this.#onOrder(record);
    if (id === S2CMsgDefine.S2C_PushRecharge) this.cancelPay();
    if (id === S2CMsgDefine.S2C_GetContinuousTopUp) {
      this.#packs ??= new Map();
      for (const { id, items } of record.activities) this.#packs.set(id, items.map(packOf(id)));
    }
    if (id === S2CMsgDefine.S2C_GetContinuousReward) {
      const packs = this.#packs?.get(record.id);
      const changed = (pack: ConsecutivePackInfo) => {
        const now = record.items.find((item) => item.id === pack.id);
        return now ? { ...pack, buy: now.buy, day: now.day } : pack;
      };
      if (packs) this.#packs?.set(record.id, packs.map(changed));
    }
  }

  updateRechargeRecordInfo(record: S2C_RechargeRecord | null): void {
    this.#bought = record?.recharge_id_list ?? [];
  }

  // ---- what was bought ----

  /** The offers that the player has ever bought, rows of "RechargeCfg". */
  readonly getRechargeIdList = () => this.#bought;
  /** How often a pack was bought in its current period. */
  readonly getGoodsBuyTimes = (pack: number) => this.#goods.find(({ goods_id }) => goods_id === pack)?.num ?? 0;

  checkRechargeGoodsFree(): boolean {
    return game.JsonTool.getExcelData('RechargeGoodsCfg').some(
      (pack) => !pack.rechargeId && !isSoldOut(pack, this.getGoodsBuyTimes(pack.id)),
    );
  }

  readonly showRedPoint = () => this.checkRechargeGoodsFree();

  // ---- packs that pay over three days ----

  /** Nothing until the server has sent the data. */
  readonly getAllAvailableConsecutiveRechargeList = () => this.#packs;
  readonly getConsecutiveRechargeBuyAll = (activityId: number) => this.#packs?.get(activityId)?.[0] ?? noPack;
  readonly getConsecutiveRechargeItemList = (activityId: number) => this.#packs?.get(activityId)?.slice(1) ?? [];
  readonly isHaveConsecutiveRechargePack = (activityId: number) =>
    this.getConsecutiveRechargeItemList(activityId).some(({ buy }) => buy === 1);

  /** Whether a day's reward waits: of a pack, of an activity, or of any. */
  readonly isHaveConsecutiveRechargeRewardByPack = (activityId: number, pack: number) =>
    this.getConsecutiveRechargeItemList(activityId).some(
      ({ id, buy, day }) => id === pack && buy === 1 && day.includes(1),
    );
  readonly isHaveConsecutiveRechargeReward = (activityId: number) =>
    this.getConsecutiveRechargeItemList(activityId).some(({ day }) => day.includes(1));
  readonly isHaveConsecutiveRechargeRewardByAll = () =>
    [...(this.#packs?.keys() ?? [])].some((id) => this.isHaveConsecutiveRechargeReward(id));

  // ---- buying ----

  /** Buys an offer, a row of "RechargeCfg". Only the server's messages say how it went. */
  createRechargeOrderUnify(offer: number): void {
    if (!this.refuseYoung()) this.createRechargeOrder(offer);
  }

  refuseYoung(): boolean {
    const { isInChina } = game.LoginManager;
    const isYoung = isInChina && game.LoginManager.getAccountInfo().age <= TOO_YOUNG;
    if (isYoung) ask([text(Show.pleaseNote), text(Show.childrenCantBuy)]);
    return isYoung;
  }

  /** Orders without asking for the player's age. */
  createRechargeOrder(recharge_id: number): void {
    if (game.PanelManager.curCtrl?.isSureToPay() === false) return;
    if (!game.LoginManager.isTestPlatform) {
      if (clock.now < this.#orderedUntil) return;
      this.#orderedUntil = clock.now + PATIENCE;
      // Sighted players see a sign that the order is on its way.
      game.TTSManager.publicTTS(Say.oneMoment);
      const pay_channel = payChannel();
      return game.SenderService.C2S_BuildRechargeOrders({ recharge_id, pay_type_sub: 1, pay_channel, params: '' });
    }
    this.#wait();
    game.SenderService.C2S_GmRecharge({ recharge_id });
  }

  #endOrder(): void {
    this.#orderedUntil = 0;
  }

  #onOrder(reply: S2C_BuildRechargeOrders): void {
    this.#endOrder();
    const order = reply.recharge_orders_info;
    const isRepeated = order?.same_recharge && offerIn(reply)?.rechargeType === ASKS_AGAIN;
    if (!isRepeated) return this.buildPayRequest(reply);
    const more = game.AccessHandler.isAccessibility ? spoken(Say.waitIfJustPaid) : '';
    ask([text(Show.buyTitle), text(Show.orderStillOpen) + more, ''], () => this.buildPayRequest(reply));
  }

  /** Hands an order over to the payment of the player's store, and waits. */
  buildPayRequest(reply: S2C_BuildRechargeOrders): void {
    const offer = offerIn(reply);
    if (!offer) return console.warn('No payment for the order', reply.state, reply.recharge_orders_info?.recharge_id);
    const order = readOrder(reply.recharge_orders_info?.param_info);
    if (!order) {
      // No payment page opens, so there is no payment to wait for.
      this.cancelPay();
      return console.warn('The payment of the order cannot begin: its details are unreadable');
    }
    this.#wait();
    handOff(offer, order);
  }

  #wait(): void {
    this.#isWaiting = true;
    game.Utilities.showLoading(true);
    game.TimerManager.removeTask(TIMEOUT);
    game.TimerManager.addTimeout(TIMEOUT, PATIENCE, () => this.cancelPay());
  }

  /** Ends the wait for a payment. A late call doesn't unlock the screen if something else has locked it since. */
  cancelPay(): void {
    if (!this.#isWaiting) return;
    this.#isWaiting = false;
    game.Utilities.showLoading(false);
    game.TimerManager.removeTask(TIMEOUT);
  }

  /** The server sends the same role's purchases again, so they stay until another role comes. */
  clearAll(): void {
    this.cancelPay();
    this.#endOrder();
    this.#bought = [];
  }

  #forgetPurchases(): void {
    this.#goods = [];
    this.#packs = undefined;
  }
}

/** The ordered offer; undefined when the server refused, or names an offer that the client doesn't know. */
const offerIn = ({ state, recharge_orders_info: order }: S2C_BuildRechargeOrders): Tables['RechargeCfg'] | undefined =>
  state || !order ? undefined : game.JsonTool.findRow('RechargeCfg', order.recharge_id);

/** Asks or tells in the common dialog, over the panel in front. The yes pays. */
function ask(question: readonly [title: string, main: string, second?: string], yes?: () => void): void {
  game.PanelManager.curCtrl?.openOver('Dialog', [1, question, yes, undefined, !!yes]);
}
