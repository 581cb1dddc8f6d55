import { game } from '../core/game.ts';
import { clock, device, stage } from '../engine/index.ts';
import { decode, encode } from './codec.ts';
import { Heartbeat } from './Heartbeat.ts';
import './needs.ts';
import { patiently } from './patiently.ts';
import {
  asking,
  C2SMsgDefine,
  C2SMsgName,
  paying,
  type Requests,
  type S2C_PushReward,
  S2CMsgName,
} from './proto.gen.ts';
import { Refusals } from './Refusals.ts';
import { type Address, Sockets } from './Sockets.ts';
import { shown } from './trafficLog.ts';
import { Unanswered } from './Unanswered.ts';

/** Milliseconds that a server has to answer the first call. */
const PATIENCE = 20_000;

/** What a server sends at once arrives within this many milliseconds. */
const BURST = 50;

/** The timer task that calls again after a loss. */
const RECONNECT = { task: 'Reconnect_WebSocket', every: 2000, tries: 5 };

/** Requests within this many milliseconds come from the same press. */
const PRESS = 300;

/** The server doesn't know the account, or no complete role of it. */
const NO_ACCOUNT = 92;

/** Errors after which the player has to start again. */
const fatal = new Set([3, 4, 5, 6, 17, 18, 19, 20, NO_ACCOUNT, 99, 129, 130, 147, 148, 149, 150, 151, 152, 153, 154]);

/**
 * The states of the connection, and what follows each. From all of them `StartConnect` leads to 'connecting', `cancel`
 * to 'idle', and a fatal error to 'ended'.
 */
type State =
  /** There is no connection yet. */
  | 'idle'
  /** The first call is under way. Then 'linked', or 'idle' if it fails. */
  | 'connecting'
  /** Open, while the player makes a role or enters. Then 'in game'. */
  | 'linked'
  | 'in game'
  /** An open connection was lost, and calls are under way. Then 'relinking' or again 'linked', or 'ended' if all fail. */
  | 'reconnecting'
  /** Open again, while the player comes back to the game. Then 'in game', or 'ended' if the server refuses. */
  | 'relinking'
  /**
   * An open connection failed with an error, or was lost while the player was away. The next request, one without an
   * answer, or the player's return leads to 'reconnecting'.
   */
  | 'detached'
  /** Closed until the player starts again. */
  | 'ended';

const open: readonly State[] = ['linked', 'in game', 'relinking'];

/** In these states there is nothing to lose. */
const closed: readonly State[] = ['idle', 'connecting', 'ended'];

/** These requests are sent again by themselves, so their loss doesn't matter. */
export const renewed: ReadonlySet<string> = new Set([
  'C2S_HeartbeatRequest',
  'C2S_EnterGameRequest',
  'C2S_RewardShown',
  'C2S_MetronomeGame_Update',
  'C2S_CarveTapGame_Over',
  'C2S_FlopGame_Update',
  'C2S_DistractingGame_Update',
]);

/**
 * The client's one connection to the game server. A request is a frame of its id (four bytes) and its body;
 * an answer has its id in the first byte and its body from the fifth on.
 */
