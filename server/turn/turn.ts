import type { Answers, Requests, RewardInfo } from '../../src/net/proto.gen.ts';
import type { Conditions } from '../../src/rules/conditions.ts';
import { asReward, thingsOf } from '../../src/rules/rewards.ts';
import { CURRENCY, HEAD, ITEM, SKILL, type Thing } from '../../src/rules/things.ts';
import { changesOf } from './changes.ts';
import type { Deeds } from './deeds.ts';
import { entryMessages, openers } from './entryMessages.ts';
import type { Due, Feature } from './feature.ts';
import { type Message, message } from './messages.ts';
import { copy, isSame } from './records.ts';
import { refuse } from './refusal.ts';
import { allRemembered } from './remembered.ts';
import { FOR_GOOD, type Role } from './role.ts';
import { seal } from './seal.ts';
import type { Shelf } from './shelf.ts';
import { train } from './skills.ts';
import { isComplete, isOpen } from './standing.ts';
import { row } from './tables.ts';
import type { Town } from './town.ts';

/** The actions for requests. A refused request changes nothing. */
export type Answering<T = Turn> = { readonly [K in keyof Requests]?: (turn: T, request: Requests[K]) => void };

/** More events in one absence mean an error: a feature returns the same time again and again. */
const ENDLESS = 100_000;

/** The next event of a role, with its time. */
export function nextDue(features: readonly Feature[], role: Role): { due: Due; time: number } | undefined {
  if (!isComplete(role)) return;
  let next: { due: Due; time: number } | undefined;
  for (const { due: all = [] } of features)
    for (const due of all) {
      const time = due.when(role);
      if (time !== undefined && !(next && next.time <= time)) next = { due, time };
    }
  return next;
}

/** A message for all players, or for some. */
export interface News {
  readonly message: Message;
  readonly isFor: (role: Role) => boolean;
}

/** The game server on which a role can be met. */
const serverOf = (role: Role): number => (isComplete(role) ? role.info.server_id : 0);
const serversOf = allRemembered(serverOf);

/** Several turns that are saved together, or not at all. */
export class Moment {
  readonly turns = new Map<number, Turn>();
  /** Messages for all players of this game server. */
  readonly news: News[] = [];
  /** The town's new data at the end, if they have changed. */
  newTown?: Town;
  #town?: Town;
  #players?: readonly Role[];

  /** `people` are the roles of all game servers, by their numbers. */
  constructor(
    readonly features: readonly Feature[],
    readonly server: number,
    readonly now: number,
    readonly people: Shelf<number, Role>,
    readonly before: Town,
    readonly account: { readonly isInChina?: boolean } = {},
    readonly isHere: (role: number) => boolean = () => false,
  ) {}

  get town(): Town {
    this.#town ??= copy(this.before);
    return this.#town;
  }

  /** All players of this game server. */
  get players(): readonly Role[] {
    if (this.#players) return this.#players;
    const { all } = this.people;
    const servers = serversOf(all);
    this.#players = all.filter((_, i) => servers[i] === this.server);
    return this.#players;
  }

  readonly isPlayer = (role: Role): boolean => serverOf(role) === this.server;

  /** Begins a turn of a role, after all its events that are due. */
  turn(role: Role): Turn {
    const { role_id } = role.info;
    const known = this.turns.get(role_id);
    if (known) return known;
    const turn = new Turn(role, this);
    this.turns.set(role_id, turn);
    turn.catchUp();
    return turn;
  }

  /** Ends the moment. All messages are made now, because later nothing can be refused any more. */
  finish(): void {
    for (const turn of this.turns.values()) for (const { settles } of this.features) settles?.(turn);
    for (const turn of this.turns.values()) turn.finish();
    if (this.#town && !isSame(this.#town, this.before)) this.newTown = seal(this.#town);
  }
}

/** A request of a player, with the operations of the rules. */
export class Turn {
  /** The role, which can be changed freely. The messages about changes are sent automatically. */
  readonly role: Role;
  /** The server's time in seconds. */
  now: number;
  readonly isInChina: boolean;
  /** Whether the role has changed. */
  isChanged = false;
  /** The sent messages. */
  answers: Message[] = [];
  /** What `reward` has given. It is sent after everything else. */
  earned: Thing[] = [];
  /** The messages for a player in the game: first all changes, then the answers. */
  messages: readonly Message[] = [];
  readonly #moment: Moment;

  /** `before` is the role at the start, which can't be changed. */
  constructor(
    readonly before: Role,
    moment: Moment,
  ) {
    this.role = copy(before);
    this.now = moment.now;
    this.isInChina = !!moment.account.isInChina;
    this.#moment = moment;
  }

  get #features(): readonly Feature[] {
    return this.#moment.features;
  }

  /** The data that the players of this game server share. They can be changed like the role. */
  get town(): Town {
    return this.#moment.town;
  }

  /** All players of this game server, only to read. For changes use `other`. */
  get players(): readonly Role[] {
    return this.#moment.players;
  }

  /** A player of this game server. */
  readonly player = (role_id: number): Role | undefined => {
    const role = this.#moment.people.get(role_id);
    return role && this.#moment.isPlayer(role) ? role : undefined;
  };

  /** The roles of all game servers, also incomplete ones. */
  get roles(): readonly Role[] {
    return this.#moment.people.all;
  }

  /** The time of the request. During earlier events `now` is earlier. */
  get until(): number {
    return this.#moment.now;
  }

  /** Whether the player is in the game. */
  get isHere(): boolean {
    return this.#moment.isHere(this.role.info.role_id);
  }

  /** Whether a role is the player's own. */
  readonly mayOwn = (role: Role): boolean => role.info.role_id === this.role.info.role_id;

  /** The turn of another player whom this request concerns. */
  readonly other = (role_id: number): Turn => {
    return this.#moment.turn(this.player(role_id) ?? refuse('not there', `no player ${role_id} on this server`));
  };

  /** Sends a message at the end of the request. */
  readonly send = <K extends keyof Answers>(name: K, record?: Partial<Answers[K]>): void => {
    this.answers.push(message(name, record));
  };

  /** Sends a message to all players of this game server, or to some. */
  readonly announce = <K extends keyof Answers>(
    name: K,
    record?: Partial<Answers[K]>,
    isFor: News['isFor'] = () => true,
  ): void => {
    this.#moment.news.push({ message: message(name, record), isFor });
  };

  /** Takes a price, or refuses the request if the player can't pay it. */
  readonly pay = (price: readonly Thing[]): void => {
    for (const thing of price) {
      if (thing.count < 0) refuse('not now');
      this.#add(thing, -thing.count);
      this.did('spend', thing);
    }
  };

  /** Gives things to the player. Returns them as a reward, for messages that contain one. */
  readonly give = (things: readonly Thing[]): RewardInfo => {
    // Points beyond the limit of a skill aren't given.
    const given = things.map((thing) => {
      const count = this.#give(thing);
      this.did('gain', thing);
      return { ...thing, count };
    });
    return asReward(given.filter(({ kind, count }) => kind !== SKILL || count > 0));
  };

  /** Returns how much the player has got. */
  #give(thing: Thing): number {
    const { kind, id, count } = thing;
    if (count < 0) refuse('not now');
    if (kind === SKILL) return train(this.role, id, count);
    const { currencies } = this.#features.find((feature) => kind === CURRENCY && feature.currencies?.[id]) ?? {};
    if (currencies) currencies[id]?.(this, count);
    else if (kind === HEAD) this.#own(id);
    else this.#add(thing, count);
    return count;
  }

