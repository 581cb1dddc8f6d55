import { GlobalConfig } from '../core/GlobalConfig.ts';
import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { make, Node, type NodeSpec, random, stage, tweens } from '../engine/index.ts';
import { canPay } from '../managers/items/itemLists.ts';
import { priceOf } from '../managers/items/prices.ts';
import { NumberPool } from '../managers/town/NumberPool.ts';
import type { BuildingUtil } from './BuildingUtil.ts';
import { Character } from './Character.ts';

/** The ends of the roads, where staff enter and leave the town. */
const entries = [
  [4, 51],
  [3, 34],
  [20, 67],
  [68, 18],
  [52, 52],
  [0, 32],
  [31, 12],
  [33, 9],
].map(([x = 0, y = 0]) => ({ x, y }));

/** The most cards that walk in town at the same time. */
const MOST = 10;

const STAFF = 'Home_Card_';

// Milliseconds.
const FADE_TIME = 500;
const CHEER_TIME = 4000;
/** Milliseconds after which a visitor disappears, even if no way leads out. */
const LEAVE_TIME = 120_000;

const moveTask = ({ name }: Node) => `${name}_move_timeout`;
const leaveTask = ({ name }: Node) => `${name}_leave_timeout`;
const cheerTask = ({ name }: Node) => `${name}_cheer_timeout`;

/** Keeps the people of the town by their names, and lets staff come and go. */
export class CharacterManager {
  readonly homeCardPool = new NumberPool();
  readonly #characters = new Map<string, Character>();

  /** The figure of this name. A new one still needs its looks and a place. */
  createCharacter(name: string): Character {
    const known = this.#characters.get(name);
    if (known) return known;
    const sprite = Object.assign(new Node(), { name });
    sprite.resize(1, 1);
    const character = sprite.attach(new Character());
    this.addCharacter(character, name);
    return character;
  }