export class WebSocketManager {
  #state: State = 'idle';
  /** The player was in the game since the first opening. */
  #hasEntered = false;
  /**
   * Panels hear the messages: after a connection has closed, only once the player is back. `#drop` doesn't change this.
   */
  #isPushEvent = false;
  /** Reconnections go to the same server. */
  #server!: Address;
  /** Called after the first opening. If the call fails, the stage gets "WebSocket_Unreachable". */
  #whenOpen?: () => void;
  #retryCount = 0;
  /** The number of connections in a row on which the server has said nothing. */
  #silences = 0;
  /** Requests that were lost with the connection, or whose answers were. */
  #lost: readonly string[] = [];
  /** A press has just been lost, and may ask for more. */
  #isPressed = false;
  readonly #unanswered = new Unanswered();
  readonly #refusals = new Refusals();
  readonly #sockets = new Sockets({
    onOpen: () => this.#onOpen(),
    onMessage: (frame) => this.#onMessage(frame),
    onError: (reason) => this.#onError(reason),
    onClose: () => this.#onClose(),
  });
  readonly #heartbeat = new Heartbeat({
    beat: () => this.#beat(),
    isLate: () => this.#checkLine(),
    isDead: () => {
      console.error('心跳超时，强制重连');
      // A server may accept each connection and never answer.
      if (++this.#silences < RECONNECT.tries) this.#drop();
      else this.#end();
    },
  });

  constructor() {
    // The connection of an app in the background may die without a word, or that of a phone in a tunnel.
    for (const event of ['focus', 'online']) stage.on(event, this.#checkLine, this);
  }

  get isConnected(): boolean {
    return open.includes(this.#state);
  }

  /** The player comes back after a loss. The server sends everything again, and panels learn at the end what was lost. */
  get isReturning(): boolean {
    return this.#state === 'relinking' || this.#lost.length > 0;
  }

  /** The number of connections that have opened so far. A request on one is never answered on the next. */
  line = 0;

  /** The number of requests so far, with those that aren't sent again because they are under way. */
  asked = 0;
  /** The last request of each name, and how often the player had turned to something else by then. */
  readonly #last = new Map<
    string,
    { readonly line: number; readonly turns: number; readonly record: Readonly<Record<string, unknown>> }
  >();

  /**
   * Whether the player has turned to something else since this request, or has made it again `about` something else. The
   * answer leads on no more.
   */
  isLate<K extends keyof Requests>(request: K, about: Partial<Requests[K]> = {}): boolean {
    const last = this.#last.get(request);
    // On the next connection the server tells much by itself.
    if (!last || last.line < this.line || last.turns < game.Perception.turns) return true;
    return Object.entries(about).some(([key, value]) => last.record[key] !== value);
  }

  /** Whether the server still has to answer something. */
  get isWaiting(): boolean {
    return this.#unanswered.names.some((name) => !renewed.has(name));
  }

  /** Whether the server still has to answer this request. */
  awaits(request: keyof Requests): boolean {
    return this.#unanswered.names.includes(request);
  }

  /** Whether a step of the player is still under way. */
  get isStepUnderWay(): boolean {
    return this.#unanswered.names.some((name) => !renewed.has(name) && !asking.has(name));
  }

  /** The present refusal has the same reason as one before, of the same press. Nobody has to hear it twice. */
  isToldAgain = false;

  /** Milliseconds that the last answer took. */
  get pace(): number {
    return this.#unanswered.pace;
  }

  // ---- the first call ----

  StartConnect(host: string, port: number, connected: () => void, secure = false): void {
    this.cancel();
    this.#state = 'connecting';
    this.#hasEntered = false;
    this.#silences = 0;
    this.#lost = [];
    this.#server = { host, port, secure };
    this.#whenOpen = connected;
    this.#sockets.call(this.#server);
    patiently(PATIENCE, () => this.#state === 'connecting' && this.#whenOpen === connected && this.#giveUp());
  }

  #giveUp(): void {
    this.cancel();
    stage.raise('WebSocket_Unreachable');
  }

  /** Ends the connection and all calls for one. */
  cancel(): void {
    game.TimerManager.removeTask(RECONNECT.task);
    this.#hangUp();
    this.#state = 'idle';
  }

  // ---- open ----

  #onOpen(): void {
    console.log('WebSocket connected successfully');
    this.line++;
    game.TimerManager.removeTask(RECONNECT.task);
    this.#forgetLine();
    this.#retryCount = 0;
    device.shell?.onNetwork?.(this.#onNetwork);
    const isFirst = this.#state === 'connecting';
    if (this.#hasEntered) {
      this.#state = 'relinking';
      this.#heartbeat.start();
    } else {
      this.#state = 'linked';
      this.#isPushEvent = true;
      this.#heartbeat.start(this.#tellReturn);
    }
    if (isFirst) this.#whenOpen?.();
    else game.LoginManager.loginCallback(true);
  }

  /** A request that is under way already isn't sent again. If it is a payment, the stage gets "WebSocket_Repeated". */
  sendProto(id: number, record: object): void {
    const name = C2SMsgName[id];
    if (!name) throw new Error(`sendProto: Unregistered message ID: ${id}`);
    if (!this.isConnected) return this.#lose(name);
    if (name !== 'C2S_HeartbeatRequest') {
      this.asked++;
      game.Perception.hasGoneOn = false;
      this.#last.set(name, { line: this.line, turns: game.Perception.turns, record: { ...record } });
      this.#refusals.ask(!this.isWaiting);
      if (this.#unanswered.repeats(name, record)) {
        if (paying.has(name)) stage.raise('WebSocket_Repeated');
        return;
      }
    }
    const body = encode(name, record);
    const frame = new Uint8Array(4 + body.length);
    new DataView(frame.buffer).setUint32(0, id);
    frame.set(body, 4);
    this.#sockets.send(frame);
    this.#heartbeat.awaitAnswer();
    console.log(`Send message [${name}] ID ${id}, data: ${shown(name, record)}`);
  }

  #beat(): void {
    if (this.isConnected)
      this.sendProto(C2SMsgDefine.C2S_HeartbeatRequest, { serial_num: 0, ctime: Math.floor(clock.now / 1000) });
  }

  /** Calls back when the server has answered all requests until now. If the connection is lost before, it never does. */
  whenAnswered(run: () => void): void {
    this.#heartbeat.send(run);
  }

  /** A frame that can't be read, or that causes an error, doesn't harm the next one. */
  #onMessage(frame: Uint8Array): void {
    const { hasGoneOn } = game.Perception;
    try {
      this.#receive(frame);
    } catch (error) {
      console.error(error);
    }
    // What the client requests because of a message isn't a new step of the player.
    game.Perception.hasGoneOn = hasGoneOn;
  }

  /** The managers are up to date when the panels hear a message. */
  #receive(frame: Uint8Array): void {
    const msgId = frame[0] ?? 0;
    const name = S2CMsgName[msgId];
    if (!name) throw new Error(`MessageReceived: Unregistered message ID: ${msgId}`);
    const data = decode(name, frame.subarray(4));
    if (name === 'S2C_ErrorResponse')
      console.error(`Received Error Message: msgId = ${msgId} data = ${shown(name, data)}`);
    else console.log(`Received Message[${name}] : msgId =${msgId}, data =${shown(name, data)}`);

    this.#silences = 0;
    this.#unanswered.hear(name);
    this.#heartbeat.hear(name === 'S2C_HeartbeatResponse', this.#unanswered.names.length > 0);
    // The dialog gives the reason, once and in full. A player who isn't let in again would be refused everything else.
    if ('error_code' in data && (fatal.has(data.error_code) || this.#state === 'relinking'))
      return this.#end(data.error_code);
    if ('error_code' in data) this.isToldAgain = this.#refusals.repeats(data.error_code);
    const { isReturning } = this;
    if (name === 'S2C_EnterGameResponse') {
      this.#state = 'in game';
      this.#hasEntered = true;
      this.#isPushEvent = true;
    }
    game.MessageManager.handleServerMessage(msgId, data);
    const tell = () => {
      stage.raise(String(msgId), { msgId, data });
      stage.raise('WebSocket_Heard');
    };
    if (this.#isPushEvent && 'is_answer' in data) this.#tellReward(data, tell);
    else if (this.#isPushEvent) tell();
    if (name === 'S2C_ErrorResponse') this.#tellRefusal(true);
    // The panels have sent their requests by now.
    if (name === 'S2C_EnterGameResponse') this.#endEntry(isReturning);
  }

  /** Panels take a reward for the answer to their own request, so what comes by itself is shown without them. */
  #tellReward({ note, is_answer }: S2C_PushReward, tell: () => void): void {
    if (note && !is_answer) return;
    // Some servers answer after the reward, which may open a panel over the one that has to hear the answer. With a
    // number it comes after the answer, and would be shown by itself at once if no panel took it.
    const isEarly = !note && this.isStepUnderWay && clock.steady - this.#unanswered.answered > BURST;
    if (isEarly) clock.after(BURST, tell);
    else tell();
  }

  /**
   * Panels don't get the messages of a return. But others may have done something meanwhile, or the player on another
   * device, so the one in front is renewed.
   */
  #endEntry(isReturn: boolean): void {
    if (this.#lost.length) this.whenAnswered(this.#tellReturn);
    else if (isReturn) game.PanelManager.curCtrl?.renew();
  }

  /**
   * A refusal doesn't say what it answers, and an answer may be left out. Once nothing else is under way, the stage gets
   * "WebSocket_Refused": a request that still waits then was refused. `isTold`: the server has given a reason.
   */
  #tellRefusal(isTold: boolean): void {
    const { count } = this.#unanswered;
    this.whenAnswered(() => {
      if (count !== this.#unanswered.count) return this.#tellRefusal(isTold);
      this.#unanswered.forget();
      stage.raise('WebSocket_Refused', isTold);
    });
  }

  readonly #tellReturn = (): void => {
    const lost = this.#lost;
    this.#lost = [];
    // The listeners learn whether a step of the player was among them.
    if (lost.length) stage.raise('WebSocket_Back', !lost.every((name) => asking.has(name)));
  };

  // ---- lost ----

  #onError(reason: unknown): void {
    console.log('WebSocket error:', reason);
    // Phones may report only after the player's return that they have closed the connection. It is being checked by then,
    // and called again as soon as it closes.
    if (this.isConnected && !this.#heartbeat.isAwaited) this.#state = 'detached';
  }

  #onClose(): void {
    console.log('WebSocket connection closed');
    if (this.#state === 'connecting') return this.#giveUp();
    this.#isPushEvent = false;
    if (this.isConnected) this.#drop();
  }

  /** The phone shell reports the loss of the network (0). It learns of this function at every opening. */
  readonly #onNetwork = (status: number): void => {
    if (status !== 0 || closed.includes(this.#state)) return;
    console.log('检测到网络断开，尝试重连');
    this.#drop();
  };

  /** The connection may be broken without a report, or may have failed while no request was there to reopen it. */
  #checkLine(): void {
    const asked = clock.steady;
    if (this.isConnected) this.whenAnswered(() => this.#endWaits(asked));
    else if (this.#state === 'detached') this.#drop();
  }

  /** The connection works, so the server has left out the answers that are still missing. Panels wait no longer. */
  #endWaits(asked: number): void {
    const { isWaiting } = this;
    this.#unanswered.forget(asked);
    if (!isWaiting) return;
    // What was asked since may still be answered.
    if (this.isWaiting) this.#tellRefusal(false);
    else stage.raise('WebSocket_Refused', false);
  }

  /** A request without a connection is lost, but each one tries to connect again. The stage gets "WebSocket_Lost". */
  #lose(name: string): void {
    if (this.#state === 'ended') return;
    console.warn('Send attempt while disconnected');
    if (!renewed.has(name)) this.#lost = [...this.#lost, name];
    // While the player is away only timers ask.
    if (this.#isPressed || game.TTSManager.isAway) return;
    this.#isPressed = true;
    clock.after(PRESS, () => {
      this.#isPressed = false;
    });
    stage.raise('WebSocket_Lost');
    this.#retryCount = 0;
    if (this.#state === 'reconnecting') this.#reconnect();
    else if (this.#state === 'detached') this.#drop();
  }

  /** Gives the connection up and calls again. A guide that was interrupted starts again from the main screen. */
  #drop(): void {
    this.#hangUp();
    if (this.#hasEntered && game.RoleManager.rookieId >= 0) stage.once('Rookie_Running', this.#showMain, this);
    this.#reconnect();
  }

  #showMain(): void {
    game.PanelManager.closeAllPanel();
  }

  #hangUp(): void {
    this.#forgetLine();
    this.#sockets.hangUp();
  }

  #forgetLine(): void {
    this.#heartbeat.stop();
    this.#lost = [...this.#lost, ...this.#unanswered.names.filter((name) => !renewed.has(name))];
    this.#unanswered.forget();
  }

  /** Calls at once and then after each pause. */
  #reconnect(): void {
    if (this.#retryCount >= RECONNECT.tries) return this.#end();
    this.#state = 'reconnecting';
    this.#retryCount++;
    console.log(`Attempting reconnect (${this.#retryCount}/${RECONNECT.tries})`);
    game.TimerManager.removeTask(RECONNECT.task);
    game.TimerManager.addInterval(RECONNECT.task, RECONNECT.every, () => {
      if (game.TTSManager.isAway) this.#rest();
      else if (this.#retryCount++ < RECONNECT.tries) this.#sockets.call(this.#server);
      else this.#end();
    });
  }

  /** The player is away, perhaps in the game on another device. The calls begin on the return. */
  #rest(): void {
    game.TimerManager.removeTask(RECONNECT.task);
    this.#sockets.hangUp();
    this.#state = 'detached';
    this.#retryCount = 0;
  }

  /** Drops the connection as if it had been lost. */
  tempClose(): void {
    if (this.isConnected) this.#onClose();
  }

  // ---- ended ----

  /** Leaves the server for good. */
  close(): void {
    if (this.isConnected) this.#end();
  }

  /** The player is told, and starts again. */
  #end(code = 0): void {
    console.error('Maximum reconnection attempts reached');
    this.#hangUp();
    this.#state = 'ended';
    this.#isPushEvent = false;
    game.TimerManager.removeTask(RECONNECT.task);
    game.PanelManager.destroyAllPanels();
    game.LoginManager.clearData();
    if (code === NO_ACCOUNT) game.LoginManager.forgetRoles();
    game.PanelManager.openPanel('ErrorDialog', code);
  }
}
