import { type Direction, isSideways } from '../core/Direction.ts';
import { game } from '../core/game.ts';
import { type Say, Sound } from '../core/named.gen.ts';
import type { PanelKey } from '../core/PanelConfig.ts';
import { PanelControl } from '../core/PanelControl.ts';
import { REACTION } from '../core/TouchHandler.ts';
import { errorText, type FocusItem } from '../core/words.ts';
import {
  Button,
  clock,
  isGround,
  isWithin,
  type List,
  listRow,
  listsOn,
  Node,
  report,
  stage,
  type Touch,
} from '../engine/index.ts';
import { type Answers, type Requests, S2CMsgDefine } from '../net/proto.gen.ts';
import type { ShownThing } from './shared/dialogArgs.ts';
import { Errand, type Errands } from './shared/Errand.ts';
import { asksServer, askToWait, refuseForNow, sayMeanwhile, Waiting } from './shared/waiting.ts';

export type { News } from '../core/News.ts';

/** The actions of nodes and spoken entries, by name. Each gets the record behind the row or the entry. */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export type Actions = Readonly<Record<string, (record: any) => void>>;

/** One action for nodes whose names end with a number, from `first`. */
export const numbered = (name: string, count: number, act: (place: number) => void, first = 0): Actions =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`${name}${first + i}`, () => act(first + i)]));

/** The answer with its request's name. */
type AnswerTo<K> = K extends `C2S_${infer Name}` ? Extract<`S2C_${Name}`, keyof Answers> : never;

/** The panel's actions for answers of the server. The managers have heard them before. */
export type Hearing = { readonly [K in keyof Answers]?: (event: { readonly data: Answers[K] }) => void } & {
  /**
   * A request was refused, perhaps another one. By now all are answered, so what still waits was refused. `isTold`: the
   * player knows, because the server hasn't just left the answer out.
   */
  readonly refused?: (isTold: boolean) => void;
};

/** Lets a panel hear answers until it closes. Repeated calls with the same record count once. */
export function hear(ctrl: PanelControl, answers: Hearing): void {
  const { refused, ...messages } = answers;
  if (refused) stage.on('WebSocket_Refused', refused, ctrl);
  for (const [name, answer] of Object.entries(messages)) {
    const id = String(S2CMsgDefine[name as keyof Answers]);
    stage.on(id, answer, ctrl);
    stage.on(id, showAnew, ctrl);
  }
}

/** Prices on the screen may have changed. */
const showAnew = (): void => game.Perception.showAnew();

/** The `data` of the tapped row or of the spoken entry. */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export const recordOf = (target: object, extra?: object): any =>
  target instanceof Node ? listRow(target)?.record.data : (extra as FocusItem | undefined)?.data;

/** What is said about the outcome of a request waits by itself, so that the entry can follow. */
const OUTCOME = 'Panel_Outcome';

/** What distinguishes an entry from others of the same name. */
const idOf = ({ about, data, gameObj }: FocusItem): unknown => about ?? data?.id ?? gameObj.index;

/** Buttons that lead back without an action of their own. */
const leadsBack = new Set(['BackButton', 'CloseButton']);

/**
 * Where a player by ear last asked the server: the panel, and its level and entry. `isAnswer`: the player answered a
 * question there, which impatient double taps would ask and answer once more.
 */
let askedAt: readonly [panel?: object, place?: string, isAnswer?: boolean] = [];

/** The panel that took the last press. */
let pressed: PanelControl;

const placeOf = ({ curButtonList, curIndex, curLevel }: PanelControl): string =>
  [curLevel, curIndex, curButtonList[curIndex]?.gameObj.name].join();

/** A panel that opens while a step is under way doesn't hear what the step has changed, so it is drawn anew then. */
function renewLater(): void {
  const { curCtrl } = game.PanelManager;
  const { amounts } = game.ItemManager;
  game.WebSocketManager.whenAnswered(() => {
    if (curCtrl?.isInFront && amounts !== game.ItemManager.amounts) curCtrl.renew();
  });
}

/** The usual kind of screen: actions for its nodes, and answers to the server's messages. */
export class Panel<Key extends PanelKey = PanelKey> extends PanelControl<Key> {
  /** How to play here, a `uiId` of "GameIntro"; `QueryBtn` opens it. */
  protected readonly help?: number;

  /** None is needed for buttons that lead back or to the help, and for entries that only give information. */
  protected readonly actions: Actions = {};
  protected readonly answers: Hearing = {};
  /** A request is on its way that must not go out twice. A refusal or a new opening ends that, else the panel itself. */
  protected isAsked = false;
  /** Hears the answer that leads on. Only the last request does. */
  #lead?: (event?: { readonly data: never }) => void;
  readonly #waiting = new Waiting();

