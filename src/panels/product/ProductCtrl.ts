import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { MOVING, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { finishedIn, type ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { openUpgrade, tellRise } from '../building/buildingWays.ts';
import type { Actions, Hearing } from '../Panel.ts';
import { allowsPayment } from '../shared/allows.ts';
import { spentText } from '../shared/speedUp.ts';
import { doneWords, type QueuePlace } from './drawLines.ts';
import { ProductMethod } from './ProductMethod.ts';
import { ProductPanel } from './ProductPanel.ts';
import { collect, collectAll, make } from './productChoice.ts';
import { assign, isForHire, type Member, staffNews, staffOf, tellStaffLevel } from './staff.ts';

const POINTER = 'Product_Cursor';
const POINT_TIME = 830;

/** The screen of a production building. */
export class ProductCtrl extends ProductPanel {
  /** The hand that points at an empty workplace. */
  #pointer?: Node;

  protected override closed(): void {
    super.closed();
    this.#endPointing();
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    S2C_ProductProduction: () => {
      if (this.#tellLate(Say.started)) return;
      this.draw();
      // A full line takes no more products.
      if (this.page === 'ProductList' && this.line.isFull) this.goOn();
      else this.toQueue(0);
      this.sayFirst(spoken(Say.started), Say.swipeForMore);
    },
    S2C_ProductHarvest: () => this.#hearWork(),
    S2C_UnlockProductionQueue: () => {
      if (this.#tellLate(Say.moreRoomNow)) return;
      this.show(this.page);
      this.toQueue(0);
      this.sayFirst(spoken(Say.moreRoomNow), Say.swipeForMore);
    },
    S2C_UnlockProduceLine: () => this.#tellLate(Say.newLineOpen) || this.#buildLine(),
    S2C_SpeedUpProduction: ({ data }) => {
      game.SoundManager.playEffectById(Sound.spedUp);
      this.sayOutcome(spentText(data.cost_info));
      this.silently(() => (this.speedUp.answer() ? this.closeBox() : this.refresh()));
      if (this.#isAtQueue || this.#waitsAtLine) this.tellAfterwards();
    },
    S2C_PushBuildingInfo: ({ data }) => {
      if (!data.building_info.some((building) => building.building_seq_id === this.buildingId)) return;
      this.#hearProgress();
    },
    S2C_BuildingAFKReward: () => this.refresh(),
    S2C_BuildingUpLevel: () => tellRise(() => this.back()),
    S2C_CardStationed: () => {
      const news = staffNews(Say.offToWork, this.line);
      const { isAccessibility } = game.AccessHandler;
      if (!isAccessibility || this.hasGoneOn || this.line.queue.length) return this.#hearStaff(Show.offToWork, news);
      // By ear the products of the line come next.
      game.TipsManager.showTip(Show.offToWork);
      this.leaveTo('OrderListBtn');
      this.sayFirst(news);
    },
    S2C_CardStationedCancel: () => this.#hearStaff(Show.calledBack, staffNews(Say.calledBack, this.line)),
    S2C_CardHire: () => {
      game.TipsManager.showTip(Show.hired);
      this.refresh();
      this.sayFirst(spoken(Say.hired));
    },
    S2C_GetAllCardHire: () => this.refresh(),
  };

  /** Players who have gone on by ear stay there, and hear the news after the present words. Returns whether they have. */
  #tellLate(id: Say.moreRoomNow | Say.started | Say.newLineOpen): boolean {
    if (!this.hasGoneOn) return false;
    this.refresh();
    this.sayOutcome(spoken(id));
    if (this.#isAtQueue) this.tellAfterwards();
    return true;
  }

  #hearWork(): void {
    this.refresh();
    if (this.#isAtQueue) this.tellCurrent();
  }

  get #isAtQueue(): boolean {
    return this.curLevel === 2 && this.page !== 'Post';
  }

  #hearProgress(): void {
    const done = this.done;
    const isOver = this.box === 'SpeedUp' && (!!done || !this.speedUp.left);
    this.silently(() => (isOver ? this.closeBox() : this.refresh()));
    this.#tellProgress(done, isOver);
  }

  /** A product may be done. Another one then has its place, and would be all that is heard. */
  #tellProgress(done?: ProductQueueItem, isOver = false): void {
    if (done && this.#isAtQueue && this.line.queue[this.curIndex] !== done) this.sayFirst(doneWords(done));
    else if (isOver || this.#waitsAtLine) this.speakCurTTS();
    else if (this.#isAtQueue) this.tellCurrent();
  }

  /** Players also hear of products that were finished while the connection was broken. */
  override renew(): void {
    const { tellings } = this;
    const done = this.done;
    const isNews = done || (this.#waitsAtLine && finishedIn(this.building) > this.finished);
    this.reward.renew(() => super.renew());
    if (isNews && tellings === this.tellings) this.#tellProgress(done);
  }

  /** A player who waits at a line hears its changes. */
  get #waitsAtLine(): boolean {
    return this.curLevel === 1 && this.curButtonList[this.curIndex]?.gameObj.name === 'OrderListBtn';
  }

  #hearStaff(tip: number, news: string): void {
    game.TipsManager.showTip(tip);
    this.refresh();
    this.sayOutcome(news);
  }

  /** Shows how a new line is built. */
  #buildLine(): void {
    const show = (visible: boolean) =>
      fill(this.panel, { AnimBg: { visible, zOrder: 40 }, ExpandAnimation: { visible, zOrder: 41 } });
    const done = () => {
      this.leavePage();
      game.TipsManager.showTip(Show.newLineOpen);
      this.sayFirst(spoken(Say.newLineOpen));
    };
    this.expansion.play(2500, () => show(false), done);
    game.SoundManager.playEffectById(Sound.newLineOpen);
    show(true);
    this.panel.find('ExpandAnimation').play('Idle', false);
  }

  protected override readonly actions: Actions = {
    ...this.speedUp.actions,
    SelectBtn: () => this.speedUp.remember(),
    ...this.reward.actions,
    OpenUpgradeBtn: () => openUpgrade(this, this.building),
    QueryBtn: () => this.openOver('GamePlay', [this.building.buildingId]),
    RankBtn: () => this.openOver('BuildingRank', [this.building.buildingId]),
    Button_Item: this.showThing,
    Button_List_10: this.showThing,
    Button_List_13: this.showThing,
    CloseButton: () => this.leavePage(),
    CancelBtn: () => this.closeBox(),

    OpenLineBtn: ({ line }: QueuePlace) => {
      this.lineId = line;
      const refusal = [() => spoken(Say.notEnoughMaterials), () => text(Show.somethingMissing)] as const;
      if (allowsPayment(this, priceOf(this.line.row), ...refusal))
        game.SenderService.C2S_UnlockProduceLine({ building_seq_id: this.buildingId, produce_line_id: line });
    },
    OrderListBtn: (place) => this.#openProducts(place),
    ProductListBtn: (place) => this.#pressWork(place),
    CurOrderBtn: () => this.#pressWork({ line: this.lineId, place: 0 }),
    Button_List_9: (place) => this.#pressPlace(place),
    Button_List_11: (place) => this.#pressPlace(place),
    CapConfirmBtn: () => {
      const price = ProductMethod.unlockPrice(this.line);
      if (price && allowsPayment(this, price, game.ItemManager.getGainListTTSByItemList))
        game.SenderService.C2S_UnlockProductionQueue({
          building_seq_id: this.buildingId,
          produce_line_id: this.lineId,
        });
    },
    OpenSpeedUpBtn: ({ line }: QueuePlace) => this.#hurry(line),
    OpenSpeedUpBtn_1: () => this.#hurry(this.lineId),
    HarvestBtn: () => collectAll(this, this.building, this.lineId),

    Button_List_12: (product) => this.#choose(product),
    ProductBtn: (product = this.chosen) => this.#make(product),

    Button_List_8: (place) => this.#openStaff(place),
    Button_List_5: () => !this.line.takesStaff && tellStaffLevel(this, this.line),
    Button_List_7: (member) => assign(this, this.line, member),
    PostBtn: (member) => assign(this, this.line, member),
  };

  // ---- a line ----

  #openStaff({ line }: QueuePlace): void {
    this.lineId = line;
    if (!game.CardManager.getAllCards().length) return this.refuse(text(Show.staffCountNeeded, 0, 1), '');
    this.show('Post');
    this.panel.find('Post.Bg_2.List_7').scrollTo(0);
    // The focus is on the present worker, or else on somebody who is free, but never on a price.
    const staff = staffOf(this.line);
    const isFree = (member: Member) => member.where === 'free' && !isForHire(member);
    const first = staff.find(({ where }) => where === 'here') ?? staff.find(isFree);
    this.enter(2, first ? staff.indexOf(first) : 0);
    this.firstTTS(undefined, ...MOVING);
  }

  #openProducts({ line }: QueuePlace): void {
    this.lineId = line;
    this.show('ProductList');
    this.panel.find('ProductList.List_12').scrollTo(0);
    // An empty line has only the entry to begin something.
    this.enter(this.line.queue.length ? 2 : 3, 0);
    this.firstTTS(undefined, Say.swipeForMore);
  }

  // ---- the queue ----

  /** The action of the product in work: collect it, speed it up, or begin one. */
  #pressWork(place: QueuePlace): void {
    this.lineId = place.line;
    const { line } = this;
    const [item] = line.queue;
    if (item) line.isFinished(item) ? collect(this, line, item) : this.speedUp.ask();
    else if (!this.page) this.#openProducts(place);
    // The plus stands under the words that tell of a missing worker.
    else if (!line.worker) this.#openStaff(place);
  }

  #hurry(line: number): void {
    this.lineId = line;
    this.speedUp.ask();
  }

  /** The action of a place in the queue: collect the product, begin one, or buy the place. */
  #pressPlace({ line: id, place }: QueuePlace): void {
    this.lineId = id;
    const { line } = this;
    const item = line.queue[place];
    if (item && line.isFinished(item)) collect(this, line, item);
    else if (item) game.TTSManager.publicTTS(Say.queued);
    else if (place > line.places) this.refuse(text(Show.unlockPreviousPlace));
    else if (place === line.places) this.openBox('CapacityUp');
    else if (this.page) this.openBox();
    else this.#openProducts({ line: id, place });
  }

  // ---- a product ----

  #choose({ id }: ProductChoice): void {
    this.product = id;
    this.drawProducts();
  }

  #make(product?: ProductChoice): void {
    if (!product) return;
    this.#choose(product);
    if (this.line.worker) make(this, this.line, product);
    else this.#askForStaff();
  }

  #askForStaff(): void {
    const isIdle = !this.line.queue.length;
    this.refuse(
      text(isIdle ? Show.assignSomebodyFirst : Show.nobodyLeftHere),
      spoken(isIdle ? Say.assignSomebodyFirst : Say.nobodyLeftHere),
    );
    this.lacksStaff = true;
    if (!this.#pointer) this.#pointAtWorkplace();
  }

  /** By sight the list closes, so that the hand is seen, and the place to which it points can be tapped. */
  #pointAtWorkplace(): void {
    const lines = this.building.table.produceLineList;
    const place = this.panel.find('Production.List_2').cellAt(lines.indexOf(this.lineId));
    if (!place) return;
    if (!game.AccessHandler.isAccessibility) this.leavePage();
    this.#pointer = game.RookieManager.addCursor(place);
    game.TimerManager.addTimeout(POINTER, POINT_TIME, () => this.#endPointing());
  }

  #endPointing(): void {
    game.TimerManager.removeTask(POINTER);
    if (this.#pointer) game.RookieManager.removeCursor(this.#pointer);
    this.#pointer = undefined;
  }
}
