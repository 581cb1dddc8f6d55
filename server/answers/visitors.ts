import { checkName } from '../names.ts';
import { rows } from '../tables.ts';
import type { Answering, Turn } from '../turn.ts';

/** Requests that need no role. */
export const visitors: Answering<Pick<Turn, 'now' | 'roles' | 'isInChina' | 'send'>> = {
  C2S_HeartbeatRequest: ({ now, send }) => send('S2C_HeartbeatResponse', { stime: now }),

  C2S_CheckName: (turn, { name }) => turn.send('S2C_CheckName', { code: checkName(name, turn) }),

  C2S_GetProfessionStats({ roles, send }) {
    const chosen = roles.flatMap(({ careers }) => careers.map(({ profession }) => profession));
    const count = (id: number) => chosen.filter((profession) => profession === id).length;
    send('S2C_GetProfessionStats', {
      stats_list: rows('RoleCareer').map(({ id }) => ({ profession_id: id, count: count(id) })),
    });
  },
};
