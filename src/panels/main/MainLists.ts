import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { FocusItem } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { workOn } from '../../managers/town/buildingInfo.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { Panel } from '../Panel.ts';
import { canBeRepaired } from './buildings.ts';
import * as entries from './entries.ts';
import { buildingOf, FACADE, findOnScreen, houseUnder, isSame, type Way, ways, wordsAt } from './finding.ts';
import { MainUIMethod } from './MainUIMethod.ts';

const WORK_END = 'MainUI_WorkEnd';

/** The spoken lists of the main screen. When entries come and go, the focus stays on the same one. */
export abstract class MainLists extends Panel<'MainUI'> {
  /** The focused entry when the screen closed. */
  #last: Way = ways.buildings;
  /** Buildings that waited for the player when the list of all was opened. They keep their places in it. */
  #first: readonly number[] = [];

  override onClose(): void {
    this.#last = this.way;
    this.showBox(false);
    super.onClose();
  }

  // ---- places in the lists ----

  get #focused(): FocusItem | undefined {
    return this.curButtonList[this.curIndex];
  }

  get way(): Way {
    if (!this.#focused) return this.#last;
    const above = this.buttons.slice(1, this.curLevel).map((list, i) => list[this.indexList[i + 1] ?? 0]);
    return [...above, this.#focused].flatMap((entry) => entry?.gameObj ?? []);
  }

  /** What waits in the houses may change between two taps, but not where their entry leads. */
  override get choice(): string {
    const { name } = this.#focused?.gameObj ?? {};
    return name === ways.buildings[0].name ? name : super.choice;
  }

  /** Makes the lists along a way, as far as there are entries. Returns whether the way leads to its end. */
  goTo(way: Way): boolean {
    this.forgetAll();
    let list = entries.initFirstListByA11y();
    let steps = 0;
    for (const stop of way) {
      const index = list.findIndex(({ gameObj }) => isSame(gameObj, stop));
      const entry = list[index];
      if (!entry) break;
      if (steps++) this.setButtonList(list, index);
      else [this.curButtonList, this.curIndex] = [list, index];
      list = this.#listBelow(entry);
    }
    if (!steps) this.goTo(ways.buildings);
    this.showBox(steps > 1 && isSame(way[0] ?? ways.buildings[0], ways.more[0]));
    return steps === way.length;
  }

  /** The next return from a panel leads to this entry. */
  comeTo(way: Way): void {
    this.#last = way;
  }

  /** A building under construction is heard once more when it is done, if the focus is still there. */
  override speakCurTTS(): void {
    super.speakCurTTS();
    const { name, id } = this.#focused?.gameObj ?? {};
    const building = name === 'Button_List_Building' ? game.SceneManager.getBuildingInfoById(id ?? 0) : undefined;
    const work = building && workOn(building);
    const left = work ? timeLeft(work, game.ServerTimeManager.serverTime) : 0;
    game.TimerManager.removeTask(WORK_END);
    if (left <= 0) return;
    const isHere = () => this.isInFront && this.#focused?.gameObj.id === id;
    const tell = () => isHere() && this.speakCurTTS();
    game.TimerManager.addTimeout(WORK_END, left + 500, () => game.TTSManager.whenQuiet(this, tell));
  }

  protected enterList(): void {
    if (this.#focused?.gameObj.name === 'BuildingList_A11y')
      this.#first = entries.waitingBuildings().map(({ id }) => id);
    if (this.#focused) this.setButtonList(this.#listBelow(this.#focused));
  }

  #listBelow({ gameObj }: FocusItem): FocusItem[] {
    const { name, id } = gameObj;
    if (isSame(gameObj, ways.buildings[0])) return entries.initBuildingHomeListByA11y();
    if (isSame(gameObj, ways.more[0])) return entries.initButtonBoxByA11y();
    if (name === 'BuildingList_A11y')
      return entries.initBuildingListByA11y(game.SceneManager.getBuildingList(), this.#first);
    return name === 'Button_List_Building' && canBeRepaired(id) ? entries.initBuildingFixedByA11y() : [];
  }

  showBox(show: boolean): void {
    MainUIMethod.initButtonBoxUI(this.panel, show);
  }

  /** By sight the box stays open under what came by itself. The way back from its own buttons closes it. */
  protected override openAnew(): void {
    const isOpen = this.panel.find('BottomUI.ButtonBox').visible;
    super.openAnew();
    if (isOpen && !game.AccessHandler.isAccessibility) this.showBox(true);
  }

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (game.RookieManager.onSwipe(this, direction)) return;
    if (isSideways(direction) || this.curLevel > 1) return super.oneSwipeEvent(direction, speak);
    // The first list has no way back. The player hears that this is the main screen.
    this.refuseSwipe();
    this.speakCurTTS();
  }

  override backLastPage(): void {
    this.showBox(false);
    super.backLastPage();
  }

  /** The finger finds entries of all lists, and the buildings. */
  override focusFound(found: Node): void {
    const node = houseUnder(found) ?? found;
    const way = findOnScreen(node);
    const words = wordsAt(node);
    if (words) return game.TTSManager.TTSSpeak(words);
    if (!way) return super.focusFound(node);
    const before = this.way;
    if (!this.goTo(way)) return void this.goTo(before);
    if (!buildingOf(node)) return this.pointOut(node);
    // The finger may only have moved on over the same building.
    this.tellCurrent();
    this.addAccessibilityBorder(node, FACADE.x, FACADE.y, FACADE);
  }
}
