import { clock, type Stop } from '../../src/engine/clock.ts';
import { decode } from '../../src/net/codec.ts';
import { type Answers, C2SMsgName, type Requests, S2CMsgDefine } from '../../src/net/proto.gen.ts';
import { type Message, message } from '../turn/messages.ts';
import { type Reason, Refusal, reasons, refuse } from '../turn/refusal.ts';
import { find } from '../turn/tables.ts';
import type { News, Turn } from '../turn/turn.ts';
import { answers } from './answers.ts';
import { visitors } from './visit.ts';
import type { World } from './world.ts';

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
  /** The account and the game server of the client, once it has named them. */
  account?: string;
  server: number;
  /** The number of the role in the game; 0 before it has entered. */
  role: number;
  /** Stops the timer for the next event. */
  stop: Stop;
  /** The log has already reported frames that aren't requests. */
  isOdd?: boolean;
}

const nothing = (): void => {};

/** Seconds until an event is tried again after it couldn't be saved. */
const PAUSE = 10;

interface Asked {
  readonly name: keyof Requests;
  readonly request: object;
}

/** Reads the request in a frame; undefined when it is none. */
function read(frame: Uint8Array): Asked | undefined {
  const id = frame.length < 4 ? 0 : new DataView(frame.buffer, frame.byteOffset).getUint32(0);
  const name = C2SMsgName[id];
  try {
    return name && { name, request: decode(name, frame.subarray(4)) };
  } catch {
    return;
  }
}

/** The game servers of this machine. Tests can control them. */
export class GameServer {
  /** Whether heartbeats are answered. */
  isAlive = true;
  readonly #sessions = new Set<Session>();
  /** Held messages: the next one of a name is given to this function instead of being sent. */
  readonly #held = new Map<keyof Answers, (send: () => void) => void>();
  #closedUntil = 0;