  /** Nodes whose spoken entry has another name; '' for a button that needs none. */
  protected readonly found: Readonly<Record<string, string>> = {};
  /** Boxes whose nodes all belong to one spoken entry. */
  protected readonly foundIn: Readonly<Record<string, string>> = {};

  /** For the entries of this name, the list on the screen that scrolls along with the focus. */
  protected readonly follows: Readonly<Record<string, string>> = {};

  /** Makes the spoken list of each level, from the first one. */
  protected readonly levels: readonly (() => FocusItem[])[] = [];

  /** The lists contain times or numbers that change, so each is made anew before it is heard. */
  protected readonly isTimed: boolean = false;

  /** Entries that the main task asks for. Players whom it has sent here begin there, by ear. */
  protected readonly errands: Errands = {};
  #errand?: Errand;

  override initialize(key: PanelKey, view: Node, parent?: PanelControl, parentArgs?: unknown): void {
    super.initialize(key, view, parent, parentArgs);
    if (Object.keys(this.news).length) {
      game.RedPointManager.checkNews(this);
      view.on('drawn', (cell: Node) => game.RedPointManager.handleRedPoint(this, cell));
    }
    this.ready();
  }

  /** Called once, when the panel has its view. */
  protected ready(): void {}

  /** Runs now and then every second, until the panel closes. */
  protected everySecond(run: () => void): void {
    game.TimerManager.addInterval(this.own(this.name), 1000, run);
  }

  /** Draws the dots of its news. */
  override showNews(): void {
    if (this.isOpen) game.RedPointManager.handleRedPoint(this);
  }

  override onClose(): void {
    super.onClose();
    this.#errand = undefined;
    if (askedAt[0] === this) askedAt = [];
  }

  // biome-ignore lint/suspicious/noExplicitAny: each panel has arguments of its own
  override onOpen(openArgs?: any): void {
    const isSent = game.RookieManager.isSent || game.RookieManager.isRookie();
    if (isSent && game.AccessHandler.isAccessibility) this.#errand ??= new Errand(this.errands);
    this.isAsked = false;
    game.TipsManager.endWait();
    super.onOpen(openArgs);
  }

  /** Adds the news of a red dot, as it is at this moment. */
  override getTTS(): string {
    const list = this.isTimed && this.levels[this.curLevel - 1]?.();
    if (list) this.curButtonList = list;
    const asked = this.#errand?.find(this.curButtonList, this.curLevel);
    if (asked !== undefined) this.selectButton(asked);
    const focused = this.curButtonList[this.curIndex];
    if (focused) game.RedPointManager.handleRedPointByA11y(this.name, [focused]);
    return super.getTTS();
  }

  /** Goes to a level of the spoken list, and makes all lists up to it anew. Without `focus` each keeps its own. */
  enter(level: number, focus?: number): void {
    const last = [...this.indexList];
    last[this.curLevel] = this.curIndex;
    if (focus !== undefined) last[level] = focus;
    if (level !== this.curLevel) this.removeAccessibilityBorder();
    this.forgetAll();
    for (const [i, build] of this.levels.slice(0, level).entries()) {
      if (i) this.setButtonList(build(), last[i + 1]);
      else {
        this.curButtonList = build();
        this.curIndex = last[1] ?? 0;
      }
    }
  }

  /** Goes to a level, and says its focused entry. */
  enterAloud(level: number, focus?: number): void {
    this.enter(level, focus);
    this.speakCurTTS();
  }

  override addListener(): void {
    stage.on('WebSocket_Refused', this.#endWait, this);
    stage.on('WebSocket_Repeated', this.#refusePress, this);
    stage.on('WebSocket_Heard', this.showNews, this);
    hear(this, this.answers);
  }

  #endWait(isTold: boolean): void {
    this.isAsked = false;
    if (!isTold) this.#lead?.();
    this.#lead = undefined;
  }

  /** An impatient press doesn't sound like one more payment, also in a box that has closed by now. */
  #refusePress(): void {
    pressed.clickAudio = Sound.refused;
  }

  /** The panel shows the present state, unless it answers the return itself. */
  override renew(): void {
    if (!this.isSteady && !this.answers.S2C_EnterGameResponse) this.openAnew();
  }

  override resume(): void {
    super.onOpen(this.openArgs);
    const { WebSocketManager } = game;
    const { asked } = WebSocketManager;
    this.silently(() => (this.answers.S2C_EnterGameResponse ? this.openAnew() : this.renew()));
    // The player doesn't wait for what the panel has requested by itself.
    WebSocketManager.asked = asked;
    this.speakCurTTS();
  }

  /** Says the focused entry after the present words, unless the player has heard it by then. */
  tellAfterwards(): void {
    const { tellings } = this;
    game.TTSManager.whenQuiet(this, () => {
      const isTold = tellings !== this.tellings || game.TTSManager.isLast(this.getTTS());
      if (this.isInFront && !isTold) this.speakCurTTS();
    });
  }

