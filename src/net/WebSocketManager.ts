import { game, service } from '../core/game.ts';
import { clock, device, frames, type Socket, type Stop, stage } from '../engine/index.ts';
import { decode, encode } from './codec.ts';
import './needs.ts';
import { C2SMsgDefine, C2SMsgName, S2CMsgName } from './proto.gen.ts';
import { shown } from './trafficLog.ts';
import { Unanswered } from './Unanswered.ts';

/** How long a server has to answer the first call, in milliseconds. */
const PATIENCE = 10_000;

const HEARTBEAT = { every: 180_000, wait: 5000 };

/** The timer task that tries to come back after a loss. */
const RECONNECT = { task: 'Reconnect_WebSocket', every: 2000, tries: 5 };

/** Errors after which the player has to start again. */
const fatal = new Set([3, 4, 5, 6, 17, 18, 19, 20, 92, 99, 129, 130, 147, 148, 149, 150, 151, 152, 153, 154]);

const nothing = (): void => {};

/**
 * The client's one connection to the game server. A request is a frame of its id (four bytes) and its body;
 * an answer has its id in the first byte and its body from the fifth on.
 */
export class WebSocketManager {
  #socket?: Socket;
  /** Reconnections go to the same server. */
  #server?: { host: string; port: number; secure: boolean };
  #isConnected = false;
  /** The player is in the game, so a lost connection is worth another try. */
  #canReconnect = true;
  /** Panels hear the messages. */
  #isPushEvent = false;
  #retryCount = 0;
  /** The error that ended the connection; 0 for a mere loss. */
  #lastErrorCode = 0;
  /** What follows the first opening. Should there be none, the stage hears "WebSocket_Unreachable". */
  #whenOpen?: () => void;
  /** Ends the wait for the answer to a heartbeat. */
  #stopWait: Stop = nothing;
  /** Ends the wait for the next message while a request has no answer; undefined when nothing is awaited. */
  #stopAsking?: Stop;
  /** So that an impatient tap pays nothing twice. */
  readonly #unanswered = new Unanswered();
  /** A request, or the answer to it, was lost with the connection. */
  #hasLost = false;
  /** After such a loss the player is in the game again, and the news are on their way. */
  #isCatchingUp = false;
  /** When a request last hastened the reconnection. */
  #hastened = 0;

