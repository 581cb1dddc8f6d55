import { game } from '../core/game.ts';
import { clock, device, type Socket, stage } from '../engine/index.ts';
import { decode, encode } from './codec.ts';
import { Heartbeat } from './Heartbeat.ts';
import './needs.ts';
import { patiently } from './patiently.ts';
import { C2SMsgDefine, C2SMsgName, S2CMsgName } from './proto.gen.ts';
import { shown } from './trafficLog.ts';
import { Unanswered } from './Unanswered.ts';

/** Milliseconds that a server has to answer the first call. */
const PATIENCE = 10_000;

/** The timer task that calls again after a loss. */
const RECONNECT = { task: 'Reconnect_WebSocket', every: 2000, tries: 5 };

/** Requests within so many milliseconds come from the same press. */
const PRESS = 300;

/** Errors after which the player has to start again. */
const fatal = new Set([3, 4, 5, 6, 17, 18, 19, 20, 92, 99, 129, 130, 147, 148, 149, 150, 151, 152, 153, 154]);

/** The state of the connection. */
type State =
  | 'idle'
  /** The first call is under way. */
  | 'connecting'
  /** Open, before the game: the role may have yet to be made. */
  | 'linked'
  | 'in game'
  /** Lost, and calling again. */
  | 'reconnecting'
  /** Open again; the game has yet to let the player in. */
  | 'relinking'
  /** Failed with an error. The next request, or one without an answer, finds out and calls again. */
  | 'detached'
  /** Closed until the player starts again. */
  | 'ended';

const open: readonly State[] = ['linked', 'in game', 'relinking'];

/** These requests are sent again by themselves, so their loss doesn't matter. */
const renewed: ReadonlySet<string> = new Set(['C2S_EnterGameRequest', 'C2S_RewardShown']);

const nothing = (): void => {};

/**
 * The client's one connection to the game server. A request is a frame of its id (four bytes) and its body;
 * an answer has its id in the first byte and its body from the fifth on.
 */
