import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { type FocusItem, MOVING, spoken, text } from '../../core/words.ts';
import { listRow, Node } from '../../engine/index.ts';
import { canPay } from '../../managers/items/itemLists.ts';
import { priceOf } from '../../managers/items/prices.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { S2C_GetShippingOrdersList, S2C_Shipment } from '../../net/proto.gen.ts';
import { GOAL } from '../../rules/goals.ts';
import { isLoaded, OrderState } from '../../rules/orders.ts';
import { SpeedUpMethod } from '../common/SpeedUpMethod.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { allowsPrice } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { SpeedUpBox } from '../shared/SpeedUpBox.ts';
import { speedUp, spentText } from '../shared/speedUp.ts';
import { allowsHelp, tellHelp } from './friendsHelp.ts';
import { goodsOf } from './orders.ts';
import {
  firstCondition,
  isBack,
  isLoading,
  isSailing,
  Layer,
  Lock,
  openLoads,
  type ShipEntry,
  ShipOrderMethod,
  shipName,
  shipsAtDock,
  voyageOf,
} from './ShipOrderMethod.ts';

const ON_SHIP = 2;

/** The dock: the player loads ships, sends them off, and collects what they bring. */
export class ShipOrderCtrl extends Panel<'ShipOrder'> {
  protected override readonly help = 1005;
  protected override readonly foundIn = { List_1: 'Ship', SpeedUp: 'ConfirmBtn' };
  #layer = Layer.None;
  /** The open ship, and the id of the chosen load, because another one may take its place. */
  #ship = 0;
  #load = 0;
  /** The load that was packed, until the server answers. */
  #packed?: number;
  readonly #speedUp = new SpeedUpBox(this, (count) =>
    game.SenderService.C2S_CargoShipSpeedup({ cargo_ship_id: this.#ship, count, use_currency: false }),
  );

  protected override ready(): void {
    this.panel.find('Order.List_1').render = (cell) => ShipOrderMethod.drawShip(cell, cell.dataSource.data);
  }

  override rehearse(): void {
    ShipOrderMethod.initProbability(this.panel);
    ShipOrderMethod.initShipList(this.panel);
  }

  override onOpen(openArgs?: S2C_GetShippingOrdersList): void {
    super.onOpen(openArgs);
    ShipOrderMethod.initProbability(this.panel);
    ShipOrderMethod.initShipList(this.panel);
    this.everySecond(() => ShipOrderMethod.drawTimes(this.panel));
    this.#packed = undefined;
    // Players who were about to pack may have bought the goods.
    if (this.#open) ShipOrderMethod.initPacking(this.panel, this.#open);
    this.#stay();
    if (this.curLevel === 1) this.firstTTS(undefined, ...MOVING);
    else this.speakCurTTS();
    game.Utilities.checkGameIntro(this, this.help);
  }

  protected override closed(): void {
    this.#show(Layer.None);
  }

  #show(layer: Layer): void {
    if (layer !== Layer.SpeedUp) this.#speedUp.end();
    this.#layer = layer;
    ShipOrderMethod.switchLayer(this.panel, layer);
  }

  get #entry(): ShipEntry {
    return shipsAtDock().find(({ cargoShipId }) => cargoShipId === this.#ship) ?? (shipsAtDock()[0] as ShipEntry);
  }

  /** The chosen load, if it can be packed. */
  get #open(): OrderSlot | undefined {
    return isLoading(this.#entry) ? openLoads(this.#entry).find(({ seqId }) => seqId === this.#load) : undefined;
  }

  protected override readonly answers: Hearing = {
    // Before an answer comes, the player may look at another load or ship, and stays there.
    S2C_GetShippingOrdersList: () => {
      ShipOrderMethod.initShipList(this.panel);
      this.#stay();
      this.tellAfterwards();
    },
    S2C_Shipment: ({ data }) => this.#hearPacking(data),
    // The outcome is said first: a box that closes moves the player, as if they had gone on.
    S2C_OrdersSeekHelp: ({ data }) => {
      this.sayOutcome(spoken(Say.townKnowsNow));
      game.TipsManager.showTip(Show.townKnowsNow);
      ShipOrderMethod.initShipList(this.panel);
      if (this.#layer !== Layer.Packing || this.#load !== data.orders_info?.seq_id) return void this.#stay();
      this.#leaveBox();
      this.tellAfterwards();
    },
    S2C_CargoShipSpeedup: ({ data }) => {
      game.SoundManager.playEffectById(Sound.spedUp);
      this.sayOutcome(spentText(data.cost_info));
      ShipOrderMethod.initShipList(this.panel);
      const ship = data.cargo_ship_info?.cargo_ship_id;
      if (this.#layer === Layer.SpeedUp && this.#ship === ship) this.#leaveBox();
      else this.#stay();
      this.#tellShip(ship);
    },
    S2C_ChangePackageInfo: () => ShipOrderMethod.initShipList(this.panel),
    S2C_OrdersHelpNotice: ({ data }) => this.#hearHelp(data.seq_id),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    refused: () => {
      this.#packed = undefined;
    },
  };

  /** Keeps the place of the player, unless the load is gone or the ship has left or is back. Returns whether it did. */
  #stay(): boolean {
    const canLoad = isLoading(this.#entry);
    const isOver = {
      [Layer.None]: this.curLevel === 2 && !canLoad,
      [Layer.SpeedUp]: !isSailing(this.#entry),
      [Layer.Packing]: !this.#open,
    }[this.#layer];
    if (isOver) this.#show(Layer.None);
    this.enter(isOver ? (canLoad ? 2 : 1) : this.curLevel);
    return !isOver;
  }

  /** A friend has brought a load, maybe the one that the player was about to pack. */
  #hearHelp(seqId: number): void {
    ShipOrderMethod.initShipList(this.panel);
    const hasMoved = !this.#stay();
    const loads = shipsAtDock().flatMap(({ ship }) => ship?.ordersList ?? []);
    const load = loads.find((one) => one.seqId === seqId);
    if (load) tellHelp(this, load, hasMoved);
  }

  /** Players at the ship hear how it is now. */
  #tellShip(id?: number): void {
    if (this.curButtonList[this.curIndex]?.data?.cargoShipId === id) this.tellAfterwards();
  }

  #hearPacking({ cargo_ship_info }: S2C_Shipment): void {
    const ship = shipsAtDock().find(({ cargoShipId }) => cargoShipId === cargo_ship_info?.cargo_ship_id);
    // After a break of the connection the server also sends ships without a new load.
    const load = ship?.ship?.ordersList.find(({ seqId }) => seqId === this.#packed);
    ShipOrderMethod.initShipList(this.panel);
    if (!ship || load?.state !== OrderState.Packed) return this.#hearShip(ship);
    this.#packed = undefined;
    // Players who have closed the box meanwhile also see and hear the ship leave.
    ShipOrderMethod.playPacked(this.panel, ship, load.index);
    if (isSailing(ship)) game.SoundManager.playEffectById(Sound.shipSails);
    if (this.#layer === Layer.Packing && this.#load === load.seqId) this.#goOn(ship);
    else if (this.#stay()) this.sayOutcome(spoken(Say.boxPacked));
    else this.speakCurTTS();
  }

  /** Other news leave the focus and the boxes alone. The next choice uses the new data. */
  #hearShip(ship?: ShipEntry): void {
    const isHurried = this.#layer === Layer.SpeedUp;
    if (!this.#stay() && isHurried) this.speakCurTTS();
    else if (ship && isBack(ship)) this.#tellShip(ship.cargoShipId);
  }

  /** Leads from a load that was packed to the next one, or to the ship that leaves. */
  #goOn(ship: ShipEntry): void {
    this.#show(Layer.None);
    if (isSailing(ship)) return this.enterAloud(1);
    this.enter(2, this.#nextLoad);
    this.sayFirst([spoken(Say.boxPacked), spoken(Say.stillToPack, openLoads(ship).length)].join(','));
  }

  protected override readonly isTimed = true;

  /** The first ship that isn't on its way, or else the first of all. */
  protected override readonly errands = {
    [GOAL.voyages]: ({ data }: FocusItem) =>
      data?.cargoShipId === (shipsAtDock().find((ship) => isBack(ship) || isLoading(ship))?.cargoShipId ?? 1),
  };

  protected override readonly levels = [
    () => ShipOrderMethod.initShipsByA11y(),
    () =>
      this.#layer === Layer.SpeedUp
        ? SpeedUpMethod.initSpeedUpByA11y(this.#speedUp.left, this.#speedUp.count)
        : ShipOrderMethod.initLoadsByA11y(this.#entry),
    () => ShipOrderMethod.initPackingByA11y(this.#open?.seqId),
  ];

  override readonly news: News = {
    ...Object.fromEntries(
      [1, 2, 3, 4].map((load) => [
        `List_1.Owned.Order_${load}`,
        ({ cargoShipId }: ShipEntry) => due('shipLoad', [cargoShipId, load]),
      ]),
    ),
    'List_1.Owned.Button_List_1': ({ cargoShipId }: ShipEntry) => due('shipReward', cargoShipId),
    Ship: { ear: ({ cargoShipId }: ShipEntry) => due('shipLoad', [cargoShipId]) && Say.boxCanBePacked },
  };

  protected override readonly actions: Actions = {
    ...this.#speedUp.actions,
    Ship: (ship: ShipEntry) => this.#use(ship),
    Load: (load: OrderSlot) => this.#choose(load),
    ShipBtn: (ship: ShipEntry) =>
      game.TipsManager.showTip(ship.isLock === Lock.Later ? firstCondition(ship).text : Show.noVoyagesLeft),
    Button_List_1: (ship: ShipEntry) => this.#collect(ship),
    SpeedUpBtn: (ship: ShipEntry) => this.#speed(ship),
    UnlockBtn: (ship: ShipEntry) => this.#buy(ship),
    PackBtn: () => this.#pack(),
    FindHelpBtn: () => this.#seekHelp(),
    CancelBtn: () => this.#leaveBox(),
    CloseButton: () => this.#leaveBox(),
    IconBtn: this.showThing,
  };

  /** The loads on a ship's card are known by their places. */
  override onClick(target: { name: string }, extra?: object): void {
    const place = target instanceof Node && target.name === 'OrderBtn' ? target.parentNode?.name.at(-1) : undefined;
    const ship = place && (listRow(target as Node)?.record.data as ShipEntry);
    if (ship) this.#tapLoad(ship, Number(place));
    else super.onClick(target, extra);
  }

  #tapLoad(ship: ShipEntry, place: number): void {
    if (!isLoading(ship)) return;
    const load = ship.ship?.ordersList.find(({ index }) => index === place);
    if (!load || isLoaded(load.state)) return this.refuse('');
    this.#ship = ship.cargoShipId;
    this.enter(2, place - 1);
    this.#choose(load);
  }

  #use(ship: ShipEntry): void {
    if (ship.isLock !== Lock.Owned) return this.#buy(ship);
    if (isBack(ship)) return this.#collect(ship);
    if (isSailing(ship)) return this.#speed(ship);
    if (!isLoading(ship)) return game.TTSManager.publicTTS(Say.noVoyagesLeft);
    if (!ship.ship?.ordersList.length) return this.refuse('');
    this.#ship = ship.cargoShipId;
    this.enterAloud(2, this.#nextLoad);
  }

  /** The place of the first load that can be packed now; without one, of the first that is still missing. */
  get #nextLoad(): number {
    const { cargoShipId, ship } = this.#entry;
    const loads = ship?.ordersList ?? [];
    const ready = loads.findIndex(({ index }) => due('shipLoad', [cargoShipId, index]));
    return Math.max(0, ready < 0 ? loads.findIndex(({ state }) => !isLoaded(state)) : ready);
  }

  #collect(ship: ShipEntry): void {
    if (isBack(ship)) game.SenderService.C2S_ShippingReceiveReward({ cargo_ship_id: ship.cargoShipId });
  }

  #buy(ship: ShipEntry): void {
    const { isLock, cargoShipId: cargo_ship_id, unlockTable } = ship;
    if (isLock === Lock.Later) return this.refuse('', firstCondition(ship).tts);
    if (!allowsPrice(this, priceOf(unlockTable))) return;
    const send = () => game.SenderService.C2S_CargoShipUnlock({ cargo_ship_id });
    const question = [text(Show.buyThisShip), text(Show.costsGems, unlockTable.costCount[0]), ''] as const;
    this.openOver('Dialog', [1, question, send, undefined, true]);
  }

  #speed(ship: ShipEntry): void {
    const timer = voyageOf(ship);
    const spend = () => {
      this.#ship = ship.cargoShipId;
      this.#show(Layer.SpeedUp);
      this.#speedUp.open(() => voyageOf(this.#entry));
      this.enterAloud(2, 0);
    };
    speedUp(this, { timer, name: shipName(ship), spend, cost: [Cost.Ship, [ship.cargoShipId]] });
  }

  #leaveBox(): void {
    const level = this.#layer === Layer.Packing ? 2 : 1;
    this.#show(Layer.None);
    this.enter(level);
  }

  #choose(load: OrderSlot): void {
    this.#load = load.seqId;
    if (this.#open) return this.#openPacking();
    this.#refusePacked();
    ShipOrderMethod.initShipList(this.panel);
  }

  #refusePacked(): void {
    this.refuse(text(Show.alreadyPacked), spoken(Say.alreadyPacked));
  }

