import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { errorText, spoken, text } from '../../core/words.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { speedUpPrice } from '../../rules/speedUp.ts';
import { CURRENCY, GEMS, ITEM } from '../../rules/things.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsOrder, allowsPayment, allowsPrice, allowsRoomForAll, offerGems } from '../shared/allows.ts';
import { tellBrought } from '../shared/brought.ts';
import { Cost, type CostArgs, inGems, type Work } from '../shared/costArgs.ts';
import { payments, spentText } from '../shared/speedUp.ts';
import {
  CostDialogMethod,
  coolDownTime,
  energyOffers,
  gemsFor,
  isForItems,
  LUNCH_BOX,
  missing,
  PULSE,
} from './CostDialogMethod.ts';

const COUNTDOWN = 'Energy_Refresh';
const END = 'CostDialog_End';

/** Sells missing things: energy, the items of a price, or the time until some work is finished. */
export class CostDialogCtrl extends Panel<'CostDialog'> {
  protected override readonly found = { Button_List_1: 'BuyBtn' };

  #price: ThingLists = { types: [], ids: [], counts: [] };
  #kind = Cost.Energy;
  #ids: readonly number[] = [];
  #work?: Work;
  /** Requests that the server has not answered. */
  #awaited = 0;

  override onOpen(openArgs?: CostArgs): void {
    super.onOpen(openArgs);
    if (openArgs) {
      const [list, kind, ids = [], work] = openArgs;
      const all = <K extends 'type' | 'id' | 'count'>(key: K) => list.map((thing) => thing[key]);
      this.#price = { types: all('type'), ids: all('id'), counts: all('count') };
      this.#kind = kind;
      this.#ids = ids;
      this.#work = work;
    }
    this.#awaited = 0;
    this.own(PULSE);
    this.#draw();
    this.firstTTS();
    const timer = this.own(END);
    const end = () => this.#awaited || this.back();
    const left = this.#left;
    if (left !== undefined) game.TimerManager.addCountdown(timer, left, (ms) => this.#lower(ms), end);
  }

  /** The less time is left, the fewer gems it takes to finish the work. Things cost the same at any time. */
  #lower(left: number): void {
    const price = inGems(speedUpPrice(left));
    if (!left || this.#awaited || isForItems(this.#kind) || price.counts[0] === this.#price.counts[0]) return;
    this.#price = price;
    this.#draw();
  }

  /** The time until the question is pointless: the work has finished by itself, or the raffle is over. */
  get #left(): number | undefined {
    const { end = 0 } = this.#work ?? {};
    return end > 0 ? Math.max(0, end - game.ServerTimeManager.serverTime) : undefined;
  }

  /** The order, load, bounty or call for which things are bought; 0 for anything else. */
  get #order(): number {
    return isForItems(this.#kind) ? (this.#ids[0] ?? 0) : 0;
  }

