import type { Direction } from '../../core/Direction.ts';
import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import type { FocusItem } from '../../core/words.ts';
import { type Animator, clock, type Image, listRow, type Node, type Touch } from '../../engine/index.ts';

const FIRST_STEP = 10001;
const SWITCHED_OFF = -100000;

/** In front of all that the cursor may point at. */
const IN_FRONT = 10_000;

/** Milliseconds for which the hand points at a panel's own button. */
const HINT_TIME = 3000;

/** The buttons that a jump of the main screen leads on to, by panel and row of "JumpPosition". */
const furtherOn: Readonly<Record<string, Readonly<Record<number, string>>>> = {
  School: {
    1049: 'Main.Function.PlayBtn',
    9003: 'Main.Function.OpenUpgradeBtn',
    9010: 'Main.Detail.Need.Box_3.ExeBtn',
    9011: 'Main.Function.StudyBtn',
  },
  Role: { 9004: 'RoleInfo.OpenUpgradeBtn', 1048: 'RoleInfo.LevelRewardBtn' },
};

/** The thing that a player activates: a node, the node of a spoken entry, or an event by its name. */
export type Target = string | { readonly name: string };

/** Shows and says the next step. It is loaded after the first screens. */
interface Guide {
  onInit(ctrl: PanelControl): void;
  onClick(ctrl: PanelControl, target: Target, extra?: FocusItem | Touch): boolean;
  onSwipe(ctrl: PanelControl, direction: Direction): boolean;
  onTouch(ctrl: PanelControl): boolean;
  speakRookieTTS(ctrl: PanelControl): void;
  /** Goes on from this step. */
  nextRookieId(id: number): void;
  checkMainTaskCard(ctrl: PanelControl): boolean;
  hide(): void;
}

/** Leads a new player through the first steps, and points at buttons for all players. */
export class RookieManager {
  /** The step under way; negative when the guide waits or is over, and 0 before the role is known. */
  curRookieIndex = 0;
  /** The jump of the main screen, a row of "JumpPosition". The next panel uses it up. */
  jumpId = 0;
  /** The main task has sent the player somewhere. It ends on the main screen. */
  isSent = false;
  /** The main screen opened before the guide was loaded. The guide begins when it opens again. */
  #isLate = false;
  /** The oldest first. Some may be gone with the node at which they pointed. */
  #cursors: readonly Node[] = [];

  isRookie(): boolean {
    return this.curRookieIndex > 0 && !this.#isLate;
  }

  setCurRookieIndex(guideId: number): void {
    const step = GlobalConfig.EnableGuide ? guideId || FIRST_STEP : SWITCHED_OFF;
    if (step !== this.curRookieIndex) game.Guide?.hide();
    this.curRookieIndex = step;
  }

  // ---- the panels ask the guide first; true takes the input from them ----

  get #guide(): Guide | undefined {
    return this.isRookie() ? game.Guide : undefined;
  }

  onInit(ctrl: PanelControl): void {
    if (ctrl.name === 'MainUI') this.#isLate = !game.Guide;
    this.#guide?.onInit(ctrl);
  }

  onClick(ctrl: PanelControl, target: Target, extra?: FocusItem | Touch): boolean {
    return this.#guide?.onClick(ctrl, target, extra) ?? false;
  }

  onSwipe(ctrl: PanelControl, direction: Direction): boolean {
    return this.#guide?.onSwipe(ctrl, direction) ?? false;
  }

  onTouch(ctrl: PanelControl): boolean {
    return this.#guide?.onTouch(ctrl) ?? false;
  }

  /** Continues once the main task has come for which the guide waits. */
  checkMainTaskCard(ctrl: PanelControl): boolean {
    return (this.curRookieIndex < 0 && game.Guide?.checkMainTaskCard(ctrl)) || false;
  }

  speakRookieTTS(ctrl: PanelControl): void {
    this.#guide?.speakRookieTTS(ctrl);
  }

  // ---- the hand that points ----

  setJumpId(id: number): void {
    this.jumpId = id;
    this.isSent = true;
  }

  /** Points at the button of a panel that an earlier jump meant. */
  checkWeakGuide({ name, panel }: PanelControl): void {
    // A panel that is part of the guide shows its step anew.
    game.Guide?.hide();
    const path = furtherOn[name]?.[this.jumpId];
    this.jumpId = 0;
    if (name === 'MainUI') this.isSent = false;
    const button = path && panel.find(path);
    if (!button) return;
    const cursor = this.addCursor(button);
    clock.after(HINT_TIME, () => this.removeCursor(cursor));
  }

  /** Puts a hand on a node: in its middle, or so far from there. */
  addCursor(parent: Node, { x, y } = { x: 0, y: 0 }, colors?: { readonly in: string; readonly out: string }): Node {
    const cursor = parent.add(game.ResourceManager.make(PrefabsConfig.Rookie_Cursor) as Node);
    cursor.zOrder = IN_FRONT;
    cursor.layout = { centerX: x, centerY: y };
    // The hand is drawn above the following rows of the list.
    listRow(parent)?.list.lift(cursor);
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
    game.Guide?.hide();
    this.clearCursors();
    this.curRookieIndex = 0;
    this.jumpId = 0;
    this.isSent = false;
  }
}

declare module '../../core/game.ts' {
  interface Game {
    Guide?: Guide;
  }
}
