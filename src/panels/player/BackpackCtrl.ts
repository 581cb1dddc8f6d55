import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { allowsPayment } from '../shared/allows.ts';
import { Cost } from '../shared/costArgs.ts';
import { goodsNews } from '../shared/news.ts';
import { BackpackMethod, costOf, type Inventory, nextExpansion, type Stack, stacksIn, tabs } from './BackpackMethod.ts';
import { Sale } from './Sale.ts';

/** The backpack, or the warehouse with the products of the town. */
export class BackpackCtrl extends Panel<'Backpack'> {
  protected override readonly help = 1003;
  protected override readonly found = {
    Item: 'SellButton',
    Button_Sub: 'SellButton',
    Button_Add: 'SellButton',
    info1Button: 'Button_Capacity',
    RechargeBtn: 'CurrencyBtn',
  };

  /** 0 while the panel is closed. */
  backpackType: Inventory | 0 = 0;
  /** The box that adds room is open. */
  openCapaUp = false;
  #tab = 0;
  /** The second level lists the purse instead of items. */
  #isPurse = false;
  readonly #sale = new Sale(this);

  /** After the return from another panel there are no new arguments. */
  override onOpen(inventory?: Inventory): void {
    super.onOpen(inventory);
    if (inventory && inventory !== this.backpackType) this.#begin(inventory);
    this.#sale.close();
    this.#draw();
    BackpackMethod.initTabs(this.panel, this.#inventory);
    BackpackMethod.lightTab(this.panel.find('List_1'), this.#tab);
    if (this.openCapaUp && !nextExpansion()) this.openCapaUp = false;
    if (this.openCapaUp) this.#drawExpansion();
    this.enter(Math.min(this.curLevel, 2));
    if (!this.isBack) this.#scroll();
    this.firstTTS();
    if (this.#isWarehouse) game.Utilities.checkGameIntro(this, this.help);
  }

  /** What the player is about to sell stays open. */
  override renew(): void {
    if (this.curLevel !== 3) return super.renew();
    this.#hearChange();
    // Another device may have used up the last of it.
    if (this.curLevel !== 3) this.speakCurTTS();
  }

  protected override closed(): void {
    this.backpackType = this.#sale.sellCount = this.#tab = 0;
    this.openCapaUp = this.#isPurse = false;
    this.#sale.curSelectItem = undefined;
    BackpackMethod.closeBoxes(this.panel);
  }

  #begin(inventory: Inventory): void {
    this.backpackType = inventory;
    this.#tab = 0;
    this.openCapaUp = this.#isPurse = false;
    this.forgetAll();
    BackpackMethod.closeBoxes(this.panel);
    BackpackMethod.initUI(this.panel, inventory);
    const title = game.JsonTool.getExcelData('InventoryType', inventory)?.nameId ?? 0;
    this.scrollTitleLabel(this.panel.find('Title'), title);
  }

  get #inventory(): Inventory {
    return this.backpackType || BACKPACK;
  }

  get #isWarehouse(): boolean {
    return this.backpackType === WAREHOUSE;
  }

