import { game, newGame, service } from '../../src/core/game.ts';
import { clock, type Socket, stage } from '../../src/engine/index.ts';
import { encode } from '../../src/net/codec.ts';
import { type Answers, C2SMsgName, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { TestDevices } from '../harness/devices.ts';
import { refusedSocket, socketPair } from '../harness/sockets.ts';
import { newStage } from '../harness/stage.ts';
import '../../src/core/services.ts';
import '../../src/net/services.ts';

/** The client's connection alone, with a server that answers heartbeats and lets everybody in. */
export class Link {
  readonly time = newStage();
  /** The address of the last attempt to connect. */
  address = '';
  /** When the client tried to connect, in milliseconds since it was first connected. */
  readonly calls: number[] = [];
  /** The error dialogs: when they were opened, and the code that they show. */
  readonly dialogs: [time: number, code: unknown][] = [];
  /** Whether the server accepts connections. */
  up = true;
  readonly line = { delay: 0 };
  /** Milliseconds until a heartbeat is answered. */
  delay = 0;
  /** The player's step in the guide. */
  rookieId = 0;
  /** The number of times that all panels gave way to the main screen. */
  restarts = 0;
  /** The client's frames on the present socket. */
  frames: Uint8Array[] = [];
  #start = 0;
  #client?: Socket;
  #server?: Socket;

  constructor() {
    newGame();
    new TestDevices().connect = (address) => {
      this.address = address;
      return this.#connect();
    };
    const open = (key: string, code: unknown) => key === 'ErrorDialog' && this.dialogs.push([this.#now, code]);
    const services = {
      PanelManager: { openPanel: open, closeAllPanel: () => this.restarts++, destroyAllPanels() {} },
      LoginManager: { clearData() {}, loginCallback: (relink: boolean) => this.enter(relink) },
      MessageManager: { handleServerMessage() {} },
      RoleManager: this,
      ItemManager: {},
    };
    for (const [name, own] of Object.entries(services)) service(name as keyof typeof services, () => own as never);
  }

  /** Connects a player who has a role and enters, or one who has yet to make a role. */
  async start(hasRole = true): Promise<void> {
    game.WebSocketManager.StartConnect('game.test', 443, () => hasRole && this.enter(), true);
    await this.time.advance(0);
    this.#start = clock.now;
    this.calls.length = 0;
  }

  enter(relink = false): void {
    game.SenderService.C2S_EnterGameRequest({ relink });
  }

  /** The names of the requests on the present socket. */
  get sent(): (string | undefined)[] {
    return this.frames.map((frame) => C2SMsgName[new DataView(frame.buffer).getUint32(0)]);
  }

  say<K extends keyof Answers>(name: K, record: Partial<Answers[K]> = {}): Promise<void> {
    return this.bytes(S2CMsgDefine[name], 0, 0, 0, ...encode(name, record));
  }

  /** A frame from the server as it is. */
  bytes(...frame: number[]): Promise<void> {
    this.#server?.send(Uint8Array.from(frame));
    return this.time.advance(0);
  }

  /** A frame that arrives this moment. */
  receive(frame: Uint8Array): void {
    this.#client?.onMessage(frame);
  }

  /** The server ends the connection; one that fails reports an error first. */
  async drop({ failing = false } = {}): Promise<void> {
    if (failing) this.#client?.onError('broken');
    this.#server?.close();
    await this.time.advance(0);
  }

  get #now(): number {
    return clock.now - this.#start;
  }

  #connect(): Socket {
    this.calls.push(this.#now);
    if (!this.up) return refusedSocket();
    const [client, server] = socketPair(this.line);
    this.#client = client;
    this.#server = server;
    this.frames = [];
    server.onMessage = (frame) => {
      this.frames.push(frame);
      const request = this.sent.at(-1);
      const answer = (name: keyof Answers) => server.send(Uint8Array.of(S2CMsgDefine[name], 0, 0, 0));
      if (request === 'C2S_HeartbeatRequest') clock.after(this.delay, () => answer('S2C_HeartbeatResponse'));
      if (request === 'C2S_EnterGameRequest') answer('S2C_EnterGameResponse');
    };
    return client;
  }
}

/** The messages of one name, as a panel hears them. */
export function hear(name: keyof Answers): { msgId: number; data: object }[] {
  const heard: { msgId: number; data: object }[] = [];
  stage.on(String(S2CMsgDefine[name]), (event) => heard.push(event));
  return heard;
}
