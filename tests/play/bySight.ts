import { game } from '../../src/core/game.ts';
import type { Image, Label, List } from '../../src/engine/index.ts';
import { ENTERTAINMENT, PRODUCTION } from '../../src/rules/buildingKinds.ts';
import type { Player } from '../harness/player.ts';
import { Eye, plain } from './eye.ts';
import { AT_ONCE, Keeper } from './keeper.ts';
import { countsIn, numberIn, type Product, shortTime } from './words.ts';

/** The colour of the main task's words when it is done. */
const DONE = '#597f39';

/** Milliseconds between two touches. A player who keeps a town for a month doesn't hurry. */
const PAUSE = 1200;

/** Runs the town by taps alone, led only by what is drawn. */
export class BySight extends Keeper {
  readonly eye: Eye;
  /** Products that the player has once looked at, by their pictures. Things are remembered by their pictures, too. */
  readonly #recipes = new Map<string, Pick<Product, 'seconds' | 'needs'> & { readonly title: string }>();
  /** Somebody is needed for a bounty: staff without work are called back, and stay free until then. */
  isCalling = false;

  constructor(player: Player, tell?: (event: string) => void, pause = PAUSE) {
    super(player, tell);
    this.eye = new Eye(player, pause);
  }

  async collectTask(): Promise<string> {
    const { eye, player } = this;
    for (;;) {
      await eye.go();
      this.coins = numberIn(eye.words('RightUI.Currency.Image_1'));
      const { text, color } = player.node<Label>('BottomUI.TaskBox.Label');
      this.task = plain(text);
      const title = /^Get (.+) from /.exec(this.task)?.[1];
      this.goal = [...this.#recipes].find(([, recipe]) => recipe.title === title)?.[0];
      if (color !== DONE) return this.task;
      this.tell(`done: ${this.task}`);
      this.saving = 0;
      await eye.press('BottomUI.TaskBox.TaskBtn');
    }
  }

  override async takeStock(): Promise<void> {
    if (!(await this.eye.go(/^More$/, /^Warehouse$/))) return;
    for (const place of this.rows('Bg_2.List_2'))
      this.stock.set(this.player.node<Image>(`${place}.Item`).skin, numberIn(this.eye.words(`${place}.NumberText`)));
  }

  /** The rows of a list, or the first few, one after the other, each where a finger can reach it. */
  *rows(place: string, most = Number.POSITIVE_INFINITY): Generator<string> {
    const list = this.player.node<List>(place);
    for (let i = 0; i < Math.min(list.array.length, most); i++) {
      list.scrollTo(i);
      yield `${place}.${i}`;
    }
  }

  /** The buildings in town that can be upgraded. */
  houses(kinds = [PRODUCTION, ENTERTAINMENT]): number[] {
    const all = game.SceneManager.getBuildingList().filter(({ table }) => kinds.includes(table.type));
    return all.map(({ buildingId }) => buildingId);
  }

  /** The player knows the houses by their looks. */
  nameOf = (house: number): string =>
    game.StringUtil.getString('TextBuilding', game.JsonTool.getExcelData('Building', house)?.nameId ?? 0);

  /** Goes to a house, and cuts its ribbon if it is new. */
  async enter(house: number): Promise<boolean> {
    const { eye, player } = this;
    await eye.go();
    eye.comeNear(house);
    if (eye.over(house, 'Ribbon_Cutting_Button')?.visible) this.tell(`new: ${house}`);
    await eye.visit(house);
    if (player.panel === 'MainUI') {
      // The town's gains are shown meanwhile.
      await player.wait(5000);
      await eye.visit(house);
    }
    return player.panel !== 'MainUI';
  }

  async runHouses(): Promise<void> {
    this.begin();
    for (const house of this.houses([PRODUCTION])) if (await this.enter(house)) await this.#runHouse();
    await this.eye.go();
  }

  async #runHouse(): Promise<void> {
    const { eye, player } = this;
    if (player.panel !== 'Product') return;
    await this.seeOff();
    await eye.use('Production.HarvestBtn');
    if (player.toasts().some((toast) => /full|room/i.test(toast))) this.isFull = true;
    await eye.use('Production.Score.Rank.RewardBox.RewardBtn');
    for (const place of this.rows('Production.List_8')) {
      if (!player.node(`${place}.UnLockBox`).visible) continue;
      const stateNow = () => eye.words(`${place}.UnLockBox.State`);
      const state = stateNow();
      if (state === 'Free' && this.isCalling) {
        await eye.press(`${place}.UnLockBox.Button_List_8`);
        await this.choose(/^Call back$/m);
        await eye.press('Post.CloseButton');
        continue;
      }
      const isFirst = place.endsWith('.0');
      const isThere = state !== 'No staff yet' || ((isFirst || this.hadStaff) && (await this.#callStaff(place)));
      if (isFirst && !isThere) this.hasStaff = false;
      if (!isThere) continue;
      // Staff who were sent there may go on with something.
      if (stateNow() !== 'Busy') await this.#start(`${place}.UnLockBox.ProductListBtn`);
    }
  }

  /** Sends somebody who is free to a place. */
  async #callStaff(place: string): Promise<boolean> {
    if (this.isCalling) return false;
    const { eye } = this;
    await eye.press(`${place}.UnLockBox.Button_List_8`);
    const isThere = (await this.choose(/^Assign$/m)) || ((await this.#hire()) && (await this.choose(/^Assign$/m)));
    await eye.press('Post.CloseButton');
    return isThere;
  }

  /** A helper comes for coins, if there are enough. */
  async #hire(): Promise<boolean> {
    for (const price of [150, 900])
      if (this.canSpend(price) && (await this.choose(new RegExp(`^${price}$`, 'm')))) return true;
    return false;
  }

  /** Presses the button with these words beside somebody in the list of those who could work there. */
  async choose(words: RegExp): Promise<boolean> {
    for (const one of this.rows('Post.Bg_2.List_7'))
      if (words.test(this.eye.words(one))) return this.eye.use(`${one}.Button_List_7`);
    return false;
  }

  /** Starts what is best to make now. */
  async #start(line: string): Promise<void> {
    const { eye, player } = this;
    await eye.press(line);
    // Products that were finished meanwhile are collected first.
    if (!player.node('ProductList').visible) await eye.press(line);
    if (!player.node('ProductList').visible) return;
    let best: Product | undefined;
    let [most, place] = [0, ''];
    for (const row of this.rows('ProductList.List_12')) {
      if (player.node(`${row}.Lock`).visible) continue;
      const product = await this.#look(row);
      const worth = this.worthOf(product);
      if (worth > most) [most, best, place] = [worth, product, row];
      if (worth === AT_ONCE) break;
    }
    if (best) {
      player.node<List>('ProductList.List_12').scrollTo(Number(place.split('.').at(-1)));
      await eye.press(`${place}.Button_List_12`, 'ProductList.ProductBtn');
      this.tell(`makes ${this.#recipes.get(best.name)?.title} worth ${most}`);
      for (const [name, count] of best.needs) this.stock.set(name, this.has(name) - count);
    }
    if (player.panel !== 'Product') await eye.back();
    if (player.node('ProductList').visible) await eye.press('ProductList.CloseButton');
  }

  /** Pictures with "3/4" under them: what there is of what is needed. */
  *needs(list: string): Generator<{ readonly name: string; readonly have: number; readonly need: number }> {
    for (const place of this.rows(list)) {
      const cell = this.player.node(place);
      const [have, need] = countsIn(plain((cell.child('Number') as Label).text));
      const name = ((cell.child('Icon') ?? cell.child('Image')) as Image).skin;
      this.stock.set(name, have);
      yield { name, have, need };
    }
  }

  /** A product as it is drawn. Its time and its needs show when it is tapped; the player remembers them. */
  async #look(row: string): Promise<Product> {
    const { eye, player } = this;
    const name = player.node<Image>(`${row}.Icon`).skin;
    const known = this.#recipes.get(name);
    // There may be more by now than the player remembers.
    if (!known?.needs.every(([name, count]) => this.has(name) >= count)) {
      await eye.press(`${row}.Button_List_12`);
      const title = eye.words('ProductList.Bg_4.Label');
      const seconds = shortTime(eye.words('ProductList.Bg_6.Label'));
      const needs = [...this.needs('ProductList.Bg_5.List_13')].map(({ name, need }) => [name, need] as const);
      this.#recipes.set(name, { title, seconds, needs });
    }
    const { seconds = 0, needs = [] } = this.#recipes.get(name) ?? {};
    const isWanted = player.node<List>(`${row}.List_14`).array.length > 0;
    return { name, have: numberIn(eye.words(`${row}.Count`)), seconds, needs, isWanted };
  }

  /** Remembers which building materials are short. */
  miss(list: string): void {
    for (const { name, have, need } of this.needs(list)) if (have < need) this.missing.add(name);
  }

  async deliver(): Promise<void> {
    await this.eye.go();
    this.forget('board');
    for (const [name, count] of await this.eye.deliver()) this.want('board', name, count);
  }
}
