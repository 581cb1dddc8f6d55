import type { Direction } from '../../core/Direction.ts';
import type { FocusItem } from '../../core/FocusItem.ts';
import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game, service } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { type Animator, clock, type Image, make, type Node, type NodeSpec, type Touch } from '../../engine/index.ts';

const FIRST_STEP = 10001;
const SWITCHED_OFF = -100000;

/** In front of all that the cursor may point at. */
const IN_FRONT = 10_000;

/** How long the hand shows that a panel's own button is meant. */
const HINT_TIME = 3000;

/** The buttons that a jump of the main screen leads on to, by panel and row of "JumpPosition". */
const furtherOn: Readonly<Record<string, Readonly<Record<number, string>>>> = {
  School: { 9003: 'Main.Function.OpenUpgradeBtn', 1049: 'Main.Function.PlayBtn' },
  Role: { 9004: 'RoleInfo.OpenUpgradeBtn', 1048: 'RoleInfo.LevelRewardBtn' },
};

/** What a player activates: a node, what an entry stands for, or an event by its name. */
type Target = string | { readonly name: string };

/** Leads a new player through the first steps, and points at things for everybody. */
export class RookieManager {
  /** The step under way; negative when the guide waits or is over, and 0 before the role is known. */
  curRookieIndex = 0;
  /** Where the main screen has pointed; the next panel uses it up. */
  jumpId = 0;
  /** The oldest first. Some may have gone with the node at which they pointed. */
  #cursors: readonly Node[] = [];

  isRookie(): boolean {
    return this.curRookieIndex > 0;
  }

  setCurRookieIndex(guideId: number): void {
    this.curRookieIndex = GlobalConfig.EnableGuide ? guideId || FIRST_STEP : SWITCHED_OFF;
  }

  // ---- the panels ask the guide first; true takes the input from them ----

  onInit(_ctrl: PanelControl): void {}

  onClick(_ctrl: PanelControl, _target: Target, _extra?: FocusItem | Touch): boolean {
    return false;
  }

  onSwipe(_ctrl: PanelControl, _direction: Direction): boolean {
    return false;
  }

  onTouch(_ctrl: PanelControl): boolean {
    return false;
  }

  /** Goes on when the main task is there for which the guide waits. */
  checkMainTaskCard(_ctrl: PanelControl): boolean {
    return false;
  }

  speakRookieTTS(_ctrl: PanelControl): void {}

  // ---- the hand that points ----

  setJumpId(id: number): void {
    this.jumpId = id;
  }

  /** Points at the button of a panel that an earlier jump meant. */
  checkWeakGuide({ name, panel }: PanelControl): void {
    const path = furtherOn[name]?.[this.jumpId];
    this.jumpId = 0;
    const button = path && panel.find(path);
    if (!button) return;
    const cursor = this.addCursor(button);
    clock.after(HINT_TIME, () => this.removeCursor(cursor));
  }

  /** Puts a hand on a node: in its middle, or so far from there. */
  addCursor(parent: Node, { x, y } = { x: 0, y: 0 }, colors?: { readonly in: string; readonly out: string }): Node {
    const cursor = parent.add(make(game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Rookie_Cursor) as NodeSpec));
    cursor.zOrder = IN_FRONT;
    cursor.layout = { centerX: x, centerY: y };
    if (colors) {
      (cursor.find('Inner') as Image).color = colors.in;
      (cursor.find('Outer') as Image).color = colors.out;
    }
    (cursor as Animator).play('Cursor_Hand_Loop');
    this.#cursors = [...this.cursorList, cursor];
    return cursor;
  }

  get cursorList(): readonly Node[] {
    return this.#cursors.filter(({ destroyed }) => !destroyed);
  }

  /** Takes a hand away; without one the oldest. */
  removeCursor(cursor = this.cursorList[0]): void {
    if (cursor && this.#cursors.includes(cursor)) cursor.destroy();
  }

  clearCursors(): void {
    for (const cursor of this.cursorList) cursor.destroy();
  }

  clearAll(): void {
    this.clearCursors();
    this.curRookieIndex = 0;
    this.jumpId = 0;
  }
}

type Own = RookieManager;
declare module '../../core/needs.ts' {
  interface RookieManager extends Own {}
}
service('RookieManager', () => new RookieManager());
