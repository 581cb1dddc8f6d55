import { oneOf } from '../../src/engine/random.ts';
import type { FinishSeekHelpOrders } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { Relation } from '../../src/rules/friends.ts';
import { bringHelp, callsOf } from '../rules/helpCalls.ts';
import { fillable, nextSeq, oneNew, SHIP_LOADS } from '../rules/orderBook.ts';
import { isFriend } from '../rules/people.ts';
import { findTownsperson, isTownsperson, type Townsperson, townspeople } from '../rules/townspeople.ts';
import type { Feature } from '../turn/feature.ts';
import type { Role } from '../turn/role.ts';
import { HOUR, MINUTE } from '../turn/seconds.ts';
import { isOpen } from '../turn/standing.ts';
import { row } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    townHelp: {
      /** The player's requests for help, with the time at which a townsperson comes, in seconds. */
      coming: { readonly seq_id: number; readonly time: number }[];
      /** Requests of townspeople to the player. */
      calls: { readonly seq_id: number; readonly friend: number; readonly orders_id: number }[];
      /** The time of the next request; 0 while the player has no friends in town. */
      nextCall: number;
    };
  }
}

/** Seconds until a townsperson brings something. If the player has players as friends, they get some hours first. */
const ERRAND = 10 * MINUTE;
const FRIENDS_FIRST = 6 * HOUR;

/** The first request comes soon after a new friendship, then one every few hours, unless too many wait. */
const FIRST_CALL = 5 * MINUTE;
const CALLS = 3 * HOUR;
const WAITING = 3;

const townFriends = ({ friends }: Role): number[] => friends.list.filter(isTownsperson);

/** Passes a request for help to the town. */
export function tellTown({ role, now }: Turn, seq_id: number): void {
  const isAlone = role.friends.list.every(isTownsperson);
  const { coming } = role.townHelp;
  coming.push({ seq_id, time: now + (isAlone ? ERRAND : FRIENDS_FIRST) });
  coming.sort((a, b) => a.time - b.time);
}

/** The townsperson who helps. Without friends in town it is anybody. */
const helperOf = (turn: Turn): Townsperson | undefined =>
  findTownsperson(turn, oneOf(townFriends(turn.role)) ?? 0) ?? oneOf(townspeople(turn));

/** The requests of friends from the town. */
export const townCalls = (turn: Turn): FinishSeekHelpOrders[] =>
  turn.role.townHelp.calls.flatMap(({ seq_id, friend, orders_id }) => {
    const person = isFriend(turn.role, friend) && findTownsperson(turn, friend);
    if (!person) return [];
    const { name: seek_help_name, headImageId: head_image_id } = person;
    return [{ seq_id, seek_help_name, head_image_id, role_type: Relation.Friend, orders_id }];
  });

/** Answers a townsperson's request. Returns the row of the order; undefined if it was no such request. */
export function helpTown({ townHelp }: Role, seq_id: number): number | undefined {
  const call = townHelp.calls.find((one) => one.seq_id === seq_id);
  townHelp.calls = townHelp.calls.filter((one) => one !== call);
  return call?.orders_id;
}

/** Adds a request for something that the player can make. */
function ask({ role }: Turn): void {
  const { townHelp } = role;
  townHelp.calls = townHelp.calls.filter(({ friend }) => isFriend(role, friend));
  if (townHelp.calls.length >= WAITING) return;
  const friend = oneOf(townFriends(role).filter((id) => !townHelp.calls.some((one) => one.friend === id)));
  const taken = townHelp.calls.map(({ orders_id }) => orders_id);
  const order = oneNew(
    fillable(role, role.items, ({ id }) => id < SHIP_LOADS),
    taken,
  );
  if (friend && order) townHelp.calls.push({ seq_id: nextSeq(role), friend, orders_id: order.id });
}

/** Townspeople help with orders like players do, so that somebody who plays alone gets help, too. */
export const townHelp: Feature = {
  role: () => ({ townHelp: { coming: [], calls: [], nextCall: 0 } }),

  due: [
    {
      when: ({ townHelp }) => townHelp.coming[0]?.time,
      happen(turn) {
        const { role } = turn;
        const next = role.townHelp.coming.shift();
        const call = callsOf(role).find(({ order }) => order.seq_id === next?.seq_id);
        const helper = call && helperOf(turn);
        if (!helper) return;
        const relation = isFriend(role, helper.roleId) ? Relation.Friend : Relation.Stranger;
        bringHelp(turn, call.order.seq_id, helper.name, relation);
      },
    },
    {
      when: ({ townHelp }) => townHelp.nextCall || undefined,
      happen(turn) {
        ask(turn);
        turn.role.townHelp.nextCall = turn.now + CALLS;
      },
    },
  ],

  settles({ role, now }) {
    if (!role.townHelp.nextCall && townFriends(role).length && isOpen(role, row('FunctionOpen', FEATURE.orderHelp)))
      role.townHelp.nextCall = now + FIRST_CALL;
  },
};
