import type { S2C_PushEnergyInfo } from '../../src/net/proto.gen.ts';
import { MEAL, mealIn, recoveryTime } from '../../src/rules/energy.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { currency, ENERGY } from '../../src/rules/things.ts';
import { fromDrop } from '../rules/drops.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find, row } from '../turn/tables.ts';
import { levelOf } from './levels.ts';
import { lent } from './privileges.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** When the next point of energy began to come, in seconds. While there is enough, when the last one came. */
    energyTime: number;
  }
}

const energyOf = ({ currencies, energyTime }: Role): S2C_PushEnergyInfo => ({
  energy: currencies[ENERGY] ?? 0,
  check_energy_time: energyTime,
});

/** Energy comes back up to the limit of the level. Gifts may exceed it. */
const isEnough = (role: Role): boolean => energyOf(role).energy >= levelOf(role).energyMax;

/** Seconds in which a meal is eaten, and its request arrives on a slow connection. */
const EATING = 10;

const timeFor = (role: Role): number => recoveryTime(lent(role, 'energy'));

export const energy: Feature = {
  role: (now) => ({ energyTime: now }),
  updates: { S2C_PushEnergyInfo: energyOf },

  due: [
    {
      when: (role) => (isEnough(role) ? undefined : role.energyTime + timeFor(role)),
      happen({ role, now }) {
        role.currencies[ENERGY] = (role.currencies[ENERGY] ?? 0) + 1;
        role.energyTime = now;
      },
    },
  ],

  /** Before this turn there was enough energy, so no point was coming. */
  settles({ before, role, now }) {
    if (isEnough(before) && !isEnough(role)) role.energyTime = now;
  },

  hears: {
    begin({ role }) {
      role.currencies[ENERGY] = levelOf(role).energyMax;
    },
    newDay({ role, send }) {
      role.info.buyEnergy = 0;
      send('S2C_Role_BuyEnergy', { buyEnergy: 0 });
    },
  },

  answers: {
    C2S_Role_BuyEnergy({ role, pay, give, send }) {
      const offer = find('EnergySupplement', role.info.buyEnergy + 1) ?? refuse('no more today');
      pay(currency(offer.costId[0] ?? 0, offer.costCount[0] ?? 0));
      give(currency(ENERGY, offer.rewardCount[0] ?? 0));
      role.info.buyEnergy = offer.id;
      send('S2C_Role_BuyEnergy', { buyEnergy: offer.id });
    },

    C2S_EnergyReceiveReward({ role, now, need, reward, send }) {
      need(row('FunctionOpen', FEATURE.meals));
      if (mealIn(role.info.receive_energy_time * 1000, now * 1000) > 0) refuse('not ready');
      // It waits until some energy is spent, so that no stock grows that nobody needs. The last missing point may come
      // while the player is eating.
      if (isEnough(role) && now - role.energyTime > EATING) refuse('not now');
      role.info.receive_energy_time = now;
      reward(fromDrop(MEAL));
      send('S2C_EnergyReceiveReward', { receive_energy_time: now });
    },
  },
};
