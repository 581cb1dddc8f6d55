import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { FocusItem } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type BuildingInfo, finishedIn, type ProductQueueItem } from '../../managers/town/buildingInfo.ts';
import type { ProductChoice } from '../../managers/town/production.ts';
import { GOAL } from '../../rules/goals.ts';
import { FINISHED, PRODUCING } from '../../rules/production.ts';
import { IdleReward } from '../building/IdleReward.ts';
import { type News, Panel, recordOf } from '../Panel.ts';
import { at } from '../shared/Errand.ts';
import { Interlude } from '../shared/Interlude.ts';
import { buildingEntries, moveLines, placeEntries, showCollect } from './drawLines.ts';
import { drawStaff, moveStaff } from './drawStaff.ts';
import { type Box, type Page, ProductMethod } from './ProductMethod.ts';
import { ProductSpeedUp } from './ProductSpeedUp.ts';
import { drawChoice, moveChoice, noNeeds, orderNeeds, productEntries, productsOf } from './productChoice.ts';
import { Line, linesOf } from './productionLine.ts';
import { staffEntries, staffOf } from './staff.ts';

/** The screen and the spoken lists of a production building. `ProductCtrl` adds the actions. */
export abstract class ProductPanel extends Panel<'Product'> {
  protected override readonly found = {
    Button_List_UnLock: 'OrderListBtn',
    Button_List_UnCon: 'ConditionBtn',
    Button_List_Open: 'OpenLineBtn',
    Button_List_12: 'ProductBtn',
    Button_List_7: 'PostBtn',
    // Entries of the queue are found by their places.
    Button_List_11: '',
    CurOrderBtn: '',
    info1Button: 'QueryBtn',
    info2Button: 'OpenUpgradeBtn',
    info3Button: 'RepeatBtn',
  };
  protected override readonly foundIn = { RewardBox: 'RewardBtn' };

  protected override readonly follows = { PostBtn: 'Post.Bg_2.List_7', ProductBtn: 'ProductList.List_12' };

  /** The id of the building's record. */
  protected buildingId = 0;
  protected lineId = 0;
  protected page?: Page;
  protected box?: Box;
  protected product = 0;
  /** The product that was in work on the line when it was last drawn. */
  protected inWork?: number;
  /** How many products were done when the building was last drawn. */
  protected finished = 0;
  /** A product needs staff first, so the way back leads to the line. */
  protected lacksStaff = false;
  protected readonly speedUp = new ProductSpeedUp(this);
  protected readonly reward = new IdleReward(this, 'Production');
  protected readonly expansion = new Interlude('Product_Expand');
  protected override readonly isTimed = true;
  protected override readonly errands = {
    [GOAL.buildingLevel]: at('OpenUpgradeBtn'),
    [GOAL.product]: ({ gameObj, data }: FocusItem, { param3 }: Tables['MainTaskCfg']) =>
      gameObj.name === 'ProductBtn' && data?.id === param3,
    [GOAL.staffedLines]: ({ gameObj, data }: FocusItem) =>
      gameObj.name === 'OpenLineBtn' ||
      (gameObj.name === 'Button_List_8' && !new Line(this.building, data?.line).worker),
  };
  #needs = noNeeds;
  #seconds = 0;
  /** The places that the line had when another one was offered. */
  #offered = 0;

  get building(): BuildingInfo {
    return game.SceneManager.getBuildingInfoById(this.buildingId) as BuildingInfo;
  }

  get line(): Line {
    return new Line(this.building, this.lineId);
  }

  /** The product that was in work when the line was last drawn, if it is done by now. */
  protected get done(): ProductQueueItem | undefined {
    return this.line.queue.find(({ id, state }) => id === this.inWork && state === FINISHED);
  }

  override rehearse(): void {
    const building = game.SceneManager.getBuildingList().find(({ table }) => table.produceLineList.length);
    if (building) ProductMethod.initMainInfoUI(this.panel, building);
  }

