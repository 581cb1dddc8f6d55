import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { clock, device, stage } from '../../src/engine/index.ts';
import { C2SMsgName } from '../../src/net/proto.gen.ts';
import { textsOf } from '../harness/texts.ts';

/** A price was seen if it was there at a look this long ago, in milliseconds. Looks are taken between gestures. */
const LOOK = 600;
/** A reply that takes longer belongs to no gesture any more, in milliseconds. */
const SLOW = 20_000;
/** A choice may be heard, then some news, then be taken. */
const MEMORY = 8;
/** Milliseconds for which a typed text must have been said: a key that bounces is faster than any ear. */
const BOUNCE = 250;

/** Words that the client may write on the console: a connection broke, the server refuses, a list hasn't come yet. */
export const usual =
  /更新时间|Send attempt while disconnected|Maximum reconnection|心跳超时|Received Error Message|当前无选中按钮|Eggs come too quickly|无法到达目标位置/;

/** The client sends these by itself. */
const automatic: readonly (string | undefined)[] = ['C2S_HeartbeatRequest', 'C2S_RewardShown', 'C2S_Role_SetGameIntro'];

interface Moment {
  readonly time: number;
  readonly text: string;
}

/** Numbers may run while a player decides, and signs are written otherwise than said. */
const lettersOf = (text: string): string => text.replace(/&\w+;|[^\p{L}]/gu, '');

const has = (text: string, count: number): boolean => new RegExp(`(^|\\D)${count}(\\D|$)`).test(text);

/** What a double tap chooses: the first words of the entry. */
const chosen = ({ curButton, curButtonList, curIndex }: PanelControl): string =>
  (curButton ?? curButtonList[curIndex])?.TTS.replace(/<.*?>/g, '').split(/[,，]/)[0] ?? '';

/**
 * Looks over a player's shoulder, in a test or in a browser's page. What a gesture closes must have been there when the
 * gesture began; the gems that it pays must have been heard by then, or seen for a while. By ear, what it chooses and
 * what was typed must have been heard.
 */
export class Witness {
  readonly #spoken: Moment[] = [];
  readonly #shown: Moment[] = [];
  /** When the gestures began that have asked the server for something. */
  #asked: number[] = [];
  /** When the player's finger came down, and what was in front then. */
  #began = 0;
  #front?: PanelControl;
  /** The guide has named the next step itself, and may end with it. */
  #isGuided = false;
  #gems?: number;
  #isTouching = false;
  /** What a double tap by ear is choosing. */
  #choice?: string;
  #isClosed = false;
  #faults: string[] = [];

  /** `character`: the milliseconds that the voice takes for one. */
  constructor(private readonly character: number) {
    const { speak } = device.speech;
    device.speech.speak = (text, ...more) => {
      this.#spoken.push({ time: clock.now, text });
      speak(text, ...more);
    };
    const touch = stage.touch.bind(stage);
    stage.touch = (type, id, x, y, time = clock.now) => {
      const { curCtrl } = game.PanelManager;
      if (!this.#began) [this.#began, this.#front] = [time, curCtrl];
      this.#isTouching = true;
      const stop = curCtrl && this.#watch(curCtrl);
      try {
        touch(type, id, x, y, time);
      } finally {
        this.#isTouching = false;
        stop?.();
      }
    };
    const { PanelManager, WebSocketManager } = game;
    const close = PanelManager.closePanelAndOpenParent.bind(PanelManager);
    PanelManager.closePanelAndOpenParent = (panel, args) => {
      const closed = typeof panel === 'string' ? PanelManager.getPanelCtrl(panel) : panel;
      if (this.#isTouching && !this.#isClosed && closed !== this.#front)
        this.#note(`${closed?.name} was closed before it was there`);
      // It may have closed others, too.
      this.#isClosed ||= this.#isTouching;
      close(panel, args);
    };
    const send = WebSocketManager.sendProto.bind(WebSocketManager);
    WebSocketManager.sendProto = (id, record) => {
      const name = C2SMsgName[id];
      if (!automatic.includes(name)) this.#asks(`${name}`, record);
      send(id, record);
    };
  }

  /** Notes what a double tap chooses on the panel. */
  #watch(panel: PanelControl): () => void {
    panel.doubleClickEvent = () => {
      this.#choice = chosen(panel);
      stop();
      panel.doubleClickEvent();
      this.#choice = undefined;
    };
    const stop = () => void delete (panel as Partial<PanelControl>).doubleClickEvent;
    return stop;
  }

  #note(fault: string): void {
    if (!this.#faults.includes(fault)) this.#faults.push(fault);
  }

  #asks(name: string, record: object): void {
    if (this.#asked.at(-1) !== this.#began) this.#asked.push(this.#began);
    if (this.#choice === undefined || this.#isGuided) return;
    const isHeard = (words = '', until = this.#began) => {
      const before = this.#spoken.filter(({ time }) => time <= until).map(({ text }) => lettersOf(text));
      // What is said again and again, such as that nothing more can be chosen, takes up no more room.
      const heard = [...new Set(before.reverse())].slice(0, MEMORY);
      return heard.some((text) => text.includes(lettersOf(words)));
    };
    if (!isHeard(this.#choice)) this.#note(`${name} was sent by "${this.#choice}", which was not heard`);
    for (const [field, text] of Object.entries(record))
      if (typeof text === 'string' && field !== 'platform_id' && !isHeard(text, this.#began - BOUNCE))
        this.#note(`${name} has sent "${text}", which was not heard`);
  }

  /** The player begins a gesture. */
  begin(): void {
    this.look();
    this.#began = 0;
    this.#isGuided = game.RookieManager.isRookie();
    this.#isClosed = false;
    this.#faults = [];
  }

  /** The gesture is over. Returns what it did that the player couldn't mean; `gems` are left. */
  end(gems: number): string[] {
    this.look();
    const paid = (this.#gems ?? gems) - gems;
    this.#gems = gems;
    if (paid > 0 && !this.#asked.some((time) => this.#knew(paid, time))) this.#note(`${paid} gems were paid unknown`);
    // What happens to the player before the next gesture takes its own time.
    this.#asked = this.#asked.filter((time) => time > clock.now - SLOW);
    return this.#faults;
  }

  /** The last speeches, with the time since the gesture began. */
  get heard(): string[] {
    return this.#spoken.slice(-MEMORY).map(({ time, text }) => `${Math.round(time - this.#began)} ms: ${text}`);
  }

  /** Notes what is on the screen. */
  look(): void {
    const { curCtrl } = game.PanelManager;
    const text = textsOf(curCtrl?.panel).join('\n');
    if (text !== this.#shown.at(-1)?.text) this.#shown.push({ time: clock.now, text });
    this.#shown.splice(0, this.#shown.length - 50);
    this.#spoken.splice(0, this.#spoken.length - 50);
  }

  /** Whether the number was heard, or in sight for a while, at that time. */
  #knew(count: number, time: number): boolean {
    if (game.AccessHandler.isAccessibility)
      return this.#spoken.some((speech) => has(speech.text.slice(0, (time - speech.time) / this.character + 1), count));
    const looks = this.#shown.filter((look) => look.time <= time);
    const first = looks.findLastIndex((look) => look.time <= time - LOOK);
    return looks.slice(Math.max(first, 0)).every(({ text }) => has(text, count));
  }
}
