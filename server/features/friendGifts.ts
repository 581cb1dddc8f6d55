import { ENERGY_A_GIFT, GiftState, HEARTS, HEARTS_A_GIFT, sendsADay, takesADay } from '../../src/rules/friends.ts';
import { currency, ENERGY } from '../../src/rules/things.ts';
import { isFriend } from '../rules/people.ts';
import { findTownsperson, isTownsperson } from '../rules/townspeople.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { DAY } from '../turn/seconds.ts';
import type { Turn } from '../turn/turn.ts';
import { lent } from './privileges.ts';

/** Adds a gift for the player, in place of an earlier one that still waits. */
export function bring({ role: { friends }, now }: Turn, id: number): void {
  const others = friends.received.filter((gift) => gift.id !== id || gift.state === GiftState.Taken);
  friends.received = [...others, { id, state: GiftState.Waiting, sendTime: now, reciveTime: 0 }];
}

/** How many of the townspeople bring something a day. */
const BRINGING = 2;

/** Those who come every day take turns. */
function bringInTurn(turn: Turn): void {
  const regulars = turn.role.friends.list.filter((id) => findTownsperson(turn, id)?.isRegular);
  const first = BRINGING * Math.floor(turn.now / DAY);
  const inTurn = regulars.map((_, i) => regulars[(first + i) % regulars.length] ?? 0);
  for (const id of inTurn.slice(0, BRINGING)) bring(turn, id);
}

const takenToday = ({ friends }: Role): number =>
  friends.received.filter(({ state }) => state === GiftState.Taken).length;

/** Sends a gift to each of these friends who has had none today, as long as gifts are left. */
function sendGifts(turn: Turn, ids: readonly number[]): void {
  const { role, now, give, did } = turn;
  const { sent } = role.friends;
  const left = sendsADay(lent(role, 'sends')) - sent.length;
  if (left <= 0) refuse('no more today');
  const lucky = ids.filter((id) => isFriend(role, id) && !sent.some((gift) => gift.id === id)).slice(0, left);
  if (!lucky.length) refuse('not now');
  for (const id of lucky) {
    sent.push({ id, sendTime: now });
    if (!isTownsperson(id)) bring(turn.other(id), role.info.role_id);
    did('gift', id);
  }
  give(currency(HEARTS, HEARTS_A_GIFT * lucky.length));
}

function takeGifts({ role, now, reward }: Turn, ids: readonly number[]): void {
  const left = takesADay(lent(role, 'takes')) - takenToday(role);
  if (left <= 0) refuse('no more today');
  const gifts = role.friends.received
    .filter(({ id, state }) => ids.includes(id) && state === GiftState.Waiting)
    .slice(0, left);
  if (!gifts.length) refuse('not there');
  for (const gift of gifts) Object.assign(gift, { state: GiftState.Taken, reciveTime: now });
  reward(currency(ENERGY, ENERGY_A_GIFT * gifts.length));
}

const listed = (ids: string): number[] => [...new Set(ids.split(',').map(Number))];

export const sentGifts = ({ friends }: Role) => ({ sendEnergyList: friends.sent, daySendEnergy: friends.sent.length });
export const receivedGifts = (role: Role) => ({
  recvEnergyList: role.friends.received,
  dayGetEnergy: takenToday(role),
});

/** The daily gifts between friends. */
export const friendGifts: Feature = {
  hears: {
    /** What players have sent waits while the receiver is away; townspeople bring something new. */
    newDay(turn) {
      const { friends } = turn.role;
      friends.sent = [];
      friends.received = friends.received.filter(({ id, state }) => state === GiftState.Waiting && !isTownsperson(id));
      bringInTurn(turn);
    },
  },

  answers: {
    C2S_Friend_SendCoin(turn, { targetId }) {
      if (!isFriend(turn.role, targetId)) refuse('no friends');
      sendGifts(turn, [targetId]);
      turn.send('S2C_Friend_SendCoin', sentGifts(turn.role));
    },
    C2S_Friend_BatchSendCoin(turn, { id_list }) {
      sendGifts(turn, listed(id_list));
      turn.send('S2C_Friend_BatchSendCoin', sentGifts(turn.role));
    },
    C2S_Friend_ReciveCoin(turn, { targetId }) {
      takeGifts(turn, [targetId]);
      turn.send('S2C_Friend_ReciveCoin', receivedGifts(turn.role));
    },
    C2S_Friend_BatchGetCoin(turn, { id_list }) {
      takeGifts(turn, listed(id_list));
      turn.send('S2C_Friend_BatchGetCoin', receivedGifts(turn.role));
    },
  },
};
