import { oneOf } from '../../src/engine/random.ts';
import type { FinishSeekHelpOrders } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { Relation } from '../../src/rules/friends.ts';
import type { Feature } from '../feature.ts';
import { bringHelp, callsOf } from '../helpCalls.ts';
import { fillable, nextSeq, oneNew, SHIP_LOADS } from '../orderBook.ts';
import { isFriend } from '../people.ts';
import type { Role } from '../role.ts';
import { isOpen } from '../standing.ts';
import { row } from '../tables.ts';
import { findTownsperson, isTownsperson, type Townsperson, townspeople } from '../townspeople.ts';
import type { Turn } from '../turn.ts';

declare module '../role.ts' {
  interface Role {
    townHelp: {
      /** The player's calls for help, and when somebody comes, in seconds. */
      coming: { readonly seq_id: number; readonly time: number }[];
      /** Who needs something from the player. */
      calls: { readonly seq_id: number; readonly friend: number; readonly orders_id: number }[];
      /** When the next one asks; 0 while the player has no friends in town. */
      nextCall: number;
    };
  }
}

const MINUTE = 60;
const HOUR = 3600;

/** How long it takes to bring something. Players among the player's friends have some hours to be quicker. */
const ERRAND = 10 * MINUTE;
const FRIENDS_FIRST = 6 * HOUR;

/** New friends soon need something, then somebody does every few hours, unless so many wait already. */
const FIRST_CALL = 5 * MINUTE;
const CALLS = 3 * HOUR;
const WAITING = 3;

const townFriends = ({ friends }: Role): number[] => friends.list.filter(isTownsperson);

/** Lets the town know that the player needs something. */
export function tellTown({ role, now }: Turn, seq_id: number): void {
  const isAlone = role.friends.list.every(isTownsperson);
  const { coming } = role.townHelp;
  coming.push({ seq_id, time: now + (isAlone ? ERRAND : FRIENDS_FIRST) });
  coming.sort((a, b) => a.time - b.time);
}

/** A player without friends in town is helped by anybody there. */
const helperOf = (turn: Turn): Townsperson | undefined =>
  findTownsperson(turn, oneOf(townFriends(turn.role)) ?? 0) ?? oneOf(townspeople(turn));

/** What friends from the town need. */
export const townCalls = (turn: Turn): FinishSeekHelpOrders[] =>
  turn.role.townHelp.calls.flatMap(({ seq_id, friend, orders_id }) => {
    const person = isFriend(turn.role, friend) && findTownsperson(turn, friend);
    if (!person) return [];
    const { name: seek_help_name, headImageId: head_image_id } = person;
    return [{ seq_id, seek_help_name, head_image_id, role_type: Relation.Friend, orders_id }];
  });

/** The player brings one of them what they need. Answers the row of the order, if it was one of theirs. */
export function helpTown({ townHelp }: Role, seq_id: number): number | undefined {
  const call = townHelp.calls.find((one) => one.seq_id === seq_id);
  townHelp.calls = townHelp.calls.filter((one) => one !== call);
  return call?.orders_id;
}

/** Somebody runs out of something that the player can make. */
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

/** The townspeople help with orders as players do, so that who plays alone doesn't ask in vain. */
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
