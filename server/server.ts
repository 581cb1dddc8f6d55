import { clock, type Stop } from '../src/engine/clock.ts';
import { decode } from '../src/net/codec.ts';
import { type Answers, C2SMsgName, type Requests, S2CMsgDefine } from '../src/net/proto.gen.ts';
import { answers } from './answers/index.ts';
import { visitors } from './answers/visitors.ts';
import { type Reason, Refusal, reasons, refuse } from './refusal.ts';
import { nextEnergy } from './role.ts';
import { find } from './tables.ts';
import { type Message, message, type Turn } from './turn.ts';
import { type Account, World } from './world.ts';

/** The server's end of a connection: a WebSocket, or one of a pair in memory. */
export interface Link {
  onMessage: (frame: Uint8Array) => void;
  onClose: () => void;
  send(frame: Uint8Array): void;
  close(): void;
}

/** A client that is connected. */
interface Session {
  readonly link: Link;
  /** For whom it speaks, and on which game server, once it has said so. */
  account?: Account;
  server: number;
  isPlaying: boolean;
  /** Ends the wait for energy. */
  stop: Stop;
}

const nothing = (): void => {};

/** The game servers of this machine, as clients reach them. Tests give it orders. */
export class GameServer {
  readonly world: World;
  /** Whether heartbeats are answered. */
  isAlive = true;
  readonly #sessions = new Set<Session>();
  /** What happens to the next message of a name, in place of sending it. */
  readonly #held = new Map<keyof Answers, (send: () => void) => void>();
  #closedUntil = 0;

  constructor(world = new World()) {
    this.world = world;
  }

  /** Takes no calls for so many milliseconds. Those who are connected stay so. */
  refuseCalls(ms: number): void {
    this.#closedUntil = clock.now + ms;
  }

  get takesCalls(): boolean {
    return clock.now >= this.#closedUntil;
  }

  connect(link: Link): void {
    const session: Session = { link, server: 0, isPlaying: false, stop: nothing };
    this.#sessions.add(session);
    link.onMessage = (frame) => this.#receive(session, frame);
    link.onClose = () => this.#forget(session);
  }

  /** Ends the connections of a player, or all. */
  close(player?: string): void {
    for (const session of this.#sessionsOf(player)) {
      this.#forget(session);
      session.link.close();
    }
  }

  /** The line goes dead: nothing gets through any more, and nobody is told. */
  cut(player?: string): void {
    for (const session of this.#sessionsOf(player)) this.#forget(session);
  }

  /** Keeps the next message of a name back, until the answered function is called. */
  hold(name: keyof Answers): () => void {
    let release = nothing;
    this.#held.set(name, (send) => {
      release = send;
    });
    return () => {
      this.#held.delete(name);
      release();
    };
  }

  /** Says something unasked. */
  say<K extends keyof Answers>(name: K, record?: Partial<Answers[K]>, player?: string): void {
    for (const session of this.#sessionsOf(player)) this.#tell(session, [message(name, record)]);
  }

  /** Lets something happen to a role, as if its player had asked for it. */
  act(player: string, does: (turn: Turn) => void, server = 1): void {
    const account = this.world.login(player);
    const session = this.#sessionsOf(player).find((session) => session.isPlaying && session.server === server);
    if (session) this.#play(session, account, does);
    else this.world.play(account, server, does);
  }

  #sessionsOf(player?: string): Session[] {
    return [...this.#sessions].filter(({ account }) => !player || account?.name === player);
  }

  #forget(session: Session): void {
    session.stop();
    Object.assign(session.link, { onMessage: nothing, onClose: nothing });
    this.#sessions.delete(session);
  }

  #receive(session: Session, frame: Uint8Array): void {
    const id = frame.length < 4 ? 0 : new DataView(frame.buffer, frame.byteOffset).getUint32(0);
    const name = C2SMsgName[id];
    const answer = name && (answers[name] as ((turn: Turn, request: object) => void) | undefined);
    if (!answer) return console.log(`Nothing answers the request ${name ?? id}`);
    if (name === 'C2S_HeartbeatRequest' && !this.isAlive) return;
    try {
      const request = decode(name, frame.subarray(4));
      const act = (turn: Turn) => answer(turn, request);
      if (name in visitors) this.#tell(session, this.world.visit(act, session.account));
      else this.#play(session, this.#speaker(session, request), act);
      if ('relink' in request) this.#welcome(session, request.relink);
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(error);
      this.#refuse(session, error instanceof Refusal ? error.reason : 'not now');
    }
  }

  /** For whom a request speaks: the account that it names, else the one that plays here. */
  #speaker(session: Session, request: object): Account {
    if (!('platform_id' in request)) return (session.isPlaying && session.account) || refuse('no such account');
    const { platform_id, server_id } = request as Requests['C2S_EnterGameRequest'];
    const account = this.world.account(platform_id) ?? refuse('no such account');
    if (find('ServerInfoConfig', server_id)?.serverState !== 0) refuse('server closed');
    account.lastServer = server_id;
    Object.assign(session, { account, server: server_id, isPlaying: false });
    return account;
  }

  #play(session: Session, account: Account, act: (turn: Turn) => void): void {
    const [own, ...others] = this.world.play(account, session.server, (turn) => {
      if (session.isPlaying) turn.recover();
      act(turn);
    });
    this.#tell(session, own?.messages ?? []);
    for (const { role, messages } of others)
      for (const other of this.#sessions)
        if (other.isPlaying && other.server === role.info.server_id && other.account?.roles.includes(role))
          this.#tell(other, messages);
    if (session.isPlaying) this.#awaitEnergy(session, account);
  }

  /** Somebody is in the game. Who comes back after a loss takes the place of the old connection; another client is told. */
  #welcome(session: Session, isBack: boolean): void {
    const { account } = session;
    if (!account) return;
    for (const other of this.#sessionsOf(account.name)) {
      if (other === session) continue;
      if (!isBack) this.#refuse(other, 'logged in elsewhere');
      this.#forget(other);
      other.link.close();
    }
    session.isPlaying = true;
    this.#awaitEnergy(session, account);
  }

  /** Energy that comes back is told when it does. */
  #awaitEnergy(session: Session, account: Account): void {
    session.stop();
    const due = nextEnergy(this.world.role(account, session.server));
    const again = () => this.#play(session, account, nothing);
    session.stop = due ? clock.after((due - this.world.now) * 1000, again) : nothing;
  }

  #refuse(session: Session, reason: Reason): void {
    this.#tell(session, [message('S2C_ErrorResponse', { error_code: reasons[reason] })]);
  }

  #tell({ link }: Session, messages: readonly Message[]): void {
    for (const { name, body } of messages) {
      const frame = new Uint8Array(4 + body.length);
      frame[0] = S2CMsgDefine[name];
      frame.set(body, 4);
      const hold = this.#held.get(name);
      this.#held.delete(name);
      if (hold) hold(() => link.send(frame));
      else link.send(frame);
    }
  }
}