export class WebSocketManager {
  #state: State = 'idle';
  /** The state after the next opening. */
  #next: 'linked' | 'relinking' = 'linked';
  #socket?: Socket;
  /** Sockets that aren't open yet. On a slow line that takes longer than the pause between two calls. */
  readonly #calls = new Set<Socket>();
  /** Reconnections go to the same server. */
  #server?: { host: string; port: number; secure: boolean };
  /** Called after the first opening. If it is missing, the stage hears "WebSocket_Unreachable" on failure. */
  #whenOpen = nothing;
  /** Panels hear the messages. */
  #isPushEvent = false;
  #retryCount = 0;
  /** The error that ended the connection; 0 for a mere loss. */
  #lastErrorCode = 0;
  readonly #unanswered = new Unanswered();
  /** A request, or the answer to it, was lost with the connection. */
  #hasLost = false;
  /** A press has just been lost, and may ask for more. */
  #isPressed = false;
  readonly #heartbeat = new Heartbeat({
    beat: () => this.#beat(),
    isQuiet: () => this.#checkLine(),
    isDead: () => {
      console.error('心跳超时，强制重连');
      this.#forceReconnect();
    },
  });

  constructor() {
    // A phone lets the connection of an app in the background die.
    stage.on('focus', this.#checkLine, this);
  }

  get isConnected(): boolean {
    return open.includes(this.#state);
  }

  // ---- to the server ----

  StartConnect(host: string, port: number, connected: () => void, secure = false): void {
    this.#hangUp();
    game.TimerManager.removeTask(RECONNECT.task);
    this.#server = { host, port, secure };
    this.#whenOpen = connected;
    this.#state = 'connecting';
    this.#next = 'linked';
    this.#retryCount = 0;
    this.#hasLost = false;
    this.#call();
    patiently(PATIENCE, () => this.#state === 'connecting' && this.#whenOpen === connected && this.#giveUp());
  }

  /** A request that is under way already isn't sent again. */
  sendProto(id: number, record: object): void {
    if (!this.isConnected) return this.#lose();
    const name = C2SMsgName[id];
    if (!name) throw new Error(`sendProto: Unregistered message ID: ${id}`);
    if (name !== 'C2S_HeartbeatRequest' && this.#unanswered.repeats(name, record)) return;
    const body = encode(name, record);
    const frame = new Uint8Array(4 + body.length);
    new DataView(frame.buffer).setUint32(0, id);
    frame.set(body, 4);
    this.#socket?.send(frame);
    this.#heartbeat.awaitMessage();
    console.log(`Send message [${name}] ID ${id}, data: ${shown(name, record)}`);
  }

  /** A request without a connection is lost, but each press hastens the next call. The stage hears "WebSocket_Lost". */
  #lose(): void {
    if (this.#state === 'ended') return;
    console.warn('Send attempt while disconnected');
    this.#hasLost = true;
    if (this.#isPressed) return;
    this.#isPressed = true;
    clock.after(PRESS, () => {
      this.#isPressed = false;
    });
    stage.raise('WebSocket_Lost');
    // The next try may be the last, which closes the panel that is asking. So it comes a moment later.
    clock.after(0, () => (this.#state === 'reconnecting' || this.#state === 'detached') && this.#reconnect());
  }

  #beat(): void {
    if (this.isConnected)
      this.sendProto(C2SMsgDefine.C2S_HeartbeatRequest, { serial_num: 0, ctime: Math.floor(clock.now / 1000) });
  }

  // ---- from the server ----

  /** A frame that can't be read, or that causes an error, doesn't harm the next one. */
  #onMessage(frame: Uint8Array): void {
    try {
      this.#receive(frame);
    } catch (error) {
      console.error(error);
    }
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

    this.#unanswered.hear(name);
    this.#heartbeat.hear(name === 'S2C_HeartbeatResponse', this.#unanswered.names.length > 0);
    if (name === 'S2C_EnterGameResponse') {
      this.#state = 'in game';
      this.#next = 'relinking';
      this.#isPushEvent = true;
    }
    // The dialog tells the reason, once and in full.
    if ('error_code' in data && fatal.has(data.error_code)) return this.#end(data.error_code);
    game.MessageManager.handleServerMessage(msgId, data);
    // Some rewards come at any time. Panels must not take them for the answer to their own request.
    const isForPanels = !('is_answer' in data && data.note && !data.is_answer);
    if (this.#isPushEvent && isForPanels) stage.raise(String(msgId), { msgId, data });
    // By the answer to the next beat, all requests of the entry are answered.
    if (name === 'S2C_EnterGameResponse' && this.#hasLost) {
      this.#heartbeat.send();
      this.#heartbeat.whenAnswered(this.#tellReturn);
    }
  }

  readonly #tellReturn = (): void => {
    if (this.#hasLost) stage.raise('WebSocket_Back');
    this.#hasLost = false;
  };

  // ---- the socket ----

  #call(): void {
    if (!this.#server) return;
    const { host, port, secure } = this.#server;
    console.log('WebSocket connecting to:', host, port);
    const socket = device.connect(`ws${secure ? 's' : ''}://${host}:${port}/ws`);
    this.#calls.add(socket);
    socket.onOpen = () => this.#onOpen(socket);
    socket.onMessage = (frame) => this.#onMessage(frame);
    socket.onError = (reason) => this.#onError(reason);
    socket.onClose = () => this.#onClose(socket);
  }

  /** The old sockets report nothing any more, not even that they close. */
  #hangUp(): void {
    this.#heartbeat.stop();
    if (this.#unanswered.names.some((name) => !renewed.has(name))) this.#hasLost = true;
    this.#unanswered.forget();
    if (this.#socket) this.#calls.add(this.#socket);
    this.#socket = undefined;
    for (const socket of this.#calls) {
      Object.assign(socket, { onOpen: nothing, onMessage: nothing, onError: nothing, onClose: nothing });
      socket.close();
    }
    this.#calls.clear();
  }

  #onOpen(socket: Socket): void {
    this.#calls.delete(socket);
    this.#hangUp();
    this.#socket = socket;
    const isFirst = this.#state === 'connecting';
    this.#state = this.#next;
    this.#retryCount = 0;
    this.#lastErrorCode = 0;
    game.TimerManager.removeTask(RECONNECT.task);
    console.log('WebSocket connected successfully');
    this.#heartbeat.start();
    device.shell?.onNetwork?.(this.#onNetwork);
    if (isFirst) this.#whenOpen();
    else game.LoginManager.loginCallback(true);
    if (this.#next === 'relinking') return;
    this.#isPushEvent = true;
    this.#heartbeat.whenAnswered(this.#tellReturn);
  }

  #onError(reason: unknown): void {
    console.log('WebSocket error:', reason);
    if (this.isConnected) this.#state = 'detached';
  }

  #onClose(socket: Socket): void {
    console.log('WebSocket connection closed');
    this.#calls.delete(socket);
    if (this.#state === 'connecting') return this.#giveUp();
    this.#isPushEvent = false;
    this.#restartGuide();
    if (!this.isConnected) return;
    this.#hangUp();
    this.#reconnect();
  }

  /** The first call has failed. */
  #giveUp(): void {
    this.#hangUp();
    this.#state = 'idle';
    stage.raise('WebSocket_Unreachable');
  }

  // ---- a line that is lost ----

  /** Leaves the server for good. */
  close(): void {
    if (!this.isConnected) return;
    this.#isPushEvent = false;
    this.#hangUp();
    this.#end();
  }

  /** Drops the connection as if it had been lost. */
  tempClose(): void {
    if (this.isConnected && this.#socket) this.#onClose(this.#socket);
  }

  /** The connection may be broken without a report, or may have failed while no request was there to reopen it. */
  #checkLine(): void {
    if (this.isConnected) this.#heartbeat.send();
    else if (this.#state === 'detached') this.#forceReconnect();
  }

  /** The phone shell reports the loss of the network (0). It learns of this function at every opening. */
  readonly #onNetwork = (status: number): void => {
    if (status !== 0) return;
    console.log('检测到网络断开，尝试重连');
    this.#forceReconnect();
  };

  /** Open panels keep hearing messages, because the old socket never closes for them. */
  #forceReconnect(): void {
    this.#hangUp();
    this.#restartGuide();
    this.#reconnect();
  }

  /** A guide that was interrupted starts again from the main screen. */
  #restartGuide(): void {
    if (this.#next === 'relinking' && game.RoleManager.rookieId >= 0)
      stage.once('Rookie_Running', this.#showMain, this);
  }

  #showMain(): void {
    game.PanelManager.closeAllPanel();
  }

  #reconnect(): void {
    if (this.#state === 'ended' || this.#retryCount >= RECONNECT.tries) return this.#end();
    this.#state = 'reconnecting';
    this.#retryCount++;
    console.log(`Attempting reconnect (${this.#retryCount}/${RECONNECT.tries})`);
    game.TimerManager.removeTask(RECONNECT.task);
    game.TimerManager.addInterval(RECONNECT.task, RECONNECT.every, () => {
      if (this.#retryCount < RECONNECT.tries) this.#call();
      else this.#end();
      this.#retryCount++;
    });
  }

  /** The player is told, and starts again. */
  #end(code = this.#lastErrorCode): void {
    console.error('Maximum reconnection attempts reached');
    this.#state = 'ended';
    this.#lastErrorCode = code;
    this.#isPushEvent = false;
    this.#heartbeat.stop();
    game.TimerManager.removeTask(RECONNECT.task);
    game.PanelManager.destroyAllPanels();
    game.LoginManager.clearData();
    game.PanelManager.openPanel('ErrorDialog', code);
  }
}