  #openPacking(): void {
    if (this.#open) ShipOrderMethod.initPacking(this.panel, this.#open);
    this.#show(Layer.Packing);
    this.enterAloud(3, 0);
  }

  #pack(): void {
    const load = this.#open;
    if (!load?.orderTable) return this.#refusePacked();
    if (!canPay(priceOf(load.orderTable)))
      return this.openOver('CostDialog', [goodsOf(load), Cost.Order, [load.seqId]]);
    this.#packed = load.seqId;
    game.SenderService.C2S_Shipment({ cargo_ship_id: this.#ship, orders_index: load.index, seq_id: load.seqId });
  }

  #seekHelp(): void {
    const load = this.#open;
    if (!load) return this.#refusePacked();
    if (!allowsHelp(this, load)) return;
    const { index, seqId: seq_id } = load;
    game.SenderService.C2S_OrdersSeekHelp({ index, orders_type: ON_SHIP, cargo_ship_id: this.#ship, seq_id });
  }

  /** In the speed-up, swipes to the sides change the count. Swipes up and down close the boxes over the ships. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.counts(direction, 1)) return;
    if (!isSideways(direction)) this.#show(Layer.None);
    super.oneSwipeEvent(direction, speak);
  }

  protected override counts(...swipe: [Direction, 1 | 2]): boolean {
    return this.#speedUp.swipe(...swipe);
  }
}