  /** Gives things to the player, and reports them. If the answer is lost, the player learns on the return what came. */
  readonly reward = (things: readonly Thing[]): void => {
    this.earned.push(...thingsOf(this.give(things)), ...things.filter(({ kind }) => kind === HEAD));
  };

  /** Runs `act` without showing its rewards, and returns them. */
  readonly apart = (act: () => void): readonly Thing[] => {
    const others = this.earned;
    this.earned = [];
    act();
    const given = this.earned;
    this.earned = others;
    return given;
  };

  /** Refuses the request unless the conditions of a row are met. */
  readonly need = (conditions: Conditions): void => {
    if (!isOpen(this.role, conditions)) refuse('not open yet');
  };

  /** Reports a deed to the other features. */
  readonly did = <K extends keyof Deeds>(name: K, ...about: Deeds[K]): void => {
    for (const { hears } of this.#features) hears?.[name]?.(this, ...about);
  };

  /** Sends the messages for an entering player, instead of those about changes. */
  tellAll(isBack: boolean): void {
    this.answers = [];
    for (const name of entryMessages) {
      if (isBack && openers.has(name)) continue;
      const { tells, updates } = this.#features.findLast((one) => one.tells?.[name] ?? one.updates?.[name]) ?? {};
      this.send(name, tells?.[name]?.(this) ?? updates?.[name]?.(this.role));
    }
    this.did(isBack ? 'back' : 'come');
  }

  /** Runs all events that are due, in the order of their times. */
  catchUp(): void {
    const until = this.now;
    let next = nextDue(this.#features, this.role);
    for (let count = 0; next && next.time <= until; next = nextDue(this.#features, this.role)) {
      if (count++ > ENDLESS) throw new Error(`This event is due again each time it has happened: ${next.due.happen}`);
      this.now = next.time;
      next.due.happen(this);
    }
    this.now = until;
  }

  /** Makes all messages of the turn. */
  finish(): void {
    const { before, role } = this;
    this.isChanged = this.#moment.people.get(role.info.role_id) !== before || !isSame(before, role);
    if (this.isChanged) seal(role);
    // A reward may open a panel over the one that has to hear the other answers.
    const place = ({ name }: Message) => Number(name === 'S2C_PushReward');
    this.answers.sort((a, b) => place(a) - place(b));
    this.messages = [...(this.isChanged ? changesOf(this.#features, before, role) : []), ...this.answers];
  }

  /** Adds currencies or items, or takes them. */
  #add({ kind, id }: Thing, count: number): void {
    const isItem = kind === ITEM;
    if (!isItem && kind !== CURRENCY) refuse('not there', `no things of the kind ${kind}`);
    row(isItem ? 'ItemCfg' : 'CurrencyCfg', id);
    const counts = isItem ? this.role.items : this.role.currencies;
    const total = (counts[id] ?? 0) + count;
    if (total < 0) refuse('not enough');
    counts[id] = total;
  }

  #own(id: number): void {
    const head_image_id = row('RoleHead', id).id;
    const { head_image_list } = this.role.looks;
    if (head_image_list.some((head) => head.head_image_id === head_image_id)) return;
    head_image_list.push({ head_image_id, expired_time: FOR_GOOD });
    this.send('S2C_AddeHeadImage', { head_image_id });
  }
}
