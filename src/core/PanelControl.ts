import { Button, frames, Label, listRow, type Node, type Shape, stage, type Touch } from '../engine/index.ts';
import { Direction, isSideways } from './Direction.ts';
import { FocusList, ONLY_READ } from './FocusList.ts';
import { game } from './game.ts';
import type { News } from './News.ts';
import { Say, Show, Sound } from './named.gen.ts';
import type { ArgsOf, PanelKey } from './PanelConfig.ts';
import { frameOn, nameOver } from './panelMarks.ts';
import { slideLabel, titlesOn, writeTitle } from './panelTitle.ts';
import type { RootOf } from './screens.ts';
import { TouchType } from './TouchType.ts';
import type { SpeechEnd } from './TTSManager.ts';
import type { FocusItem } from './words.ts';

/** The spoken names of the on-screen buttons. */
const screenButtons: Readonly<Record<string, number>> = { A11y_BackButton: Say.back, A11y_MainButton: Say.mainScreen };
/** A panel's own buttons that lead back. If one has no entry, the finger finds the on-screen button in its place. */
const wayBack = /^(BackButton|Cancel(Btn|Button)?|Close(Btn|Button|GainButton|Info))$/;

/** In a longer list, a swipe with two fingers moves the focus by ten. */
export const LONG_LIST = 30;
/** In a list longer than this one, such as that of the main screen, it moves by five. */
const HANDY_LIST = 10;

const REPEAT_TASK = 'PanelControl_RepeatTTS';
const REPEAT_TIME = 30_000;

/** The first text that shows on a node. */
const wordsOn = (node: Node): string =>
  node instanceof Label ? node.text : (node.nodes.map(wordsOn).find(Boolean) ?? '');

export type Gesture = 'oneClickEvent' | 'doubleClickEvent' | 'oneSwipeEvent' | 'doubleSwipeEvent' | 'oneLongPressEvent';

/** The common part of all panels' controllers: opening, closing, and the gestures. */
export class PanelControl<Key extends PanelKey = PanelKey> extends FocusList {
  /** The panel's key, once it has its view. */
  name = 'Panel' as PanelKey;
  panel!: RootOf<Key>;
  /** The panel to go back to, and the arguments that reopen it. */
  parent?: PanelControl;
  parentArgs: unknown;
  /** The news on this panel, for the eye and for the ear. */
  readonly news: News = {};
  // biome-ignore lint/suspicious/noExplicitAny: each panel has arguments of its own
  openArgs: any;
  /** The on-screen buttons for play by ear. */
  a11yBoxObj?: Node;

  /** The sound with which the panel opens; 0 for silence. */
  get openSound(): number {
    return Sound.panelOpens;
  }

  /** Comes nearer while it opens. Otherwise it appears at once. */
  readonly comesNearer: boolean = true;
  /** What a double tap chooses is repeated after a while, unless the panel speaks for itself. */
  protected readonly isRepeated: boolean = true;
  /** Notices may run over the panel. */
  readonly takesNotices: boolean = true;
  /** In play by ear, the on-screen buttons lead back and to the main screen. */
  protected readonly hasScreenButtons: boolean = true;

  /** The sound that follows an activation: `Sound.refused`, another one, or 0 for silence. */
  clickAudio: number = Sound.activated;
  /** The number of calls of `refuse`. */
  protected refusals = 0;
  /** Keeps the focused entry from being spoken again and again. */
  isStopRepeat = false;

  /** What shows has come by itself, so a hasty touch was meant for what was there before. The player first notices it. */
  isUnasked = false;

  /** True from its opening until it closes, also while another panel lies over it. */
  isOpen = false;
  /** For `onOpen`: the panel was open already, so the player comes back, or the connection. */
  protected isBack = false;

  /** Directions that lead nowhere here. Swipes there are refused. */
  protected readonly deadEnds: readonly Direction[] = [];

  /** The number of entries that a swipe to a side moves the focus. */
  #step = 1;

  /** Shows the name of a button that is held. */
  #pressLabel?: Node;
  /** Frames the node that the finger found. */
  #border?: Shape;
  /** The titles that never change. */
  #titles: ReturnType<typeof titlesOn> = [];
  /** Puts the title back that slides because it is too long. */
  #endSliding?: () => void;
  readonly #timers = new Set<string>();

  // ---- life ----

  /** Called once, when the panel gets its view. */
  initialize(key: PanelKey, view: Node, parent?: PanelControl, parentArgs?: unknown): void {
    this.name = key;
    this.panel = view as RootOf<Key>;
    this.parent = parent;
    this.parentArgs = parentArgs;
    view.mouseThrough = true;
    this.#titles = titlesOn(view);
    this.a11yBoxObj = stage.find('root.Scene2D.Other.A11yBox');
  }

