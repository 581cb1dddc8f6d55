import type { Tables } from '../../src/core/tables.gen.ts';
import type { NpcList } from '../../src/net/proto.gen.ts';
import { things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

declare module '../turn/role.ts' {
  interface Role {
    /** The neighbours who know the player. */
    neighbours: NpcList[];
  }
}

/** The type of neighbours whose favour can be won. */
const PERSON = 1;

export const townsfolk = (): Tables['OrderMainBodyCfg'][] =>
  rows('OrderMainBodyCfg').filter(({ type }) => type === PERSON);

/** The favour that an order and a visit bring. */
const points = { ordersCount: 1, visitTaskCount: 3 } as const;

/** Adds the favour for a deed. */
export function befriend({ role, send }: Turn, npcId: number, deed: keyof typeof points): void {
  const { favorabilityMax = 0 } = find('OrderMainBodyCfg', npcId) ?? {};
  if (!favorabilityMax) return;
  const known = role.neighbours.find((one) => one.npcId === npcId);
  const neighbour = known ?? { npcId, favorCount: 0, ordersCount: 0, visitTaskCount: 0, receiveReward: [] };
  if (!known) role.neighbours.push(neighbour);
  neighbour[deed]++;
  neighbour.favorCount = Math.min(neighbour.favorCount + points[deed], favorabilityMax);
  send('S2C_PushOrdersNpcInfo', { npc_id: npcId, favor_count: neighbour.favorCount });
}

/** The neighbours' favour for the player. */
export const favour: Feature = {
  role: () => ({ neighbours: [] }),
  tells: { S2C_OrdersNpcListMessage: ({ role }) => ({ npc_list: role.neighbours }) },

  hears: {
    visitor: ({ send }, npc_id) => send('S2C_PushNpcVisitTaskInfo', { npc_id }),
    visit: (turn, task) => befriend(turn, row('VisitTaskCfg', task).mainBodyId, 'visitTaskCount'),
    back({ role, send }) {
      for (const { npcId, favorCount } of role.neighbours)
        send('S2C_PushOrdersNpcInfo', { npc_id: npcId, favor_count: favorCount });
    },
  },

  answers: {
    C2S_GetNpcList: ({ role, send }) => send('S2C_OrdersNpcListMessage', { npc_list: role.neighbours }),

    /** Takes all rewards for which the favour is enough. */
    C2S_OrdersNpcFavorReward({ role, reward, send }, { npc_id }) {
      const neighbour = role.neighbours.find(({ npcId }) => npcId === npc_id);
      if (!neighbour) return refuse('not ready');
      const ready = rows('RewardFavorability').filter(
        ({ id, mainBodyId, favorability }) =>
          mainBodyId === npc_id && neighbour.favorCount >= favorability && !neighbour.receiveReward.includes(id),
      );
      if (!ready.length) refuse('not ready');
      for (const one of ready) {
        neighbour.receiveReward.push(one.id);
        reward(things(one.rewardType, one.rewardId, one.rewardCount));
      }
      const { favorCount: favor_count, receiveReward: favor_id_list } = neighbour;
      send('S2C_OrdersNpcFavorReward', { npc_id, favor_count, favor_id_list });
    },
  },
};