  override onOpen(openArgs?: readonly [building: number]): void {
    super.onOpen(openArgs);
    if (openArgs?.length) this.buildingId = openArgs[0];
    this.#needs = orderNeeds();
    const { buildingId, table } = this.building;
    if (!table.produceLineList.includes(this.lineId)) this.lineId = table.produceLineList[0] ?? 0;
    const name = game.StringUtil.getString('TextBuilding', table.nameId);
    this.scrollTitleLabel(this.panel.find('Production.Title'), name);
    // It was paid, though the answer was lost, or the product is done. The next place costs more.
    const isOver = { CapacityUp: this.line.places !== this.#offered, SpeedUp: !!this.done || !this.speedUp.left };
    if (this.box && isOver[this.box]) this.closeBox();
    else this.refresh();
    if (openArgs?.length) this.curIndex = this.#start;
    this.firstTTS(undefined, Say.swipeForMore);
    this.everySecond(() => this.tick());
    game.Utilities.checkGameIntro(this, buildingId);
  }

  protected override closed(): void {
    this.expansion.end();
    this.speedUp.end();
    this.page = this.box = undefined;
    this.product = 0;
    this.lacksStaff = false;
  }

  override readonly news: News = {
    'Production.OpenUpgradeBtn': { eye: () => due('buildingLevel', this.buildingId), ear: false },
  };

  // ---- what is seen ----

  /** Draws the building with all that is open over it. */
  draw(): void {
    const { building, line, page, panel } = this;
    this.inWork = line.queue.find(({ state }) => state === PRODUCING)?.id;
    this.finished = finishedIn(building);
    ProductMethod.initMainInfoUI(panel, building);
    this.reward.draw(building);
    showCollect(panel, building);
    if (page === 'ProductList') this.drawProducts();
    if (page === 'Post') drawStaff(panel, line, staffOf(line));
    if (this.box === 'CapacityUp') ProductMethod.initCapUI(panel, line);
    ProductMethod.switchLayer(panel, page, this.box);
  }

  protected drawProducts(): void {
    drawChoice(this.panel, this.line, this.chosen, this.#needs);
  }

  protected get chosen(): ProductChoice | undefined {
    const products = productsOf(this.line);
    return products.find(({ id }) => id === this.product) ?? products[0];
  }

  tick(): void {
    this.#seconds++;
    moveLines(this.panel, linesOf(this.building));
    showCollect(this.panel, this.building);
    if (this.page === 'ProductList') moveChoice(this.panel, this.line, this.#seconds);
    if (this.page === 'Post') moveStaff(this.panel, staffOf(this.line));
  }

  /** Shows a page over the building and a box over both, or hides them. */
  protected show(page?: Page, box?: Box): void {
    if (box !== 'SpeedUp') this.speedUp.end();
    this.page = page;
    this.box = box;
    this.draw();
  }

  protected override readonly levels = [
    () => buildingEntries(this.building, this.reward.entries(this.building)),
    () => (this.page === 'Post' ? staffEntries(this.line, staffOf(this.line)) : placeEntries(this.line)),
    () =>
      this.box
        ? ProductMethod.initBoxByA11y(this.box, this.line, this.speedUp.left, this.speedUp.count)
        : productEntries(this.line, this.#needs),
  ];

  /** The place of the entry that collects everything. */
  get #collecting(): number {
    return this.curButtonList.findIndex(({ gameObj }) => gameObj.name === 'HarvestBtn');
  }

  /** The entry that waits for the player: to collect, else the first line without work, else the first line. */
  get #waiting(): number {
    if (this.#collecting >= 0) return this.#collecting;
    const lines = linesOf(this.building);
    const idle = lines.findIndex(({ worker, queue }) => worker && !queue.length);
    const line = idle < 0 && lines[0]?.worker ? 0 : idle;
    return this.curButtonList.findIndex(({ gameObj: { name, index } }) => name === 'OrderListBtn' && index === line);
  }

  /**
   * Where the player begins: at what waits, or, if everybody here has as much work as they can take, at an upgrade, unless
   * the main task has sent them here for products. Most towns have more lines than staff, so a line where nobody works
   * doesn't count.
   */
  get #start(): number {
    if (game.RookieManager.isSent) return this.#waiting;
    const manned = linesOf(this.building).filter(({ worker }) => worker);
    const isFull = this.#collecting < 0 && manned.length > 0 && manned.every((line) => line.isFull);
    if (!isFull || !due('buildingLevel', this.buildingId)) return this.#waiting;
    return this.curButtonList.findIndex(({ gameObj }) => gameObj.name === 'OpenUpgradeBtn');
  }

  /** After everything was collected, the focus goes to the next thing that waits. */
  override enter(level: number, focus?: number): void {
    const wasCollecting = this.#collecting === this.curIndex;
    super.enter(level, focus);
    if (level === 1 && wasCollecting && this.#collecting < 0) this.curIndex = this.#waiting;
  }

  /** Draws the present state. The focus stays at its entry, though a line that has opened takes more of them. */
  protected refresh(): void {
    const { curButtonList, curIndex, curLevel } = this;
    const focused = curButtonList[curIndex];
    this.draw();
    this.enter(curLevel);
    if (focused) this.returnTo(focused, curLevel, curIndex);
  }

  /** Returns from a page or a box to the queue of the line. */
  protected toQueue(focus?: number): void {
    if (this.page) this.enter(2, focus);
    else this.enter(1);
  }

  protected leavePage(): void {
    this.product = 0;
    this.lacksStaff = false;
    this.show();
    this.enter(1);
  }

  /** Returns to the building, to the staff or the products of the line. */
  protected leaveTo(name: 'Button_List_8' | 'OrderListBtn'): void {
    this.leavePage();
    const { curButtonList, lineId } = this;
    this.selectButton(curButtonList.findIndex(({ gameObj, data }) => gameObj.name === name && data.line === lineId));
  }

  /** Returns to the building, to the next thing that waits. */
  protected goOn(): void {
    this.leavePage();
    const next = this.#waiting;
    if (next >= 0) this.curIndex = next;
  }

  closeBox(): void {
    this.show(this.page);
    this.toQueue();
    this.speakCurTTS();
  }

  /** Opens a box, or without one goes on to the products. */
  protected openBox(box?: Box): void {
    this.#offered = this.line.places;
    this.show(this.page, box);
    if (box === 'SpeedUp') this.speedUp.begin();
    this.enterAloud(3, 0);
  }

  openSpeedUp(): void {
    this.openBox('SpeedUp');
  }

  protected override counts(...swipe: [Direction, 1 | 2]): boolean {
    return this.speedUp.swipe(...swipe);
  }

  /** Leads from a box to the queue, and from the queue or the products to the building. */
  override backLastPage(): void {
    if (this.curLevel === 1) return super.backLastPage();
    game.SoundManager.playEffectById(Sound.back);
    const { lacksStaff } = this;
    if (this.box && !lacksStaff) return this.closeBox();
    if (lacksStaff) this.leaveTo('Button_List_8');
    else this.leavePage();
    this.speakCurTTS();
  }

  override oneTouchEvent(node: Node): void {
    if (node.name === 'HarvestBtn' && this.#collecting < 0) return game.TTSManager.publicTTS(Say.nothingDoneYet);
    const place = node.name === 'CurOrderBtn' ? 0 : node.name === 'Button_List_11' ? recordOf(node).place : undefined;
    if (place === undefined) return super.oneTouchEvent(node);
    this.enterAloud(2, place);
    this.addAccessibilityBorder(node);
  }
}