  get #stacks(): Stack[] {
    return stacksIn(tabs[this.#inventory][this.#tab]?.type ?? 0);
  }

  // ---- what is seen and heard ----

  protected override readonly levels = [
    () => BackpackMethod.initFirstListByA11y(this.#inventory, this.#sale.sellCount),
    () => {
      if (this.openCapaUp) return BackpackMethod.initExpansionByA11y();
      return this.#isPurse ? BackpackMethod.initCurrencyByA11y() : BackpackMethod.initItemsByA11y(this.#stacks);
    },
    () => this.#sale.entries,
  ];

  #draw(): void {
    BackpackMethod.initCurrency(this.panel);
    BackpackMethod.initItems(this.panel, this.#stacks, this.#inventory);
    this.drawCapacity();
  }

  drawCapacity(): void {
    if (this.#isWarehouse) BackpackMethod.initCapacity(this.panel, this.#sale.sellCount);
  }

  #drawExpansion(): void {
    const row = nextExpansion();
    if (row) BackpackMethod.initExpansion(this.panel, row);
  }

  #scroll(): void {
    const isAtThings = this.curLevel === 2 && !this.openCapaUp && !this.#isPurse;
    BackpackMethod.scrollTo(this.panel, isAtThings ? this.curIndex : 0);
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => {
      game.SoundManager.playEffectById(Sound.sold);
      this.#hearChange();
      game.Utilities.showRewardInfo(event, this);
    },
    S2C_ChangePackageInfo: (event) => {
      this.#hearChange();
      game.Utilities.showRewardInfo(event, this);
    },
    S2C_WarehouseAddNum: () => {
      const used = game.ItemManager.getUsedWarehouseCount() - this.#sale.sellCount;
      const room = [spoken(Say.roomFor, game.ItemManager.getWarehouseMax()), spoken(Say.stored, used)];
      this.sayOutcome([spoken(Say.moreRoomNow), ...room].join(','));
      game.TipsManager.showTip(Show.moreRoomNow);
      this.enter(this.curLevel);
      game.SoundManager.playEffectById(Sound.moreRoom);
      this.drawCapacity();
    },
    S2C_RoleWarehouseInfo: () => this.drawCapacity(),
    // The sale was refused, so the store's numbers are right again.
    refused: () => {
      this.#sale.sellCount = 0;
      this.drawCapacity();
    },
  };

  /** The player's items have changed. The focus keeps its place, for the next thing to sell or use. */
  #hearChange(): void {
    this.#sale.sellCount = 0;
    this.#draw();
    if (this.openCapaUp) this.#drawExpansion();
    if (this.curLevel === 3) return this.#sale.renew();
    if (this.#sale.curSelectItem) this.#sale.close();
    if (this.curLevel === 1 || this.openCapaUp || this.#isPurse) return this.enter(this.curLevel);
    const place = this.curIndex;
    this.enter(1);
    // The last item of a tab may be gone. Then no item has the focus.
    const things = this.levels[1]?.() ?? [];
    if (things.length) this.enter(2, place);
    else {
      this.setButtonList(this.curButtonList);
      this.curButtonList = things;
    }
  }

  override readonly news: News = {
    List_1: ([inventory, tab]: readonly [Inventory, number]) => goodsNews(inventory, tab),
    List_2: ({ id }: ItemRecord) => goodsNews(this.#inventory, null, id),
  };

  protected override readonly actions: Actions = {
    ...this.#sale.actions,
    Button_List_1: ([, type]: readonly [Inventory, number]) => this.#openTab(type),
    CurrencyBtn: () => {
      if (!BackpackMethod.initCurrencyByA11y().length) return this.refuse(text(Show.empty), spoken(Say.empty));
      this.#isPurse = true;
      this.enterAloud(2, 0);
    },
    RechargeBtn: () => this.askFor('C2S_TongBaoShop_Open', () => this.openOver('Recharge')),

    Button_List_2: (item: ItemRecord) => this.#press(item),

    Button_Capacity: () => this.#openExpansion(),
    Button_Capacity_Sure: () => this.#expand(),
    Button_Capacity_Cancel: () => this.#closeExpansion(),
    Button_List_9: this.showThing,
  };

  override onClick(target: { name: string }, extra?: object): void {
    this.#sale.closeUnlessOn(target.name);
    super.onClick(target, extra);
  }

  /** An empty tab stays closed. */
  #openTab(type: number): void {
    const index = tabs[this.#inventory].findIndex((tab) => tab.type === type);
    const stacks = stacksIn(type);
    this.#isPurse = false;
    this.enter(1, index);
    if (!stacks.length) return this.refuse(text(Show.empty), spoken(Say.empty));
    this.#tab = index;
    BackpackMethod.selectTab(this.panel.find('List_1'), index);
    BackpackMethod.initItems(this.panel, stacks, this.#inventory);
    BackpackMethod.scrollTo(this.panel, 0);
    this.enterAloud(2, 0);
  }

  // ---- a thing ----

  #press(item?: ItemRecord): void {
    if (!item?.count) return this.refuse('');
    this.clickAudio = Sound.itemOpens;
    const { id, table } = item;
    if (table.canUse) this.#use(item);
    else if (!this.#isWarehouse) {
      const sell = () => game.SenderService.C2S_SellItem({ item_id: id, count: 1 });
      this.openOver('Dialog', [2, [item], sell]);
    } else if (table.canSell) this.#sale.open(item);
    else if (game.AccessHandler.isAccessibility) game.TTSManager.publicTTS(Say.nobodyBuysThis);
    else BackpackMethod.initItemBox(this.panel, item);
    this.#look(id);
  }

  #use(data: ItemRecord): void {
    // It has no contents, and counts only for the boards.
    if (data.table.dropId <= 0) return this.refuse(text(Show.useAtBoards));
    const use = (use_count: number) => game.SenderService.C2S_UseItem({ item_id: data.id, use_count });
    this.openOver('Dialog', [3, { isTwoConfirm: data.type !== ItemType.Gift_Package_3, data }, use]);
  }

  /** Marks an item as seen. */
  #look(id: number): void {
    game.RedPointManager.removeRedPointInfo('bought', [this.#inventory, id]);
    game.RedPointManager.removeRedPointInfo('usable', id);
  }

  // ---- more room ----

  #openExpansion(): void {
    if (!nextExpansion()) return this.refuse(text(Show.warehouseAtMaximum), spoken(Say.warehouseAtMaximum));
    this.openCapaUp = true;
    this.#isPurse = false;
    this.#drawExpansion();
    this.enter(1, tabs[WAREHOUSE].length);
    this.enterAloud(2, 0);
  }

  #closeExpansion(): void {
    this.openCapaUp = false;
    this.panel.find('CapacityUp').fill({ visible: false });
    this.enter(1);
  }

  #expand(): void {
    const row = nextExpansion();
    if (!row) return;
    const price = costOf(row);
    if (game.ItemManager.checkConsumeItem(price).length)
      return this.openOver('CostDialog', [game.ItemManager.getListByArray(price), Cost.Items]);
    if (!allowsPayment(this, price)) return;
    this.#closeExpansion();
    game.SenderService.C2S_WarehouseAddNum();
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (this.#sale.swipe(direction, 1)) return;
    const before = this.curButtonList[this.curIndex];
    super.oneSwipeEvent(direction, speak);
    // The finger may have left the box of the sale before.
    if (this.curLevel < 3) this.#sale.close();
    if (!isSideways(direction) || before?.gameObj.name !== 'Button_List_2') return;
    this.#scroll();
    this.#look(before.data.id);
  }

  override doubleSwipeEvent(direction: Direction): void {
    if (!this.#sale.swipe(direction, 10)) super.doubleSwipeEvent(direction);
  }

  override backLastPage(): void {
    if (this.curLevel === 2) {
      this.openCapaUp = this.#isPurse = false;
      this.panel.find('CapacityUp').fill({ visible: false });
    }
    super.backLastPage();
  }

  override oneTouchEvent(node: Node): void {
    if (node.name === 'Button_List_2') this.#isPurse = false;
    super.oneTouchEvent(node);
  }
}