  protected override readonly answers: Hearing = {
    S2C_BuyGoods: () => this.#answer(spoken(Say.youBoughtIt)),
    S2C_Role_BuyEnergy: () =>
      this.#answer(spoken(Say.youBoughtIt) + spoken(Say.energyNow, game.RoleManager.getEnergy())),
    S2C_BuildingSpeedUp: ({ data }) => this.#answer(spentText(data.cost_info)),
    S2C_SpeedUpProduction: ({ data }) => this.#answer(spentText(data.cost_info)),
    S2C_CargoShipSpeedup: ({ data }) => this.#answer(spentText(data.cost_info)),
    S2C_LearnSpeedUp: ({ data }) => this.#answer(spentText(data.cost_info)),
    S2C_BountyTaskSpeedup: ({ data }) => {
      game.TipsManager.showTip(Show.speedingUpTask);
      this.#answer(spentText(data.cost_info));
    },
    S2C_OrdersHelpNotice: ({ data }) => {
      const [goods] = game.ItemManager.getListByArray(this.#price);
      if (data.seq_id === this.#order) tellBrought(data.help_role_name, goods, () => this.back());
    },
    // What is still missing can be asked for again. But an order may be gone, or have its goods by now, and the time may
    // have run out while the server was asked.
    refused: (isTold) => {
      if (this.#awaited && !isTold) this.refuse(errorText());
      const wasForOrder = !!this.#awaited && !!this.#order;
      this.#awaited = 0;
      this.#draw();
      if (wasForOrder || this.#left === 0) this.#leave();
    },
    // Answers were lost with the connection. The panel below shows the result.
    S2C_EnterGameResponse: () => (this.#awaited ? this.back() : this.#draw()),
    S2C_PushEnergyInfo: () => this.#draw(),
    // The player has eaten a lunch box. Purchases are reported elsewhere.
    S2C_PushReward: (event) => this.#awaited || game.Utilities.showRewardInfo(event, this),
    S2C_TongBaoShop_Open: () => this.isLate('C2S_TongBaoShop_Open') || openRecharge(),
  };

  protected override readonly actions: Actions = {
    BuyBtn: () => this.#buy(),
    BzBtn: () => this.#eat(),
    FlBtn: () => this.#buyEnergy(),
    Button_List_1: (thing) => this.openOver('Dialog', [5, [thing]]),
  };

  /** Until the server has answered, the player can only leave, so that nothing is bought twice. */
  override onClick(target: { name: string }, extra?: object): void {
    if (this.#awaited && target.name !== 'BackButton') this.clickAudio = Sound.refused;
    else super.onClick(target, extra);
  }

  #draw(): void {
    CostDialogMethod.initCostUI(this.panel, this.#price, this.#kind, this.#work?.name);
    game.TimerManager.removeTask(COUNTDOWN);
    if (this.#kind === Cost.Energy) this.#countDown();
    else this.#list();
  }

  /** Shows the time until the next point of energy, every second. */
  #countDown(): void {
    game.TimerManager.addCountdown(this.own(COUNTDOWN), coolDownTime(), (left) => {
      CostDialogMethod.drawTips(this.panel, left);
      this.#list();
    });
  }

  #list(): void {
    this.curButtonList = CostDialogMethod.initCostByA11y(this.#price, this.#kind, this.#work?.name);
  }

  // ---- what the player can do ----

  #buy(): void {
    if (isForItems(this.#kind)) return this.#buyItems();
    const gems = CostDialogMethod.gemsOf(this.#price, this.#kind);
    if (allowsPayment(this, inGems(gems))) this.#ask(() => payments[this.#kind]?.(gems, this.#ids));
  }

  #buyItems(): void {
    const things = CostDialogMethod.lacking(this.#price);
    if (!things.length) return this.back();
    // If one thing isn't for sale, the others would be useless, so nothing is bought.
    if (!things.every(gemsFor)) return void allowsPayment(this, this.#price);
    const gems = CostDialogMethod.getNeedCount(this.#price);
    const short = gems - game.ItemManager.getCurrencyCount(GEMS);
    if (short > 0 && checkFunctionOpen(FEATURE.recharge)) return offerGems(this, short);
    if (!allowsPayment(this, inGems(gems))) return;
    const seq_id = this.#order;
    if (seq_id && !allowsOrder(this, seq_id)) return this.#leave();
    const goods = things.map((thing) => ({ ...thing, count: missing(thing) }));
    if (!allowsRoomForAll(this, goods)) return;
    for (const { id: item_id, count: item_count } of goods)
      this.#ask(() => game.SenderService.C2S_BuyGoods({ goods_info: { item_id, item_count }, seq_id }));
  }

  #eat(): void {
    const data = game.ItemManager.getItem(LUNCH_BOX);
    const use = (use_count: number) => game.SenderService.C2S_UseItem({ item_id: LUNCH_BOX, use_count });
    if (data) return this.openOver('Dialog', [3, { isTwoConfirm: true, data }, use]);
    if (game.AccessHandler.isAccessibility) return game.TTSManager.publicTTS(Say.empty);
    const table = game.JsonTool.getExcelData('ItemCfg', LUNCH_BOX);
    this.openOver('Dialog', [5, [{ type: ITEM, id: LUNCH_BOX, count: 0, table }]]);
  }

  #buyEnergy(): void {
    const { next } = energyOffers();
    if (!next) return this.refuse(text(Show.enoughForToday), spoken(Say.noMoreEnergyToday));
    const { costId: ids, costCount: counts, rewardCount } = next;
    if (!allowsPrice(this, { types: [CURRENCY], ids, counts })) return;
    const buy = () => this.#ask(() => game.SenderService.C2S_Role_BuyEnergy());
    this.openOver('Dialog', [1, ['', text(Show.confirmBuyEnergy, counts[0], rewardCount[0])], buy, undefined, true]);
  }

  // ---- what the server says ----

  /** By ear the player first hears why. By then the dialog may be open for something else. */
  #leave(): void {
    const price = this.#price;
    game.TTSManager.whenQuiet(this, () => price === this.#price && this.back());
  }

  #ask(send: () => void): void {
    this.#awaited += 1;
    send();
  }

  /** The last answer closes the panel. */
  #answer(said: string): void {
    // There was no request: a new day has new offers of energy.
    if (!this.#awaited) return this.#draw();
    this.#awaited -= 1;
    if (!this.#awaited) game.TTSManager.lockTTS(said, () => this.back());
  }
}

/** Opens the page that sells gems. */
async function openRecharge(): Promise<void> {
  const { PanelManager } = game;
  await PanelManager.loadPanelPrefab(['ActivityList', 'Recharge']);
  PanelManager.closeAllPanel();
  game.RedPointManager.openActivityList = true;
  PanelManager.openPanel('ActivityList', { type: 0 }, 'MainUI', undefined, true);
  PanelManager.openPanel('Recharge', [1], 'ActivityList', { type: 0 }, true);
}
