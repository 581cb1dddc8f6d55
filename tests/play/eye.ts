import { game } from '../../src/core/game.ts';
import type { PanelKey } from '../../src/core/PanelConfig.ts';
import { type Image, Label, List, type Node, stage } from '../../src/engine/index.ts';
import type { Building } from '../../src/map/Building.ts';
import type { Player } from '../harness/player.ts';
import { home } from '../panels/main/town.ts';
import { numberIn } from './words.ts';

/** Panels that interrupt the player, and the buttons that lead on; the first one may lie over the other. */
const news: { readonly [panel in PanelKey]?: readonly string[] } = {
  FunctionOpen: ['LimitLottery.BackButton', 'FunctionOpen.Bottom.BackButton'],
  GamePlay: ['GamePlay.BackButton'],
  Dialog: ['TextBox.Confirm'],
  PlotDialog: ['List_Opt_Button', 'SureButton'],
};

/** A place beside all boxes. */
const BESIDE = { x: 20, y: 20 };

/** Buttons that lead back. */
const back =
  /^(BackButton|CloseButton|CloseBtn|CloseGainButton|BackButton_1|CloseLabel|CloseBox|Button_Capacity_Cancel)$/;

/** Buttons of a box that asks, or that shows what can be had. */
const agreed = /^(Use|Confirm|Collect|OK|Go on|Off we go)$/;

/** Words without their colours and pictures. */
export const plain = (text: string): string =>
  text
    .replace(/<[^>]*>/g, '')
    .replace(/&nbsp;/g, ' ')
    .trim();

/** All that shows within a node, in drawing order. */
function* shownIn(node: Node): Generator<Node> {
  if (!node.visible) return;
  yield node;
  for (const child of node.nodes) yield* shownIn(child);
}

/** The node that a finger on the middle of this one touches. */
function touchedAt(node: Node): Node | undefined {
  const { x, y } = node.toStage(node.width / 2, node.height / 2);
  return stage.root.hit(x, y);
}

const isIn = (node: Node | undefined, outer: Node | undefined): boolean =>
  !!node && !!outer && (node === outer || isIn(node.parentNode, outer));

/** Whether nothing lies over a node: what is touched there is its button, or the one that they share a cell with. */
function isOpen(node: Node, panel: Node): boolean {
  const touched = touchedAt(node);
  const cell = node.parentNode?.parentNode;
  return isIn(node, touched) ? touched !== panel : isIn(touched, cell === panel ? node.parentNode : cell);
}

/** The node of this name that shows. */
function seen(name: string, within?: Node): Node | undefined {
  if (!within?.visible || within.name === name) return within?.visible ? within : undefined;
  for (const node of within.nodes) {
    const found = seen(name, node);
    if (found) return found;
  }
  return undefined;
}

const within = (node: Node | undefined, name: string): Node | undefined => seen(name, node);

const textsIn = (node: Node): string =>
  [...shownIn(node)].map((node) => (node instanceof Label ? node.text.replace(/\d/g, '') : '')).join();

/** Plays by taps alone, on what is drawn. */
export class Eye {
  /** After a tap the player needs this many milliseconds to see what it has done. */
  constructor(
    readonly player: Player,
    readonly pause = 700,
  ) {}

  /** Taps a node once a finger can reach it: boxes take a moment to open, and celebrations keep touches away. */
  async tap(node: Node | undefined): Promise<void> {
    for (let i = 0; i < 20 && node && !isIn(touchedAt(node), node); i++) await this.player.wait(this.pause);
    await this.player.tap(node);
  }

  /** Taps one place after the other, and goes through the panels in between. A name alone is looked for. */
  async press(...places: string[]): Promise<void> {
    for (const place of places) {
      await this.tap(place.includes('.') ? this.player.node(place) : seen(place, this.panel));
      await this.goOn();
    }
  }

  async goOn(): Promise<void> {
    await this.player.wait(this.pause);
    for (let i = 0; i < 9; i++) {
      const ways = this.player.panel && news[this.player.panel];
      const next = ways?.map((way) => way.split('.').reduce(within, this.panel)).find(Boolean);
      if (!next) return;
      await this.player.tap(next);
      await this.player.wait(this.pause);
    }
  }

  get panel(): Node {
    return game.PanelManager.curCtrl?.panel as Node;
  }

  /** Whether a button is there to be pressed. */
  offers(place: string): boolean {
    return this.reaches(this.player.node(place));
  }

  reaches(node: Node): boolean {
    return isIn(touchedAt(node), node);
  }