  constructor() {
    // A phone lets the connection of an app in the background die.
    stage.on('focus', this.#checkLine, this);
  }

  get isConnected(): boolean {
    return this.#isConnected;
  }

  StartConnect(host: string, port: number, connected: () => void, secure = false): void {
    this.#server = { host, port, secure };
    this.#whenOpen = connected;
    this.#connect();
    this.#hasLost = false;
    clock.after(PATIENCE, () => this.#whenOpen === connected && this.#giveUp());
  }

  /** The first call has failed. */
  #giveUp(): void {
    this.#whenOpen = undefined;
    this.#dropSocket();
    stage.raise('WebSocket_Unreachable');
  }

  /**
   * A request made while there is no connection is lost, but it hastens the reconnection; those of one moment do so
   * once. The stage hears "WebSocket_Lost". What is under way already isn't asked again.
   */
  sendProto(id: number, record: object): void {
    if (!this.#isConnected) {
      if (!this.#canReconnect) return;
      console.warn('Send attempt while disconnected');
      this.#hasLost = true;
      if (this.#hastened === clock.now) return;
      this.#hastened = clock.now;
      stage.raise('WebSocket_Lost');
      // It may be the end, which takes away the panel that is asking.
      clock.after(0, () => !this.#isConnected && this.#canReconnect && this.#reconnect());
      return;
    }
    const name = C2SMsgName[id];
    if (!name) throw new Error(`sendProto: Unregistered message ID: ${id}`);
    const body = encode(name, record);
    if (name !== 'C2S_HeartbeatRequest' && this.#unanswered.repeats(name, body)) return;
    const frame = new Uint8Array(4 + body.length);
    new DataView(frame.buffer).setUint32(0, id);
    frame.set(body, 4);
    this.#socket?.send(frame);
    this.#awaitAnswer();
    console.log(`Send message [${name}] ID ${id}, data: ${shown(name, record)}`);
  }

  /** Leaves the server for good. */
  close(): void {
    if (!this.#isConnected) return;
    this.#canReconnect = false;
    this.tempClose();
  }

  /** Drops the connection as if it had been lost. */
  tempClose(): void {
    if (!this.#isConnected) return;
    this.#dropSocket();
    this.#onClose();
  }

  #connect(): void {
    this.#dropSocket();
    this.#isConnected = false;
    if (!this.#server) return;
    const { host, port, secure } = this.#server;
    console.log('WebSocket connecting to:', host, port);
    const socket = device.connect(`ws${secure ? 's' : ''}://${host}:${port}/ws`);
    socket.onOpen = () => this.#onOpen();
    socket.onMessage = (frame) => this.#onMessage(frame);
    socket.onError = (reason) => this.#onError(reason);
    socket.onClose = () => this.#onClose();
    this.#socket = socket;
  }

  /** The old socket says no more, not even that it closes. */
  #dropSocket(): void {
    this.#stopHeartbeat();
    this.#endAsking();
    // To come into the game is no step that the player would miss.
    if (this.#unanswered.names.some((name) => name !== 'C2S_EnterGameRequest')) this.#hasLost = true;
    this.#unanswered.forget();
    this.#isCatchingUp = false;
    if (!this.#socket) return;
    Object.assign(this.#socket, { onOpen: nothing, onMessage: nothing, onError: nothing, onClose: nothing });
    this.#socket.close();
    this.#socket = undefined;
  }

  #onOpen(): void {
    this.#isConnected = true;
    this.#lastErrorCode = 0;
    console.log('WebSocket connected successfully');
    this.#startHeartbeat();
    const whenOpen = this.#whenOpen;
    const isBack = !whenOpen && this.#retryCount > 0;
    this.#whenOpen = undefined;
    this.#retryCount = 0;
    game.TimerManager.removeTask(RECONNECT.task);
    if (isBack) game.LoginManager.loginCallback(true);
    else {
      whenOpen?.();
      this.#isPushEvent = true;
      this.#canReconnect = false;
    }
  }

  /** A frame that cannot be read, or that somebody stumbles over, does not harm the next one. */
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

    this.#endAsking();
    this.#unanswered.hear(name);
    if (name === 'S2C_HeartbeatResponse') this.#stopWait();
    else if (this.#unanswered.names.length) this.#awaitAnswer();
    if (name === 'S2C_EnterGameResponse') {
      this.#isPushEvent = true;
      this.#canReconnect = true;
    }
    game.MessageManager.handleServerMessage(msgId, data);
    // The player has heard the reason by now.
    if ('error_code' in data && fatal.has(data.error_code)) {
      this.#retryCount = RECONNECT.tries;
      this.#lastErrorCode = data.error_code;
      this.#onClose();
    }
    if (this.#isPushEvent) stage.raise(String(msgId), { msgId, data });
    if (!this.#hasLost) return;
    if (name === 'S2C_EnterGameResponse') {
      // It is answered after all that was asked on entering.
      this.#isCatchingUp = true;
      this.#sendHeartbeat();
    } else if (name === 'S2C_HeartbeatResponse' && this.#isCatchingUp) {
      this.#hasLost = this.#isCatchingUp = false;
      stage.raise('WebSocket_Back');
    }
  }

  /** The line may be dead without a word, or have failed with nobody to bring it back yet. */
  #checkLine(): void {
    if (this.#isConnected) this.#sendHeartbeat();
    else if (this.#socket && !this.#whenOpen && this.#canReconnect && !this.#retryCount) this.#forceReconnect();
  }

  #awaitAnswer(): void {
    this.#stopAsking ??= clock.after(HEARTBEAT.wait, () => this.#checkLine());
  }

  #endAsking(): void {
    this.#stopAsking?.();
    this.#stopAsking = undefined;
  }

  /** In the game, the next request finds the connection gone and brings it back. */
  #onError(reason: unknown): void {
    console.log('WebSocket error:', reason);
    if (this.#canReconnect) this.#isConnected = false;
  }

  #onClose(): void {
    console.log('WebSocket connection closed');
    if (this.#whenOpen) return this.#giveUp();
    if (this.#isConnected) {
      this.#stopHeartbeat();
      this.#reconnect();
    }
    this.#isConnected = false;
    this.#isPushEvent = false;
    this.#restartGuide();
  }

  /** A guide that was cut off starts again from the main screen. */
  #restartGuide(): void {
    if (game.RoleManager.rookieId > 0) stage.once('Rookie_Running', this.#showMain, this);
  }

  #showMain(): void {
    game.PanelManager.closeAllPanel();
  }

  #reconnect(): void {
    if (!this.#canReconnect || this.#retryCount >= RECONNECT.tries) return this.#end();
    this.#retryCount++;
    console.log(`Attempting reconnect (${this.#retryCount}/${RECONNECT.tries})`);
    game.TimerManager.removeTask(RECONNECT.task);
    game.TimerManager.addInterval(RECONNECT.task, RECONNECT.every, () => {
      if (this.#retryCount < RECONNECT.tries) this.#connect();
      else this.#end();
      this.#retryCount++;
    });
  }

  /** The player hears of it and starts again. */
  #end(): void {
    console.error('Maximum reconnection attempts reached');
    game.TimerManager.removeTask(RECONNECT.task);
    this.#canReconnect = false;
    game.PanelManager.destroyAllPanels();
    game.LoginManager.clearData();
    game.PanelManager.openPanel('ErrorDialog', this.#lastErrorCode);
  }

  #startHeartbeat(): void {
    console.log('Starting heartbeat');
    this.#sendHeartbeat();
    frames.loop(HEARTBEAT.every, this, this.#sendHeartbeat);
    device.shell?.onNetwork?.(this.#onNetwork);
  }

  #stopHeartbeat(): void {
    this.#stopWait();
    frames.clear(this, this.#sendHeartbeat);
  }

  #sendHeartbeat(): void {
    if (!this.#isConnected) return;
    this.#stopWait();
    this.#stopWait = clock.after(HEARTBEAT.wait, () => {
      console.error('心跳超时，强制重连');
      this.#forceReconnect();
    });
    this.sendProto(C2SMsgDefine.C2S_HeartbeatRequest, { serial_num: 0, ctime: Math.floor(clock.now / 1000) });
  }

  /** The phone shell tells when the network goes (0). It hears of this function at every opening. */
  readonly #onNetwork = (status: number): void => {
    if (status !== 0) return;
    console.log('检测到网络断开，尝试重连');
    this.#forceReconnect();
  };

  /** Open panels go on hearing messages, because the old socket never closes for them. */
  #forceReconnect(): void {
    this.#isConnected = false;
    this.#dropSocket();
    this.#restartGuide();
    this.#reconnect();
  }
}

declare module '../core/game.ts' {
  interface Game {
    WebSocketManager: WebSocketManager;
  }
}
service('WebSocketManager', () => new WebSocketManager());
