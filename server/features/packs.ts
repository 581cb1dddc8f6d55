import type { Tables } from '../../src/core/tables.gen.ts';
import type { ContinuousItem, S2C_GetContinuousTopUp } from '../../src/net/proto.gen.ts';
import { type Thing, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The packs of three days that the player has bought. */
    packs: ContinuousItem[];
  }
}

/** The activity of all packs. */
const ACTIVITY = 1;

/** States of a day's reward. */
const [LATER, WAITS, TAKEN] = [0, 1, 2];

const allPacks = (): readonly Tables['ShortcutDeal'][] => rows('ShortcutDeal');

const packInfo = ({ packs }: Role): S2C_GetContinuousTopUp => {
  const items = allPacks().map(({ id }) => packs.find((pack) => pack.id === id) ?? { id, buy: 0, day: [0, 0, 0] });
  return { activities: [{ id: ACTIVITY, items }] };
};

const tell = ({ role, send }: Turn): void => send('S2C_GetContinuousTopUp', packInfo(role));

function rewardOf({ id }: ContinuousItem, day: number): Thing[] {
  const pack = row('ShortcutDeal', id);
  const days = [
    things(pack.day1RewardType, pack.day1RewardId, pack.day1RewardCount),
    things(pack.day2RewardType, pack.day2RewardId, pack.day2RewardCount),
    things(pack.day3RewardType, pack.day3RewardId, pack.day3RewardCount),
  ];
  return days[day] ?? [];
}

/** Marks the waiting rewards of these days as taken, and returns them. */
function collect(pack: ContinuousItem, isMeant: (day: number) => boolean): Thing[] {
  const due = pack.day.flatMap((state, day) => (state === WAITS && isMeant(day) ? day : []));
  for (const day of due) pack.day[day] = TAKEN;
  return due.flatMap((day) => rewardOf(pack, day));
}

/** The first day's reward waits at once. A second purchase before the end brings the rest of the first one, too. */
function sell({ role, reward }: Turn, { id, giftRewardType, giftRewardId, giftRewardCount }: Tables['ShortcutDeal']) {
  const known = role.packs.find((pack) => pack.id === id);
  const left = known?.day.flatMap((state, day) => (state === TAKEN ? [] : rewardOf(known, day))) ?? [];
  role.packs = [...role.packs.filter((pack) => pack !== known), { id, buy: 1, day: [WAITS, LATER, LATER] }];
  reward([...things(giftRewardType, giftRewardId, giftRewardCount), ...left]);
}

/** Packs for money that bring something at once, and on each of the next three days. */
export const packs: Feature = {
  role: () => ({ packs: [] }),

  hears: {
    /** The first pack contains all the others. */
    buy(turn, offer) {
      const [all, ...single] = allPacks();
      const bought = all?.rechargeCfgId === offer ? single : single.filter((pack) => pack.rechargeCfgId === offer);
      if (!bought.length) return;
      for (const pack of bought) sell(turn, pack);
      tell(turn);
    },

    /** The next day's reward waits. A finished pack can be bought again. */
    newDay(turn) {
      const { role } = turn;
      if (!role.packs.length) return;
      role.packs = role.packs.filter(({ day }) => day.some((state) => state !== TAKEN));
      for (const { day } of role.packs) if (day.includes(LATER)) day[day.indexOf(LATER)] = WAITS;
      tell(turn);
    },
  },

  answers: {
    C2S_GetContinuousTopUp: tell,

    C2S_GetContinuousReward({ role, reward, send }, { id, oneShoot, shortId, day }) {
      const isMeant = (pack: ContinuousItem) => !oneShoot || pack.id === shortId;
      const packs = role.packs.filter((pack) => id === ACTIVITY && isMeant(pack));
      const won = packs.flatMap((pack) => collect(pack, (index) => !oneShoot || index === day - 1));
      if (!won.length) refuse('not ready');
      reward(won);
      send('S2C_GetContinuousReward', { id, items: packs });
    },
  },
};