  /** Presses a button if it is there. */
  async use(place: string): Promise<boolean> {
    const isThere = this.offers(place);
    if (isThere) await this.press(place);
    return isThere;
  }

  /** All words that show. */
  words(place?: string): string {
    return this.player.texts(place).map(plain).join('\n');
  }

  /** The label with these words, if a finger can reach it; lists are scrolled for it. */
  find(words: RegExp): Label | undefined {
    const isMeant = (node: Node): node is Label =>
      node instanceof Label && words.test(plain(node.text)) && isOpen(node, this.panel);
    const shown = [...shownIn(this.panel)];
    const found = shown.find(isMeant);
    if (found) return found;
    for (const list of shown)
      for (let i = 0; list instanceof List && i < list.array.length; i++) {
        list.scrollTo(i);
        const found = [...shownIn(list)].find(isMeant);
        if (found) return found;
      }
    return undefined;
  }

  /** Taps on words, one after the other; returns whether all were there. */
  async follow(...ways: RegExp[]): Promise<boolean> {
    for (const way of ways) {
      const words = this.find(way);
      if (!words) return false;
      const { x, y } = words.toStage(words.width / 2, words.height / 2);
      await this.player.fingers.longPress(50, { x, y });
      await this.goOn();
    }
    return true;
  }

  async back(): Promise<void> {
    const button = [...shownIn(this.panel)]
      .reverse()
      .find((node) => back.test(node.name) && isIn(touchedAt(node), node));
    if (button) await this.player.tap(button);
    else if (!(await this.follow(agreed))) await this.player.fingers.longPress(50, BESIDE);
    await this.goOn();
  }

