import { type Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { TouchType } from '../../core/TouchType.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { clock, listRow, Node, type Point, stage, type Touch } from '../../engine/index.ts';
import type { Target } from '../../managers/tasks/RookieManager.ts';
import type { MainUICtrl } from '../main/MainUICtrl.ts';
import { initMainTaskUI } from '../main/mainTask.ts';
import { recordOf } from '../Panel.ts';
import { LightBox } from './LightBox.ts';
import type { Choice, Scenes } from './Scene.ts';
import { hasStudied, STUDY_TASK } from './school.ts';
import { STEP, WAITS } from './steps.ts';
import { TipsBox } from './TipsBox.ts';

/**
 * The parts that follow, in their order: the main task for which the stopped guide waits, and the first step. The lessons
 * count as done once they have begun, so whoever has left the game in between is led there again.
 */
const parts = [
  { waits: WAITS.forOrders, task: STUDY_TASK, step: STEP.toSchool },
  { waits: WAITS.forOrders, task: 1000006, step: STEP.orderBoard },
  { waits: WAITS.forKitchen, task: 1000007, step: STEP.build },
  { waits: WAITS.forTrade, task: 1000010, step: STEP.kitchenCooks },
  { waits: WAITS.forStaff, task: 1000019, step: STEP.staff },
] as const;

/** Ways through lists to one end, a step for each level. By ear the finger may leave a way and find it again. */
const ways: readonly (readonly number[])[] = [
  [STEP.buildings, STEP.allBuildings, STEP.school],
  [STEP.craft, STEP.lessons],
  [STEP.staffList, STEP.chestnut],
  [STEP.aboutChestnut, STEP.invite],
];

/** The hand points a little higher where the light would end below it. */
const IN_LIGHT = { x: 0, y: -40 } as const;

/** The manner in which a step is said. */
export interface Saying {
  /** Names for the places in the words. */
  readonly names?: readonly string[];
  /** The next step begins together with the words. */
  readonly goesOn?: boolean;
  /** The guide stops with these words, which stay on screen to their end. */
  readonly stopsAt?: number;
  /** Whether gestures wait for the end; without it the row of the step decides. */
  readonly locked?: boolean;
  /** Called when the words have ended or were cut off. */
  readonly after?: () => void;
}

/** Shows and says the steps of the guide, one after the other. */
export class Guide {
  /** The panel that called last. */
  ctrl!: PanelControl;
  readonly #tips = new TipsBox();
  readonly #light = new LightBox();
  #hands: readonly Node[] = [];
  /** A step is being said, and gestures wait for its end. */
  #isReading = false;
  /** The step that has begun with the present gesture. */
  #hasJustBegun = false;
  /** The number of the last speech; earlier ones were cut off. */
  #speech = 0;
  /** Counts what presses have led to: panels that have opened, and events. */
  #outcomes = 0;

  constructor(private readonly scenes: Scenes) {}

  // ---- steps ----

  get step(): number {
    return game.RookieManager.curRookieIndex;
  }
  set step(step: number) {
    game.RookieManager.curRookieIndex = step;
    console.log('curIndex', step);
  }

  get #row(): Tables['Rookie'] | undefined {
    return game.JsonTool.findRow('Rookie', this.step);
  }

  /** Whether the guide is at one of these steps. In play by ear it then follows the finger to the right list. */
  at(...steps: readonly number[]): boolean {
    if (steps.includes(this.step)) return true;
    const way = this.byEar && ways.find((way) => way.includes(this.step));
    const found = way && steps.find((step) => way.includes(step));
    if (found) this.step = found;
    return !!found;
  }

  /** The finger may have found an entry in another list of the way. The spoken step has to be possible there. */
  #followFinger(): void {
    if (!this.byEar) return;
    const way = ways.find((way) => way.includes(this.step));
    const step = way?.[this.ctrl.curLevel - 1];
    if (step && step !== this.step) this.step = step;
  }

  next(): void {
    this.nextRookieId(this.step);
  }

  /** The player has done the step. Begins the next one, which has nothing on the screen yet. */
  goOn(): void {
    this.hide();
    this.next();
  }

  /** Goes to the step after this one. In play by sight, steps that are only spoken are skipped. */
  nextRookieId(id: number): void {
    const rowOf = (step: number) => game.JsonTool.findRow('Rookie', step);
    let next = id ? rowOf(id)?.nextId : STEP.mainTask;
    if (id && !this.byEar) while (next !== undefined && !rowOf(next)?.text) next = rowOf(next)?.nextId;
    if (next !== undefined) this.step = next;
  }

  /** Saves the step from which the guide continues in the next game. */
  store(guideId: number): void {
    game.SenderService.C2S_Role_SetGuide({ guideId });
  }

  /** The guide waits for a main task, or is over. */
  stop(at: number): void {
    this.hide();
    this.step = at;
  }

  checkMainTaskCard(ctrl: PanelControl): boolean {
    const from = parts.findIndex(({ waits }) => waits === this.step);
    const task = game.RoleManager.getMainTaskInfo()?.currTaskId;
    // The server may not have stored the last part, and the player has returned.
    const next = from < 0 ? undefined : parts.slice(from).find((part) => part.task === task);
    if (!next || (task === STUDY_TASK && hasStudied())) return false;
    this.step = next.step;
    // On a slow connection the player may already be moving buildings.
    if (ctrl.name === 'MainUI') (ctrl as MainUICtrl).closeEditBuilding();
    game.ChatManager.closeSystemNotice();
    // From now on only the guide's hand points.
    initMainTaskUI(ctrl.panel);
    this.store(next.step);
    game.RookieManager.onInit(ctrl);
    return true;
  }

  // ---- what panels ask ----

  onInit(ctrl: PanelControl): void {
    this.ctrl = ctrl;
    this.#settle();
    this.#pointNowhere();
    this.scenes[ctrl.name]?.open?.(this);
  }

  onClick(ctrl: PanelControl, target: Target, extra?: FocusItem | Touch): boolean {
    this.ctrl = ctrl;
    const scene = this.scenes[ctrl.name];
    const { step } = this;
    const { rookieId } = game.RoleManager;
    const isTaken = scene?.click(this, choiceOf(target, extra));
    if (typeof target === 'string') this.#settle();
    else if (isTaken === false) this.#awaitAnswer(step, rookieId);
    if (isTaken !== undefined || typeof target === 'string') return isTaken ?? false;
    ctrl.clickAudio = Sound.refused;
    this.#followFinger();
    this.#sayAgain();
    return true;
  }

  /** The last press has led somewhere, whatever the server refuses from now on. */
  #settle(): void {
    this.#outcomes++;
    stage.offAll(this);
  }

  /** If the server refuses what the panel asks for now, or doesn't answer, the step is still to be done. */
  #awaitAnswer(step: number, stored: number): void {
    const { asked } = game.WebSocketManager;
    const outcomes = this.#outcomes;
    queueMicrotask(() => {
      if (game.WebSocketManager.asked === asked || this.#outcomes > outcomes) return;
      stage.offAll(this);
      stage.once('WebSocket_Refused', () => this.#goBackTo(step, stored), this);
    });
  }

  /** In play by ear the focus stays where it is, so that the player only has to press again. */
  #goBackTo(step: number, stored: number): void {
    const { ctrl } = this;
    const isShown = step === this.step && this.#hands.some(({ destroyed }) => !destroyed);
    if (isShown || !game.RookieManager.isRookie()) return;
    this.step = step;
    if (stored !== game.RoleManager.rookieId) this.store(stored);
    if (!ctrl.isInFront) return;
    if (!this.byEar) return this.onInit(ctrl);
    this.tips();
    game.TTSManager.whenQuiet(this, () => this.step === step && ctrl.isInFront && this.speakRookieTTS(ctrl));
  }

  onSwipe(ctrl: PanelControl, direction: Direction): boolean {
    this.ctrl = ctrl;
    const isTaken = this.scenes[ctrl.name]?.swipe?.(this, direction);
    if (isTaken !== undefined) return isTaken;
    if (isSideways(direction)) return false;
    this.refuseSwipe();
    return true;
  }

  /** The player can't leave, and hears the step again. */
  refuseSwipe(): void {
    this.ctrl.refuseSwipe();
    this.#followFinger();
    if (this.#row && this.#row.ttstext > 0) this.speakRookieTTS(this.ctrl);
    else game.TTSManager.publicTTS(Say.finishStepFirst);
  }

  onTouch({ name }: PanelControl): boolean {
    return name === 'CreateBuilding' && this.step === STEP.buildKitchen;
  }

  /** A step isn't begun again while gestures wait for its end, or by the gesture that began it. */
  speakRookieTTS(ctrl: PanelControl): void {
    this.ctrl = ctrl;
    if (!this.#isReading && !this.#hasJustBegun) this.#sayAgain();
  }

  /** Gestures don't wait for words that are repeated. */
  #sayAgain(): void {
    this.say({ names: this.scenes[this.ctrl.name]?.names?.(this.step), locked: false });
  }

  // ---- what is shown ----

  tips(...values: readonly unknown[]): void {
    if (this.#row?.text) this.showTips(text(this.#row.text, ...values));
  }

  showTips(words: string): void {
    this.#tips.show(words, this.#row?.yAxis);
    // On the main screen the discs and their names stay in view.
    const disc = this.ctrl.name === 'MainUI' && this.ctrl.panel.find('RightUI.BigIndex');
    if (disc) this.#tips.stayAbove(disc);
  }

  point(place: string | Node | undefined, at?: Point): Node | undefined {
    this.#pointNowhere();
    const node = typeof place === 'string' ? this.ctrl.panel.find(place) : place;
    if (!node) return;
    const hand = game.RookieManager.addCursor(node, at);
    this.#hands = [hand];
    this.#tips.avoid(node);
    return hand;
  }

  pointSoon(find: () => Node | undefined): void {
    const { step } = this;
    clock.after(0, () => this.step === step && this.point(find()));
  }

  /** Moves a building to the middle of the screen, and points at it. */
  pointAt(buildingId: number): void {
    game.BuildingManager.setViewPortByBuildingId(buildingId);
    this.point(game.BuildingManager.getBuildingDataById(buildingId)?.sprite, { x: 0, y: -120 });
  }

  /** Points at a node. Taps reach the panel only there. */
  light(place: string, at: Point = IN_LIGHT): void {
    if (this.point(place, at)) this.#light.showAround(this.ctrl.panel.find(place) as Node);
  }

  #pointNowhere(): void {
    for (const hand of this.#hands) game.RookieManager.removeCursor(hand);
    this.#hands = [];
    this.#light.hide();
  }

  hide(): void {
    this.#pointNowhere();
    this.#tips.hide();
  }

  // ---- what is said ----

  get byEar(): boolean {
    return game.AccessHandler.isAccessibility;
  }

  /** Says the step in play by ear, with the focused entry if the words have a place for it. */
  say({ names = [], goesOn, stopsAt, locked, after }: Saying = {}): void {
    const row = this.#row;
    if (!this.byEar || !row) return;
    const id = this.scenes[this.ctrl.name]?.words?.(this) ?? row.ttstext;
    const words = spoken(id, ...names, this.ctrl.getTTS());
    if (goesOn) this.next();
    if (stopsAt) this.step = stopsAt;
    this.speak(words, locked ?? row.ttsPlayLock, after);
  }

  /** Shows the step, and says it in play by ear. */
  tell(saying: Saying = {}): void {
    this.tips(...(saying.names ?? []));
    this.say(saying);
  }

  /** Tells the step with which the guide ends, or from which it waits for a main task. */
  tellLast(at: number): void {
    this.tell({
      after: () => {
        this.stop(at);
        this.sayFocus();
      },
    });
  }

  /** Says something in play by ear. */
  speak(words: string, locked: boolean, after?: () => void): void {
    if (!this.byEar) return;
    const { ctrl, step } = this;
    const speech = ++this.#speech;
    this.#hasJustBegun = true;
    clock.after(0, () => {
      this.#hasJustBegun = false;
    });
    this.#read(locked);
    game.TTSManager.TTSSpeak(words, 0, () => {
      if (speech === this.#speech) this.#read(false);
      // The player may have gone on. A panel under another one begins its step anew when it is back.
      if (step !== this.step || !ctrl.isInFront) return;
      this.ctrl = ctrl;
      after?.();
    });
  }

  #read(isReading: boolean): void {
    if (isReading || this.#isReading)
      game.AccessHandler.setTouchType(isReading ? TouchType.Lock : TouchType.Accessibility);
    this.#isReading = isReading;
  }

  readonly sayFocus = (): void => this.ctrl.speakCurTTS();
}

function choiceOf(target: Target, extra?: object): Choice {
  if (typeof target === 'string') return { event: target, name: '', index: 0 };
  const { name, index } = target as FocusItem['gameObj'];
  const node = target instanceof Node ? target : undefined;
  const place = node ? listRow(node)?.index : index;
  return { name, index: place ?? 0, node, record: recordOf(target, extra) };
}