  /**
   * Does the same as when a panel over this one has closed. But lists stay where they are, and so does the player at the
   * focused entry, which is heard only if it has changed.
   */
  protected openAnew(): void {
    const { choice, curLevel, curIndex, curButton } = this;
    const focused = this.curButtonList[curIndex];
    const lists = listsOn(this.panel).map((list) => ({ list, x: list.scrollX, y: list.scrollY }));
    this.setButtonList();
    this.silently(() => this.onOpen());
    showAnew();
    this.showNews();
    if (!this.isInFront) return;
    for (const { list, x, y } of lists) if (!list.destroyed) Object.assign(list, { scrollX: x, scrollY: y });
    const isBack = focused && this.returnTo(focused, curLevel, curIndex);
    this.curButton = curButton;
    if (!isBack || this.choice !== choice) this.speakCurTTS();
  }

  /** Returns to an entry and its level, if it still exists. It is looked for at its old place first. */
  protected returnTo(entry: FocusItem, level: number, index: number): boolean {
    const isHere = level === this.curLevel;
    const list = isHere ? this.curButtonList : (this.levels[level - 1]?.() ?? []);
    const isSame = (one?: FocusItem) => one?.gameObj.name === entry.gameObj.name && idOf(one) === idOf(entry);
    const place = isSame(list[index]) ? index : list.findIndex(isSame);
    if (place < 0) return false;
    if (isHere) this.selectButton(place);
    else this.enter(level, place);
    return true;
  }

  /** Shows a thing, how much there is of it, and where to get it. */
  protected readonly showThing = (thing?: ShownThing): void => {
    if (thing) this.openOver('Dialog', [5, [thing]]);
  };

  /** Shows another player's card once the server has sent it. */
  protected readonly showPlayer: Hearing['S2C_Role_Detail'] = ({ data }): void => {
    if (!this.isLate('C2S_Role_Detail', { targetId: data.roleId })) this.openOver('FriendInfo', [data, data.role_type]);
  };

  /** Says a text and calls `then` at the end, unless the player has left. Newer words come before it. */
  protected whenSaid(id: Say, then: () => void): void {
    game.TTSManager.publicTTS(id, () => queueMicrotask(() => this.isInFront && then()));
  }

  /**
   * Goes back, and then takes a step: the panel below is in front again for the answer, and can open the next one. What
   * the step says is heard.
   */
  protected backFor(step?: () => void): void {
    this.back();
    const { speeches } = game.TTSManager;
    step?.();
    if (game.WebSocketManager.isStepUnderWay && speeches === game.TTSManager.speeches) this.#hush();
  }

