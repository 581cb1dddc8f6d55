import { game } from '../core/game.ts';
import { clock, frames, Node, type Point, random, Script, Skeleton, stage, type Touch } from '../engine/index.ts';
import type { Cell } from '../rules/ground.ts';
import type { AStarNode } from './AStar.ts';
import type { BuildingUtil } from './BuildingUtil.ts';

/** The states of a figure, which are also the names of its animations. */
export type CharacterState = 'Idle' | 'Run' | 'Cheer';

/** The longest way of the player's figure in steps, and the range in which others wander. */
export const MOVE_MAX = 20;

/** A part of a way, with the cell to which it leads. */
interface Leg extends Point {
  readonly cell?: Cell;
}

/** Floating point makes the last step of a way a little too short. */
const ALMOST = 0.001;

const AT_REST: Point = { x: 0, y: 0 };

/** A figure that stands in the town or walks through it. Its node lies at its feet. */
export class Character extends Script {
  /** The point to which it walks. */
  curDirection = AT_REST;
  /** Units of the map in a second. */
  moveSpeed = 100;
  #state: CharacterState = 'Idle';
  #figure?: Node;
  #way: Leg[] = [];
  /** The start of the present part of the way, and the distance that the figure has walked on it. */
  #from = AT_REST;
  #walked = 0;
  #wanders = false;
  /** Called at the end of a walk. */
  #next?: () => void;

  get sprite(): Node {
    return this.node;
  }

  /** The animated figure; weak machines have none. */
  get spine(): Skeleton | undefined {
    return this.#figure instanceof Skeleton ? this.#figure : undefined;
  }

  get currentState(): CharacterState {
    return this.#state;
  }

