import { type Place, place } from '../../server/host/place.ts';
import type { Turn } from '../../server/turn/turn.ts';
import { clock, type Socket } from '../../src/engine/index.ts';
import { decode, encode } from '../../src/net/codec.ts';
import { type Answers, C2SMsgDefine, type Requests, S2CMsgName } from '../../src/net/proto.gen.ts';
import { TestServers } from '../harness/servers.ts';
import { TestTime } from '../harness/time.ts';

/** A client without panels. It sends the requests of a test, and keeps all messages that it receives. */
export class Client {
  heard: { name: keyof Answers; record: object }[] = [];
  /** The id of the role with which it has entered. */
  id = 0;
  isConnected = true;

  /** `settle` waits until the replies have arrived. */
  constructor(
    private readonly socket: Socket,
    private readonly settle: () => Promise<unknown>,
  ) {
    socket.onClose = () => {
      this.isConnected = false;
    };
    socket.onMessage = (frame) => {
      const name = S2CMsgName[frame[0] ?? 0] as keyof Answers;
      this.heard.push({ name, record: decode(name, frame.subarray(4)) });
    };
  }

  /** Sends a request. Returns the names of all messages that came back. */
  async ask<K extends keyof Requests>(name: K, record: Partial<Requests[K]> = {}): Promise<string[]> {
    const body = encode(name, record);
    const frame = new Uint8Array(4 + body.length);
    new DataView(frame.buffer).setUint32(0, C2SMsgDefine[name]);
    frame.set(body, 4);
    this.heard = [];
    this.socket.send(frame);
    await this.settle();
    return this.names;
  }

  /** Closes the game. */
  leave(): void {
    this.socket.close();
  }

  get names(): string[] {
    return this.heard.map(({ name }) => name);
  }

  /** The last message of this name since the last request. */
  got<K extends keyof Answers>(name: K): Answers[K] | undefined {
    return this.heard.findLast((message) => message.name === name)?.record as Answers[K] | undefined;
  }

  /** Why the last request was refused, if it was. */
  get refusal(): number | undefined {
    return this.got('S2C_ErrorResponse')?.error_code;
  }
}

/** A machine with the servers, and clients on it. */
export class Machine {
  readonly time = new TestTime();
  readonly servers = new TestServers();
  private readonly clients: Client[] = [];

  constructor() {
    clock.use(this.time);
  }

  /** The reply of the account service to an account. */
  async login(platform_id: string, ai?: string) {
    const request = { method: 'post', url: '/login/accountLogin', headers: {}, timeout: 0 };
    const { text } = await this.servers.answer({ ...request, body: JSON.stringify({ platform_id, ai }) });
    return JSON.parse(text).data;
  }

  connect(): Client {
    const client = new Client(this.servers.connect(), () => this.time.advance(0));
    this.clients.push(client);
    return client;
  }

  /** Clears what all clients have received. */
  forget(): void {
    for (const client of this.clients) client.heard = [];
  }

  /** Lets time pass. Afterwards `heard` holds only the messages of that time. */
  async wait(ms: number): Promise<void> {
    this.forget();
    await this.time.advance(ms);
  }

  /** Changes a player's role. Afterwards `heard` holds only the messages that this caused. */
  async act(does: (turn: Turn) => void, player = 'ann'): Promise<void> {
    this.forget();
    this.servers.game.act(player, does);
    await this.time.advance(0);
  }

  /** A client that has entered the game. */
  async enter(platform_id: string, server_id = 1, relink = false): Promise<Client> {
    const client = this.connect();
    await client.ask('C2S_EnterGameRequest', { platform_id, server_id, relink });
    client.id = client.got('S2C_RoleInfoResponse')?.role_id ?? 0;
    return client;
  }

  /** Ann, who has played for a while, enters the game. `where` changes what she has. */
  async ann(where: Place = {}): Promise<Client> {
    await this.login('ann');
    this.servers.game.act('ann', place(where));
    return this.enter('ann');
  }

  /** Ann and Bob, who is new in town. */
  async annAndBob(level: number): Promise<[ann: Client, bob: Client]> {
    await this.login('ann');
    this.servers.game.act('bob', place({ avatar: 101, name: 'Bob', career: 102, level }));
    return [await this.enter('ann'), await this.enter('bob')];
  }
}