  /** Draws in advance what takes long, before the panel opens. */
  rehearse(): void {}

  // biome-ignore lint/suspicious/noExplicitAny: each panel has arguments of its own
  onOpen(openArgs?: any): void {
    this.openArgs = openArgs;
    this.isBack = this.isOpen;
    this.isOpen = this.panel.visible = true;
    for (const [title, words] of this.#titles) this.scrollTitleLabel(title, words);
    if (this.a11yBoxObj) this.a11yBoxObj.visible = this.hasScreenButtons && game.AccessHandler.isAccessibility;
    this.addListener();
    this.repeatTTS();
    if (game.LoginManager.getLoad()) game.RookieManager.checkWeakGuide(this);
    this.curButton = undefined;
    if (!this.takesNotices) game.ChatManager.closeSystemNotice();
  }

  /** Draws the marks of its news. Called after each touch and each message of the server. */
  showNews(): void {}

  /** May be called for a panel that is closed already. */
  onClose(): void {
    const wasOpen = this.isOpen;
    this.destoryCurLongPressObj();
    this.removeAccessibilityBorder();
    this.isOpen = this.panel.visible = false;
    this.removeListener();
    for (const timer of this.#timers) game.TimerManager.removeTask(timer);
    this.#stopSliding();
    this.forgetAll();
    this.curButton = undefined;
    if (wasOpen) this.closed();
  }

  /** Called when a panel that was open has closed. */
  protected closed(): void {}

  onDestroy(): void {
    if (!this.panel) return;
    this.onClose();
    this.panel.destroy();
    stage.offAll(this);
    frames.clearAll(this);
    (this as { panel?: Node }).panel = undefined;
  }

  /** Subscribes to the stage's events, with the panel as their owner. */
  addListener(): void {}

  /** Called when the panel is closed, or silent under another one. */
  removeListener(): void {
    stage.offAll(this);
  }

  /** Makes room for a timer of this name, which ends when the panel closes. */
  own(timer: string): string {
    game.TimerManager.removeTask(timer);
    this.#timers.add(timer);
    return timer;
  }

  /** No other panel lies over this one. */
  get isInFront(): boolean {
    return game.PanelManager.curCtrl === this;
  }

  /** Closes the panel, unless another one has opened over it. */
  protected back(): void {
    if (this.isInFront) game.PanelManager.closePanelAndOpenParent(this);
  }

  /** The player is in the middle of something that news may not interrupt. */
  get isSteady(): boolean {
    return false;
  }

  /** What the panel shows may be out of date: it shows the present state. */
  renew(): void {}

  /** What had come over the panel by itself is closed, and the player is where they were. */
  resume(): void {
    this.onOpen();
  }

  /** The node that shows the player's amount of a currency or item. Prizes fly there. */
  homeOf(_id: number): Node | undefined {
    return undefined;
  }

  /** Opens another panel over this one, which stays in sight and keeps its focus for when the player comes back. */
  openOver<K extends PanelKey>(key: K, openArgs?: ArgsOf<K>, parentArgs?: unknown): void {
    this.setButtonList();
    game.PanelManager.openPanel(key, openArgs, this, parentArgs, true);
  }

  /** Refuses: the eye reads it, the ear hears it, with the sound of refusals. */
  refuse(shown: string, said = shown): void {
    this.refusals++;
    this.clickAudio = 0;
    game.SoundManager.playEffectById(Sound.refused);
    if (shown) game.TipsManager.showTip(shown);
    game.TTSManager.TTSSpeak(said);
  }

  /** Whether the player knows the price. If not, it is shown or said to its end, and nothing is paid. */
  isSureToPay(): boolean {
    if (game.Perception.knowsPrice) {
      game.Perception.forget();
      return true;
    }
    this.clickAudio = Sound.refused;
    if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(Show.checkPriceFirst);
    // Begun anew by each tap of an even rhythm, a price would never be heard to its end.
    this.tellCurrent();
    return false;
  }

  /** Refuses a swipe, or the on-screen button for it, that leads nowhere here. */
  refuseSwipe(): void {
    this.curButton = undefined;
    this.clickAudio = 0;
    game.SoundManager.playEffectById(Sound.refused);
  }

  // ---- gestures of play by ear: a double tap does what was heard last ----

  /** Takes a gesture. `meant` is what a double tap would have chosen when it began. */
  take(gesture: Gesture, direction?: Direction, meant?: string): void {
    const { curButton } = this;
    const { speeches } = game.TTSManager;
    const isHasty = gesture === 'doubleClickEvent' && (curButton === ONLY_READ || this.choice !== meant);
    if (isHasty) this.refuseHaste();
    else this[gesture](direction as Direction);
    this.showNews();
    if (speeches !== game.TTSManager.speeches || !this.isInFront) return;
    // A refusal has given up what the finger found. The player hears what a double tap chooses instead.
    if (curButton && !this.curButton) this.tellCurrent();
  }

  /** The finger has come to a node. If that is silent, the player has heard nothing new. */
  explore(node: Node): void {
    const { curButton, tellings } = this;
    const { speeches } = game.TTSManager;
    this.curButton = undefined;
    this.oneTouchEvent(node);
    if (speeches === game.TTSManager.speeches) this.curButton = curButton;
    else if (tellings === this.tellings) this.curButton ??= ONLY_READ;
  }

  /** Activates a node, with its touch; in play by ear the `gameObj` of the focused entry, with the entry. */
  onClick(_target: { name: string }, _extra?: Touch | FocusItem): void {}

  /** A tap in play by sight. */
  tapEvent(target: Node, touch: Touch): void {
    if (this.isUnasked && game.Perception.isNew) this.clickAudio = 0;
    else this.onClick(target, touch);
  }

  /** Runs what a tap by sight does, also one on a sign in the town below the panel. */
  runTap(run: () => void): void {
    run();
  }

  /** The gesture came too soon to be meant for this panel. */
  get #isUnheard(): boolean {
    return this.isUnasked && !game.Perception.isAnswer;
  }

  /** Refuses a gesture that was meant for what the player heard before. The present words go on. */
  refuseHaste(): void {
    this.refuseSwipe();
    this.tellCurrent();
  }

  /** Whether this touch answers a question. The second of two hasty double taps doesn't, if that has just begun. */
  protected allowsAnswer(): boolean {
    const isHasty = game.AccessHandler.isAccessibility && !game.Perception.isAnswer;
    if (isHasty) this.refuseHaste();
    return !isHasty;
  }

  oneClickEvent(): void {}

  doubleClickEvent(): void {
    this.repeatTTS();
    if (this.#isUnheard) return this.refuseHaste();
    this.clickAudio = Sound.activated;
    const focused = this.curButtonList[this.curIndex];
    if (this.curButton) {
      this.oneSwipeEvent(this.curButton.name === 'A11y_BackButton' ? Direction.Up : Direction.Down, false);
    } else if (this.isReplaced) {
      this.clickAudio = Sound.refused;
      this.speakCurTTS();
    } else if (focused) {
      game.Perception.act(this.isHeard, () => this.onClick(focused.gameObj, focused));
    } else {
      console.warn('当前无选中按钮');
      this.clickAudio = Sound.refused;
    }
    if (this.clickAudio) game.SoundManager.playEffectById(this.clickAudio);
  }

  oneSwipeEvent(direction: Direction, speak = true): void {
    if (this.deadEnds.includes(direction)) return this.refuseSwipe();
    if (direction === Direction.Up && this.#isUnheard) return this.refuseHaste();
    this.curButton = undefined;
    this.repeatTTS();
    if (direction === Direction.Right) {
      game.SoundManager.playEffectById(Sound.stepRight);
      this.switchButton(this.#step, speak);
    } else if (direction === Direction.Left) {
      game.SoundManager.playEffectById(Sound.stepLeft);
      this.switchButton(-this.#step, speak);
    } else if (direction === Direction.Up) {
      this.backLastPage();
    } else if (game.RoleManager.getRoleId()) {
      game.PanelManager.closeAllPanel();
    } else {
      // Before the player has a role there is no main screen.
      this.refuseSwipe();
    }
    this.removeAccessibilityBorder();
  }

  /**
   * In a long list the focus moves by ten or by five, at most to the end. The panel treats it like a step by one.
   * Panels that use two fingers in another way restart the repetition themselves.
   */
  doubleSwipeEvent(direction: Direction): void {
    this.repeatTTS();
    const { length } = this.curButtonList;
    if (length <= HANDY_LIST || !isSideways(direction)) return this.refuseSwipe();
    const room = direction === Direction.Left ? this.curIndex : length - 1 - this.curIndex;
    this.#step = Math.min(length > LONG_LIST ? 10 : 5, room) || 1;
    try {
      this.oneSwipeEvent(direction);
    } finally {
      this.#step = 1;
    }
  }

  oneLongPressEvent(): void {
    this.repeatTTS();
  }

  /** The finger found a node. If it is the title, it is read out. */
  oneTouchEvent(node: Node): void {
    if (node.name in screenButtons) this.#findScreenButton(node.name);
    const title = [node, node.parentNode].find((node) => /^Title(_\d)?$/.test(node?.name ?? ''));
    if (title) game.TTSManager.TTSSpeak(wordsOn(title));
  }

  #findScreenButton(name: string): void {
    this.curButton = { name, TTS: game.StringUtil.getString('TextTTS', screenButtons[name] ?? 0) };
    game.TTSManager.TTSSpeak(this.curButton.TTS);
  }

  /** Goes back to a level, or to the one above; from the first level to the panel before. */
  backLastPage(level?: number, speak = true, clear = true): void {
    this.isLoop = true;
    if (this.curLevel > 1) {
      if (clear) this.forgetLevel(this.curLevel);
      this.takeLevel(level || this.curLevel - 1);
      if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(Sound.back);
      if (speak) this.speakCurTTS();
    } else game.PanelManager.closePanelAndOpenParent(this);
    this.removeAccessibilityBorder();
  }

  /** Makes a saved level the current one. */
  touchToJumpLevel(level: number): void {
    this.takeLevel(level);
    this.removeAccessibilityBorder();
  }

  /** From now on this panel repeats what a double tap chooses every 30 seconds, but never into a speech. */
  repeatTTS(): void {
    if (game.AccessHandler.getTouchType() === TouchType.None) return;
    game.TimerManager.removeTask(REPEAT_TASK);
    if (!this.isRepeated) return;
    game.TimerManager.addInterval(REPEAT_TASK, REPEAT_TIME, () => {
      const isBusy = game.AccessHandler.getTouchType() === TouchType.Lock || game.TTSManager.isBusy;
      if (game.RookieManager.isRookie() || isBusy || this.isStopRepeat) return;
      if (this.curButton && this.curButton !== ONLY_READ) game.TTSManager.TTSSpeak(this.curButton.TTS);
      else this.speakCurTTS();
    });
  }

  /** Said without a gesture, the entry would else be repeated as soon as it has ended. */
  protected override sayEntry(text: string, end?: SpeechEnd): void {
    super.sayEntry(text, end);
    if (this.isInFront) this.repeatTTS();
  }

  /**
   * The finger found a node. Speaks and frames the entry of this name; of several alike, the one of the same row.
   * A button without an entry says what a double tap does now. On-screen buttons have been told already.
   */
  focusFound(node: Node, name = node.name): void {
    if (this.curButton) return;
    const row = listRow(node)?.index;
    const found = this.curButtonList.findIndex(
      ({ gameObj }) => gameObj.name === name && (gameObj.index ?? row) === row,
    );
    if (found >= 0) {
      this.selectButton(found);
      this.speakCurTTS();
    } else if (wayBack.test(node.name)) this.#findScreenButton('A11y_BackButton');
    else if (node instanceof Button) this.speakCurTTS();
    else return;
    this.addAccessibilityBorder(node);
  }

  // ---- frame around what the finger found ----

  /** Says the focused entry, and frames the node that belongs to it. */
  protected pointOut(node: Node): void {
    this.speakCurTTS();
    this.addAccessibilityBorder(node);
  }

  addAccessibilityBorder(node: Node, dx = 0, dy = 0, size: { width: number; height: number } = node): void {
    game.SoundManager.playEffectById(Sound.activated);
    this.removeAccessibilityBorder();
    this.#border = frameOn(this.panel, node, dx, dy, size);
  }

  removeAccessibilityBorder(): void {
    this.#border?.destroy();
    this.#border = undefined;
  }

  // ---- long press of play by sight ----

  /** Shows the name of a list button that is held. */
  onLongPressStart(node: Node, _touch: Touch): void {
    const name = node.name === 'Button_List_1' && listRow(node)?.record.Name;
    if (name) this.showPressLabel(node, name.text ?? name);
  }

  /** The finger lifts, this many milliseconds after the long press began. */
  onLongPress(_node: Node, _touch: Touch, _held: number): void {
    this.destoryCurLongPressObj();
  }

  onDragStart(_touch: Touch): void {
    this.destoryCurLongPressObj();
  }

  showPressLabel(node: Node, text: string): void {
    this.destoryCurLongPressObj();
    this.#pressLabel = nameOver(this.panel, node, text);
  }

  destoryCurLongPressObj(): void {
    this.#pressLabel?.destroy();
    this.#pressLabel = undefined;
  }

  // ---- title ----

  /** Writes the panel's title. One that is too long slides to and fro. */
  scrollTitleLabel(title: Node, text: string | number): void {
    this.#stopSliding();
    this.setTitleLabel(title, text);
    const box = title.child('Rotation');
    const label = box?.child('Label') as Label | undefined;
    if (!box || !label?.text || label.width < box.width) return;
    box.clip = true;
    if (label.text.length > 7) this.startScrollLoop(label, 0, box.width - label.width);
  }

  setTitleLabel(title: Node, text: string | number): void {
    writeTitle(title, text);
  }

  startScrollLoop(label: Node, start: number, end: number): void {
    this.#stopSliding();
    this.#endSliding = slideLabel(label, start, end, this.name);
  }

  #stopSliding(): void {
    this.#endSliding?.();
    this.#endSliding = undefined;
  }
}
