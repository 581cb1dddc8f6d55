import type { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { type FocusItem, nameFor, spoken, text } from '../../core/words.ts';
import { isWithin, type Node, type Slider } from '../../engine/index.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { allowsPayment, allowsUse } from '../shared/allows.ts';
import { CountChoice } from '../shared/CountChoice.ts';
import type { CountArgs, DialogArgs, PayArgs, ShownThing } from '../shared/dialogArgs.ts';
import { follow, leaveFor, type Route } from '../shared/routes.ts';
import { DialogMethod } from './DialogMethod.ts';

/** Asks, counts, takes payment and shows things. "Dialog_2" is a second one, which can stand over the first. */
export class DialogCtrl extends Panel<'Dialog'> {
  protected override readonly found = {
    TextBox: 'ConfirmButton',
    Confirm: 'ConfirmButton',
    Info: 'GainButton',
    Button_Item: 'ConfirmButton',
  };

  opened: DialogArgs = [1];
  /** Swipes change the count in place of the focus. */
  NumberSelect = false;
  #choice?: CountChoice;

  override onOpen(openArgs?: DialogArgs): void {
    super.onOpen(openArgs);
    // Another panel may have opened over a deeper level.
    this.forgetAll();
    this.NumberSelect = false;
    this.opened = openArgs?.length ? openArgs : [1];
    this.#chooseFrom(this.opened[0] === 3 ? this.panel.find('UseBox.Number.Slider') : undefined);
    DialogMethod.initUI(this.panel, this.opened);
    this.curButtonList = DialogMethod.initFirstListByA11y(this.opened);
    const how = this.opened[0] === 3 ? [Say.tapToAdjust] : [];
    this.sayFirst(DialogMethod.purposeOf(this.opened).join(','), ...how);
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    this.opened = [1];
    this.NumberSelect = false;
    this.#chooseFrom(undefined);
  }

  /** Answers to the requests of a route. */
  protected override readonly answers: Hearing = {
    S2C_GetOrdersList: ({ data }) => this.isLate('C2S_GetOrdersList') || leaveFor('GoodsOrder', data),
    S2C_GetShippingOrdersList: ({ data }) => this.isLate('C2S_GetShippingOrdersList') || leaveFor('ShipOrder', data),
    S2C_OpenMysteriousShop: ({ data }) => this.isLate('C2S_OpenMysteriousShop') || leaveFor('Shop', data),
    S2C_OpenActiveShop: ({ data }) => this.isLate('C2S_OpenActiveShop') || leaveFor('Shop', data),
  };

  protected override readonly actions: Actions = {
    Confirm: () => this.#confirm(),
    ConfirmButton: () => this.#confirm(),
    Cancel: () => this.#cancel(),
    CancelButton: () => this.#cancel(),
    CloseButton: () => this.#cancel(),
    CloseGainButton: () => this.#closeRoutes(),
    // This box asks nothing, so a tap beside it closes it, too.
    Shade: () => this.#closeRoutes(),
    SellButton: () => this.#sell(),
    GainButton: () => this.#listRoutes(),
    ShowButton: () => this.#showContents(),
    NumberSelect: () => this.#chooseNumber(),
    AddButton: () => this.#count((count) => count + 1),
    ReduceButton: () => this.#count((count) => count - 1),
    MaxButton: () => this.#count((_, max) => max),
    MinButton: () => this.#count(() => 1),
    OpenGainButton: () => this.#listRoutes(),
    Button_List_1: ({ id }: Route) => this.getJumpPosition(id),
    Button_Item: (thing) => DialogMethod.initGainUIByPanel(this.panel, thing),
  };

  /** Opens a place where a thing can be had. */
  getJumpPosition(route: number): void {
    follow(this, route);
  }

  // ---- ways out ----

  #confirm(): void {
    const { opened } = this;
    // A count is taken at any pace.
    if (!this.NumberSelect && !this.allowsAnswer()) return;
    if (opened[0] === 1 && (!opened[4] || this.isSureToPay())) this.backFor(opened[2]);
    if (opened[0] === 3) this.#takeCount(opened[1], opened[2]);
    if (opened[0] === 6) this.#pay(opened[1], opened[2]);
  }

  /** Returns from the second question or from the contents to the count, which begins anew; else closes. */
  #cancel(): void {
    if (this.curLevel !== 2) return this.backFor(this.opened[3]);
    this.backLastPage(1);
    DialogMethod.initUI(this.panel, this.opened);
  }

  /** The routes may lie over a price. */
  #closeRoutes(): void {
    if (this.opened[0] === 5) this.backFor();
    else fill(this.panel, { GainBox: { visible: false } });
  }

  /** Before a sale the focus has to move, so players who sell one by one mean each sale. */
  protected override get beginsOnAnswer(): boolean {
    return this.opened[0] !== 2;
  }

  #sell(): void {
    if (this.opened[0] === 2) this.backFor(this.opened[2]);
    // The server still has to answer the last one, and wouldn't get this.
    if (this.clickAudio !== Sound.refused) this.clickAudio = Sound.sold;
  }

  #pay({ data }: PayArgs, pay: () => void): void {
    const { getGainListTTSByItemList } = game.ItemManager;
    if (allowsUse(this, data) && allowsPayment(this, priceOf(data), getGainListTTSByItemList)) this.backFor(pay);
  }

  // ---- the count ----

  #chooseFrom(slider: Slider | undefined): void {
    this.#choice?.end();
    this.#choice = slider && new CountChoice(slider, () => DialogMethod.drawCount(this.panel));
  }

  /** Asks for a confirmation, unless the opener needs none. */
  #takeCount(args: CountArgs, use?: (count: number) => void): void {
    const count = this.#choice?.count ?? 1;
    const isSure = this.curLevel > 1 && !this.NumberSelect;
    if (!isSure && args.isTwoConfirm !== false) return this.#askOnceMore(args, count);
    if (args.data.type === ItemType.Gift_Package_3)
      game.PanelManager.openPanel('SelectDialog', [args.data, count], this, this.opened);
    else this.backFor(() => use?.(count));
  }

  #askOnceMore(args: CountArgs, count: number): void {
    this.NumberSelect = false;
    const question = DialogMethod.initThirdListByA11y(args, count);
    const shown = [text(Show.useItems), text(Show.confirmUse, count, nameFor(count, args.data.table))] as const;
    DialogMethod.initTextUI(this.panel, game.AccessHandler.isAccessibility ? ['', question[0]?.TTS] : shown);
    this.#goInto(question);
  }

  #chooseNumber(): void {
    this.NumberSelect = true;
    this.#goInto(DialogMethod.initSecondListByA11y(this.opened, 'NumberSelect', this.#choice?.count));
  }

  #count(wanted: (count: number, max: number) => number): void {
    if (this.#choice) this.#choice.count = wanted(this.#choice.count, this.#choice.max);
  }

  protected override counts(direction: Direction, fingers: 1 | 2): boolean {
    if (!this.NumberSelect || !this.#choice?.swipe(this, direction, fingers, String)) return false;
    // The entry is repeated after a while, so it needs the new count.
    this.curButtonList = DialogMethod.initSecondListByA11y(this.opened, 'NumberSelect', this.#choice.count);
    return true;
  }

  // ---- deeper levels ----

  #goInto(list: FocusItem[]): void {
    if (!list.length) return;
    this.setButtonList(list);
    this.speakCurTTS();
  }

  #showContents(): void {
    if (this.opened[0] !== 3) return;
    DialogMethod.closeAllDialog(this.panel);
    DialogMethod.initContainUI(this.panel, [this.opened[1].data, 1]);
    this.#goInto(DialogMethod.initSecondListByA11y(this.opened, 'ShowButton'));
  }

  /** The thing that the dialog is about. */
  get #thing(): ShownThing | undefined {
    const { opened } = this;
    if (opened[0] === 3) return opened[1].data;
    return opened[0] === 2 || opened[0] === 5 ? opened[1][0] : undefined;
  }

  /** Shows the places where the thing can be had, each of which leads there. For the eye they lie over its box. */
  #listRoutes(): void {
    const thing = this.#thing;
    const routes = thing ? DialogMethod.routeEntries(thing) : [];
    if (!thing || !routes.length) this.refuse(text(Show.noSourcesNow), spoken(Say.noSourcesNow));
    else if (game.AccessHandler.isAccessibility) this.#goInto(routes);
    else DialogMethod.initGainUIByPanel(this.panel, thing);
  }

  /** One level up, the box is as it was left. */
  override backLastPage(level?: number): void {
    const left = this.curLevel;
    this.NumberSelect = left === 3;
    super.backLastPage(level);
    if (left > 1) DialogMethod.reopenBox(this.panel, this.opened[0]);
  }

  protected override entryAt(node: Node): string {
    // The entries of a thing's contents have the name of the button that closes the box.
    if (this.opened[0] === 7 && node.name === 'Button_List_2') return 'CloseButton';
    // By ear the count comes before its confirmation.
    const asksFirst = this.opened[0] === 3 && this.curLevel === 1 && node.name === 'ConfirmButton';
    return asksFirst || isWithin(node, 'Number') ? 'NumberSelect' : super.entryAt(node);
  }
}