  /** The panel below leaves the word to the answer. */
  #hush(): void {
    const { curCtrl } = game.PanelManager;
    if (curCtrl !== this.parent) return;
    game.TTSManager.stopTTS();
    sayMeanwhile(() => {
      if (game.WebSocketManager.isStepUnderWay) askToWait();
      else curCtrl?.speakCurTTS();
    });
  }

  /** What a button or an entry does here, if anything. */
  actionOf(name: string): Actions[string] | undefined {
    const { actions, help } = this;
    if (actions[name]) return actions[name];
    if (leadsBack.has(name)) return () => this.back();
    return name === 'QueryBtn' && help ? () => this.openOver('GamePlay', [help]) : undefined;
  }

  override onClick(target: { name: string }, extra?: object): void {
    const { name } = target;
    const act = this.actionOf(name);
    if (act) {
      const { refusals } = this;
      game.Perception.turns++;
      act(recordOf(target, extra));
      // A player who was refused something still waits for what was asked before.
      if (refusals !== this.refusals) game.Perception.turns--;
    } else if ((extra as FocusItem | undefined)?.gameObj) this.speakCurTTS();
    else if (target instanceof Button) report(`${this.name}: ${name} does nothing`);
  }

  /** Called first for each swipe: changes a count in place of the focus. Returns whether there is one to change. */
  protected counts(_direction: Direction, _fingers: 1 | 2): boolean {
    return false;
  }

  /** On a slow connection the player may be elsewhere before the answer comes. It doesn't lead on then. */
  get hasGoneOn(): boolean {
    const [panel, place] = askedAt;
    return game.Perception.hasGoneOn || (panel === this && place !== placeOf(this));
  }

  /** The same for both senses, where an answer to this request would open a panel over what was pressed since. */
  isLate<K extends keyof Requests>(request: K, about?: Partial<Requests[K]>): boolean {
    return this.hasGoneOn || game.WebSocketManager.isLate(request, about);
  }

  /**
   * Requests something that the server also sends by itself. Only this answer calls `on`, after `answers` have got it,
   * and not if the player has gone elsewhere. Without an answer the player is told. Name the answers that don't have the
   * request's name.
   */
  askFor<K extends keyof Requests, A extends keyof Answers = AnswerTo<K>>(
    request: K,
    on: (answer: Answers[A]) => void,
    ...answers: A[]
  ): void {
    const { line } = game.WebSocketManager;
    // Something else that was pressed since may ask for the same, so `isLate` wouldn't tell.
    const turns = ++game.Perception.turns;
    const lead = (answer?: { readonly data: Answers[A] }) => {
      if (this.#lead !== lead || line !== game.WebSocketManager.line) return;
      this.#lead = undefined;
      if (this.hasGoneOn || turns < game.Perception.turns) return;
      if (!answer) return this.refuse(errorText());
      on(answer.data);
      showAnew();
    };
    this.#lead = lead;
    const own = request.replace('C2S', 'S2C') as A;
    for (const answer of answers.length ? answers : [own]) stage.once(String(S2CMsgDefine[answer]), lead, this);
    game.SenderService[request]();
  }

  /** Says what came of a request. Players who have gone on first hear where they are. */
  sayOutcome(words: string): void {
    const say = () => {
      game.TTSManager.TTSSpeak(words);
      game.Perception.report(words);
    };
    if (this.hasGoneOn) game.TTSManager.whenQuiet(OUTCOME, say);
    else say();
  }

  /** The entry has asked a question, and the server still has to reply to what the player has answered. */
  get #isAnswered(): boolean {
    const [panel, place, isAnswer] = askedAt;
    const isHere = panel === this && place === placeOf(this) && !this.curButton;
    return !!isAnswer && isHere && game.WebSocketManager.isStepUnderWay;
  }

  /** If this is a question, the focus begins on its answer, and need not move before a double tap gives it. */
  protected get beginsOnAnswer(): boolean {
    return true;
  }

  override doubleClickEvent(): void {
    // An impatient player would hear the same question again, and might pay or sell twice.
    if (this.#isAnswered) return refuseForNow(this);
    const { beginsOnAnswer } = this;
    pressed = this;
    if (!asksServer(() => super.doubleClickEvent())) return;
    // A question has closed by now, and the player is back at the entry that asked it.
    const panel = this.isOpen ? this : this.parent;
    askedAt = panel ? [panel, placeOf(panel), panel !== this && beginsOnAnswer] : [];
    this.#waiting.tell();
  }

  /** Players who tap on through a story haven't seen a box yet that has just come, and that a tap anywhere closes. */
  override tapEvent(target: Node, touch: Touch): void {
    if (game.Perception.isNew && isGround(target)) this.clickAudio = 0;
    else this.runTap(() => super.tapEvent(target, touch));
  }

  override runTap(run: () => void): void {
    const { turns } = game.Perception;
    pressed = this;
    if (asksServer(run)) return this.#waiting.show();
    if (turns === game.Perception.turns) return;
    game.Perception.hasGoneOn = game.WebSocketManager.isWaiting;
    if (!this.isInFront && game.WebSocketManager.isStepUnderWay) renewLater();
  }

  /** The present touch came so soon after a moment of the steady clock that it was meant for what was there before. */
  protected isMeantBefore(moment: number, reaction = REACTION): boolean {
    const touchedAgo = clock.now - game.Perception.touched;
    return clock.steady - touchedAgo - moment < reaction;
  }

  override doubleSwipeEvent(direction: Direction): void {
    if (!this.counts(direction, 2)) super.doubleSwipeEvent(direction);
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.counts(direction, 1)) return;
    super.oneSwipeEvent(direction, speak);
    if (!isSideways(direction)) return;
    const { name = '', index } = this.curButtonList[this.curIndex]?.gameObj ?? {};
    const list = this.follows[name];
    if (list && index !== undefined) (this.panel as Node).find<List>(list)?.scrollTo(index);
  }

  override oneTouchEvent(node: Node): void {
    const name = this.entryAt(node);
    // A title that belongs to an entry isn't read for itself: the entry's words would cut it off.
    if (!this.#enterFound(name)) super.oneTouchEvent(node);
    this.focusFound(node, name);
  }

  /** The node may belong to an entry of another level. Returns whether there is one. */
  #enterFound(name: string): boolean {
    const has = (list: readonly FocusItem[]) => list.some(({ gameObj }) => gameObj.name === name);
    if (has(this.curButtonList)) return true;
    const level = this.levels.findIndex((build) => has(build())) + 1;
    if (level) this.enter(level);
    this.#errand?.leave(this.curLevel);
    return level > 0;
  }

  /** The name of the entry that belongs to a node. */
  protected entryAt(node: Node): string {
    const [, entry] = Object.entries(this.foundIn).find(([box]) => isWithin(node, box)) ?? [];
    return entry ?? this.found[node.name] ?? node.name;
  }
}
