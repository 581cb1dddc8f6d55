import { random } from '../../src/engine/random.ts';
import type {
  applyInfo,
  friendInfo,
  recvEnergyInfo,
  S2C_Friend_List,
  sendEnergyInfo,
} from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { APPLICATIONS, GiftState, MOST_BLOCKED, MOST_FRIENDS, Relation, Reply } from '../../src/rules/friends.ts';
import { asPerson, cardOf, findPerson, isFriend } from '../rules/people.ts';
import { nearTownspeople, recommended, search } from '../rules/strangers.ts';
import { isTownsperson } from '../rules/townspeople.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { HOUR, MINUTE } from '../turn/seconds.ts';
import { isComplete, isOpen } from '../turn/standing.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { bring, receivedGifts, sentGifts } from './friendGifts.ts';

/** A player or townsperson, with a time in seconds. */
interface At {
  readonly id: number;
  readonly time: number;
}

/** A request for friendship. */
interface Application extends At {
  /** The request was refused or hidden. It is kept until tomorrow, so that nobody asks twice a day. */
  readonly isOver?: boolean;
}

declare module '../turn/role.ts' {
  interface Role {
    friends: {
      list: number[];
      /** The latest last. */
      applications: Application[];
      blocked: number[];
      /** The gifts of today. */
      sent: sendEnergyInfo[];
      received: recvEnergyInfo[];
      /** The number of players whom this one has asked today. */
      asked: number;
      /** The times at which townspeople will accept the player's requests. */
      answers: At[];
      /** The time of the next request of a townsperson; 0 before the feature is open. */
      nextCaller: number;
    };
    /** The townspeople who have been friends, and have brought their first gift. */
    greeted: number[];
  }
}

/** Townspeople send a first request some time after the feature has opened, then a few a day, unless too many wait. */
const FIRST_CALL = 20 * MINUTE;
const CALLS = 8 * HOUR;
const CALLERS = 3;

/** Seconds until townspeople answer. */
const THINKING = 2 * MINUTE;

const isFull = ({ friends }: Role): boolean => friends.list.length >= MOST_FRIENDS;

const without = <T extends At>(list: readonly T[], id: number): T[] => list.filter((each) => each.id !== id);

/** The requests without an answer. */
const waiting = ({ friends }: Role): Application[] => friends.applications.filter(({ isOver }) => !isOver);

/** Hides the requests of somebody for today. */
function silence({ role, now }: Turn, id: number): void {
  role.friends.applications = [...without(role.friends.applications, id), { id, time: now, isOver: true }];
}

const persons = (turn: Turn, ids: readonly number[]): friendInfo[] => ids.flatMap((id) => findPerson(turn, id) ?? []);

/** Shows the requests of somebody again. */
function listen({ friends }: Role, to: number): void {
  friends.applications = friends.applications.filter(({ id, isOver }) => id !== to || !isOver);
}

const applicants = (turn: Turn): applyInfo[] =>
  waiting(turn.role).flatMap(({ id, time: ts }) => {
    const person = findPerson(turn, id);
    return person ? { ...person, ts } : [];
  });

// ---- becoming friends ----

/** Tells a player in the game about a change of friends at once. */
function tellFriends(turn: Turn): void {
  if (turn.isHere) turn.send('S2C_Friend_List', friendsOf(turn));
}

function join({ role }: Turn, id: number): void {
  const { friends } = role;
  if (!isFriend(role, id)) friends.list.push(id);
  friends.applications = without(friends.applications, id);
  friends.answers = without(friends.answers, id);
}

/** New friends from the town bring a gift; those who were removed and asked again bring no other one. */
function joinTownsperson(turn: Turn, id: number): void {
  const { role } = turn;
  if (isFriend(role, id)) return;
  join(turn, id);
  if (role.greeted.includes(id)) return;
  role.greeted.push(id);
  bring(turn, id);
}