  /** Gives it the looks of a row of "ResourceSpine". */
  init(skeleton: number, scale?: number): void {
    const row = game.JsonTool.getExcelData('ResourceSpine', skeleton);
    if (!row) return;
    this.#figure = game.AnimationManager.createSpine('', this.node);
    Object.assign(this.#figure, { anchorX: 0.5, anchorY: 1, mouseEnabled: false });
    if (scale) this.node.scale.set(scale);
    this.upDateSpine(skeleton);
  }

  upDateSpine(skeleton: number): void {
    const figure = this.#figure;
    if (!figure) return console.warn(`spine animator is null.id:${skeleton}`);
    const row = game.JsonTool.getExcelData('ResourceSpine', skeleton);
    if (!row) return;
    figure.scale.set(Math.sign(figure.scale.x) * (row.scale || 1), row.scale || 1);
    if (!this.spine) return;
    this.spine.source = row.url;
    // The picture arrives after the figure has begun to walk.
    game.ResourceManager.load(row.url).then(
      () => this.node.destroyed || this.#act(),
      () => {},
    );
  }

  changeState(state: CharacterState): void {
    if (state === this.#state) return;
    this.#state = state;
    if (this.spine) this.spine.animation = state;
    if (state !== 'Idle') return;
    this.curDirection = AT_REST;
    stage.raise(`player_idle_${this.node.name}`);
  }

  /** Makes the figure easier to tap. */
  addClickArea(width: number, height: number): void {
    const area = this.node.add(new Node());
    area.resize(width, height);
    Object.assign(area, { name: 'ClickArea', anchorX: 0.5, anchorY: 1, zOrder: 1000, mouseThrough: false });
  }

  // ---- walking ----

  /** Walks straight to a point of the map, or jumps there. */
  moveTo(point: Point, isAtOnce = false): void {
    if (!this.node.parentNode) return console.warn('Character has no parent container');
    this.stopMovement();
    if (isAtOnce) this.#stand(point);
    else this.#walk([point]);
  }

  /** Walks from point to point. A limited walk that would be too long ends at once. */
  moveAlongPath(points: readonly Point[], cells: readonly Cell[], isLimited = true): void {
    if (!this.node.parentNode) return console.warn('角色未添加到场景');
    const way = points.map(({ x, y }, i) => ({ x, y, cell: cells[i] }));
    const last = way.at(-1);
    if (isLimited && last && way.length > MOVE_MAX) {
      this.#raise(last.cell);
      return this.moveTo(last, true);
    }
    this.stopMovement();
    this.#walk(way);
  }

  stopMovement(): void {
    frames.clear(this, this.#step);
    this.#way = [];
    this.curDirection = AT_REST;
    this.changeState('Idle');
  }

  startAstarMoveByGrid(map: BuildingUtil, from: Cell, to: Cell, isLimited = true): void {
    this.#goTo(map, from, to, isLimited);
  }

  /** Walks to the place that the player tapped. */
  startAstarMoveByStage(map: BuildingUtil, { x, y }: Touch): void {
    const cell = map.getGridPositionByWorld({ x, y });
    console.log('Tapped:', cell);
    this.#goTo(map, this.cellOn(map), cell, true);
  }

  cellOn(map: BuildingUtil): Cell {
    return map.getGridPositionByWorld(this.node.toStage(0, 0));
  }

  /** Returns whether it walks now. */
  #goTo(map: BuildingUtil, from: Cell, to: Cell, isLimited: boolean): boolean {
    if (from.x === to.x && from.y === to.y) return false;
    const finder = map.getAStar();
    const end = finder.grid[to.x]?.[to.y];
    const cells: AStarNode[] = finder.findPath(finder.grid[from.x]?.[from.y], end).slice(1);
    if (cells.length) {
      const points = cells.map(({ x, y }) => map.gridToScreen(x, y));
      this.moveAlongPath(points, cells, isLimited);
      return this.#way.length > 0;
    }
    if (end?.walkable) this.moveTo(map.gridToScreen(to.x, to.y), true);
    else console.warn('无法到达目标位置');
    return false;
  }

  #walk(way: readonly Leg[]): void {
    this.#way = [...way];
    this.#begin(0);
    let length = 0;
    let from: Point = this.node;
    for (const point of way) {
      length += distance(from, point);
      from = point;
    }
    frames.stroll(this, this.#step, clock.now + (length / this.moveSpeed) * 1000);
  }

  /** Begins the next part of the way, of which it has already walked a little. */
  #begin(walked: number): void {
    const [leg] = this.#way;
    this.#from = { x: this.node.x, y: this.node.y };
    this.#walked = walked;
    this.curDirection = leg ? { x: leg.x - this.#from.x, y: leg.y - this.#from.y } : AT_REST;
    this.#raise(leg?.cell);
    this.#act();
  }

  #step(passed: number): void {
    this.#walked += (passed / 1000) * this.moveSpeed;
    for (let leg = this.#way[0]; leg; leg = this.#way[0]) {
      const length = distance(this.#from, leg);
      if (this.#walked < length - ALMOST) {
        // Figures outside the screen aren't moved in between.
        if (this.node.culled) return;
        const share = this.#walked / length;
        this.node.x = this.#from.x + (leg.x - this.#from.x) * share;
        this.node.y = this.#from.y + (leg.y - this.#from.y) * share;
        return;
      }
      this.#stand(leg);
      this.#way.shift();
      this.#begin(this.#walked - length);
    }
    frames.clear(this, this.#step);
    const next = this.#wanders ? this.#next : undefined;
    this.#next = undefined;
    next?.();
    this.changeState('Idle');
  }

  #stand({ x, y }: Point): void {
    this.node.x = x;
    this.node.y = y;
    this.node.parentNode?.emit('placed', this.node);
  }

  /** A figure is drawn over the things behind its cell. */
  #raise(cell?: Cell): void {
    if (cell) this.node.zOrder = cell.x + cell.y - 1;
  }

  /** Plays the animation of the present state, once the figure can be seen. */
  #act(): void {
    const { x, y } = this.curDirection;
    if (!this.spine?.source || !game.ResourceManager.getRes(this.spine.source)) return;
    if (this.#state === 'Idle' && (x || y)) this.changeState('Run');
    if (x && x < 0 !== this.spine.scale.x < 0) this.spine.scale.x *= -1;
  }

  // ---- wandering ----

  /** Walks around here, and rests this many seconds between two walks. */
  startRandomMove(map: BuildingUtil, range = MOVE_MAX, pause = 2): void {
    if (this.#wanders) return;
    this.#wanders = true;
    this.#wander(map, range, pause);
  }

  stopRandomMove(): void {
    this.#wanders = false;
    this.#next = undefined;
    frames.clear(this, this.#wander);
    this.stopMovement();
  }

  #wander(map: BuildingUtil, range: number, pause: number): void {
    const { x, y } = this.cellOn(map);
    const around: Cell[] = [];
    for (const column of map.getAStar().grid.slice(Math.max(0, x - range), x + range + 1))
      for (let row = Math.max(0, y - range); row <= y + range && row < column.length; row++)
        if (column[row]?.walkable) around.push(column[row] as Cell);
    const to = around[Math.floor(random() * around.length)];
    if (!to) {
      console.warn('没有可移动的随机网格');
      return this.stopRandomMove();
    }
    const rest = () => frames.once(pause * 1000, this, this.#wander, map, range, pause);
    if (this.#goTo(map, { x, y }, to, false)) this.#next = rest;
    else rest();
  }

  override destroy(): void {
    frames.clearAll(this);
  }
}

const distance = (a: Point, b: Point): number => Math.hypot(b.x - a.x, b.y - a.y);

type Own = Character;
declare module '../managers/town/needs.ts' {
  interface Character extends Own {}
}