  /** Does what the guide asks for, as long as it leads: presses where the hand points, or reads its words. */
  async #followGuide(): Promise<void> {
    for (let i = 0; i < 30 && game.RookieManager.curRookieIndex > 0; i++) {
      const [hand] = game.RookieManager.cursorList;
      const building = home().getCurBuilding();
      if (building)
        await this.player.tap((building.sprite.child('List') as List).cellAt(2)?.child('Button_BuildingList'));
      else await this.player.fingers.longPress(50, hand?.toStage(hand.width / 2, hand.height / 2));
      await this.player.wait(2000);
    }
  }

  /** Goes to the main screen, and on from there. */
  async go(...ways: RegExp[]): Promise<boolean> {
    await this.#followGuide();
    for (let i = 0; this.player.panel !== 'MainUI'; i++) {
      if (i > 9) throw new Error(`No way back from ${this.player.panel}: ${this.words()}`);
      await this.back();
    }
    return this.follow(...ways);
  }

  /** Taps whatever has a red dot, here and where that leads, and agrees to what is offered. */
  async followDots(): Promise<void> {
    const start = this.player.panel;
    const known = new Set<string>();
    for (let i = 0; i < 60; i++) {
      const [dot] = [...shownIn(this.panel)].filter(({ name, parentNode }) => {
        const isNew = name === 'RedPoint' && parentNode && !known.has(this.#keyOf(parentNode));
        return isNew && isOpen(parentNode, this.panel);
      });
      const place = dot?.parentNode;
      if (place) {
        known.add(this.#keyOf(place));
        const { x, y } = place.toStage(place.width / 2, place.height / 2);
        await this.player.fingers.longPress(50, { x, y });
        await this.goOn();
        if (await this.follow(agreed)) await this.goOn();
      } else if (this.player.panel === start) return;
      else await this.back();
    }
  }

  #keyOf = (node: Node): string => `${this.player.panel} ${node.path} ${textsIn(node)}`;

  /** The row of a list in which these words are drawn; it is scrolled to. */
  row(list: string, words: string): string {
    const { length } = this.player.node<List>(list).array;
    for (let i = 0; i < length; i++) {
      this.player.node<List>(list).scrollTo(i);
      if (this.player.texts(`${list}.${i}`).some((text) => text.includes(words))) return `${list}.${i}`;
    }
    throw new Error(`There is no ${words} in ${list}, but ${this.player.texts(list)}`);
  }

  /** From farther away, houses at the town's edge would lie under the chat. */
  comeNear = (building: number) => game.BuildingManager.setViewPortByBuildingId(building, 1);

  /** Goes to a house: taps it where nothing else stands before it. */
  async visit(building: number): Promise<void> {
    this.comeNear(building);
    const { x, y, sprite } = home().getBuildingByDataId(building) as Building;
    const corner = home().getWorldPositionByGrid(x, y);
    for (const [side, height] of [0, -40, 40].flatMap((x) => [25, 50, 75, 100, 150].map((y) => [x, y] as const))) {
      const place = { x: corner.x + side, y: corner.y - height };
      if (!isIn(stage.root.hit(place.x, place.y), sprite)) continue;
      await this.player.fingers.longPress(50, place);
      await this.goOn();
      if (this.player.panel !== 'MainUI') return;
    }
  }

  /** Hands over every order for which there is enough; returns what the others ask for, by its picture. */
  async deliver(): Promise<[name: string, count: number][]> {
    const { player } = this;
    const lacking: [string, number][] = [];
    await this.visit(1004);
    if (player.panel === 'MainUI') return lacking;
    for (let i = 0; i < player.node<List>('Order.List_Order').array.length; i++) {
      await this.press(`Order.List_Order.${i}.Button_List_Order`);
      if (!player.node('Order.Bg_2.OrderInfo').visible) continue;
      const have = numberIn(this.words('Order.Bg_2.OrderInfo.require'));
      const need = numberIn(this.words('Order.Bg_2.OrderInfo.Name').split('×').at(-1) ?? '');
      // An order with a friend's help can't be swapped for another one.
      const isHelped = !player.node('Order.Bg_2.Reward.RefreshBtn').visible;
      if (isHelped || have >= need) await this.press('Order.Bg_2.Reward.submitBtn');
      else lacking.push([player.node<Image>('Order.Bg_2.OrderInfo.Bg.icon').skin, need]);
    }
    await this.press('Order.BackButton');
    return lacking;
  }

  /** Moves the town under the finger until something can be touched; returns whether it can. */
  async panTo(thing: Node): Promise<boolean> {
    const middle = { x: stage.width / 2, y: stage.height / 2 };
    const within = (way: number, room: number) => Math.max(-room, Math.min(room, way));
    for (let i = 0; i < 5 && !isIn(touchedAt(thing), thing); i++) {
      const { x, y } = thing.toStage(thing.width / 2, thing.height / 2);
      const to = { x: middle.x + within(middle.x - x, 300), y: middle.y + within(middle.y - y, 400) };
      await this.player.fingers.drag(middle, to);
      await this.player.wait(1000);
    }
    return isIn(touchedAt(thing), thing);
  }

  /** A sign on a house. */
  over(building: number, ...names: string[]): Node | undefined {
    const house: Node | undefined = home().getBuildingByDataId(building)?.sprite;
    return names.reduce((node, name) => node?.child(name), house);
  }

  /** Builds what was chosen, where it is shown. */
  async raise(): Promise<Building> {
    await this.press('BuildingInfo.CreateButton');
    const building = home().getCurBuilding() as Building;
    await this.tap((building.sprite.child('List') as List).cellAt(2)?.child('Button_BuildingList'));
    return building;
  }

  /** Builds something that produces, where it is shown, and cuts the ribbon. */
  async build(name: string, seconds: number): Promise<void> {
    await this.press('RightUI.List_5.1.Button_List_5', 'RightUI.List_1.0.Button_List_1');
    await this.press(`${this.row('RightUI.Bg_2.List_2', name)}.Button_List_2`);
    const building = await this.raise();
    await this.player.wait(1000 * seconds + 1000);
    if (this.player.panel !== 'MainUI') await this.press('TopUI.BackButton');
    const { id } = building.data;
    game.BuildingManager.setViewPortByBuildingId(id);
    await this.tap(this.over(id, 'Ribbon_Cutting_Button'));
    // The town's gains are shown meanwhile.
    await this.player.wait(5000);
  }

  /** Sends somebody to the first place of a house. */
  async employ(building: number, name: string): Promise<void> {
    await this.visit(building);
    await this.press('Production.List_8.0.UnLockBox.Button_List_8');
    await this.press(
      `${this.row('Post.Bg_2.List_7', name)}.Button_List_7`,
      'Post.CloseButton',
      'Production.BackButton',
    );
  }

  /** Makes something this many times, and collects it. Its name shows when it is chosen. */
  async make(building: number, name: string, seconds: number, times = 1): Promise<void> {
    const line = 'Production.List_8.0.UnLockBox.ProductListBtn';
    await this.visit(building);
    for (let i = 0; i < times; i++) {
      await this.press(line);
      for (let row = 0; !this.player.texts('ProductList.Bg_4').includes(name); row++)
        await this.press(`ProductList.List_12.${row}.Button_List_12`);
      await this.press('ProductList.ProductBtn');
      // A full line closes the list.
      if (this.player.node('ProductList').visible) await this.press('ProductList.CloseButton');
      await this.player.wait(1000 * seconds);
      await this.press(line);
    }
    await this.press('Production.BackButton');
  }
}