function accept(turn: Turn, id: number): void {
  if (isFriend(turn.role, id)) return;
  if (isFull(turn.role)) refuse('no more friends');
  if (isTownsperson(id)) return joinTownsperson(turn, id);
  const them = turn.other(id);
  if (isFull(them.role)) refuse('they have no more room');
  join(turn, id);
  join(them, turn.role.info.role_id);
  tellFriends(them);
}

function part({ role }: Turn, id: number): void {
  const { friends } = role;
  friends.list = friends.list.filter((friend) => friend !== id);
  friends.received = friends.received.filter((gift) => gift.id !== id || gift.state === GiftState.Taken);
}

/**
 * Requests a friendship with somebody, who may have hidden such requests. False if nobody has to answer: it was requested
 * before, or the other player has asked, too.
 */
function ask(turn: Turn, id: number): boolean {
  const { role, now } = turn;
  if (waiting(role).some((one) => one.id === id)) {
    accept(turn, id);
    return false;
  }
  if (isTownsperson(id)) return askTownsperson(turn, id);
  const them = turn.other(id);
  const { friends } = them.role;
  if (isFull(them.role)) refuse('they have no more room');
  const own = role.info.role_id;
  if (friends.applications.some((one) => one.id === own)) return false;
  // Blocked players aren't told that they are blocked: their request seems to be sent.
  if (friends.blocked.includes(own)) silence(them, own);
  else {
    friends.applications.push({ id: own, time: now });
    them.send('S2C_friendApplyNotice', { friend_Apply_info: { ...asPerson(role), ts: now } });
  }
  return true;
}

/** Sends a request to a townsperson, who accepts it later. */
function askTownsperson({ role, now }: Turn, id: number): boolean {
  const { answers } = role.friends;
  if (answers.some((answer) => answer.id === id)) return false;
  answers.push({ id, time: now + THINKING });
  return true;
}

/** Whether townspeople still ask for friendship. */
const takesCalls = (role: Role): boolean => !isFull(role) && waiting(role).length < CALLERS;

/** Lets a townsperson ask for friendship. */
function call(turn: Turn): void {
  const { friends } = turn.role;
  if (!takesCalls(turn.role)) return;
  const near = nearTownspeople(turn);
  const caller = near[Math.floor(random() * near.length)];
  if (!caller) return;
  friends.applications.push({ id: caller.roleId, time: turn.now });
  turn.send('S2C_friendApplyNotice', { friend_Apply_info: { ...caller, ts: turn.now } });
}

// ---- messages to the client ----

const friendsOf = (turn: Turn): S2C_Friend_List => ({
  friend_list: persons(turn, turn.role.friends.list),
  ...sentGifts(turn.role),
  ...receivedGifts(turn.role),
  dayApplyNum: turn.role.friends.asked,
});

const newFriendsOf = (turn: Turn) => ({
  recommend_list: recommended(turn),
  apply_list: applicants(turn),
});

const blockedBy = (turn: Turn) => ({ blackList: persons(turn, turn.role.friends.blocked) });