  addCharacter(character: Character, name: string): void {
    if (this.#characters.has(name)) throw new Error(`Character ID ${name} already exists`);
    this.#characters.set(name, character);
  }

  getCharacter(name: string): Character | undefined {
    return this.#characters.get(name);
  }

  get characters(): Character[] {
    return [...this.#characters.values()];
  }

  /** Returns whether there was one. */
  removeCharacter(name: string): boolean {
    const character = this.#characters.get(name);
    if (!character) return false;
    this.#characters.delete(name);
    for (const task of [moveTask, leaveTask, cheerTask]) game.TimerManager.removeTask(task(character.sprite));
    character.sprite.destroy();
    return true;
  }

  clearAll(): void {
    for (const name of [...this.#characters.keys()]) this.removeCharacter(name);
  }

  /** Shows the state of the task at this place over its visitor. */
  updateVisitTaskBubble(character: Character | undefined, place: number): void {
    const task = game.TaskManager.getVisitTaskList().find(({ positionId }) => positionId === place);
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Small_Task_Bubble);
    if (!task?.table || !character || !prefab) return;
    const { startPlot, costType, param1 } = task.table;
    const isDone = costType.length ? canPay(priceOf(task.table)) : task.value >= param1;
    const long = character.sprite.child('LongBubble');
    if (long) long.visible = false;
    const bubble = character.sprite.add(character.sprite.child('SmallBubble') ?? make(prefab));
    character.sprite.parentNode?.lift(bubble);
    Object.assign(bubble, { name: 'SmallBubble', x: -58, y: -158, visible: true, mouseEnabled: false });
    bubble
      .find('Icon')
      ?.fill(
        uiPicture(startPlot > 0 && !task.HadPlot ? Picture.storyBubble : isDone ? Picture.ready : Picture.taskBubble),
      );
  }

  // ---- the staff in town ----

  get #staff(): Character[] {
    return this.characters.filter(({ sprite }) => sprite.name.startsWith(STAFF));
  }

  /** All staff disappears at once, and others come. */
  initHomeCardList(): void {
    for (const { sprite } of this.#staff) {
      this.removeCharacter(sprite.name);
      this.homeCardPool.add(cardOf(sprite));
    }
    this.addHomeCard();
  }

  /** Sends staff into the town until it is full, or no card is left. */
  addHomeCard(): void {
    if (GlobalConfig.EnableLowPerformance) return;
    for (let places = MOST - this.#staff.length; places > 0; places--) {
      const card = this.homeCardPool.take();
      if (card === undefined) return;
      // A new list also names the cards that already walk. They wait again when they have left.
      if (this.getCharacter(STAFF + card)) places++;
      else this.#send(card);
    }
  }

  #send(card: number): void {
    const town = game.BuildingManager.getUtil('Home');
    const look = game.JsonTool.getExcelData('Card', card)?.resId;
    const spine = look && game.JsonTool.getExcelData('CardResource', look)?.spine;
    if (!town || !spine) return;
    const walker = this.createCharacter(STAFF + card);
    walker.init(spine);
    town.getGridRoot().parentNode?.add(walker.sprite);
    this.#enter(walker, town);
  }

  /** Enters by one of the open roads and walks around for a while. */
  #enter(walker: Character, town: BuildingUtil): void {
    const { sprite } = walker;
    const { x, y } = town.getAStar().getRandomWalkablePoint(entries) ?? entries[0] ?? { x: 0, y: 0 };
    const point = town.gridToScreen(x, y);
    Object.assign(sprite, { x: point.x, y: point.y, zOrder: x + y - 1, alpha: 0 });
    tweens.to(sprite, { alpha: 1 }, FADE_TIME);
    wander(walker, town);
    const stay = 40 + Math.floor(random() * 5);
    game.TimerManager.addTimeout(moveTask(sprite), stay * 1000, () => this.#leave(walker, town));
  }

  /** Leaves by the nearest road. */
  #leave(walker: Character, town: BuildingUtil): void {
    const { sprite } = walker;
    const here = walker.cellOn(town);
    walker.stopRandomMove();
    const exit = town.getAStar().getShortestEndPoint(here, entries);
    // New houses may enclose a visitor, who then stays until the time is over.
    if (entries.includes(exit)) walker.startAstarMoveByGrid(town, here, exit, false);
    stage.once(`player_idle_${sprite.name}`, () => this.#fadeOut(walker), walker);
    if (!game.TimerManager.hasTask(leaveTask(sprite)))
      game.TimerManager.addTimeout(leaveTask(sprite), LEAVE_TIME, () => this.#fadeOut(walker));
  }

  #fadeOut(walker: Character): void {
    stage.offAll(walker);
    game.TimerManager.removeTask(leaveTask(walker.sprite));
    tweens.to(walker.sprite, { alpha: 0 }, FADE_TIME, { done: () => this.#replace(walker) });
  }

  /** Makes room for the next one. */
  #replace({ sprite, spine }: Character): void {
    const look = spine?.source;
    this.removeCharacter(sprite.name);
    this.homeCardPool.add(cardOf(sprite));
    this.addHomeCard();
    if (look && !this.characters.some((other) => other.spine?.source === look)) game.ResourceManager.clearRes(look);
  }

  /** All staff in town stops, cheers, and goes on. */
  cardCelebration(): void {
    const town = game.BuildingManager.getUtil('Home');
    for (const walker of town ? this.#staff : []) {
      const { sprite } = walker;
      stage.offAll(walker);
      walker.stopRandomMove();
      walker.changeState('Cheer');
      game.TimerManager.pauseTask(moveTask(sprite));
      game.TimerManager.removeTask(cheerTask(sprite));
      game.TimerManager.addTimeout(cheerTask(sprite), CHEER_TIME, () => this.#goOn(walker, town as BuildingUtil));
    }
  }

  #goOn(walker: Character, town: BuildingUtil): void {
    walker.changeState('Idle');
    if (!game.TimerManager.hasTask(moveTask(walker.sprite))) return this.#leave(walker, town);
    wander(walker, town);
    game.TimerManager.resumeTask(moveTask(walker.sprite));
  }
}

const cardOf = ({ name }: Node): number => Number(name.slice(STAFF.length));

/** The figure rests one or two seconds between two walks. */
const wander = (walker: Character, town: BuildingUtil): void =>
  walker.startRandomMove(town, undefined, Math.floor(random() * 2 + 1));

type Own = CharacterManager;
declare module '../managers/town/needs.ts' {
  interface CharacterManager extends Own {}
}