  constructor(readonly world: World) {
    world.isHere = (id) => [...this.#sessions].some(({ role }) => role === id);
  }

  /** Refuses new connections for this many milliseconds. */
  refuseCalls(ms: number): void {
    this.#closedUntil = clock.now + ms;
  }

  get takesCalls(): boolean {
    return clock.now >= this.#closedUntil;
  }

  connect(link: Link): void {
    const session: Session = { link, server: 0, role: 0, stop: nothing };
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

  /** Breaks connections without notifying either end. */
  cut(player?: string): void {
    for (const session of this.#sessionsOf(player)) this.#forget(session);
  }

  /** Holds the next message of a name back, until the returned function is called. */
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

  /** Sends a message without a request. */
  say<K extends keyof Answers>(name: K, record?: Partial<Answers[K]>, player?: string): void {
    for (const session of this.#sessionsOf(player)) this.#tell(session, [message(name, record)]);
  }

  /** Runs a turn of a role, as if its player had sent a request. */
  act(player: string, does: (turn: Turn) => void, server = 1): void {
    this.world.login(player);
    this.#play(player, server, does);
    this.world.save();
  }

  #sessionsOf(player?: string): Session[] {
    return [...this.#sessions].filter(({ account }) => !player || account === player);
  }

  #forget(session: Session): void {
    session.stop();
    Object.assign(session.link, { onMessage: nothing, onClose: nothing });
    this.#sessions.delete(session);
  }

  #receive(session: Session, frame: Uint8Array): void {
    const asked = read(frame);
    if (asked?.name === 'C2S_HeartbeatRequest' && !this.isAlive) return;
    try {
      if (asked) this.#answer(session, asked);
      else this.#refuseOdd(session);
    } catch (error) {
      const { reason, detail } = error instanceof Refusal ? error : new Refusal('not now');
      if (!(error instanceof Refusal)) console.error(error);
      else if (detail) console.log(`${asked?.name} is refused: ${detail}`);
      this.world.whenSaved(() => this.#refuse(session, reason));
    }
  }

  /** Reports it only once, because a program may send such frames without end. */
  #refuseOdd(session: Session): never {
    if (!session.isOdd) console.log('A client sends what is no request.');
    session.isOdd = true;
    return refuse('not now');
  }

  #answer(session: Session, { name, request }: Asked): void {
    const visitor = visitors[name] as ((visit: object, request: object) => void) | undefined;
    if (visitor) {
      const messages = this.world.visit((visit) => visitor(visit, request), session.account);
      return this.world.whenSaved(() => this.#tell(session, messages));
    }
    const answer = answers[name] as ((turn: Turn, request: object) => void) | undefined;
    const account = this.#speaker(session, request);
    if (!answer) return refuse('not now', 'nothing answers it');
    const isPlaying = session.role > 0;
    const act = (turn: Turn) => {
      if (isPlaying) turn.did('ask');
      answer(turn, request);
    };
    this.#play(account, session.server, act, session);
    if ('relink' in request) this.#welcome(session, account);
  }

  /** The account of a request: the one that it names, or else the session's. */
  #speaker(session: Session, request: object): string {
    if (!('platform_id' in request)) return (session.role && session.account) || refuse('no such account');
    const { platform_id, server_id } = request as Requests['C2S_EnterGameRequest'];
    if (!this.world.account(platform_id)) refuse('no such account');
    if (find('ServerInfoConfig', server_id)?.serverState !== 0) refuse('server closed');
    this.world.choose(platform_id, server_id);
    Object.assign(session, { account: platform_id, server: server_id, role: 0 });
    return platform_id;
  }

  /** Runs a turn. Nobody learns of it before it is saved. */
  #play(account: string, server: number, act: (turn: Turn) => void, asking?: Session): void {
    const isEntering = asking?.role === 0;
    const { turns, news } = this.world.play(account, server, act);
    this.world.whenSaved((isSaved) => {
      if (isSaved) this.#spread(turns, server, news, isEntering ? asking : undefined);
      else if (asking) {
        if (isEntering) asking.role = 0;
        this.#refuse(asking, 'not saved');
      }
      for (const session of this.#sessions) if (turns.has(session.role)) this.#awaitDue(session, isSaved ? 0 : PAUSE);
    });
  }

  /** Tells all players in the game what concerns them. An entering client hears only the answers to its own requests. */
  #spread(turns: ReadonlyMap<number, Turn>, server: number, news: readonly News[], entering?: Session): void {
    if (entering) this.#tell(entering, [...turns.values()][0]?.answers ?? []);
    for (const session of this.#sessions) {
      const turn = turns.get(session.role);
      if (turn && session !== entering) this.#tell(session, turn.messages);
      if (session.role && session.server === server) this.#announce(session, news);
    }
  }

  #announce(session: Session, news: readonly News[]): void {
    const role = news.length ? this.world.role(session.account ?? '', session.server) : undefined;
    if (role)
      this.#tell(
        session,
        news.filter(({ isFor }) => isFor(role)).map(({ message }) => message),
      );
  }

  /** Marks a session as the one in the game. Other clients of the account are told, and disconnected. */
  #welcome(session: Session, account: string): void {
    const others = this.#sessionsOf(account).flatMap((other) => (other === session ? [] : { other, role: other.role }));
    for (const { other } of others) other.role = 0;
    session.role = this.world.role(account, session.server)?.info.role_id ?? 0;
    this.world.whenSaved((isSaved) => {
      for (const { other, role } of others) {
        if (!isSaved) {
          other.role = role;
          continue;
        }
        this.#refuse(other, 'logged in elsewhere');
        this.#forget(other);
        other.link.close();
      }
    });
  }

  /** Waits for the next event of the role, while its player is in the game. */
  #awaitDue(session: Session, pause: number): void {
    session.stop();
    const { account = '', server } = session;
    const due = this.world.nextDue(account, server);
    if (due === undefined) return;
    session.stop = clock.after(Math.max(due - this.world.now, pause) * 1000, () => {
      try {
        this.#play(account, server, nothing);
      } catch (error) {
        console.error(error);
      }
    });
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