/** Friendships between players and townspeople. */
export const friends: Feature = {
  role: () => ({
    friends: {
      list: [],
      applications: [],
      blocked: [],
      sent: [],
      received: [],
      asked: 0,
      answers: [],
      nextCaller: 0,
    },
    greeted: [],
  }),
  town: () => ({ begun: 0 }),

  tells: {
    S2C_Friend_List: friendsOf,
    S2C_Friend_OpenSearch: newFriendsOf,
    S2C_Friend_GetBlackList: blockedBy,
  },

  due: [
    {
      when: ({ friends }) => friends.answers[0]?.time,
      happen(turn) {
        const answer = turn.role.friends.answers.shift();
        if (!answer || isFull(turn.role)) return;
        joinTownsperson(turn, answer.id);
        tellFriends(turn);
      },
    },
    {
      when: ({ friends }) => friends.nextCaller || undefined,
      happen(turn) {
        call(turn);
        const { role, now, until } = turn;
        // Nothing changes until the player is back.
        const idle = takesCalls(role) ? 0 : Math.floor((until - now) / CALLS);
        role.friends.nextCaller = now + CALLS * (idle + 1);
      },
    },
  ],

  settles({ role, now }) {
    if (!role.friends.nextCaller && isComplete(role) && isOpen(role, row('FunctionOpen', FEATURE.friends)))
      role.friends.nextCaller = now + FIRST_CALL;
  },

  hears: {
    newDay({ role }) {
      role.friends.asked = 0;
      role.friends.applications = waiting(role);
    },
    /** The friend can collect it at once. */
    gift(turn, id) {
      if (!isTownsperson(id)) tellFriends(turn.other(id));
    },
  },

  answers: {
    C2S_Friend_List: (turn) => turn.send('S2C_Friend_List', friendsOf(turn)),
    C2S_Friend_OpenSearch: (turn) => turn.send('S2C_Friend_OpenSearch', newFriendsOf(turn)),
    C2S_Friend_Search: (turn, { search: typed }) => turn.send('S2C_Friend_Search', { match_list: search(turn, typed) }),

    C2S_Friend_Apply(turn, { targetId: id }) {
      const { role, need, send } = turn;
      const { friends } = role;
      need(row('FunctionOpen', FEATURE.friends));
      if (id === role.info.role_id) refuse('not now');
      if (isFriend(role, id)) refuse('friends already');
      if (isFull(role)) refuse('no more friends');
      if (friends.asked >= APPLICATIONS) refuse('no more today');
      const isNew = ask(turn, id);
      if (isNew) friends.asked++;
      if (!friends.blocked.includes(id)) listen(role, id);
      send('S2C_Friend_Apply');
      // The client has counted one request too many.
      if (!isNew) send('S2C_Friend_List', friendsOf(turn));
    },

    C2S_Friend_Agree(turn, { targetId, agree }) {
      const { role, send } = turn;
      const { friends } = role;
      // If both have asked, the other player may have accepted first.
      const isDone = isFriend(role, targetId);
      if (!isDone && !waiting(role).some(({ id }) => id === targetId)) refuse('not there');
      if (agree === Reply.Yes) accept(turn, targetId);
      else if (!isDone) silence(turn, targetId);
      const friend_list = persons(turn, friends.list);
      send('S2C_Friend_Agree', { agree: isDone ? Reply.Yes : agree, friend_list, apply_list: applicants(turn) });
    },

    /** A removed friend doesn't ask again at once. The friend may have ended the friendship first. */
    C2S_Friend_Delete(turn, { targetId }) {
      const { role, other, send } = turn;
      if (!findPerson(turn, targetId)) refuse('not there');
      if (isFriend(role, targetId) && !isTownsperson(targetId)) {
        const them = other(targetId);
        part(them, role.info.role_id);
        tellFriends(them);
      }
      part(turn, targetId);
      silence(turn, targetId);
      send('S2C_Friend_Delete', { friend_list: persons(turn, role.friends.list) });
      // The friends' gifts were removed with them.
      tellFriends(turn);
    },

    C2S_Friend_GetBlackList: (turn) => turn.send('S2C_Friend_GetBlackList', blockedBy(turn)),
    C2S_Friend_AddBlack(turn, { targetId }) {
      const { blocked, applications } = turn.role.friends;
      if (!findPerson(turn, targetId) || targetId === turn.role.info.role_id) refuse('not there');
      if (!blocked.includes(targetId)) {
        if (blocked.length >= MOST_BLOCKED) refuse('full');
        blocked.push(targetId);
        if (applications.some(({ id }) => id === targetId)) silence(turn, targetId);
      }
      turn.send('S2C_Friend_AddBlack', blockedBy(turn));
    },
    C2S_Friend_RemoveBlack(turn, { targetId }) {
      const { friends } = turn.role;
      friends.blocked = friends.blocked.filter((id) => id !== targetId);
      listen(turn.role, targetId);
      turn.send('S2C_Friend_RemoveBlack', blockedBy(turn));
    },

    C2S_Role_Detail(turn, { targetId }) {
      const role_type = isFriend(turn.role, targetId) ? Relation.Friend : Relation.Stranger;
      turn.send('S2C_Role_Detail', { ...cardOf(turn, targetId), role_type });
    },
  },
};
